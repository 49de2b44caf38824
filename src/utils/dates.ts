/** Dates and durations as the screens write them. Dates are the device's own unless a function says otherwise. */
import { now } from './serviceTime'

type Time = Date | number | string

const two = (value: number) => String(value).padStart(2, '0')

const parts: Record<string, (date: Date) => string> = {
  y: date => two(date.getFullYear()),
  m: date => two(date.getMonth() + 1),
  d: date => two(date.getDate()),
  h: date => two(date.getHours()),
  i: date => two(date.getMinutes()),
  s: date => two(date.getSeconds()),
  a: date => '日一二三四五六'[date.getDay()]!,
}

/** Ten digits are seconds, any other count of digits is milliseconds; all other texts are local dates. */
function toDate(time: Time): Date {
  if (time instanceof Date)
    return time
  const text = String(time)
  if (!/^-?\d+$/.test(text))
    return new Date(text.replaceAll('-', '/'))
  return new Date(Number(text) * (/^\d{10}$/.test(text) ? 1000 : 1))
}

/** A time in a pattern such as "{y}-{m}-{d} 周{a}"; empty for no time or one that can't be read. */
export function parseTime(time: Time | null | undefined, format = '{y}-{m}-{d} {h}:{i}:{s}'): string {
  const date = time ? toDate(time) : undefined
  if (!date || Number.isNaN(date.getTime()))
    return ''
  return format.replace(/\{([ymdhisa])+\}/g, (_, part) => parts[part]!(date))
}

/** A time in milliseconds whose local fields show the wall clock of a zone, wherever the device is. Without one it is the schools'. */
export const getNowDate = (time: number, zone = 8) => Date.parse(new Date(time + (zone || 8) * 3_600_000).toISOString().slice(0, -1))

/** The present in the schools' time. */
export const createNowDate = () => new Date(getNowDate(now()))

/** The day alone, by name when it is today or yesterday. */
export function getFormatDate(time: Time | null | undefined): string {
  const text = parseTime(time, '{y}-{m}-{d}')
  const today = createNowDate()
  const yesterday = createNowDate()
  yesterday.setDate(today.getDate() - 1)
  const names = { [parseTime(today, '{y}-{m}-{d}')]: '今天', [parseTime(yesterday, '{y}-{m}-{d}')]: '昨天' }
  return names[text] ?? text
}

/** An end as people understand it: what ends at midnight ends with the day before. */
export const lastMoment = (end: string) => end.endsWith(' 00:00:00') ? parseTime(toDate(end).getTime() - 1000) : end

/** The same day one month earlier, or that month's last day when it is shorter. */
export function getPreMonthDay(date: string): string {
  const [, year, month, dayOfMonth] = (/^(\d{4})-(\d{1,2})-(\d{1,2})$/.exec(date) ?? []).map(Number)
  if (!month || !dayOfMonth || month > 12 || dayOfMonth > 31) {
    console.warn('日期或格式有误！请输入正确的日期格式（年-月-日）')
    return ''
  }
  const earlier = new Date(year!, month - 1, 0)
  earlier.setDate(Math.min(dayOfMonth, earlier.getDate()))
  return parseTime(earlier, '{y}-{m}-{d}')
}

/** Seconds as "HH:MM:SS". */
export function timeFormat(time: number | string | null | undefined): string {
  const total = Number(String(time ?? 0).replace('秒', ''))
  if (Number.isNaN(total))
    return '00:00:00'
  const seconds = total < 60 ? total : Math.floor(total % 60)
  return `${two(Math.floor(total / 3600))}:${two(Math.floor(total / 60) % 60)}:${seconds < 10 ? '0' : ''}${seconds}`
}

/** By the calendar: where clocks change, a day isn't 24 hours long. */
export function nextDay(date: Date): Date {
  const next = new Date(date)
  next.setDate(next.getDate() + 1)
  return next
}

/** Every day from `start` to `end`, or only those on some weekdays (0 is Sunday). */
export function getRangeDate(start: Date, end: Date, weekdays: readonly number[] = []): Date[] {
  const days: Date[] = []
  for (let date = start; date <= end; date = nextDay(date))
    days.push(date)
  return weekdays.length ? days.filter(date => weekdays.includes(date.getDay())) : days
}
