/*
 * Checks that flag names are collected without duplicates, and that a drill without an entry gives
 * an empty list.
 */
import { expect, it } from 'vitest'
import { flagNames, phaseFlags } from './flags'

it('returns the flags of a drill, and no flags for a drill that has none', () => {
  expect(flagNames('marathon')).toEqual(['question_index', 'equation', 'write_questions'])
  expect(flagNames('drawbead')).toEqual([])
  expect(phaseFlags('lightningcal', 'next')).toEqual({ question_index: '', number_image: '1', write_questions: '1' })
})
