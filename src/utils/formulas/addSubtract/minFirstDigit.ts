/**
 * Finds out whether the next operand needs a large first digit. Some formulas can only be used when the total is large,
 * and some questions must begin with their largest operand.
 */
import type { FormulaRule } from '../formulaRule'
import type { AddSubtractRequest } from './operandSettings'
import type { QuestionDraft } from './questionDraft'
import { sumBy } from 'es-toolkit'
import { powersOfTen } from '../abacusDigits'
import { getPracticeRequirements } from './practiceRequirements'
import { getDraftTotal, getNextOperandSettings } from './questionDraft'

/** What a random first digit adds to the total on average. The value is low because some operands are subtracted. */
const averageFirstDigit = 3
/** Smallest first digit of the first operand, if this operand must be the largest. */
const minLargestFirstDigit = 6
const largestDigit = 9

/** Returns how large the first digit of the next operand should be at least. Undefined if a random digit is enough. */
export function getMinFirstDigit(practisedFormula: FormulaRule, request: AddSubtractRequest, draft: QuestionDraft): number | undefined {
  const digitForTotal = getFirstDigitForTotal(practisedFormula, draft)
  const mustBeLarge = needsLargeNumber(practisedFormula, request, draft)
  const minFirstDigit = mustBeLarge ? Math.max(digitForTotal, minLargestFirstDigit) : digitForTotal
  return minFirstDigit > averageFirstDigit ? minFirstDigit : undefined
}

/** Returns whether the next operand needs a large first digit because no later operand may be larger. */
function needsLargeNumber({ cfg }: FormulaRule, { largestFirst }: AddSubtractRequest, draft: QuestionDraft): boolean {
  if (!largestFirst || draft.strokes.length)
    return false
  // Formulas such as +1=+5-4 need a small digit on the rod. With three one-digit operands, 9-5+1 would be the only
  // question that begins with a large number.
  const needsSmallDigit = cfg?.formulasType === 't5' || cfg?.formulasType === 'b5'
  const isShortQuestion = draft.strokeSettings.length < 5 && getNextOperandSettings(draft).digitsQuantity === 1
  return !(needsSmallDigit && isShortQuestion)
}

/**
 * Returns the first digit that the remaining operands need on average to make the total large enough for the formula.
 * The result can be a fraction, and is 0 if the total is already large enough.
 */
function getFirstDigitForTotal(practisedFormula: FormulaRule, draft: QuestionDraft): number {
  const missingTotal = getPracticeRequirements(practisedFormula).minTotal - getDraftTotal(draft)
  if (missingTotal <= 0)
    return 0
  const remainingSettings = draft.strokeSettings.slice(draft.strokes.length)
  // The last operand can still raise the total before its last digit: in 83+17, the total is 93 when the 7 is added.
  // If the last operand has one digit or is subtracted, the operands before it must make the total large enough.
  const isLastTooLate = remainingSettings.at(-1)!.digitsQuantity === 1 || practisedFormula.cfg?.symbol === -1
  const raisingSettings = isLastTooLate ? remainingSettings.slice(0, -1) : remainingSettings
  if (!raisingSettings.length)
    return largestDigit
  const totalWithFirstDigitsOf1 = sumBy(raisingSettings, ({ digitsQuantity }) => powersOfTen[digitsQuantity - 1]!)
  return missingTotal / totalWithFirstDigitsOf1
}
