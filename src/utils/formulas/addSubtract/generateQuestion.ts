/**
 * Generates add-subtract questions such as 12+5-3. Each operand (stroke) is generated digit by digit from the highest
 * rod to the lowest, as a child works on an abacus. Each digit is chosen from the moves that were taught so far.
 */
import type { AddSubtractRequest, StrokeData, StrokeSetting } from './operandSettings'
import type { QuestionGenerator } from './searchValidQuestion'
import { createAddSubtractQuestionGenerator } from './addSubtractQuestionGenerator'
import { getAllowedMoves } from './allowedMoves'
import { createFormulaPracticeQuestionGenerator } from './formulaPracticeQuestionGenerator'
import { createOperandSettings } from './operandSettings'
import { shouldUseFormulaTwice } from './practiceRequirements'
import { createDraft } from './questionDraft'
import { searchValidQuestion } from './searchValidQuestion'

/**
 * Returns the operands of a question that practises the formula at `formulaPosition` (from 1) of a teaching order, and
 * uses no later formulas. Returns an empty list if no question is found.
 */
export function generatePracticeQuestion(
  teachingOrderIndex: number,
  formulaPosition: number,
  request: AddSubtractRequest,
): readonly StrokeData[] {
  const allowedMoves = getAllowedMoves(teachingOrderIndex, formulaPosition, request.practisedMove)
  const strokeSettings = createOperandSettings(request)
  const needsTwoUses = shouldUseFormulaTwice(allowedMoves.mainFormulas, strokeSettings.length, estimateDigitsPerOperand(request))
  const displayCountTarget = needsTwoUses ? 1 : 0
  const generator = createFormulaPracticeQuestionGenerator({ allowedMoves, request, displayCountTarget })
  return searchOperands(generator, request, strokeSettings)
}

/**
 * Returns the operands of a question that practises no special formula. It uses the formulas of the first teaching order
 * up to `formulaPosition` (from 1). Returns an empty list if no question is found.
 */
export function generateQuestionWithTaughtFormulas(
  formulaPosition: number,
  request: AddSubtractRequest,
  subtractionCount: number,
): readonly StrokeData[] {
  const generator = createAddSubtractQuestionGenerator(getAllowedMoves(0, formulaPosition), subtractionCount)
  return searchOperands(generator, request, createOperandSettings(request))
}

function searchOperands(
  generator: QuestionGenerator,
  request: AddSubtractRequest,
  strokeSettings: readonly StrokeSetting[],
): readonly StrokeData[] {
  const { isFound, draft } = searchValidQuestion(generator, request, createDraft(strokeSettings))
  return isFound ? draft.strokes : []
}

/** Returns the number of digits of each operand. If these numbers differ, they count as 2. */
export function estimateDigitsPerOperand(request: AddSubtractRequest): number {
  return request.type === 1 ? request.digits : 2
}
