import type { QuestionType } from '../questionTypeForm'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { createOptions } from '../options'
import { digitCountModeField, digitCountSettings, divisorTooLongMessage, toFlag } from './sharedFields'

/**
 * Choices for mode 1. `dividend` and `divisor` are the numbers of digits before the decimal point, `…Frac` the numbers
 * of decimals. The quotient is a whole number ("zc"), or it has a finite ("cj") or infinite ("cbj") number of decimals.
 * `answerRetain` is the number of decimals of the answer. For "cj", 0 means that this number is calculated.
 */
interface DividendChoices { dividend: number, divisor: number, dividendFrac: number, divisorFrac: number, answerRetain: number, type: 'zc' | 'cj' | 'cbj' }

interface DecimalDivisionChoices {
  mode: number
  diy1: DividendChoices
  /** Choices for mode 2. The numbers have the same meaning as in `diy1`. */
  diy2: { quotient: number, divisor: number, quotientFrac: number, divisorFrac: number }
}

const decimalsField = { after: '位小数', kind: 'number', min: 0, max: 4 } as const
const quotientTypeOptions = createOptions(['zc', '整除'], ['cj', '除尽'], ['cbj', '除不尽'])
const decimalQuotientOptions = quotientTypeOptions.slice(1)

const hasDecimals = ({ diy1 }: DecimalDivisionChoices) => diy1.dividendFrac > 0 || diy1.divisorFrac > 0

const getQuotientTypeOptions = (choices: DecimalDivisionChoices) => hasDecimals(choices) ? decimalQuotientOptions : quotientTypeOptions

/** Returns an error message if all rounded answers would be 0, or if the divisor is too long. */
function findRoundedQuotientError({ dividend, divisor, divisorFrac, answerRetain }: DividendChoices): string | undefined {
  // The dividend is below 1, and the service never uses a divisor below 2. So the quotient would be rounded to 0.
  if (!dividend && !answerRetain && divisor === 1 && !divisorFrac)
    return '答案会是0，请多保留几位小数'
  if (divisor > dividend + answerRetain + 1)
    return divisorTooLongMessage
}

/** Returns how many decimals a quotient that needs no rounding can have. */
function getExactQuotientDecimals({ dividendFrac, divisorFrac, answerRetain, type }: DividendChoices): number {
  if (type === 'zc')
    return 0
  if (answerRetain > 0)
    return answerRetain
  return Math.max(0, dividendFrac - divisorFrac)
}

/** Returns an error message if there are no questions, or too few, whose quotient needs no rounding. */
function findExactQuotientError(choices: DividendChoices): string | undefined {
  const { dividend, divisor, dividendFrac, divisorFrac } = choices
  const quotientDecimals = getExactQuotientDecimals(choices)
  const unusedDecimals = divisorFrac + quotientDecimals - dividendFrac
  if (unusedDecimals < 0)
    return '被除数的小数太多，请让答案多保留几位小数'
  const maxDivisorDigits = dividend + quotientDecimals
  // The last decimal of a divisor is never 0. So each unused decimal allows a divisor that is 5 times as large, not 10
  // times. With 3 unused decimals, the largest divisor is 2×2×2 = 8 times smaller, which is about 1 digit.
  const lostDigits = divisorFrac > 0 ? Math.round(unusedDecimals / 3) : 0
  if (divisor > maxDivisorDigits - lostDigits)
    return divisorTooLongMessage
}

/** Question type 除算综合: divisions whose numbers can have decimals. */
export const decimalDivisionQuestionType: QuestionType<DecimalDivisionChoices> = {
  name: '除算综合',
  initial: () => ({
    mode: 1,
    diy1: { dividend: 3, divisor: 1, dividendFrac: 0, divisorFrac: 0, answerRetain: 0, type: 'zc' },
    diy2: { quotient: 2, divisor: 1, quotientFrac: 0, divisorFrac: 0 },
  }),
  fields: [
    digitCountModeField,
    { when: ({ mode }) => mode === 1, fields: [
      { at: 'diy1.dividend', label: '被除数', ...digitCountSettings, min: 0 },
      { at: 'diy1.divisor', label: '除数', ...digitCountSettings, min: 0 },
      { at: 'diy1.dividendFrac', row: '小数设置', label: '被除数', ...decimalsField },
      { at: 'diy1.divisorFrac', label: '除数', ...decimalsField },
      { at: 'diy1.answerRetain', label: '答案保留', ...decimalsField },
      { at: 'diy1.type', row: '参数设置', kind: 'choice', options: getQuotientTypeOptions },
    ] },
    { when: ({ mode }) => mode === 2, fields: [
      { at: 'diy2.divisor', label: '除数', ...digitCountSettings },
      { at: 'diy2.quotient', label: '商', ...digitCountSettings },
      { at: 'diy2.divisorFrac', row: '小数设置', label: '除数', ...decimalsField },
      { at: 'diy2.quotientFrac', label: '商', ...decimalsField },
    ] },
  ],
  correctChoices: (choices, changed) => {
    const isDecimalCount = changed === 'diy1.dividendFrac' || changed === 'diy1.divisorFrac'
    // Select 除尽 (finite decimals), because 整除 (whole quotient) isn't offered for numbers with decimals.
    if (isDecimalCount && hasDecimals(choices))
      choices.diy1.type = 'cj'
  },
  refusal: ({ mode, diy1 }) => {
    if (mode === 2)
      return
    if (!diy1.dividend && !diy1.dividendFrac)
      return '请选择被除数位数'
    if (!diy1.divisor && !diy1.divisorFrac)
      return '请选择除数位数'
    return diy1.type === 'cbj' ? findRoundedQuotientError(diy1) : findExactQuotientError(diy1)
  },
  request: ({ mode, diy1, diy2 }) => {
    const { type } = diy1
    const single_choice = { cj: toFlag(type === 'cj'), cbj: toFlag(type === 'cbj'), zc: toFlag(type === 'zc') }
    if (mode === 1) {
      return createQuestionRequest('divisionQuestionsApi', {
        model: mode,
        bcs_count: diy1.dividend,
        cs_count: diy1.divisor,
        quotient_count: 0,
        dividend_decimal: diy1.dividendFrac,
        divisor_decimal: diy1.divisorFrac,
        quotient_decimal: 0,
        answer_decimal: diy1.answerRetain,
        single_choice,
      })
    }
    return createQuestionRequest('divisionQuestionsApi', {
      model: mode,
      bcs_count: 1,
      cs_count: diy2.divisor,
      quotient_count: diy2.quotient,
      dividend_decimal: 0,
      divisor_decimal: diy2.divisorFrac,
      quotient_decimal: diy2.quotientFrac,
      answer_decimal: 0,
      single_choice,
    })
  },
}
