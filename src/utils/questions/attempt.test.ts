import { expect, it } from 'vitest'
import { attempt } from './attempt'

it('takes the first thing that is accepted and gives up after so many', () => {
  let next = 0
  expect(attempt(() => next++, made => made === 4, 5)).toBe(4)
  expect(() => attempt(() => next++, () => false, 5)).toThrow('出题失败超过次数限制')
  expect(next).toBe(10)
})
