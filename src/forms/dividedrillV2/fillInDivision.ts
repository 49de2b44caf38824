import type { QuestionType } from '../questionTypeForm'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { convertToNumbers, createOptions, digitSelection, oneToNine } from '../options'

interface FillInChoices {
  /** Selected divisors, 1 to 9. */
  formulas: string[]
  /** Numbers that can be left out: the dividend (bcs), the divisor (cs) or the quotient (s). */
  fill: ('bcs' | 'cs' | 's')[]
}

/**
 * Creates the question type 九九填空: small divisions such as 12÷3=4, with one number left out. If `hasRemainder` is true,
 * creates 有余填空, which has divisions such as 13÷3=4......1.
 */
export function createFillInDivisionQuestionType(isTeacher: boolean, hasRemainder: boolean): QuestionType<FillInChoices> {
  return {
    name: hasRemainder ? '有余填空' : '九九填空',
    createChoices: () => ({ formulas: oneToNine, fill: ['bcs', 'cs', 's'] }),
    fields: [
      { path: 'formulas', row: '口诀', ...digitSelection },
      { path: 'fill', row: '填空', kind: 'several', options: createOptions(['bcs', '填被除数'], ['cs', '填除数'], ['s', '填商']), all: ['bcs'], keepsOne: true },
    ],
    findError: ({ formulas }) => hasRemainder && formulas.join() === '1' && '除以1没有余数，请再选一个数字',
    request: ({ formulas, fill }) => createQuestionRequest(hasRemainder ? 'fillInRemainderApi' : 'jiujiuFillGapApi', { counting_options: convertToNumbers(formulas), filling_options: fill }),
    questions: () => ({ modes: isTeacher ? ['看心算', '看珠算'] : ['看心算', '看珠算', '听珠算'] }),
  }
}
