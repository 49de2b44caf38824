import { expect, it } from 'vitest'
import { raceTime } from './raceTime'

it.each([
  [0, '00:00.000'],
  [61_005, '01:01.005'],
  [3_599_999, '59:59.999'],
  [6_000_000, '100:00.000'],
])('writes %d ms as %s', (ms, text) => expect(raceTime(ms)).toBe(text))
