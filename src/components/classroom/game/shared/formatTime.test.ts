import { expect, it } from 'vitest'
import { formatMinutesAndSeconds } from './formatTime'

it.each([[0, '00:00'], [9, '00:09'], [61.7, '01:01'], [3599, '59:59'], [3600, '00:00'], [3675, '01:15']])('formats %d seconds as %s', (seconds, formatted) => {
  expect(formatMinutesAndSeconds(seconds)).toBe(formatted)
})
