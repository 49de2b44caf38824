/*
 * Checks the periods with a fixed clock and a foreign time zone, which are both undone after each
 * test.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { changePeriodDay, getMonthUntilToday, getWeekUntilToday } from './period'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

it('the last week and the last month end today, in the time zone of the schools', () => {
  vi.stubEnv('TZ', 'America/New_York')
  // 17:00 UTC is already 01:00 on March 31 at UTC+8, but still March 30 in New York. February 2024
  // has no day 31, so the month begins on its last day, the 29th.
  vi.useFakeTimers({ now: new Date('2024-03-30T17:00:00Z') })
  expect(getWeekUntilToday()).toEqual({ start_time: '2024-03-24', end_time: '2024-03-31' })
  expect(getMonthUntilToday()).toEqual({ start_time: '2024-02-29', end_time: '2024-03-31' })
})

it.each([
  ['start_time', '2024-05-03', '2024-05-03', '2024-05-08'],
  ['start_time', '2024-06-01', '2024-05-08', '2024-06-01'],
  ['end_time', '2024-05-20', '2024-05-01', '2024-05-20'],
  ['end_time', '2024-04-30', '2024-04-30', '2024-05-01'],
] as const)('changes %s to %s, and swaps the two days if they are in the wrong order', (end, day, start_time, end_time) => {
  expect(changePeriodDay({ start_time: '2024-05-01', end_time: '2024-05-08' }, end, day)).toEqual({ start_time, end_time })
})
