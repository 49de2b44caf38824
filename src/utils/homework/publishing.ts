/** When a homework goes out: once, or every day anew for two weeks at most. */
import type { HomeworkPublishBody } from '@/config/service'
import type { Period } from '@/config/service/teacherCalls'
import { getRangeDate, nextDay, parseTime } from '@/utils/dates'

type PublishRule = 'once' | 'dayOnce' | 'weekly'

export interface WorkConfig extends Period {
  title: string
  ruls: PublishRule
  /** Week days, 0 for Sunday, in the order of ticking. */
  arrange_week: number[]
}

export const rulsList: { label: string, value: PublishRule }[] = [
  { label: '仅布置一次', value: 'once' },
  { label: '每天自动布置一次', value: 'dayOnce' },
  { label: '每周自动布置', value: 'weekly' },
]

export const weekList = [...'日一二三四五六'].map((day, value) => ({ label: `周${day}`, value }))

const mostDays = 14

/** What the service takes. */
export const longestTitle = 200

/** The days of a repeated homework, by their dates. */
function publishDays({ start_time, end_time, ruls, arrange_week }: WorkConfig) {
  return getRangeDate(new Date(`${start_time}T00:00`), new Date(`${end_time}T23:59`), ruls === 'weekly' ? arrange_week : [])
}

/** What is wrong with the settings, or only worth knowing. `today` is a day like the others: "2024-05-01". */
export function checkSettings(config: WorkConfig, lack: string, today: string): { refusal?: string, warning?: string } {
  const { title, start_time, end_time, ruls, arrange_week } = config
  // The blank at the end belongs to the text.
  if (!title.trim())
    return { refusal: '请输入作业标题 ' }
  if (title.trim().length > longestTitle)
    return { refusal: `作业标题不能超过${longestTitle}个字` }
  if (lack)
    return { refusal: lack }
  if (end_time < today)
    return { refusal: '结束时间已经过了，请重新选择' }
  if (start_time < today)
    return { refusal: '开始时间已经过了，请重新选择' }
  if (ruls === 'weekly' && !arrange_week.length)
    return { refusal: '请勾选指定日期' }
  const days = ruls === 'once' ? 1 : publishDays(config).length
  if (!days)
    return { refusal: '当前指定日期未在时间范围内' }
  if (days > mostDays)
    return { warning: ruls === 'weekly' ? '系统检测指定日期超过14条以上，会自动截取前14条指定日期' : '系统检测时间范围超过14天以上，会自动截取前14天范围内' }
  return {}
}

/** From when to when each message of a homework is for. A repeated one travels as a message a day. */
export function publishTimes(config: WorkConfig): Pick<HomeworkPublishBody, 'start_time' | 'end_time'>[] {
  if (config.ruls === 'once')
    return [{ start_time: `${config.start_time} 00:00:00`, end_time: `${config.end_time} 23:59:59` }]
  // Where clocks are changed at midnight, that day has none on the device.
  const midnight = (day: Date) => parseTime(day, '{y}-{m}-{d} 00:00:00')
  return publishDays(config).slice(0, mostDays).map(day => ({ start_time: midnight(day), end_time: midnight(nextDay(day)) }))
}
