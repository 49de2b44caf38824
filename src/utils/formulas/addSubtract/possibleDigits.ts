/** Finds the digits that are possible at one position of the next operand. */
import type { FormulaInput, FormulaRule } from '../formulaRule'
import { getValuesToAddOrSubtract, isMoveOfFormula } from '../formulaRule'

/** The position for which a digit is chosen, and what the abacus shows there. */
export interface DigitPosition {
  /** Whether this is the highest digit of the operand. Digits are chosen from the highest to the lowest. */
  isFirstDigit: boolean
  isLastDigit: boolean
  /** Number of digits of the operand. */
  digitsQuantity: number
  /** Sign of the operand, and so of all its digits. */
  sign: 1 | -1
  /** Digit that the rod shows. */
  rodDigit: number
  /** Digit of the next rod to the left. Undefined if that rod is empty, so that nothing can be borrowed. */
  leftDigit?: number
  /**
   * The value that would only undo a digit of the previous operand: the one at the same index from the left. Undefined
   * if there is no such digit, or if undoing is allowed.
   */
  undoingValue?: number
}

/**
 * Returns whether `value` can be added to a rod without one of the excluded formulas. A negative value is subtracted, and
 * may need a digit on the left rod to borrow from.
 */
export function isMovePossible(
  value: number,
  rodDigit: number,
  leftDigit: number | undefined,
  excludedFormulas?: readonly FormulaRule[],
): boolean {
  const needsBorrow = rodDigit + value < 0
  if (needsBorrow && leftDigit === undefined)
    return false
  return !excludedFormulas?.some(rule => isMoveOfFormula(rule, value, rodDigit, leftDigit))
}

/**
 * Returns the values from `moves` that are possible at this position of the operand, negative if subtracted. Excluded
 * formulas aren't used.
 */
export function getPossibleDigits(
  moves: FormulaInput,
  { sign, rodDigit, leftDigit, undoingValue }: DigitPosition,
  excludedFormulas?: readonly FormulaRule[],
): number[] {
  // A child learns nothing from a move that only undoes a digit of the previous operand.
  return getValuesToAddOrSubtract(moves, sign)
    .filter(value => value !== undoingValue && isMovePossible(value, rodDigit, leftDigit, excludedFormulas))
}

/** Returns the digits that were used least often. The index of `digitUses` is the digit without its sign. */
export function getLeastUsedDigits(digits: readonly number[], digitUses: readonly number[]): number[] {
  // A single loop, because this function is called for almost every digit of every draft.
  let leastUsedDigits: number[] = []
  let fewestUses = Infinity
  for (const digit of digits) {
    const uses = digitUses[Math.abs(digit)]!
    if (uses < fewestUses) {
      leastUsedDigits = []
      fewestUses = uses
    }
    if (uses === fewestUses)
      leastUsedDigits.push(digit)
  }
  return leastUsedDigits
}
