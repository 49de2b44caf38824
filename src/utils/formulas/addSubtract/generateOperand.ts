/** Generates the next operand (stroke) of a question, digit by digit from the highest rod to the lowest. */
import type { FormulaInput, FormulaRule } from '../formulaRule'
import type { StrokeData, StrokeSetting } from './operandSettings'
import { countDigits, getDigitOnRod, getLeftDigit, powersOfTen } from '../abacusDigits'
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
  /**
   * The value that would only undo a digit of the previous operand: the one at the same index from the left. Undefined
   * if there is no such digit, or if undoing is allowed.
   */
  undoingValue?: number
  /** Digit of the next rod to the left. Undefined if that rod is empty, so that nothing can be borrowed. */
  leftDigit?: number
}

export const getDraftTotal = ({ strokes }: QuestionDraft): number => strokes.at(-1)?.result ?? 0

function getUndoingValue(previousStroke: StrokeData | undefined, digitIndex: number): number | undefined {
  if (!previousStroke)
    return undefined
  const previousRod = countDigits(previousStroke.num) - 1 - digitIndex
  return previousRod >= 0 ? -previousStroke.symb * getDigitOnRod(previousStroke.num, previousRod) : undefined
}

/**
 * Generates the next operand and counts how often the operand uses the practised formula. `chooseDigit` returns a
 * signed digit. Returns undefined if no digit is possible, or if the operand would start with a 0 that isn't allowed.
 * Counts every chosen digit in `draft.digitUses`, even if the operand can't be used.
 */
export function generateOperand(
  draft: QuestionDraft,
  sign: 1 | -1,
  chooseDigit: (position: DigitPosition) => number | undefined,
  practisedFormula?: FormulaRule,
): StrokeData | undefined {
  const { digitsQuantity, type } = draft.strokeSettings[draft.strokes.length]!
  const previousStroke = draft.strokes.at(-1)
  const previousTotal = getDraftTotal(draft)
  // Only questions without a practised formula accept 05 as the shorter operand 5.
  const canStartWithZero = !practisedFormula && digitsQuantity > 1
  const formulaDigitIndexes: number[] = []
  let num = 0
  for (let digitIndex = 0; digitIndex < digitsQuantity; digitIndex++) {
    const rod = digitsQuantity - 1 - digitIndex
    const total = previousTotal + num
    const rodDigit = getDigitOnRod(total, rod)
    const leftDigit = getLeftDigit(total, rod)
    const undoingValue = getUndoingValue(previousStroke, digitIndex)

    const value = chooseDigit({ digitIndex, digitsQuantity, symb: sign, rodDigit, undoingValue, leftDigit })
    if (value === undefined)
      return undefined
    draft.digitUses[Math.abs(value)]!++
    if (value === 0 && digitIndex === 0 && !canStartWithZero)
      return undefined

    num += value * powersOfTen[rod]!
    if (practisedFormula && isMoveOfFormula(practisedFormula, value, rodDigit, leftDigit))
      formulaDigitIndexes.push(digitIndex)
  }
  return {
    digitsQuantity,
    type,
    num,
    symb: sign,
    result: previousTotal + num,
    displayDigit: formulaDigitIndexes.at(-1) ?? -1,
    displayCount: formulaDigitIndexes.length,
  }
}

/**
 * Returns the values from `moves` that are possible at this position of the operand, negative if subtracted. Excluded
 * formulas aren't used.
 */
export function getPossibleDigits(
  moves: FormulaInput,
  { symb, rodDigit, undoingValue, leftDigit }: DigitPosition,
  excludedFormulas: readonly FormulaRule[] = [],
): number[] {
  return getValuesWithSign(moves, symb).filter((value) => {
    // A child learns nothing from a move that only undoes a digit of the previous operand.
    if (value === undoingValue)
      return false
    const needsBorrow = rodDigit + value < 0
    if (needsBorrow && leftDigit === undefined)
      return false
    return !excludedFormulas.some(rule => isMoveOfFormula(rule, value, rodDigit, leftDigit))
  })
}

/** Returns the digits that were used least often. The index of `digitUses` is the digit without its sign. */
export function getLeastUsedDigits(digits: readonly number[], digitUses: readonly number[]): number[] {
  const getUses = (digit: number) => digitUses[Math.abs(digit)]!
  const fewestUses = Math.min(...digits.map(getUses))
  return digits.filter(digit => getUses(digit) === fewestUses)
}
