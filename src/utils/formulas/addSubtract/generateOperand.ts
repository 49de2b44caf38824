/** Generates the next operand (stroke) of a question, digit by digit from the highest rod to the lowest. */
import type { StrokeData } from './operandSettings'
import type { DigitPosition } from './possibleDigits'
import type { QuestionDraft } from './questionDraft'
import { countDigits, getDigitOnLeftRod, getDigitOnRod, powersOfTen } from '../abacusDigits'
import { getDraftTotal, getNextOperandSettings } from './questionDraft'

interface OperandOptions {
  sign: 1 | -1
  /** Returns the digit to add at this position, negative if subtracted. Returns undefined if no digit is possible. */
  chooseDigit: (position: DigitPosition) => number | undefined
  /** If true, 05 is accepted as the shorter operand 5. */
  canStartWithZero: boolean
}

/** Returns the value that would undo a digit of the operand. `index` is the index of the digit from the left. */
function getUndoingValue({ num, symb }: StrokeData, index: number): number | undefined {
  const rod = countDigits(num) - 1 - index
  return rod < 0 ? undefined : -symb * getDigitOnRod(num, rod)
}

/** Describes a rod of the next operand. `total` includes the digits that were already chosen for this operand. */
function describePosition(draft: QuestionDraft, sign: 1 | -1, rod: number, total: number): DigitPosition {
  const { digitsQuantity } = getNextOperandSettings(draft)
  const index = digitsQuantity - 1 - rod
  const previousStroke = draft.strokes.at(-1)
  return {
    isFirstDigit: index === 0,
    isLastDigit: rod === 0,
    digitsQuantity,
    sign,
    rodDigit: getDigitOnRod(total, rod),
    leftDigit: getDigitOnLeftRod(total, rod),
    undoingValue: previousStroke && getUndoingValue(previousStroke, index),
  }
}

/**
 * Tries to generate the next operand, negative if it is subtracted. Returns undefined if no digit is possible, or if the
 * operand would start with a 0 that isn't allowed. Counts the chosen digits in `draft.digitUses`.
 */
export function generateOperand(draft: QuestionDraft, { sign, chooseDigit, canStartWithZero }: OperandOptions): number | undefined {
  const previousTotal = getDraftTotal(draft)
  let num = 0
  for (let rod = getNextOperandSettings(draft).digitsQuantity - 1; rod >= 0; rod--) {
    const position = describePosition(draft, sign, rod, previousTotal + num)
    const digit = chooseDigit(position)
    if (digit === undefined)
      return undefined
    // Later digits depend on this count. A failed attempt stays counted, so that the next attempt prefers other digits.
    draft.digitUses[Math.abs(digit)]!++
    if (digit === 0 && position.isFirstDigit && !canStartWithZero)
      return undefined
    num += digit * powersOfTen[rod]!
  }
  return num
}
