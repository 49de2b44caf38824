import type { QuestionType } from '../questionTypeForm'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { createOptions } from '../options'
import { digitCountModeField, digitCountSettings, divisorTooLongMessage, toFlag } from './sharedFields'

interface DecimalDivisionChoices {
  mode: number
  /**
   * For mode 1. `dividend` and `divisor` are the numbers of digits before the decimal point, `…Frac` the numbers of
   * decimals. The quotient is a whole number ("zc"), or it has a finite ("cj") or infinite ("cbj") number of decimals.
   */
  diy1: { dividend: number, divisor: number, dividendFrac: number, divisorFrac: number, answerRetain: number, type: 'zc' | 'cj' | 'cbj' }
  /** For mode 2. The numbers have the same meaning as in `diy1`. */
  diy2: { quotient: number, divisor: number, quotientFrac: number, divisorFrac: number }
}

const decimalsField = { after: '位小数', kind: 'number', min: 0, max: 4 } as const
const hasDecimals = ({ diy1 }: DecimalDivisionChoices) => diy1.dividendFrac > 0 || diy1.divisorFrac > 0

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
      { at: 'diy1.type', row: '参数设置', kind: 'choice', options: choices => createOptions(['zc', '整除'], ['cj', '除尽'], ['cbj', '除不尽']).slice(hasDecimals(choices) ? 1 : 0) },
    ] },
    { when: ({ mode }) => mode === 2, fields: [
      { at: 'diy2.divisor', label: '除数', ...digitCountSettings },
      { at: 'diy2.quotient', label: '商', ...digitCountSettings },
      { at: 'diy2.divisorFrac', row: '小数设置', label: '除数', ...decimalsField },
      { at: 'diy2.quotientFrac', label: '商', ...decimalsField },
    ] },
  ],
  correctChoices: (choices, changed) => {
    // Select 除尽 (finite decimals), because 整除 (whole quotient) isn't offered for numbers with decimals.
    if ((changed === 'diy1.dividendFrac' || changed === 'diy1.divisorFrac') && hasDecimals(choices))
      choices.diy1.type = 'cj'
  },
  refusal: ({ mode, diy1: { dividend, divisor, dividendFrac, divisorFrac, answerRetain, type } }) => {
    if (mode === 2)
      return
    if (!dividend && !dividendFrac)
      return '请选择被除数位数'
    if (!divisor && !divisorFrac)
      return '请选择除数位数'
    if (type === 'cbj') {
      // The dividend is below 1, and the service never uses a divisor below 2. So the quotient would be rounded to 0.
      if (!dividend && !answerRetain && divisor === 1 && !divisorFrac)
        return '答案会是0，请多保留几位小数'
      return divisor > dividend + answerRetain + 1 && divisorTooLongMessage
    }
    const answerDecimals = type === 'zc' ? 0 : answerRetain || Math.max(0, dividendFrac - divisorFrac)
    if (dividendFrac > divisorFrac + answerDecimals)
      return '被除数的小数太多，请让答案多保留几位小数'
    // The last decimal is never 0. So the digits of a divisor with decimals are a multiple of 2 or of 5, but never of
    // both. Because of this, the divisor must have fewer digits.
    const lostDigits = divisorFrac && Math.log10(2) * Math.max(0, divisorFrac + answerDecimals - dividendFrac)
    // The divisor could have up to 1 digit more than the calculated number. But if it has more than 0.4 digits more,
    // there are too few different questions.
    return divisor - 0.4 > dividend + answerDecimals - lostDigits && divisorTooLongMessage
  },
  request: ({ mode, diy1, diy2 }) => {
    const isDividendMode = mode === 1
    return createQuestionRequest('divisionQuestionsApi', {
      model: mode,
      bcs_count: isDividendMode ? diy1.dividend : 1,
      cs_count: isDividendMode ? diy1.divisor : diy2.divisor,
      quotient_count: isDividendMode ? 0 : diy2.quotient,
      dividend_decimal: isDividendMode ? diy1.dividendFrac : 0,
      divisor_decimal: isDividendMode ? diy1.divisorFrac : diy2.divisorFrac,
      quotient_decimal: isDividendMode ? 0 : diy2.quotientFrac,
      answer_decimal: isDividendMode ? diy1.answerRetain : 0,
      single_choice: { cj: toFlag(diy1.type === 'cj'), cbj: toFlag(diy1.type === 'cbj'), zc: toFlag(diy1.type === 'zc') },
    })
  },
}
