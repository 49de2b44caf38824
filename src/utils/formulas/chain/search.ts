/** Writes drafts of a chain until one will do. */
import type { Draft } from './draft'
import type { StrokeData, StrokeRequest, StrokeSetting } from './strokes'
import { powers } from '../rods'
import { planStrokes } from './strokes'

/** What kind of chain is wanted. */
export interface Kind {
  /** The total that a chain has to have reached before its last digit. */
  least: number
  /** The next stroke; nothing when the draft leads nowhere. */
  next: (draft: Draft) => StrokeData | undefined
  /** Whether a draft with all its strokes is such a chain. */
  accepts: (draft: Draft) => boolean
}

const draftLimit = 5000
/** Digits drawn for one request. Where no chain exists, the search has to end before anybody notices it. */
const digitLimit = 30_000

/** The largest total that a chain of these strokes can show before its last digit. */
const mostBefore = (plan: readonly StrokeSetting[]) => plan.reduce((total, { digitsQuantity }) => total + powers[digitsQuantity]! - 1, -9)

export const noTurns = () => [0, 0, 0, 0, 0, 0, 0, 0, 0, 0]

function complete(draft: Draft, { next, accepts }: Kind) {
  while (draft.strokes.length < draft.plan.length) {
    const stroke = next(draft)
    if (!stroke)
      return false
    draft.strokes.push(stroke)
    draft.subtractions += Number(stroke.symb < 0)
  }
  return accepts(draft)
}

/** The chain that was found, or the last draft that missed. */
export function search(kind: Kind, request: StrokeRequest, plan: readonly StrokeSetting[], turns: readonly number[]): { found: boolean, draft: Draft } {
  let draft: Draft = { plan, strokes: [], subtractions: 0, turns: [...turns], misses: 0 }
  if (mostBefore(plan) < kind.least)
    return { found: false, draft }
  let drawn = 0
  while (!complete(draft, kind)) {
    drawn += draft.turns.reduce((sum, count) => sum + count, 0)
    const misses = draft.misses + 1
    if (misses === draftLimit || drawn >= digitLimit)
      return { found: false, draft }
    // Mixed strokes may have come in an order that leaves too little to subtract from.
    draft = { plan: request.type > 1 ? planStrokes(request) : plan, strokes: [], subtractions: 0, turns: noTurns(), misses }
  }
  return { found: true, draft }
}
