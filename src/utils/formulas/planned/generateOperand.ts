/** Generates one operand (stroke) digit by digit, with the planned sign and number of digits. */
import type { PlannedOperand } from './planOperands'
import { countDigits, getDigitOnRod, hasDigitOnRod, powersOfTen } from '../abacusDigits'

/** Thrown when no suitable digit exists. The caller tries again with other random digits. */
export class DeadEndError extends Error {}

/** A group of operands that is still being generated. */
export interface OperandGroupDraft {
  readonly plan: readonly PlannedOperand[]
  readonly operands: readonly number[]
  /** Total of all operands so far, including earlier groups. */
  readonly total: number
  /** The move that the next operand must make on the rod where the formula will be used. 0 if no move is planned. */
  readonly plannedMove: number
}

/** The rod for which a digit is chosen, and what the abacus shows there. */
export interface RodState {
  /** Index of the rod, from the right. 0 is the ones rod. */
  rodIndex: number
  sign: number
  /** Digit that the rod shows. */
  rodDigit: number
  /** Whether the total has a digit on this rod. */
  hasDigit: boolean
  /** Whether the total has a digit on the next rod to the left. */
  hasLeftDigit: boolean
  /** Digit of the previous operand on this rod. Undefined if that operand is shorter. */
  previousDigit?: number
}

export interface RodMove {
  /** Value to add to the rod, negative if it is subtracted. */
  amount: number
  /** The move that the next operand must make on this rod. If undefined, the earlier planned move stays valid. */
  plannedMove?: number
  /** Whether the remaining digits of the operand get the opposite sign. */
  switchesSign?: boolean
}

export type ChooseMove = (draft: OperandGroupDraft, rod: RodState) => RodMove

interface OperandStart {
  sign: number
  plannedMove: number
  /** Whether to begin with the highest rod. The formula types b10 and b69 need this, because they borrow. */
  startsAtHighestRod: boolean
}

/**
 * Generates one operand. The result's `sign` is the sign after the last digit, which can differ from the planned sign.
 * If `hasPlannedDigitCount` is false, the operand has fewer digits than planned and must not be used.
 */
export function generatePlannedOperand(draft: OperandGroupDraft, { sign, plannedMove, startsAtHighestRod }: OperandStart, chooseMove: ChooseMove): { num: number, sign: number, plannedMove: number, hasPlannedDigitCount: boolean } {
  const { digits } = draft.plan[draft.operands.length]!
  const previousOperand = draft.operands.at(-1) ?? 0
  let num = 0
  for (let step = 0; step < digits; step++) {
    const rodIndex = startsAtHighestRod ? digits - 1 - step : step
    const total = draft.total + num
    const hasDigit = hasDigitOnRod(total, rodIndex)
    // Nothing can be subtracted from an empty rod. In this direction, empty rods usually come before the first
    // subtracted digit, so the operand can still become an addition.
    if (startsAtHighestRod && !hasDigit)
      sign = 1
    const move = chooseMove({ ...draft, plannedMove }, {
      rodIndex,
      sign,
      rodDigit: getDigitOnRod(total, rodIndex),
      hasDigit,
      hasLeftDigit: hasDigitOnRod(total, rodIndex + 1),
      previousDigit: hasDigitOnRod(previousOperand, rodIndex) ? getDigitOnRod(previousOperand, rodIndex) : undefined,
    })
    num += move.amount * powersOfTen[rodIndex]!
    plannedMove = move.plannedMove ?? plannedMove
    if (move.switchesSign)
      sign = -sign
  }
  return { num, sign, plannedMove, hasPlannedDigitCount: num !== 0 && countDigits(num) === digits }
}
