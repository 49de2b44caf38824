/*
 * Tests the date functions with fixed inputs and a faked clock. Expected texts are in local time,
 * so inputs are mostly built from local parts, and tests that depend on a time zone set `TZ`
 * themselves.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createNowDate, getDisplayedEndTime, getFormatDate, getNowDate, getPreMonthDay, getRangeDate, parseTime, timeFormat } from './dates'

// Month 2 is March, and 2024 is a leap year, so yesterday is 29 February.
beforeEach(() => vi.useFakeTimers({ now: new Date(2024, 2, 1, 9, 5) }))
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

// In `{hh}` the group keeps only the last letter, so it works like `{h}`. `{x}` isn't a
// placeholder and stays. 0 counts as missing, not as 1970.
it.each([
  ['2024-03-05 08:30:00', undefined, '2024-03-05 08:30:00'],
  ['2024-03-05', '{y}年{m}月{d}日', '2024年03月05日'],
  [new Date(2024, 2, 3), '{y}/{m}/{d} 周{a}', '2024/03/03 周日'],
  [new Date(2024, 2, 4, 7), '{hh}:{ii} {x}', '07:00 {x}'],
  ['-', undefined, ''],
  ['', undefined, ''],
  [0, undefined, ''],
  [null, undefined, ''],
])('formats %j with the pattern %j', (time, format, text) => {
  expect(parseTime(time, format)).toBe(text)
})

it('takes a number of ten digits as seconds, and a longer number as milliseconds', () => {
  const text = parseTime(new Date(1548221490000))
  expect([1548221490, '1548221490', 1548221490000].map(time => parseTime(time))).toEqual([text, text, text])
})

it('shows 今天 (today) and 昨天 (yesterday), also if yesterday was in another month', () => {
  expect(['2024-03-01 23:00:00', '2024-02-29', '2024-02-28', ''].map(getFormatDate)).toEqual(['今天', '昨天', '2024-02-28', ''])
})

// For 2024-03-31, day 0 of March gives 29 February, and the smaller of 31 and 29 is used. For
// January, day 0 leads to December of the year before.
it.each([
  ['2024-03-31', '2024-02-29'],
  ['2023-03-31', '2023-02-28'],
  ['2024-01-15', '2023-12-15'],
  ['2024-11-5', '2024-10-05'],
  ['2024-13-01', ''],
  ['2024-00-01', ''],
  ['yesterday', ''],
])('returns the same day of the previous month for %s', (date, earlier) => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  expect(getPreMonthDay(date)).toBe(earlier)
  expect(warn).toHaveBeenCalledTimes(earlier ? 0 : 1)
  warn.mockRestore()
})

// Fractions are kept only below 60 seconds: 5.5 stays, but 3661.7 leaves 1 second after the hour
// and the minute. Hours aren't limited to 24 or to two digits.
it.each([
  [0, '00:00:00'],
  [5.5, '00:00:05.5'],
  [59, '00:00:59'],
  [60, '00:01:00'],
  [3661.7, '01:01:01'],
  [360000, '100:00:00'],
  ['45秒', '00:00:45'],
  ['abc', '00:00:00'],
  [null, '00:00:00'],
])('formats a duration of %j seconds', (seconds, text) => {
  expect(timeFormat(seconds)).toBe(text)
})

it('shows an end at midnight as the last second of the day before', () => {
  expect(['2026-12-25 00:00:00', '2026-12-25 23:59:59', '2027-01-01 00:00:00'].map(getDisplayedEndTime)).toEqual(['2026-12-24 23:59:59', '2026-12-25 23:59:59', '2026-12-31 23:59:59'])
})

it('returns the days of a range, or only some weekdays', () => {
  const monday = new Date(2024, 2, 4)
  const sunday = new Date(2024, 2, 10)
  const days = (weekdays?: number[]) => getRangeDate(monday, sunday, weekdays).map(date => date.getDate())
  expect(days()).toEqual([4, 5, 6, 7, 8, 9, 10])
  // 1 and 3 are Monday and Wednesday, here 4 and 6 March.
  expect(days([1, 3])).toEqual([4, 6])
  expect(getRangeDate(sunday, monday)).toEqual([])
})

it('returns each day once when daylight saving time ends', () => {
  vi.stubEnv('TZ', 'Europe/Berlin')
  // 27 October has 25 hours in Berlin. Steps of 24 hours would reach 23:00 on the same day and
  // return the 27th twice.
  expect(getRangeDate(new Date(2024, 9, 25), new Date(2024, 9, 29)).map(date => parseTime(date))).toEqual([25, 26, 27, 28, 29].map(day => `2024-10-${day} 00:00:00`))
})

it('returns the local time of a time zone, by default of UTC+8', () => {
  // Daylight saving time ended here 1.5 hours before the tested time.
  vi.stubEnv('TZ', 'Pacific/Auckland')
  vi.setSystemTime('2024-04-06T15:30:00Z')
  expect(parseTime(createNowDate())).toBe('2024-04-06 23:30:00')
  // 15:30 UTC plus 8 hours is 23:30, and minus 5 is 10:30. An offset of 0 falls back to 8.
  expect([0, -5].map(utcOffset => parseTime(getNowDate(Date.now(), utcOffset)))).toEqual(['2024-04-06 23:30:00', '2024-04-06 10:30:00'])
})
