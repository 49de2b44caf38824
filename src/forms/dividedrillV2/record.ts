/** What the form keeps, what it begins with, and how it stays sound. */
import type { Form } from '../form'

type Zeros = 'zero' | 'noZero' | 'random'
/** "big": the dividend's first digits hold the divisor; "small": they don't. */
type Heads = ('big' | 'small')[]
/**
 * Both modes have these two choices, each in its own block, so they can differ between `diy1` and
 * `diy2`.
 */
interface Head { type1: Heads, type2: Zeros }

/** Mode 1 gives the dividend, mode 2 the quotient. */
export interface Modes<Divisor> {
  mode: number
  diy1: Head & { dividend: number, divisor: Divisor }
  diy2: Head & { quotient: number, divisor: Divisor }
}

export interface Fill { formulas: string[], fill: ('bcs' | 'cs' | 's')[] }

/** One block for each family. Chosen digits are texts. */
export interface DividedrillV2Params {
  /**
   * Name of the current question type, such as 九九填空, in the same wording as the keys of
   * `requests`.
   */
  calc: string
  nineNineFill: Fill
  remainderFill: Fill
  guessfisrtquotient: { dividend: number, divisor: number, type1: Heads, type2: ('csgs' | 'csgs1' | 'csgs2')[] }
  /**
   * `type` 1 goes with `strokes`, any other value with `cStrokes`; see how `requests` fills
   * `line_count`.
   */
  offsideMinus: { type: number, strokes: number, formulas: string[], cDigit: number, cStrokes: number }
  oneDigitDivide: Modes<string[]>
  multidigitDivide: Modes<number>
  remainderDivide: Modes<number>
  divideSynthesis: {
    mode: number
    diy1: { dividend: number, divisor: number, dividendFrac: number, divisorFrac: number, answerRetain: number, type: 'zc' | 'cj' | 'cbj' }
    diy2: { quotient: number, divisor: number, quotientFrac: number, divisorFrac: number }
  }
}

const oneToNine = [...'123456789']

/**
 * Builds new blocks on each call, so a reset doesn't bring back edited ones. The array `oneToNine`
 * is shared by several blocks, however, and must be replaced rather than changed in place.
 */
export function initial(teacher: boolean): DividedrillV2Params {
  const fill = (): Fill => ({ formulas: oneToNine, fill: ['bcs', 'cs', 's'] })
  // The arguments are divisor, dividend, quotient. Both blocks receive the same `divisor` and
  // `heads` references.
  const modes = <Divisor>(divisor: Divisor, dividend: number, quotient: number, heads: Heads = ['big', 'small']): Modes<Divisor> => ({
    mode: 1,
    diy1: { dividend, divisor, type1: heads, type2: 'noZero' },
    diy2: { quotient, divisor, type1: heads, type2: 'noZero' },
  })
  return {
    calc: '九九填空',
    nineNineFill: fill(),
    remainderFill: fill(),
    guessfisrtquotient: { dividend: 2, divisor: teacher ? 1 : 2, type1: ['big', 'small'], type2: ['csgs', 'csgs1', 'csgs2'] },
    offsideMinus: { type: 1, strokes: 3, formulas: oneToNine, cDigit: 2, cStrokes: 3 },
    oneDigitDivide: modes(teacher ? oneToNine : oneToNine.slice(1), 3, 2),
    multidigitDivide: modes(2, teacher ? 3 : 4, 2),
    remainderDivide: teacher ? modes(2, 3, 1) : { ...modes(2, 3, 2, ['big']), mode: 2 },
    divideSynthesis: {
      mode: 1,
      diy1: { dividend: 3, divisor: 1, dividendFrac: 0, divisorFrac: 0, answerRetain: 0, type: 'zc' },
      diy2: { quotient: 2, divisor: 1, quotientFrac: 0, divisorFrac: 0 },
    },
  }
}

/**
 * Looks at mode 1 only; decimals chosen in `diy2` don't count.
 */
export const withDecimals = ({ divideSynthesis: { diy1 } }: DividedrillV2Params) => diy1.dividendFrac > 0 || diy1.divisorFrac > 0

/**
 * The returned function changes `record` in place. `changed` is the path of the field that was
 * just edited, so at most one of the branches runs.
 */
export function settle(teacher: boolean): Form<DividedrillV2Params>['settle'] {
  return (record, changed) => {
    // After the reset below, these two names still point to the old blocks. The later branches
    // don't notice, because they need a different value of `changed`.
    const { guessfisrtquotient: guess, divideSynthesis } = record
    // Choosing another question type resets the choices of all of them. `calc` comes last so that
    // the new name overrides the 九九填空 from `initial`.
    if (changed === 'calc')
      Object.assign(record, initial(teacher), { calc: record.calc })
    // Keeps the divisor no longer than the dividend: if the dividend goes from 4 digits to 2, a
    // divisor of 3 digits becomes 2. A longer dividend leaves the divisor alone.
    if (changed === 'guessfisrtquotient.dividend')
      guess.divisor = Math.min(guess.divisor, guess.dividend)
    // Only whole numbers divide without a rest that is written on.
    if ((changed === 'divideSynthesis.diy1.dividendFrac' || changed === 'divideSynthesis.diy1.divisorFrac') && withDecimals(record))
      divideSynthesis.diy1.type = 'cj'
  }
}
