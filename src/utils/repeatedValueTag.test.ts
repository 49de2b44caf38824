import { expect, it } from 'vitest'
import { numAddID, numRemoveID } from './repeatedValueTag'

it('adds a tag to a repeated value, and removes the tag', () => {
  expect(numAddID('5', '6')).toBe('6')
  expect(numAddID(undefined, '5')).toBe('5')
  expect(numAddID('5', '5')).toMatch(/^5_different_\d+$/)
  expect(numRemoveID(numAddID('5', '5'))).toBe('5')
  expect(numRemoveID(numAddID(['1', '-2'], ['1', '-2']))).toEqual(['1', '-2'])
  expect(numRemoveID('5_6')).toBe('5_6')
})
