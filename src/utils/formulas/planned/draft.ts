/** A group of numbers on its way, and how the next one is worked on the rods. */
import type { PlannedStroke } from './signs'
import { digitOn, hasRod, lengthOf, powers } from '../rods'

/** This try leads nowhere; the next one draws other digits. */
export class DeadEnd extends Error {}

export interface Draft {
  readonly plan: readonly PlannedStroke[]
  readonly numbers: readonly number[]
  readonly total: number
  /** What the next number has to do to the rod that the formula waits for; 0 for anything. */
  readonly route: number
}

/** Where a digit is drawn, and what the abacus shows there. */
export interface Rod {
  /** From the right: 0 holds the units. */
  place: number
  sign: number
  d: number
  /** The total reaches this rod, and the one to the left of it. */
  stands: boolean
  hasLeft: boolean
  /** The digit that the number before had here, if it had one. */
  previous?: number
}

/** What a number does to one rod, and what that changes for the digits after it. */
export interface Move {
  amount: number
  route?: number
  /** The number goes on with the other sign. */
  turns?: boolean
}

export type DigitFor = (draft: Draft, rod: Rod) => Move

interface Start {
  sign: number
  route: number
  /** Whether the highest rod comes first, as where a formula borrows. */
  fromTop: boolean
}

/** The next number, with the sign that it ended with. It may have come out shorter than planned. */
export function writeNumber(draft: Draft, { sign, route, fromTop }: Start, digitFor: DigitFor) {
  const { digits } = draft.plan[draft.numbers.length]!
  const before = draft.numbers.at(-1) ?? 0
  let num = 0
  for (let at = 0; at < digits; at++) {
    const place = fromTop ? digits - 1 - at : at
    const shown = draft.total + num
    const stands = hasRod(shown, place)
    // From the top, empty rods are met before anything is taken: there the number turns into an addition.
    if (fromTop && !stands)
      sign = 1
    const move = digitFor({ ...draft, route }, {
      place,
      sign,
      d: digitOn(shown, place),
      stands,
      hasLeft: hasRod(shown, place + 1),
      previous: hasRod(before, place) ? digitOn(before, place) : undefined,
    })
    num += move.amount * powers[place]!
    route = move.route ?? route
    if (move.turns)
      sign = -sign
  }
  return { num, sign, route, fits: num !== 0 && lengthOf(num) === digits }
}
