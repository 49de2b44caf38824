import type { Fields } from '../fieldTypes'
import type { QuestionType } from '../questionTypeForm'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { zeroSelection } from './factorForm'

/** `digits`: digits before the decimal point. `frac`: decimals. `type`: 1 with zeros, 2 without zeros, 3 random. */
interface Factor { digits: number, frac: number, type: number }
interface DecimalMultiplicationChoices { multiplicand: Factor, multiplier: Factor, alternate: boolean, answerRetain: number }

const countDigits = ({ digits, frac }: Factor) => digits + frac
const isTooShortForZero = (factor: Factor) => factor.type === 1 && countDigits(factor) < 2
/** In a number such as 4.7, neither the first digit nor the last decimal can be 0. */
const hasNoPlaceForZero = ({ digits, frac, type }: Factor) => type === 1 && digits === 1 && frac === 1

/** Returns whether the answer is always rounded to 0, for example 0.05×0.8 without decimals. */
function isAnswerAlwaysZero({ multiplicand, multiplier, answerRetain }: DecimalMultiplicationChoices) {
  // A factor with two decimals, one of which must be 0, is at most 0.09.
  const getUpperLimit = ({ digits, frac, type }: Factor) => digits || !(type === 1 && frac === 2) ? 10 ** digits : 0.09
  return getUpperLimit(multiplicand) * getUpperLimit(multiplier) * 10 ** answerRetain < 0.5
}

/** Error messages. The first one whose condition is true is displayed. */
const errorMessages: [isInvalid: (choices: DecimalMultiplicationChoices) => boolean, message: string][] = [
  [({ multiplicand }) => !countDigits(multiplicand), '乘算1和小数位数不能同时为0'],
  [({ multiplier }) => !countDigits(multiplier), '乘算2和小数位数不能同时为0'],
  [({ multiplicand }) => countDigits(multiplicand) > 12, '乘算1和小数总位数小于等于12'],
  [({ multiplier }) => countDigits(multiplier) > 12, '乘算2和小数总位数小于等于12'],
  [({ multiplicand }) => isTooShortForZero(multiplicand), '含“0”必须要乘算1和小数总位数大于等于2'],
  [({ multiplicand }) => hasNoPlaceForZero(multiplicand), '乘算1和小数都为1时不能含0'],
  [({ multiplier }) => isTooShortForZero(multiplier), '含“0”必须要乘算2和小数总位数大于等于2'],
  [({ multiplier }) => hasNoPlaceForZero(multiplier), '乘算2和小数都为1时不能含0'],
  [({ answerRetain }) => answerRetain > 4, '答案保留最大4位'],
  [isAnswerAlwaysZero, '答案会是0，请多保留几位小数'],
]

const createFactorConfig = ({ digits, frac, type }: Factor) => ({ numberCount: digits, decimalCount: frac, keepZero: type, zeroCount: 1 })

/** Creates the question type 乘算综合: multiplications whose factors can have decimals. */
export function createDecimalMultiplicationQuestionType(isTeacher: boolean): QuestionType<DecimalMultiplicationChoices> {
  const createFactorFields = (name: 'multiplicand' | 'multiplier', heading: string): Fields<DecimalMultiplicationChoices> => [
    { path: `${name}.digits`, row: heading, label: isTeacher ? '整数' : undefined, after: '位', kind: 'number', min: 0, max: 10 },
    { path: `${name}.frac`, label: '小数', after: '位', kind: 'number', min: 0, max: 4 },
    { path: `${name}.type`, ...zeroSelection },
  ]
  return {
    name: '乘算综合',
    createChoices: () => ({ multiplicand: { digits: 3, frac: 0, type: 2 }, multiplier: { digits: 3, frac: 0, type: 2 }, alternate: false, answerRetain: 0 }),
    fields: [
      ...createFactorFields('multiplicand', '乘数1'),
      ...createFactorFields('multiplier', '乘数2'),
      { path: 'alternate', row: '', label: '乘数交替互换位置', kind: 'switch' },
      { path: 'answerRetain', label: '答案保留', after: '位小数', kind: 'number', min: 0, max: 4 },
    ],
    findError: choices => errorMessages.find(([isInvalid]) => isInvalid(choices))?.[1],
    // The service calls the first factor `multiplier`, but the form calls the same factor `multiplicand`.
    request: ({ multiplicand, multiplier, answerRetain, alternate }) => createQuestionRequest('synthesisMultipliApi', {
      multiplierConfig: createFactorConfig(multiplicand),
      multiplicandConfig: createFactorConfig(multiplier),
      answerDecimalCount: answerRetain,
      isInterchange: alternate,
    }),
  }
}
