/** Generates drafts of an add-subtract question until a draft is valid. */
import type { AddSubtractRequest, StrokeSetting } from './operandSettings'
import type { QuestionDraft } from './questionDraft'
import { sum } from 'es-toolkit'
import { powersOfTen } from '../abacusDigits'
import { createOperandSettings } from './operandSettings'
import { createDraft, markDraftAsRejected } from './questionDraft'

/** Generates one type of question. */
export interface QuestionGenerator {
  /** Total that a question must be able to reach before its last digit. Otherwise, no valid question exists. */
  minTotal: number
  /** Adds operands (strokes) to a draft that has none. Returns whether the draft became a valid question. */
  completeDraft: (draft: QuestionDraft) => boolean
}

const maxDrafts = 5000
/** Maximum number of digits to generate in one search, so that the search ends quickly if no question exists. */
const maxDigits = 30_000

/** Returns the largest total that a question can have before its last digit is added. */
const getMaxTotalBeforeLastDigit = (strokeSettings: readonly StrokeSetting[]) => strokeSettings.reduce((total, { digitsQuantity }) => total + powersOfTen[digitsQuantity]! - 1, -9)

/**
 * Searches for a valid question. Starts with the operand settings and digit counts of the previous draft. If no question
 * is found, `draft` is the last rejected draft.
 */
export function searchValidQuestion(
  generator: QuestionGenerator,
  request: AddSubtractRequest,
  previousDraft: QuestionDraft,
): { isFound: boolean, draft: QuestionDraft } {
  const { strokeSettings, digitUses } = previousDraft
  let draft = createDraft(strokeSettings, [...digitUses])
  if (getMaxTotalBeforeLastDigit(strokeSettings) < generator.minTotal)
    return { isFound: false, draft: markDraftAsRejected(draft) }
  let generatedDigits = 0
  while (!generator.completeDraft(draft)) {
    generatedDigits += sum(draft.digitUses)
    const rejectedDraft = markDraftAsRejected(draft)
    if (rejectedDraft.rejectedDrafts === maxDrafts || generatedDigits >= maxDigits)
      return { isFound: false, draft: rejectedDraft }
    // Shuffle the operands again if they can differ in size: in the old order, the total may be too small to subtract.
    const nextSettings = request.type > 1 ? createOperandSettings(request) : strokeSettings
    draft = createDraft(nextSettings, rejectedDraft.digitUses, rejectedDraft.rejectedDrafts)
  }
  return { isFound: true, draft }
}
