/** A first and a last day, as texts like "2024-05-01": such texts compare as the days do. */
import type { Period } from '@/config/service/teacherCalls'
import { createNowDate, getPreMonthDay, parseTime } from './dates'

const dayOf = (date: Date) => parseTime(date, '{y}-{m}-{d}')

/** In the schools' own time, wherever the device is. */
export const today = () => dayOf(createNowDate())

export function lastWeek(): Period {
  const start = createNowDate()
  start.setDate(start.getDate() - 7)
  return { start_time: dayOf(start), end_time: today() }
}

export const lastMonth = (): Period => ({ start_time: getPreMonthDay(today()), end_time: today() })

/** Another first or last day. One beyond the other end changes places with it. */
export function withDay(period: Period, end: keyof Period, day: string): Period {
  const [start_time, end_time] = [day, period[end === 'start_time' ? 'end_time' : 'start_time']].sort() as [string, string]
  return { start_time, end_time }
}
