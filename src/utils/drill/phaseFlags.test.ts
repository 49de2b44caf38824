/*
 * Checks flag names per drill and flag values per phase.
 */
import { expect, it } from 'vitest'
import { getFlagNames, getPhaseFlags } from './phaseFlags'

it('returns the flags of a drill, and no flags for a drill that has none', () => {
  expect(getFlagNames('marathon')).toEqual(['question_index', 'equation', 'write_questions'])
  expect(getFlagNames('drawbead')).toEqual([])
  // `question_index` must be present with an empty text; leaving it out fails.
  expect(getPhaseFlags('lightningcal', 'next')).toEqual({ question_index: '', number_image: '1', write_questions: '1' })
})
