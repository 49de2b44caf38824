/** The records of the homework forms, so that a teacher can open and change a task of the demonstration. */
import type { DigitCounts } from '@/config/dataConfig/params'
import type { DividedrillV2Params } from '@/utils/questions/v2/dividedrill'
import type { MultidrillV2Params } from '@/utils/questions/v2/multidrill'
import type { PlminusV2Params } from '@/utils/questions/v2/plminus'

/**
 * Builds the keys from `digit${from}` up to `digit12`, so `from = 0` gives 13 keys instead of 12.
 * `counts` is read from its first element whatever `from` is, and `rest` fills only the positions
 * that it lacks, so a 0 in `counts` is kept. For example, `digits([1, 1, 0], 1)` gives 1 for
 * `digit1` and `digit2`, 0 for `digit3`, and 1 for `digit4` to `digit12`.
 */
function digits(counts: number[], rest: number, from = 1): DigitCounts {
  return Object.fromEntries(Array.from({ length: 13 - from }, (_, at) => [`digit${at + from}`, counts[at] ?? rest]))
}

/**
 * These are strings, not numbers. The records below share this one array, so changing it in place
 * through one record would change the others too.
 */
const oneToNine = [...'123456789']

/** `counts` are the operands of one digit, of two digits and so on. */
export function plminusRecord(calc: '均匀题型' | '随机题型', counts: number[]): PlminusV2Params {
  // The question type that wasn't chosen gets an empty list, which sets all its digit counts to 0.
  // With 均匀题型 and `[0, 3]`, `uniformity` has 3 for `digit2` and `random` has only zeros.
  const even = (counts: number[]) => ({ digits: digits(counts, 0), mode: 4, multiSort: 1, multiNum: 1, advance: false })
  return {
    calc,
    uniformity: even(calc === '均匀题型' ? counts : []),
    random: even(calc === '随机题型' ? counts : []),
    decimal: { digits: digits([], 1, 0), mindigits: 0, maxdigits: 0, strokes: 5, mode: 4, multiSort: 1, advance: false, numCode: 1, decimal: 2 },
    fallibleMix: { digits: digits([1, 1, 0], 1), mindigits: 1, maxdigits: 3, strokes: 2, option: 1, multiSort: 1, pattern: 1, strokeCount: 2, type: 1, group: [] },
    extendDigit: { digits: digits([3], 1), mindigits: 1, maxdigits: 1, strokes: 5, option: 1, multiSort: 2, addNum: 1, gradeNum: 2, multiple: false, mode: 3, array: [], loop: 5, type: 1 },
  }
}

export function multiRecord(calc: string): MultidrillV2Params {
  // One object serves as both factors of `multiSynthesis`, so changing one of them in place
  // changes the other.
  const factor = { digits: 3, frac: 0, type: 2 }
  return {
    calc,
    nineNineFormula: { formulas: oneToNine, fill: true, fillTypes: ['multiplier', 'multiplicand', 'product'] },
    offsidePlus: { type: 1, strokes: 3, formulas: oneToNine, oneProductDigit: 3, oneProductStroke: 2 },
    oneDigitMultiTwoDigit: { multiplier: oneToNine, carry: 1 },
    oneDigitMulti: { multiplicand: 2, multiplicandType: 2, includeZeroNum: 1, multiplier: oneToNine.slice(1) },
    twoDigitMulti: { multiplicand: 2, multiplicandType: 2, includeZeroNum: 1, multiplier: oneToNine },
    multiSynthesis: { multiplicand: factor, multiplier: factor, alternate: false, answerRetain: 0 },
    unitLastCarry: { multiplicand: { digits: 2, type: 2, includeZeroNum: 0 }, multiplier: { value: ['2', '4', '5', '8'] } },
    onetick: { multiplicand: { digits: 5, type: 2 }, multiplier: { value: ['2', '4'], includeZeroNum: 2 } },
  }
}

export function divideRecord(calc: string): DividedrillV2Params {
  // `as const` keeps the literal types but makes the list read-only, so `modes` spreads it into a
  // new array each time.
  const head = { type1: ['big', 'small'], type2: 'noZero' } as const
  // The divisor is generic because `oneDigitDivide` passes a list of digits, while the other
  // callers pass a single number.
  const modes = <Divisor>(divisor: Divisor, quotient: number) => ({
    mode: 1,
    diy1: { dividend: 3, divisor, type1: [...head.type1], type2: head.type2 },
    diy2: { quotient, divisor, type1: [...head.type1], type2: head.type2 },
  })
  return {
    calc,
    nineNineFill: { formulas: oneToNine, fill: ['bcs', 'cs', 's'] },
    remainderFill: { formulas: oneToNine, fill: ['bcs', 'cs', 's'] },
    guessfisrtquotient: { dividend: 2, divisor: 1, type1: ['big', 'small'], type2: ['csgs', 'csgs1', 'csgs2'] },
    offsideMinus: { type: 1, strokes: 3, formulas: oneToNine, cDigit: 2, cStrokes: 3 },
    oneDigitDivide: modes(oneToNine, 2),
    multidigitDivide: modes(2, 2),
    remainderDivide: { ...modes(2, 1) },
    divideSynthesis: {
      mode: 1,
      diy1: { dividend: 3, divisor: 1, dividendFrac: 0, divisorFrac: 0, answerRetain: 0, type: 'zc' },
      diy2: { quotient: 2, divisor: 1, quotientFrac: 0, divisorFrac: 0 },
    },
  }
}
