import { expect, it } from 'vitest'
import { formatStopwatchTime } from './stopwatchTime'

it.each([
  [0, '00:00.000'],
  [61_005, '01:01.005'],
  [3_599_999, '59:59.999'],
  [6_000_000, '100:00.000'],
])('writes %d ms as %s', (ms, text) => expect(formatStopwatchTime(ms)).toBe(text))
