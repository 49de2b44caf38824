/*
 * Checks the flag names gathered across a drill's phases, and one phase's values.
 */
import { expect, it } from 'vitest'
import { getLocalStorageFlagNames, getLocalStorageFlags } from './localStorageFlags'

it('returns the flags of a drill, and no flags for a drill that has none', () => {
  // The order counts, and it is that of first appearance: `write_questions` first occurs in the
  // operand phase.
  expect(getLocalStorageFlagNames('marathon')).toEqual(['question_index', 'equation', 'write_questions'])
  expect(getLocalStorageFlagNames('drawbead')).toEqual([])
  expect(getLocalStorageFlags('lightningcal', 'next')).toEqual({ question_index: '', number_image: '1', write_questions: '1' })
})
