/** Generates one operand (stroke) digit by digit, with the sign and length that were planned for it. */
import type { PlannedStroke } from './signs'
import { digitOn, hasRod, lengthOf, powers } from '../rods'

/** Thrown when no suitable digit exists. The caller tries again with other random digits. */
export class DeadEnd extends Error {}

/** A group of operands that is still being generated. */
export interface Draft {
  readonly plan: readonly PlannedStroke[]
  readonly numbers: readonly number[]
  /** Total of all operands so far, including earlier groups. */
  readonly total: number
  /** The move that the next operand must make on the rod where the formula will be used. 0 if any move is suitable. */
  readonly route: number
}

/** The rod for which a digit is chosen, and what the abacus shows there. */
export interface Rod {
  /** Index of the rod, from the right. 0 is the ones rod. */
  place: number
  sign: number
  /** Digit that the rod shows. */
  d: number
  /** Whether the total has a digit on this rod. */
  stands: boolean
  /** Whether the total has a digit on the next rod to the left. */
  hasLeft: boolean
  /** Digit of the previous operand on this rod. Undefined if that operand is shorter. */
  previous?: number
}

export interface Move {
  /** Value to add to the rod, negative if it is subtracted. */
  amount: number
  /** The move that the next operand must make on this rod. If undefined, the earlier plan stays valid. */
  route?: number
  /** Whether the remaining digits of the operand get the opposite sign. */
  turns?: boolean
}

export type DigitFor = (draft: Draft, rod: Rod) => Move

interface OperandStart {
  sign: number
  route: number
  /** Whether to begin with the highest rod, as formulas that borrow require. */
  fromTop: boolean
}

/**
 * Generates one operand. `sign` in the result is the sign of the last digit, which can differ from the planned sign.
 * `hasPlannedLength` is false if the operand has fewer digits than planned. Then it must not be used.
 */
export function writeNumber(draft: Draft, { sign, route: plannedMove, fromTop: startsAtHighestRod }: OperandStart, chooseMove: DigitFor): { num: number, sign: number, route: number, fits: boolean } {
  const { digits } = draft.plan[draft.numbers.length]!
  const previousOperand = draft.numbers.at(-1) ?? 0
  let num = 0
  for (let step = 0; step < digits; step++) {
    const rodIndex = startsAtHighestRod ? digits - 1 - step : step
    const total = draft.total + num
    const hasDigit = hasRod(total, rodIndex)
    // Nothing can be subtracted from an empty rod, so the operand becomes an addition.
    if (startsAtHighestRod && !hasDigit)
      sign = 1
    const move = chooseMove({ ...draft, route: plannedMove }, {
      place: rodIndex,
      sign,
      d: digitOn(total, rodIndex),
      stands: hasDigit,
      hasLeft: hasRod(total, rodIndex + 1),
      previous: hasRod(previousOperand, rodIndex) ? digitOn(previousOperand, rodIndex) : undefined,
    })
    num += move.amount * powers[rodIndex]!
    plannedMove = move.route ?? plannedMove
    if (move.turns)
      sign = -sign
  }
  return { num, sign, route: plannedMove, fits: num !== 0 && lengthOf(num) === digits }
}
