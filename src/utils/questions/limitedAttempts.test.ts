import { expect, it } from 'vitest'
import { generateUntilAccepted } from './limitedAttempts'

it('returns the first accepted value, and throws an error after the maximum number of attempts', () => {
  let next = 0
  expect(generateUntilAccepted(() => next++, value => value === 4, 5)).toBe(4)
  expect(() => generateUntilAccepted(() => next++, () => false, 5)).toThrow('出题失败超过次数限制')
  expect(next).toBe(10)
})
