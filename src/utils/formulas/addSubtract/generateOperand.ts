/** Generates the next operand (stroke) of a question, digit by digit from the highest rod to the lowest. */
import type { FormulaInput, FormulaRule } from '../formulaRule'
import type { StrokeData, StrokeSetting } from './operandSettings'
import { countDigits, getDigitOnRod, hasDigitOnRod, powersOfTen } from '../abacusDigits'
import { getValuesWithSign, isMoveOfFormula } from '../formulaRule'

/** An add-subtract question, such as 12+5-3, that is still being generated. */
export interface QuestionDraft {
  readonly strokeSettings: readonly StrokeSetting[]
  readonly strokes: StrokeData[]
  /** Number of operands that are subtracted. */
  subtractions: number
  /** How often each digit was used, so that all digits are used equally often. The index is the digit. */
  readonly digitUses: number[]
  /** Number of drafts that were rejected before this one. */
  readonly rejectedDrafts: number
}

/** The position for which a digit is chosen, and what the abacus shows there. */
export interface DigitPosition {
  /** Index of the digit in the operand, from the left, from 0. */
  digitIndex: number
  digitsQuantity: number
  symb: 1 | -1
  /** Digit that the rod shows. */
  rodDigit: number
  /** Digit of the previous operand at the same index from the left, negative if it was subtracted. */
  previousDigit: number
  /** Digit of the next rod to the left. Undefined if that rod is empty, so that nothing can be borrowed. */
  leftDigit?: number
}

export const getDraftTotal = ({ strokes }: QuestionDraft): number => strokes.at(-1)?.result ?? 0

/**
 * Generates the next operand and counts how often the operand uses the practised formula. `chooseDigit` returns a
 * signed digit. Returns undefined if no digit is possible, or if the operand would start with a 0 that isn't allowed.
 */
export function generateOperand(
  { strokeSettings, strokes, digitUses }: QuestionDraft,
  sign: 1 | -1,
  chooseDigit: (position: DigitPosition) => number | undefined,
  practisedFormula?: FormulaRule,
): StrokeData | undefined {
  const { digitsQuantity, type } = strokeSettings[strokes.length]!
  const previousStroke = strokes.at(-1)
  const previousTotal = previousStroke?.result ?? 0
  const previousLength = previousStroke ? countDigits(previousStroke.num) : 0
  let [num, displayDigit, displayCount] = [0, -1, 0]
  for (let digitIndex = 0; digitIndex < digitsQuantity; digitIndex++) {
    const rod = digitsQuantity - 1 - digitIndex
    const rodDigit = getDigitOnRod(previousTotal, rod)
    const leftDigit = hasDigitOnRod(previousTotal + num, rod + 1) ? getDigitOnRod(previousTotal + num, rod + 1) : undefined
    const previousDigit = previousStroke && digitIndex < previousLength ? previousStroke.symb * getDigitOnRod(previousStroke.num, previousLength - 1 - digitIndex) : 0
    const value = chooseDigit({ digitIndex, digitsQuantity, symb: sign, rodDigit, previousDigit, leftDigit })
    if (value === undefined)
      return
    digitUses[Math.abs(value)]!++
    num += value * powersOfTen[rod]!
    // An operand must not start with 0. Only questions without a practised formula accept 05 as the shorter operand 5.
    if (!value && (digitsQuantity === 1 || (practisedFormula && digitIndex === 0)))
      return
    if (practisedFormula && isMoveOfFormula(practisedFormula, value, rodDigit, leftDigit)) {
      displayDigit = digitIndex
      displayCount++
    }
  }
  return { digitsQuantity, type, num, symb: sign, result: previousTotal + num, displayDigit, displayCount }
}

/**
 * Returns the values from `moves` that are possible at this position of the operand, negative if subtracted. Excluded
 * formulas aren't used. With `digitUses`, only the digits that were used least often are returned.
 */
export function getPossibleDigits(
  moves: FormulaInput,
  { symb, rodDigit, previousDigit, leftDigit }: DigitPosition,
  digitUses?: readonly number[],
  excludedFormulas?: readonly FormulaRule[],
): number[] {
  const usableValues: number[] = []
  let fewestUses = Infinity
  for (const value of getValuesWithSign(moves, symb)) {
    // A child learns nothing from a move that only undoes a digit of the previous operand.
    if (value === -previousDigit || (leftDigit === undefined && rodDigit + value < 0) || excludedFormulas?.some(rule => isMoveOfFormula(rule, value, rodDigit, leftDigit)))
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
