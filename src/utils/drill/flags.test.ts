import { expect, it } from 'vitest'
import { flagNames, phaseFlags } from './flags'

it('knows the marks of each drill', () => {
  expect(flagNames('marathon')).toEqual(['question_index', 'equation', 'write_questions'])
  expect(flagNames('drawbead')).toEqual([])
  expect(phaseFlags('lightningcal', 'next')).toEqual({ question_index: '', number_image: '1', write_questions: '1' })
})
