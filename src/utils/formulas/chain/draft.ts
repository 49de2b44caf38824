/** Generates the next operand (stroke) of a chain, digit by digit from the highest rod to the lowest. */
import type { FormulaInput, FormulaRule } from '../rules'
import type { StrokeData, StrokeSetting } from './strokes'
import { digitOn, hasRod, lengthOf, powers } from '../rods'
import { appears, valuesOf } from '../rules'

/** A chain that is still being generated. */
export interface Draft {
  readonly plan: readonly StrokeSetting[]
  readonly strokes: StrokeData[]
  /** Number of operands that are subtracted. */
  subtractions: number
  /** How often each digit was used, so that all digits are used equally often. The index is the digit. */
  readonly turns: number[]
  /** Number of drafts that were rejected before this one. */
  readonly misses: number
}

/** The position for which a digit is chosen, and what the abacus shows there. */
export interface Rod {
  /** Index of the digit in the operand, from the left, from 0. */
  place: number
  digitsQuantity: number
  symb: 1 | -1
  /** Digit that the rod shows. */
  d: number
  /** Digit of the previous operand at the same index from the left, negative if it was subtracted. */
  previous: number
  /** Digit of the next rod to the left. Undefined if that rod is empty, so that nothing can be borrowed. */
  left?: number
}

export const totalOf = ({ strokes }: Draft): number => strokes.at(-1)?.result ?? 0

/**
 * Generates the next operand and counts how often the operand uses the practised formula. `chooseDigit` returns a
 * signed digit. Returns undefined if no digit is possible, or if the operand would start with a 0 that isn't allowed.
 */
export function writeStroke(
  { plan: strokeSettings, strokes, turns: digitUses }: Draft,
  symb: 1 | -1,
  chooseDigit: (position: Rod) => number | undefined,
  practisedFormula?: FormulaRule,
): StrokeData | undefined {
  const { digitsQuantity, type } = strokeSettings[strokes.length]!
  const previousStroke = strokes.at(-1)
  const previousTotal = previousStroke?.result ?? 0
  const previousLength = previousStroke ? lengthOf(previousStroke.num) : 0
  let [num, displayDigit, displayCount] = [0, -1, 0]
  for (let digitIndex = 0; digitIndex < digitsQuantity; digitIndex++) {
    const rod = digitsQuantity - 1 - digitIndex
    const rodDigit = digitOn(previousTotal, rod)
    const leftDigit = hasRod(previousTotal + num, rod + 1) ? digitOn(previousTotal + num, rod + 1) : undefined
    const previousDigit = previousStroke && digitIndex < previousLength ? previousStroke.symb * digitOn(previousStroke.num, previousLength - 1 - digitIndex) : 0
    const value = chooseDigit({ place: digitIndex, digitsQuantity, symb, d: rodDigit, previous: previousDigit, left: leftDigit })
    if (value === undefined)
      return
    digitUses[Math.abs(value)]!++
    num += value * powers[rod]!
    // Reject a 0 as the first digit. Only chains without a practised formula accept it, if more digits follow.
    if (!value && (digitsQuantity === 1 || (practisedFormula && digitIndex === 0)))
      return
    if (practisedFormula && appears(practisedFormula, value, rodDigit, leftDigit)) {
      displayDigit = digitIndex
      displayCount++
    }
  }
  return { digitsQuantity, type, num, symb, result: previousTotal + num, displayDigit, displayCount }
}

/**
 * Returns the values from `moves` that can be added to or subtracted from this rod. Values that use an excluded formula
 * are left out. With `digitUses`, only the digits that were used least often are returned.
 */
export function movesOn(
  moves: FormulaInput,
  { symb, d: rodDigit, previous: previousDigit, left: leftDigit }: Rod,
  digitUses?: readonly number[],
  excludedFormulas?: readonly FormulaRule[],
): number[] {
  const usableValues: number[] = []
  let fewestUses = Infinity
  for (const value of valuesOf(moves, symb)) {
    // A child learns nothing from a move that only undoes a digit of the previous operand.
    if (value === -previousDigit || (leftDigit === undefined && rodDigit + value < 0) || excludedFormulas?.some(rule => appears(rule, value, rodDigit, leftDigit)))
      continue
    const uses = digitUses?.[Math.abs(value)] ?? 0
    if (uses < fewestUses)
      usableValues.length = 0
    fewestUses = Math.min(fewestUses, uses)
    if (uses === fewestUses)
      usableValues.push(value)
  }
  return usableValues
}
