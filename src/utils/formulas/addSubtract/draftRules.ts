/** Rules for questions that practise one formula. If the search rejects many drafts, the rules become less strict. */
import type { AllowedMoves } from './allowedMoves'
import type { AddSubtractRequest } from './operandSettings'
import type { QuestionDraft } from './questionDraft'
import { getPracticeRequirements, shouldUseMoveLater } from './practiceRequirements'

/** After this many rejected drafts, digits that lead to the practised formula are preferred. */
const draftsBeforePreference = 30
/**
 * After this many rejected drafts, one use of the practised formula is enough. Some formulas can't be used twice in a
 * question with short operands.
 */
const draftsBeforeRelaxing = 120

export interface PracticeSettings {
  allowedMoves: AllowedMoves
  request: AddSubtractRequest
  /** A question should use the practised formula more often than this. */
  displayCountTarget: number
}

/** What a draft must fulfil, and how its digits are chosen. */
export interface DraftRules {
  allowedMoves: AllowedMoves
  request: AddSubtractRequest
  /** If the practised formula isn't used often enough in this number of operands, the draft is rejected. */
  maxOperandsBeforeUse: number
  /** Whether digits that lead to the practised formula are preferred. */
  prefersLeadingDigits: boolean
  /**
   * Whether a digit that leads to the formula may be a 0 in the first operand, or undo a digit of the previous operand.
   * With few operands, the formula may be possible only after such a move.
   */
  allowsMoreLeadingDigits: boolean
  /** Index of the first operand (stroke) in which a use of the practised formula counts. */
  firstCountedStroke: number
  /** How often the question must use the practised formula. */
  minUses: number
}

/** Returns the rules for a draft. The more drafts were rejected before, the more is allowed. */
export function getDraftRules({ allowedMoves, request, displayCountTarget }: PracticeSettings, draft: QuestionDraft): DraftRules {
  const prefersFormula = draft.rejectedDrafts >= draftsBeforePreference
  const isRelaxed = draft.rejectedDrafts >= draftsBeforeRelaxing
  const { practisedMove, largestFirst } = request
  const practisesSingleMove = !!practisedMove
  // A carry formula needs a certain digit on the left rod. After the carry, one-digit operands can't set it again.
  const hasLongOperand = draft.strokeSettings.some(({ digitsQuantity }) => digitsQuantity > 1)
  const isRepeatable = !allowedMoves.mainFormulas.preNumbers || hasLongOperand
  // A single practised move should be used on an abacus that isn't empty, if this leaves a choice of questions.
  const needsLaterUse = practisesSingleMove
    && (hasLongOperand || shouldUseMoveLater(practisedMove, draft.strokeSettings.length, largestFirst))
  const { maxOperandsBeforeUse } = getPracticeRequirements(allowedMoves.mainFormulas)
  return {
    allowedMoves,
    request,
    // After many rejected drafts, a late use is accepted too.
    maxOperandsBeforeUse: prefersFormula ? draft.strokeSettings.length : maxOperandsBeforeUse,
    prefersLeadingDigits: prefersFormula || practisesSingleMove,
    allowsMoreLeadingDigits: practisesSingleMove ? prefersFormula : isRelaxed,
    firstCountedStroke: needsLaterUse && !isRelaxed ? 1 : 0,
    minUses: isRepeatable && !isRelaxed ? displayCountTarget + 1 : 1,
  }
}
