/** A first and a last day, as texts like "2024-05-01": such texts compare as the days do. */
import type { Period } from '@/config/service/teacherCalls'
import { createNowDate, getPreMonthDay, parseTime } from './dates'

const dayOf = (date: Date) => parseTime(date, '{y}-{m}-{d}')

/** So many days from now, in the schools' own time, wherever the device is. */
export function dayFromNow(days: number) {
  const date = createNowDate()
  date.setDate(date.getDate() + days)
  return dayOf(date)
}

export const today = () => dayFromNow(0)

export const lastWeek = (): Period => ({ start_time: dayFromNow(-7), end_time: today() })

export const lastMonth = (): Period => ({ start_time: getPreMonthDay(today()), end_time: today() })

/** Another first or last day. One beyond the other end changes places with it. */
export function withDay(period: Period, end: keyof Period, day: string): Period {
  const [start_time, end_time] = [day, period[end === 'start_time' ? 'end_time' : 'start_time']].sort() as [string, string]
  return { start_time, end_time }
}
