/** Formats dates and durations. Dates are in the device's time zone unless a function says otherwise. */
import { getServiceTime } from './serviceTime'

type Time = Date | number | string

const padToTwoDigits = (value: number) => String(value).padStart(2, '0')

/** The placeholders of a date pattern. */
const placeholders: Record<string, (date: Date) => string> = {
  y: date => padToTwoDigits(date.getFullYear()),
  m: date => padToTwoDigits(date.getMonth() + 1),
  d: date => padToTwoDigits(date.getDate()),
  h: date => padToTwoDigits(date.getHours()),
  i: date => padToTwoDigits(date.getMinutes()),
  s: date => padToTwoDigits(date.getSeconds()),
  a: date => '日一二三四五六'[date.getDay()]!,
}

/** Converts a time to a date. A number of ten digits is in seconds, any other number in ms. Texts are local dates. */
function toDate(time: Time): Date {
  if (time instanceof Date)
    return time
  const text = String(time)
  // "2024-03-05" would be parsed as UTC, but "2024/03/05" is parsed as local time.
  if (!/^-?\d+$/.test(text))
    return new Date(text.replaceAll('-', '/'))
  return new Date(Number(text) * (/^\d{10}$/.test(text) ? 1000 : 1))
}

/** Formats a time with a pattern such as "{y}-{m}-{d} 周{a}". Returns '' for a missing or invalid time. */
export function parseTime(time: Time | null | undefined, format = '{y}-{m}-{d} {h}:{i}:{s}'): string {
  const date = time ? toDate(time) : undefined
  if (!date || Number.isNaN(date.getTime()))
    return ''
  return format.replace(/\{([ymdhisa])+\}/g, (_, placeholder) => placeholders[placeholder]!(date))
}

/**
 * Shifts a timestamp so that the device displays it as the local time of another time zone. `utcOffset` is in hours. 0
 * means UTC+8, like the default, because the schools are in that time zone.
 */
export const getNowDate = (time: number, utcOffset = 8): number => Date.parse(new Date(time + (utcOffset || 8) * 3_600_000).toISOString().slice(0, -1))

/** Returns the current time of the schools (UTC+8), whatever time zone the device uses. */
export const createNowDate = (): Date => new Date(getNowDate(getServiceTime()))

/** Formats a time as a date such as "2024-02-28", or as "今天" (today) or "昨天" (yesterday). */
export function getFormatDate(time: Time | null | undefined): string {
  const text = parseTime(time, '{y}-{m}-{d}')
  const today = createNowDate()
  const yesterday = createNowDate()
  yesterday.setDate(today.getDate() - 1)
  const dayNames = { [parseTime(today, '{y}-{m}-{d}')]: '今天', [parseTime(yesterday, '{y}-{m}-{d}')]: '昨天' }
  return dayNames[text] ?? text
}

/** Changes an end at midnight to one second earlier, so that users see the day before as the last day. */
export const getDisplayedEndTime = (endTime: string): string => endTime.endsWith(' 00:00:00') ? parseTime(toDate(endTime).getTime() - 1000) : endTime

/** Returns the same day of the previous month, or the last day of that month if the month is too short. */
export function getPreMonthDay(date: string): string {
  const [, year, month, dayOfMonth] = (/^(\d{4})-(\d{1,2})-(\d{1,2})$/.exec(date) ?? []).map(Number)
  if (!month || !dayOfMonth || month > 12 || dayOfMonth > 31) {
    console.warn('日期或格式有误！请输入正确的日期格式（年-月-日）')
    return ''
  }
  const earlierDate = new Date(year!, month - 1, 0)
  earlierDate.setDate(Math.min(dayOfMonth, earlierDate.getDate()))
  return parseTime(earlierDate, '{y}-{m}-{d}')
}

/** Formats a duration in seconds as "HH:MM:SS". */
export function timeFormat(durationInSeconds: number | string | null | undefined): string {
  const totalSeconds = Number(String(durationInSeconds ?? 0).replace('秒', ''))
  if (Number.isNaN(totalSeconds))
    return '00:00:00'
  const seconds = totalSeconds < 60 ? totalSeconds : Math.floor(totalSeconds % 60)
  return `${padToTwoDigits(Math.floor(totalSeconds / 3600))}:${padToTwoDigits(Math.floor(totalSeconds / 60) % 60)}:${seconds < 10 ? '0' : ''}${seconds}`
}

export function getNextDay(date: Date): Date {
  const next = new Date(date)
  // Adding 24 hours would be wrong on a day on which daylight saving time begins or ends.
  next.setDate(next.getDate() + 1)
  return next
}

/** Returns every day from `start` to `end`. With `weekdays`, only days on these weekdays (0 = Sunday). */
export function getRangeDate(start: Date, end: Date, weekdays: readonly number[] = []): Date[] {
  const days: Date[] = []
  for (let date = start; date <= end; date = getNextDay(date))
    days.push(date)
  return weekdays.length ? days.filter(date => weekdays.includes(date.getDay())) : days
}
