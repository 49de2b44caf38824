import { expect, it } from 'vitest'
import { attempt } from './attempt'

it('returns the first accepted value, and throws an error after the maximum number of attempts', () => {
  let next = 0
  expect(attempt(() => next++, value => value === 4, 5)).toBe(4)
  expect(() => attempt(() => next++, () => false, 5)).toThrow('出题失败超过次数限制')
  expect(next).toBe(10)
})
