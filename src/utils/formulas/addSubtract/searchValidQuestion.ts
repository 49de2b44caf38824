/** Generates drafts of an add-subtract question until a draft is valid. */
import type { QuestionDraft } from './generateOperand'
import type { AddSubtractRequest, StrokeData, StrokeSetting } from './operandSettings'
import { sum } from 'es-toolkit'
import { powersOfTen } from '../abacusDigits'
import { createOperandSettings } from './operandSettings'

/** Functions that generate and check one type of question. */
export interface QuestionGenerator {
  /** Total that a question must be able to reach before its last digit. Otherwise, no valid question exists. */
  minTotal: number
  /** Generates the next operand (stroke). Returns undefined if the draft must be rejected. */
  generateNextOperand: (draft: QuestionDraft) => StrokeData | undefined
  /** Returns whether a draft with all operands is a valid question. */
  isValidQuestion: (draft: QuestionDraft) => boolean
}

const maxDrafts = 5000
/** Maximum number of digits to generate in one search, so that the search ends quickly if no question exists. */
const maxDigits = 30_000

/** Returns the largest total that a question can have before its last digit is added. */
const getMaxTotalBeforeLastDigit = (strokeSettings: readonly StrokeSetting[]) => strokeSettings.reduce((total, { digitsQuantity }) => total + powersOfTen[digitsQuantity]! - 1, -9)

/** Creates a counter for each digit from 0 to 9. */
const createDigitCounters = (): number[] => [0, 0, 0, 0, 0, 0, 0, 0, 0, 0]

/** Creates a draft without operands. */
export function createDraft(strokeSettings: readonly StrokeSetting[], digitUses = createDigitCounters(), rejectedDrafts = 0): QuestionDraft {
  return { strokeSettings, strokes: [], subtractions: 0, digitUses, rejectedDrafts }
}

/** Counts the draft as rejected and forgets its digits, so that they don't influence the next draft. */
const rejectDraft = (draft: QuestionDraft): QuestionDraft => ({ ...draft, digitUses: createDigitCounters(), rejectedDrafts: draft.rejectedDrafts + 1 })

/** Adds all missing operands to the draft. Returns whether the result is a valid question. */
function completeDraft(draft: QuestionDraft, { generateNextOperand, isValidQuestion }: QuestionGenerator) {
  while (draft.strokes.length < draft.strokeSettings.length) {
    const stroke = generateNextOperand(draft)
    if (!stroke)
      return false
    draft.strokes.push(stroke)
    draft.subtractions += Number(stroke.symb < 0)
  }
  return isValidQuestion(draft)
}

/** Searches for a valid question. If none is found, `draft` is the last rejected draft. */
export function searchValidQuestion(
  generator: QuestionGenerator,
  request: AddSubtractRequest,
  strokeSettings: readonly StrokeSetting[],
  digitUses: readonly number[],
): { isFound: boolean, draft: QuestionDraft } {
  let draft = createDraft(strokeSettings, [...digitUses])
  if (getMaxTotalBeforeLastDigit(strokeSettings) < generator.minTotal)
    return { isFound: false, draft: rejectDraft(draft) }
  let generatedDigits = 0
  while (!completeDraft(draft, generator)) {
    generatedDigits += sum(draft.digitUses)
    const rejectedDraft = rejectDraft(draft)
    if (rejectedDraft.rejectedDrafts === maxDrafts || generatedDigits >= maxDigits)
      return { isFound: false, draft: rejectedDraft }
    // Shuffle the operands again if they can differ in size: in the old order, the total may be too small to subtract.
    const nextSettings = request.type > 1 ? createOperandSettings(request) : strokeSettings
    draft = createDraft(nextSettings, rejectedDraft.digitUses, rejectedDraft.rejectedDrafts)
  }
  return { isFound: true, draft }
}
