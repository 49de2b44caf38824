/** Checks the settings of a new homework, and calculates on which days the homework is published. */
import type { Period } from '@/config/service/teacherCalls'
import { getNextDay, getRangeDate, parseTime } from '@/utils/dates'

type PublishRule = 'once' | 'dayOnce' | 'weekly'

export interface HomeworkSettings extends Period {
  title: string
  ruls: PublishRule
  /** Selected days of the week, in the order of selection. 0 is Sunday. */
  arrange_week: number[]
}

export const rulsList: { label: string, value: PublishRule }[] = [
  { label: '仅布置一次', value: 'once' },
  { label: '每天自动布置一次', value: 'dayOnce' },
  { label: '每周自动布置', value: 'weekly' },
]

export const weekList = [...'日一二三四五六'].map((day, value) => ({ label: `周${day}`, value }))

/** A repeated homework is published on at most 14 days. */
const maxDays = 14

/** Maximum number of characters in a title. The service rejects longer titles. */
export const maxTitleLength = 200

function getRepeatedDays({ start_time, end_time, ruls, arrange_week }: HomeworkSettings) {
  return getRangeDate(new Date(`${start_time}T00:00`), new Date(`${end_time}T23:59`), ruls === 'weekly' ? arrange_week : [])
}

/**
 * Returns an error message (`refusal`) if the homework can't be published, or a warning. `targetError` is the error
 * message about the selected students, or ''. `today` is a date such as "2024-05-01".
 */
export function checkHomeworkSettings(settings: HomeworkSettings, targetError: string, today: string): { refusal?: string, warning?: string } {
  const { title, start_time, end_time, ruls, arrange_week } = settings
  // The space at the end of this message is intended.
  if (!title.trim())
    return { refusal: '请输入作业标题 ' }
  if (title.trim().length > maxTitleLength)
    return { refusal: `作业标题不能超过${maxTitleLength}个字` }
  if (targetError)
    return { refusal: targetError }
  if (end_time < today)
    return { refusal: '结束时间已经过了，请重新选择' }
  if (start_time < today)
    return { refusal: '开始时间已经过了，请重新选择' }
  if (ruls === 'weekly' && !arrange_week.length)
    return { refusal: '请勾选指定日期' }
  const dayCount = ruls === 'once' ? 1 : getRepeatedDays(settings).length
  if (!dayCount)
    return { refusal: '当前指定日期未在时间范围内' }
  if (dayCount > maxDays)
    return { warning: ruls === 'weekly' ? '系统检测指定日期超过14条以上，会自动截取前14条指定日期' : '系统检测时间范围超过14天以上，会自动截取前14天范围内' }
  return {}
}

/** Returns the start and end of each homework to publish. A repeated homework is published once for each day. */
export function getPublishPeriods(settings: HomeworkSettings): Period[] {
  if (settings.ruls === 'once')
    return [{ start_time: `${settings.start_time} 00:00:00`, end_time: `${settings.end_time} 23:59:59` }]
  // Always write 00:00:00. In some time zones, a day begins at 01:00 when the clocks change.
  const formatMidnight = (day: Date) => parseTime(day, '{y}-{m}-{d} 00:00:00')
  return getRepeatedDays(settings).slice(0, maxDays).map(day => ({ start_time: formatMidnight(day), end_time: formatMidnight(getNextDay(day)) }))
}
