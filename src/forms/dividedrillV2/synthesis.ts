import type { Family } from '../families'
import { ask } from '@/config/service/generationCalls'
import { listed } from '../options'
import { flag, length, mode, tooLong } from './common'

interface Synthesis {
  mode: number
  diy1: { dividend: number, divisor: number, dividendFrac: number, divisorFrac: number, answerRetain: number, type: 'zc' | 'cj' | 'cbj' }
  diy2: { quotient: number, divisor: number, quotientFrac: number, divisorFrac: number }
}

const places = { after: '位小数', kind: 'number', min: 0, max: 4 } as const
const withDecimals = ({ diy1 }: Synthesis) => diy1.dividendFrac > 0 || diy1.divisorFrac > 0

/** Quotients of any length, with decimals; they are whole, end or don't. */
export const synthesis: Family<Synthesis> = {
  name: '除算综合',
  initial: () => ({
    mode: 1,
    diy1: { dividend: 3, divisor: 1, dividendFrac: 0, divisorFrac: 0, answerRetain: 0, type: 'zc' },
    diy2: { quotient: 2, divisor: 1, quotientFrac: 0, divisorFrac: 0 },
  }),
  fields: [
    mode,
    { when: ({ mode }) => mode === 1, fields: [
      { at: 'diy1.dividend', label: '被除数', ...length, min: 0 },
      { at: 'diy1.divisor', label: '除数', ...length, min: 0 },
      { at: 'diy1.dividendFrac', row: '小数设置', label: '被除数', ...places },
      { at: 'diy1.divisorFrac', label: '除数', ...places },
      { at: 'diy1.answerRetain', label: '答案保留', ...places },
      { at: 'diy1.type', row: '参数设置', kind: 'choice', options: choices => listed(['zc', '整除'], ['cj', '除尽'], ['cbj', '除不尽']).slice(withDecimals(choices) ? 1 : 0) },
    ] },
    { when: ({ mode }) => mode === 2, fields: [
      { at: 'diy2.divisor', label: '除数', ...length },
      { at: 'diy2.quotient', label: '商', ...length },
      { at: 'diy2.divisorFrac', row: '小数设置', label: '除数', ...places },
      { at: 'diy2.quotientFrac', label: '商', ...places },
    ] },
  ],
  settle: (choices, changed) => {
    // Only whole numbers divide without a rest that is written on.
    if ((changed === 'diy1.dividendFrac' || changed === 'diy1.divisorFrac') && withDecimals(choices))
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
      // Something of the answer must be left when it is rounded. Nothing is divided by 1.
      if (!dividend && !answerRetain && divisor === 1 && !divisorFrac)
        return '答案会是0，请多保留几位小数'
      return divisor > dividend + answerRetain + 1 && tooLong
    }
    const kept = type === 'zc' ? 0 : answerRetain || Math.max(0, dividendFrac - divisorFrac)
    if (dividendFrac > divisorFrac + kept)
      return '被除数的小数太多，请让答案多保留几位小数'
    // A last decimal is never 0. So a divisor that has one isn't made of tens, but of twos or fives.
    const lost = divisorFrac && Math.log10(2) * Math.max(0, divisorFrac + kept - dividendFrac)
    // Of those that only just fit there are too few for a set.
    return divisor - 0.4 > dividend + kept - lost && tooLong
  },
  request: ({ mode, diy1, diy2 }) => {
    const first = mode === 1
    return ask('divisionQuestionsApi', {
      model: mode,
      bcs_count: first ? diy1.dividend : 1,
      cs_count: first ? diy1.divisor : diy2.divisor,
      quotient_count: first ? 0 : diy2.quotient,
      dividend_decimal: first ? diy1.dividendFrac : 0,
      divisor_decimal: first ? diy1.divisorFrac : diy2.divisorFrac,
      quotient_decimal: first ? 0 : diy2.quotientFrac,
      answer_decimal: first ? diy1.answerRetain : 0,
      single_choice: { cj: flag(diy1.type === 'cj'), cbj: flag(diy1.type === 'cbj'), zc: flag(diy1.type === 'zc') },
    })
  },
}
