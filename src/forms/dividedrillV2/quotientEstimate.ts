import type { QuestionType } from '../questionTypeForm'
import type { DivisionTypes } from './sharedFields'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { createOptions } from '../options'
import { digitCountSettings, divisionTypeSelection, onlyBigPossibleMessage, toFlag } from './sharedFields'

interface EstimateChoices {
  /** Number of digits of the dividend. */
  dividend: number
  /** Number of digits of the divisor. */
  divisor: number
  /** Only for divisors with one digit, which have no estimating method. */
  type1: DivisionTypes
  /**
   * Estimating methods for divisors with two or more digits. The child divides by the first digit of the divisor
   * (csgs), by the first digit plus 1 (csgs1), or by the first two digits (csgs2).
   */
  type2: ('csgs' | 'csgs1' | 'csgs2')[]
}

/** Creates the question type 估商训练 (estimating quotients): the child estimates the first digit of a quotient. */
export function createQuotientEstimateQuestionType(isTeacher: boolean): QuestionType<EstimateChoices> {
  return {
    name: '估商训练',
    createChoices: () => ({ dividend: 2, divisor: isTeacher ? 1 : 2, type1: ['big', 'small'], type2: ['csgs', 'csgs1', 'csgs2'] }),
    fields: [
      { path: 'dividend', row: '位数选择', label: '被除数', ...digitCountSettings },
      { path: 'divisor', label: '除数', ...digitCountSettings, max: ({ dividend }) => dividend },
      { path: 'type1', row: '题型选择', ...divisionTypeSelection, all: [], when: ({ divisor }) => divisor === 1 },
      {
        path: 'type2',
        row: '题型选择',
        kind: 'several',
        options: createOptions(['csgs', '除首估商'], ['csgs1', '除首加一估商'], ['csgs2', '除二位估商']),
        all: [],
        when: ({ divisor }) => divisor > 1,
      },
    ],
    findError: ({ dividend, type1 }) => dividend === 1 && type1.join() === 'small' && onlyBigPossibleMessage,
    request: ({ dividend, divisor, type1, type2 }) => createQuestionRequest('appraiserApi', {
      bcs_count: dividend,
      cs_count: divisor,
      options: {
        big: toFlag(type1.includes('big')),
        small: toFlag(type1.includes('small')),
        csgs: toFlag(type2.includes('csgs')),
        csgs_1: toFlag(type2.includes('csgs1')),
        csgs_2: toFlag(type2.includes('csgs2')),
      },
    }),
  }
}
