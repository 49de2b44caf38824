/** Finds digits for questions in which the practised formula is rarely possible. */
import type { FormulaRule } from '../formulaRule'
import type { DraftRules } from './draftRules'
import type { DigitPosition } from './possibleDigits'
import type { QuestionDraft } from './questionDraft'
import { findMoves, getNeededLeftDigit, isMoveOfFormula } from '../formulaRule'
import { getPossibleDigits } from './possibleDigits'

/**
 * Returns the digits that use the practised formula. If there are none, returns the digits after which the formula can
 * be used: for +4=+5-1, a 3 on an empty rod. The list can be empty.
 */
export function getDigitsLeadingToFormula(rules: DraftRules, draft: QuestionDraft, position: DigitPosition): number[] {
  const { allowsMoreLeadingDigits, firstCountedStroke, allowedMoves } = rules
  const { movesByDigit, mainFormulas: practisedFormula } = allowedMoves
  const { isFirstDigit, rodDigit, leftDigit } = position
  const undoingValue = allowsMoreLeadingDigits ? undefined : position.undoingValue
  const possibleDigits = getPossibleDigits(
    movesByDigit[rodDigit]!,
    { ...position, undoingValue },
    practisedFormula.excludedFormulas,
  )

  if (draft.strokes.length >= firstCountedStroke) {
    const formulaDigits = possibleDigits.filter(digit => isMoveOfFormula(practisedFormula, digit, rodDigit, leftDigit))
    if (formulaDigits.length)
      return formulaDigits
  }

  const canBeZero = allowsMoreLeadingDigits && !draft.strokes.length && !isFirstDigit
  return keepPreparingDigits(canBeZero ? [0, ...possibleDigits] : possibleDigits, practisedFormula, position)
}

/** Returns those of `digits` after which the rod shows a digit that `formula` needs. */
function keepPreparingDigits(
  digits: number[],
  formula: FormulaRule,
  { isLastDigit, rodDigit }: DigitPosition,
): number[] {
  const getNextRodDigit = (digit: number) => (rodDigit + digit + 10) % 10
  const neededLeftDigit = getNeededLeftDigit(formula)
  // This rod is the left rod of the operand's next digit, which can then use the formula.
  if (neededLeftDigit !== undefined && !isLastDigit)
    return digits.filter(digit => getNextRodDigit(digit) === neededLeftDigit)
  return digits.filter(digit => findMoves(formula.inputF, getNextRodDigit(digit)))
}
