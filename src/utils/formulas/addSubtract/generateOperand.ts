/** Generates the next operand (stroke) of a question, digit by digit from the highest rod to the lowest. */
import type { FormulaRule } from '../formulaRule'
import type { StrokeData } from './operandSettings'
import type { DigitPosition } from './possibleDigits'
import type { QuestionDraft } from './questionDraft'
import { getDigitOnRod, getLeftDigit, powersOfTen } from '../abacusDigits'
import { isMoveOfFormula } from '../formulaRule'
import { getDraftTotal, getNextSetting } from './questionDraft'

/** Returns the digit to add at this position, negative if subtracted. Returns undefined if no digit is possible. */
type ChooseDigit = (position: DigitPosition) => number | undefined

/** Returns the value that would undo a digit of the operand. `index` is the index of the digit from the left. */
function getUndoingValue({ num, symb }: StrokeData, index: number): number | undefined {
  const digit = String(Math.abs(num))[index]
  return digit === undefined ? undefined : -symb * Number(digit)
}

/**
 * Describes a position of the next operand. `index` is the index of the digit from the left. `total` includes the digits
 * that were already chosen for this operand.
 */
function describePosition(draft: QuestionDraft, sign: 1 | -1, index: number, total: number): DigitPosition {
  const { digitsQuantity } = getNextSetting(draft)
  const rod = digitsQuantity - 1 - index
  const previousStroke = draft.strokes.at(-1)
  return {
    isFirstDigit: index === 0,
    isLastDigit: rod === 0,
    digitsQuantity,
    sign,
    rodDigit: getDigitOnRod(total, rod),
    leftDigit: getLeftDigit(total, rod),
    undoingValue: previousStroke && getUndoingValue(previousStroke, index),
  }
}

/**
 * Tries to generate the next operand, and counts how often it uses the practised formula. Returns undefined if no digit
 * is possible, or if the operand would start with a 0 that isn't allowed.
 *
 * Counts every chosen digit in `draft.digitUses`, even if the attempt fails, so that the next attempt prefers others.
 */
export function generateOperand(
  draft: QuestionDraft,
  sign: 1 | -1,
  chooseDigit: ChooseDigit,
  practisedFormula?: FormulaRule,
): StrokeData | undefined {
  const { digitsQuantity, type } = getNextSetting(draft)
  const previousTotal = getDraftTotal(draft)
  // Only questions without a practised formula accept 05 as the shorter operand 5.
  const canStartWithZero = !practisedFormula && digitsQuantity > 1

  let num = 0
  /** Indexes, from the left, of the digits that use the practised formula. */
  const formulaIndexes: number[] = []
  for (let index = 0; index < digitsQuantity; index++) {
    const position = describePosition(draft, sign, index, previousTotal + num)
    const digit = chooseDigit(position)
    if (digit === undefined)
      return undefined
    draft.digitUses[Math.abs(digit)]!++
    if (digit === 0 && position.isFirstDigit && !canStartWithZero)
      return undefined
    if (practisedFormula && isMoveOfFormula(practisedFormula, digit, position.rodDigit, position.leftDigit))
      formulaIndexes.push(index)
    num += digit * powersOfTen[digitsQuantity - 1 - index]!
  }
  return {
    digitsQuantity,
    type,
    num,
    symb: sign,
    result: previousTotal + num,
    displayDigit: formulaIndexes.at(-1) ?? -1,
    displayCount: formulaIndexes.length,
  }
}
