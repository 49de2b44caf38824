/*
 * Builds the definition of one question family as a single object: starting choices, visible
 * fields, correction after a change, the check for impossible choices and the service request. The
 * operand lengths and their counts go through the shared span helpers, so the code here adds what
 * is particular to decimals: the number of decimal places and an allowed length of 0.
 */
import type { Family } from '../families'
import type { Span } from './span'
import { ask } from '@/config/service/generationCalls'
import { counts } from '@/utils/questions/counts'
import { counted } from '../options'
import { noneToSubtract, sign, sort } from './signs'
import { farthest, inAll, lengthsIn, perLength, settleSpan, shortest, spanBody } from './span'

interface DecimalChainChoices extends Span { mode: number, multiSort: number, advance: boolean, numCode: number, decimal: number }

/** Creates the question family 小数训练: chains whose operands can have decimals. */
export function decimals(isTeacher: boolean): Family<DecimalChainChoices> {
  // `isTeacher` is captured when the family is created, so one family object serves one edition.
  return {
    name: '小数训练',
    // Spreading `false` adds nothing, so students keep the first values; for teachers the later
    // keys win, for example `decimal` 2 instead of 0.
    initial: () => ({
      mode: 1,
      multiSort: 2,
      advance: false,
      numCode: 1,
      digits: counts(1),
      mindigits: 1,
      maxdigits: 1,
      decimal: 0,
      strokes: 1,
      ...isTeacher && { mode: 4, multiSort: 1, digits: counts(1, {}, 0), mindigits: 0, maxdigits: 0, decimal: 2, strokes: 5 },
    }),
    fields: [
      sign,
      sort,
      { at: 'numCode', label: '数码', kind: 'cycle', options: counted('均匀', '随机'), picked: true },
      { at: 'advance', kind: 'switch', off: '基础', on: '进阶' },
      { ...shortest, min: 0, apart: true },
      { ...farthest, min: 0 },
      { at: 'decimal', label: '小数', after: '位', kind: 'number', min: 0, max: 6 },
      inAll,
      ...perLength(),
    ],
    settle: (choices, changed) => settleSpan(choices, changed, { width: 4 }),
    // Length 0 is refused only when `decimal` is 0, because such an operand would have no digits
    // at all. With `decimal` 2 it passes this test, and the subtraction check decides.
    refusal: (choices) => {
      const operandLengths = lengthsIn(choices)
      return !choices.decimal && operandLengths.includes(0) ? '没有小数时，位数不能是0' : noneToSubtract(choices.mode, choices.multiSort, operandLengths)
    },
    request: choices => ask('smallTrainingApi', {
      ...spanBody(choices),
      question_type: choices.mode,
      sort: choices.multiSort,
      uniform_random: choices.numCode,
      radix_point: choices.decimal,
      basic_advanced: choices.advance,
    }),
  }
}
