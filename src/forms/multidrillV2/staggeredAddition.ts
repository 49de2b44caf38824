import type { QuestionType } from '../questionTypeForm'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { convertToNumbers, createNumberedOptions, digitSelection, oneToNine } from '../options'

interface StaggeredAdditionChoices {
  /**
   * 1: partial products from the multiplication table (九九) of the digits in `formulas`. 2: partial products with
   * `oneProductDigit` digits.
   */
  type: number
  /** Number of partial products if `type` is 1. */
  strokes: number
  formulas: string[]
  oneProductDigit: number
  /** Number of partial products if `type` is 2. */
  oneProductStroke: number
}

/**
 * Question type 错位相加 (staggered addition): the child adds the partial products of a multiplication. Each row is moved
 * one place further to the right.
 */
export const staggeredAdditionQuestionType: QuestionType<StaggeredAdditionChoices> = {
  name: '错位相加',
  isStaggered: true,
  createChoices: () => ({ type: 1, strokes: 3, formulas: oneToNine, oneProductDigit: 3, oneProductStroke: 2 }),
  fields: [
    { path: 'type', row: '题型', kind: 'choice', options: createNumberedOptions('九九口诀错位加', '错位加综合') },
    { when: ({ type }) => type === 1, fields: [
      { path: 'strokes', label: '笔数', kind: 'number', min: 2, max: 12 },
      { path: 'formulas', row: '口诀', ...digitSelection },
    ] },
    { when: ({ type }) => type === 2, fields: [
      { path: 'oneProductDigit', row: '选项', label: '单积位数', after: '位', kind: 'number', min: 2, max: 7 },
      { path: 'oneProductStroke', label: '单积笔数', after: '笔', kind: 'number', min: 2, max: 7 },
    ] },
  ],
  request: ({ type, strokes, formulas, oneProductDigit, oneProductStroke }) => createQuestionRequest('dislocationAddApi', {
    formula: convertToNumbers(formulas),
    questionType: type,
    questionCount: strokes,
    placeCount: oneProductDigit,
    penCount: oneProductStroke,
  }),
}
