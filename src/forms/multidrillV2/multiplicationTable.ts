/** Question types for multiplications of numbers with one or two digits. */
import type { QuestionType } from '../questionTypeForm'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { convertToNumbers, createNumberedOptions, createOptions, digitSelection, oneToNine } from '../options'

interface TableChoices {
  /** Selected digits. Each question has at least one of them as a factor. */
  formulas: string[]
  /** True for fill-in questions, in which one of the numbers is left out. */
  fill: boolean
  /** Numbers that can be left out: the first factor ("multiplier"), the second factor ("multiplicand"), the product. */
  fillTypes: string[]
}

/** Creates the question type 九九口诀, which practises the multiplication table. */
export function createMultiplicationTableQuestionType(isTeacher: boolean): QuestionType<TableChoices> {
  return {
    name: '九九口诀',
    createChoices: () => ({ formulas: oneToNine, fill: true, fillTypes: ['multiplier', 'multiplicand', 'product'] }),
    fields: [
      { path: 'formulas', row: '口诀', ...digitSelection },
      { path: 'fill', row: '填空', kind: 'switch', off: '否', on: '是' },
      { path: 'fillTypes', kind: 'several', options: createOptions(['multiplier', '乘数一'], ['multiplicand', '乘数二'], ['product', '积']), keepsOne: true, when: ({ fill }) => fill },
    ],
    request: ({ formulas, fill, fillTypes }) => createQuestionRequest('jiujiuFormulaApi', { formula: convertToNumbers(formulas), isFill: fill, fillValue: fillTypes }),
    questions: () => isTeacher ? { modes: ['看心算', '看珠算'] } : {},
  }
}

/**
 * Question type 1位乘2位: multiplications such as 47×3. The user chooses which of the two partial products (4×3 and 7×3)
 * have a carry (进位).
 */
export const oneByTwoDigitMultiplicationQuestionType: QuestionType<{ multiplier: string[], carry: number }> = {
  name: '1位乘2位',
  createChoices: () => ({ multiplier: oneToNine, carry: 1 }),
  fields: [
    { path: 'multiplier', row: '乘数2', ...digitSelection },
    { path: 'carry', row: '进位', kind: 'choice', options: createNumberedOptions('进位，进位', '进位，不进位', '不进位，进位', '不进位，不进位', '随机') },
  ],
  findError: ({ multiplier, carry }) => carry < 4 && multiplier.join() === '1' && '乘1没有进位，请再选一个数字',
  request: ({ multiplier, carry }) => createQuestionRequest('oneMultipliTwoApi', { formula: convertToNumbers(multiplier), carryType: carry }),
}
