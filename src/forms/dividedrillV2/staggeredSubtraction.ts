import type { QuestionType } from '../questionTypeForm'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { convertToNumbers, createNumberedOptions, digitSelection, oneToNine } from '../options'
import { digitCountSettings } from './sharedFields'

interface StaggeredSubtractionChoices {
  /** 1: divisors with one digit, which the user selects in `formulas`. 2: divisors with `cDigit` digits. */
  type: number
  /** Number of subtractions if `type` is 1. */
  strokes: number
  formulas: string[]
  cDigit: number
  /** Number of subtractions if `type` is 2. */
  cStrokes: number
}

/**
 * Question type 错位相减 (staggered subtraction): the child subtracts the partial products of a division, as in a long
 * division. The answer is the remainder.
 */
export const staggeredSubtractionQuestionType: QuestionType<StaggeredSubtractionChoices> = {
  name: '错位相减',
  isStaggered: true,
  hasNoWrittenEquation: true,
  createChoices: () => ({ type: 1, strokes: 3, formulas: oneToNine, cDigit: 2, cStrokes: 3 }),
  fields: [
    { path: 'type', row: '题型', kind: 'choice', options: createNumberedOptions('九九口诀错位减', '错位减综合') },
    { when: ({ type }) => type === 1, fields: [
      { path: 'strokes', label: '笔数', kind: 'number', min: 1, max: 50 },
      { path: 'formulas', row: '口诀', ...digitSelection },
    ] },
    { when: ({ type }) => type === 2, fields: [
      { path: 'cDigit', row: '选项', label: '位数', ...digitCountSettings, max: 50 },
      { path: 'cStrokes', label: '笔数', after: '笔', kind: 'number', min: 1, max: 50 },
    ] },
  ],
  request: ({ type, strokes, formulas, cDigit, cStrokes }) =>
    createQuestionRequest('dislocationMinusApi', { model: type, line_count: type === 1 ? strokes : cStrokes, cs_count: cDigit, cs_list: convertToNumbers(formulas) }),
  // In homework, the rows are always shown below each other, so the teacher can't choose a layout.
  questions: () => ({ layouts: [] }),
}
