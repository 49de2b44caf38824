/** Searches for the operands of an add-subtract question, such as 12+5-3, that practises a certain bead formula (口诀). */
import type { Practice } from './practiceTargets'
import type { AddSubtractRequest } from '@/utils/formulas/addSubtract/operandSettings'
import { getAllowedMoves } from '@/utils/formulas/addSubtract/allowedMoves'
import { generatePracticeQuestion } from '@/utils/formulas/addSubtract/generateQuestion'
import { shouldUseMoveLater } from '@/utils/formulas/addSubtract/practiceRequirements'
import { generateRepeatedDigitOperands } from '@/utils/formulas/addSubtract/repeatedDigitOperands'
import { createFormulaPractice } from '@/utils/formulas/formulaPractice'
import { generateFormulaQuestion } from '@/utils/formulas/generateFormulaQuestion'
import { planQuestion } from '@/utils/formulas/planned/generatePlannedOperands'
import { catchErrorMessage } from './limitedAttempts'

/** Searches once for operands whose digits can differ. Returns an empty list if none are found. */
export function searchOperands({ order, taughtFormulas, practisedMove }: Practice, request: AddSubtractRequest): number[] {
  const operands = generatePracticeQuestion(order, taughtFormulas.length, { ...request, practisedMove })
  return operands.map(({ num }) => num)
}

/** Searches once for operands that repeat one digit, such as 444. Returns an empty list if none are found. */
export function searchRepeatedDigitOperands(
  { order, taughtFormulas, practisedMove, usesTwoRods }: Practice,
  operandCount: number,
  digitsPerOperand: number,
): number[] {
  // A carry such as 40进50 works on two rods, so it isn't practised with numbers that repeat one digit.
  if (usesTwoRods)
    return []
  const allowedMoves = getAllowedMoves(order, taughtFormulas.length, practisedMove)
  // A single practised move should be used on an abacus that isn't empty, if this leaves a choice of questions. For +9, too
  // many questions would end with +99, so that the answer is 99.
  const needsLaterUse = practisedMove !== undefined && practisedMove !== 9 && shouldUseMoveLater(practisedMove, operandCount)
  return generateRepeatedDigitOperands(allowedMoves, operandCount, digitsPerOperand, needsLaterUse ? 1 : 0)
}

/**
 * Searches for a single number that sets the beads that the formula needs. The formula itself isn't used, because the
 * abacus is empty before the first number. Returns an empty list if there is no such number.
 */
export function searchNumberThatPreparesFormula({ taughtFormulas }: Practice, digits: number, hasEqualDigits: boolean): number[] {
  const practice = createFormulaPractice(taughtFormulas, { digits, strokes: 1, sameNum: hasEqualDigits ? 1 : 0 })
  const isImpossible = catchErrorMessage(() => planQuestion(practice)) !== undefined
  return isImpossible ? [] : generateFormulaQuestion(practice).questions
}
