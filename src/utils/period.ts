/** Periods with a first and a last day. Days are texts such as "2024-05-01", so they can be compared as texts. */
import type { Period } from '@/config/service/teacherCalls'
import { createNowDate, getPreMonthDay, parseTime } from './dates'

const formatDay = (date: Date) => parseTime(date, '{y}-{m}-{d}')

/** Returns the day `dayCount` days after today, in the time zone of the schools (UTC+8). */
export function addDaysToToday(dayCount: number): string {
  const date = createNowDate()
  date.setDate(date.getDate() + dayCount)
  return formatDay(date)
}

export const getToday = (): string => addDaysToToday(0)

/** Returns the period from the same weekday of last week until today. */
export const getWeekUntilToday = (): Period => ({ start_time: addDaysToToday(-7), end_time: getToday() })

/** Returns the period from the same day of last month until today. */
export const getMonthUntilToday = (): Period => ({ start_time: getPreMonthDay(getToday()), end_time: getToday() })

/** Changes the first or the last day of a period. Swaps both days if they would be in the wrong order. */
export function changePeriodDay(period: Period, changedEnd: keyof Period, day: string): Period {
  const [start_time, end_time] = [day, period[changedEnd === 'start_time' ? 'end_time' : 'start_time']].sort() as [string, string]
  return { start_time, end_time }
}
