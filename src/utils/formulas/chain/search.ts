/** Generates drafts of a chain until a draft is accepted. */
import type { Draft } from './draft'
import type { StrokeData, StrokeRequest, StrokeSetting } from './strokes'
import { powers } from '../rods'
import { planStrokes } from './strokes'

/** Functions that generate and check one type of chain. */
export interface Kind {
  /** Total that the chain must be able to reach before its last digit is added. Otherwise, no valid chain exists. */
  least: number
  /** Generates the next operand (stroke). Returns undefined if the draft must be rejected. */
  next: (draft: Draft) => StrokeData | undefined
  /** Returns whether a draft with all operands is a valid chain. */
  accepts: (draft: Draft) => boolean
}

const maxDrafts = 5000
/** Maximum number of digits to generate in one search, so that the search ends quickly if no chain exists. */
const maxDigits = 30_000

/** Returns the largest total that a chain can have before its last digit is added. */
const getMaxTotalBeforeLastDigit = (plan: readonly StrokeSetting[]) => plan.reduce((total, { digitsQuantity }) => total + powers[digitsQuantity]! - 1, -9)

/** Creates a counter for each digit from 0 to 9. */
export const noTurns = (): number[] => [0, 0, 0, 0, 0, 0, 0, 0, 0, 0]

/** Adds all missing operands to the draft. Returns whether the result is a valid chain. */
function completeDraft(draft: Draft, { next: generateNextOperand, accepts: isValidChain }: Kind) {
  while (draft.strokes.length < draft.plan.length) {
    const stroke = generateNextOperand(draft)
    if (!stroke)
      return false
    draft.strokes.push(stroke)
    draft.subtractions += Number(stroke.symb < 0)
  }
  return isValidChain(draft)
}

/** Searches for a valid chain. If none is found, `draft` is the last rejected draft. */
export function search(
  generator: Kind,
  request: StrokeRequest,
  strokeSettings: readonly StrokeSetting[],
  digitUses: readonly number[],
): { found: boolean, draft: Draft } {
  let draft: Draft = { plan: strokeSettings, strokes: [], subtractions: 0, turns: [...digitUses], misses: 0 }
  if (getMaxTotalBeforeLastDigit(strokeSettings) < generator.least)
    return { found: false, draft }
  let generatedDigits = 0
  while (!completeDraft(draft, generator)) {
    generatedDigits += draft.turns.reduce((sum, count) => sum + count, 0)
    const rejectedDrafts = draft.misses + 1
    if (rejectedDrafts === maxDrafts || generatedDigits >= maxDigits)
      return { found: false, draft }
    // Shuffle operands of different lengths again: in the old order, the total may be too small to subtract from.
    draft = { plan: request.type > 1 ? planStrokes(request) : strokeSettings, strokes: [], subtractions: 0, turns: noTurns(), misses: rejectedDrafts }
  }
  return { found: true, draft }
}
