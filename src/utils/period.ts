/** Periods with a first and a last day. Days are texts such as "2024-05-01", so they can be compared as texts. */
import type { Period } from '@/config/service/teacherCalls'
import { createNowDate, getPreMonthDay, parseTime } from './dates'

const formatDay = (date: Date) => parseTime(date, '{y}-{m}-{d}')

/** Returns the day `dayCount` days after today, in the time zone of the schools (UTC+8). */
export function dayFromNow(dayCount: number): string {
  const date = createNowDate()
  date.setDate(date.getDate() + dayCount)
  return formatDay(date)
}

export const today = (): string => dayFromNow(0)

export const lastWeek = (): Period => ({ start_time: dayFromNow(-7), end_time: today() })

export const lastMonth = (): Period => ({ start_time: getPreMonthDay(today()), end_time: today() })

/** Changes the first or the last day of a period. Swaps both days if they would be in the wrong order. */
export function withDay(period: Period, changedEnd: keyof Period, day: string): Period {
  const [start_time, end_time] = [day, period[changedEnd === 'start_time' ? 'end_time' : 'start_time']].sort() as [string, string]
  return { start_time, end_time }
}
