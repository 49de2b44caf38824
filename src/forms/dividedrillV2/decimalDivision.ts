import type { QuestionType } from '../questionTypeForm'
import type { DivisionDigits } from './decimalDivisionErrors'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { createOptions } from '../options'
import { findExactQuotientError, findRoundedQuotientError } from './decimalDivisionErrors'
import { digitCountModeField, digitCountSettings, isDividendMode, isQuotientMode, toFlag } from './sharedFields'

/** Choices for mode 1. */
interface DividendChoices extends DivisionDigits {
  /** The quotient is a whole number ("zc"), or it has a finite ("cj") or infinite ("cbj") number of decimals. */
  type: 'zc' | 'cj' | 'cbj'
  /** The number of decimals that the user has set for the answer. See `getQuotientDecimals`. */
  answerRetain: number
}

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

/** Returns how many decimals the answer has. */
export function getQuotientDecimals({ type, answerRetain, dividendFrac, divisorFrac }: Omit<DividendChoices, 'dividend' | 'divisor'>): number {
  if (type === 'zc')
    return 0
  // A finite quotient isn't rounded. So 0 means that the user has set no number, and it is calculated: 1.25÷0.5 gets
  // 2-1 = 1 decimal.
  if (type === 'cj' && !answerRetain)
    return Math.max(0, dividendFrac - divisorFrac)
  return answerRetain
}

/** Question type 除算综合: divisions whose numbers can have decimals. */
export const decimalDivisionQuestionType: QuestionType<DecimalDivisionChoices> = {
  name: '除算综合',
  createChoices: () => ({
    mode: 1,
    diy1: { dividend: 3, divisor: 1, dividendFrac: 0, divisorFrac: 0, answerRetain: 0, type: 'zc' },
    diy2: { quotient: 2, divisor: 1, quotientFrac: 0, divisorFrac: 0 },
  }),
  fields: [
    digitCountModeField,
    { when: isDividendMode, fields: [
      { path: 'diy1.dividend', label: '被除数', ...digitCountSettings, min: 0 },
      { path: 'diy1.divisor', label: '除数', ...digitCountSettings, min: 0 },
      { path: 'diy1.dividendFrac', row: '小数设置', label: '被除数', ...decimalsField },
      { path: 'diy1.divisorFrac', label: '除数', ...decimalsField },
      { path: 'diy1.answerRetain', label: '答案保留', ...decimalsField },
      { path: 'diy1.type', row: '参数设置', kind: 'choice', options: getQuotientTypeOptions },
    ] },
    { when: isQuotientMode, fields: [
      { path: 'diy2.divisor', label: '除数', ...digitCountSettings },
      { path: 'diy2.quotient', label: '商', ...digitCountSettings },
      { path: 'diy2.divisorFrac', row: '小数设置', label: '除数', ...decimalsField },
      { path: 'diy2.quotientFrac', label: '商', ...decimalsField },
    ] },
  ],
  adjustChoices: (choices, changed) => {
    const isDecimalCount = changed === 'diy1.dividendFrac' || changed === 'diy1.divisorFrac'
    // Select 除尽 (finite decimals), because 整除 (whole quotient) isn't offered for numbers with decimals.
    if (isDecimalCount && hasDecimals(choices))
      choices.diy1.type = 'cj'
  },
  findError: (choices) => {
    if (isQuotientMode(choices))
      return
    const { diy1 } = choices
    if (!diy1.dividend && !diy1.dividendFrac)
      return '请选择被除数位数'
    if (!diy1.divisor && !diy1.divisorFrac)
      return '请选择除数位数'
    const quotientDecimals = getQuotientDecimals(diy1)
    if (diy1.type === 'cbj')
      return findRoundedQuotientError(diy1, quotientDecimals)
    return findExactQuotientError(diy1, quotientDecimals)
  },
  request: (choices) => {
    const { mode, diy1, diy2 } = choices
    const { type } = diy1
    const single_choice = { cj: toFlag(type === 'cj'), cbj: toFlag(type === 'cbj'), zc: toFlag(type === 'zc') }
    if (isDividendMode(choices)) {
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
