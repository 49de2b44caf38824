/** The records of the set-up screens as they open. For tests only. */
import type { DividedrillV2Params, MultidrillV2Params, PlminusV2Params } from './index'

/**
 * `more` is spread last, so it overrides the common value: `counts(1, { digit1: 3 })` gives
 * `digit1` 3 and `digit2` to `digit12` 1.
 */
const counts = (all: number, more: object = {}) => ({ ...Object.fromEntries(Array.from({ length: 12 }, (_, i) => [`digit${i + 1}`, all])), ...more })
/**
 * Holds nine one-character strings, not numbers. The records below share this one array, so a test
 * that changed it in place would change the other records too.
 */
const toNine = [...'123456789']

/**
 * A function instead of a constant, so that `uniformity` and `random` get separate objects and a
 * change to one doesn't reach the other.
 */
const even = () => ({ digits: counts(0, { digit2: 2 }), mode: 1, multiSort: 2, multiNum: 1, advance: false })

export function plminus(): PlminusV2Params {
  return {
    calc: '',
    uniformity: even(),
    random: even(),
    decimal: { digits: counts(1), mindigits: 1, maxdigits: 1, strokes: 3, mode: 1, multiSort: 2, advance: false, numCode: 1, decimal: 0 },
    fallibleMix: { digits: counts(1, { digit1: 3, digit2: 2 }), mindigits: 1, maxdigits: 3, strokes: 6, option: 1, multiSort: 2, pattern: 1, strokeCount: 2, type: 1, group: [] },
    extendDigit: { digits: counts(1, { digit1: 3 }), mindigits: 1, maxdigits: 3, strokes: 5, option: 1, multiSort: 2, addNum: 1, gradeNum: 2, multiple: false, mode: 1, array: [], loop: 1, type: 1 },
  }
}

/**
 * The object is new for each drill, but `multiplier` still refers to the shared `toNine`.
 */
const places = () => ({ multiplicand: 2, multiplicandType: 2, multiplier: toNine, includeZeroNum: 1 })
const factor = () => ({ digits: 3, frac: 0, type: 2 })

export function multidrill(): MultidrillV2Params {
  return {
    calc: '',
    nineNineFormula: { formulas: toNine, fill: true, fillTypes: ['multiplier', 'multiplicand', 'product'] },
    offsidePlus: { type: 1, strokes: 3, formulas: toNine, oneProductDigit: 3, oneProductStroke: 2 },
    oneDigitMultiTwoDigit: { multiplier: toNine, carry: 1 },
    oneDigitMulti: places(),
    twoDigitMulti: places(),
    multiSynthesis: { multiplicand: factor(), multiplier: factor(), alternate: false, answerRetain: 0 },
    unitLastCarry: { multiplicand: { digits: 2, type: 2, includeZeroNum: 0 }, multiplier: { value: ['2', '4', '5', '8'] } },
    onetick: { multiplicand: { digits: 5, type: 2 }, multiplier: { value: ['2', '5'], includeZeroNum: 2 } },
  }
}

/**
 * The cast and `as const` keep the literal types. Without them, TypeScript would widen the values
 * to `string[]` and `string`, which don't fit a union of literals. Spreading `head` copies only
 * the reference to the `type1` array.
 */
const head = { type1: ['big', 'small'] as ('big' | 'small')[], type2: 'noZero' as const }
/**
 * `remainderDivide` sets `mode` after spreading this result, so its 2 replaces the 1 given here.
 * In the opposite order, the 1 would win.
 */
const long = () => ({ mode: 1, diy1: { ...head, dividend: 4, divisor: 2 }, diy2: { ...head, quotient: 2, divisor: 2 } })

/**
 * `toNine.slice(1)` leaves out '1', so the one-digit divisors run from '2' to '9'. `slice` returns
 * a new array, so these two lists are independent of `toNine`.
 */
export function dividedrill(): DividedrillV2Params {
  return {
    calc: '',
    nineNineFill: { formulas: toNine, fill: ['bcs', 'cs', 's'] },
    remainderFill: { formulas: toNine, fill: ['bcs', 'cs', 's'] },
    guessfisrtquotient: { dividend: 2, divisor: 2, type1: ['big', 'small'], type2: ['csgs', 'csgs1', 'csgs2'] },
    offsideMinus: { type: 1, strokes: 3, formulas: toNine, cDigit: 2, cStrokes: 3 },
    oneDigitDivide: { mode: 1, diy1: { ...head, dividend: 3, divisor: toNine.slice(1) }, diy2: { ...head, quotient: 2, divisor: toNine.slice(1) } },
    multidigitDivide: long(),
    remainderDivide: { ...long(), mode: 2 },
    divideSynthesis: {
      mode: 1,
      diy1: { dividend: 3, divisor: 1, dividendFrac: 0, divisorFrac: 0, answerRetain: 0, type: 'zc' },
      diy2: { quotient: 2, divisor: 1, quotientFrac: 0, divisorFrac: 0 },
    },
  }
}
