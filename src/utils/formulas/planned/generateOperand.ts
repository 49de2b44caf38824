/** Generates one operand (stroke) digit by digit, with the planned sign and number of digits. */
import type { PlannedOperand } from './planOperands'
import { countDigits, getDigitOnRod, hasDigitOnRod, powersOfTen } from '../abacusDigits'

/** The operand to generate, and what was generated before it. */
export interface OperandTask {
  planned: PlannedOperand
  /** The operands that follow in the same group. */
  laterOperands: readonly PlannedOperand[]
  /** The previous operand of the same group. 0 if this is the first one. */
  previousOperand: number
  /** Total of all operands so far, including earlier groups. */
  total: number
  /** The move that was chosen for this operand together with the previous one. Undefined if none was. */
  plannedMove?: number
}

/** The rod for which a digit is chosen, and what the abacus shows there. */
export interface RodState {
  /** Sign of this digit. */
  sign: number
  /** Index of the rod, from the right. 0 is the ones rod. */
  rodIndex: number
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
  /** Sign of the remaining digits. */
  sign: number
  /** Becomes the `plannedMove` of the next operand. */
  moveForNextOperand?: number
}

export interface GeneratedOperand {
  num: number
  /** Sign of the last digit. */
  sign: number
  moveForNextOperand?: number
  /** If false, the operand has fewer digits than planned and must not be used. */
  hasPlannedDigitCount: boolean
}

/**
 * Generates one operand. Begins with the ones digit, or with the highest digit if `startsAtHighestRod` is true. The sign
 * is `firstSign` at first and can change on the way.
 */
export function generateOperand(
  task: OperandTask,
  firstSign: number,
  startsAtHighestRod: boolean,
  chooseMove: (rod: RodState) => RodMove,
): GeneratedOperand {
  const { planned: { digits }, previousOperand } = task
  let sign = firstSign
  let moveForNextOperand: number | undefined
  let num = 0
  for (let step = 0; step < digits; step++) {
    const rodIndex = startsAtHighestRod ? digits - 1 - step : step
    const total = task.total + num
    const hasDigit = hasDigitOnRod(total, rodIndex)
    // Nothing can be subtracted from an empty rod. In this direction, empty rods usually come before the first
    // subtracted digit, so the operand can still become an addition.
    if (startsAtHighestRod && !hasDigit)
      sign = 1
    const move = chooseMove({
      sign,
      rodIndex,
      rodDigit: getDigitOnRod(total, rodIndex),
      hasDigit,
      hasLeftDigit: hasDigitOnRod(total, rodIndex + 1),
      previousDigit: hasDigitOnRod(previousOperand, rodIndex) ? getDigitOnRod(previousOperand, rodIndex) : undefined,
    })
    num += move.amount * powersOfTen[rodIndex]!
    sign = move.sign
    moveForNextOperand = move.moveForNextOperand ?? moveForNextOperand
  }
  return { num, sign, moveForNextOperand, hasPlannedDigitCount: num !== 0 && countDigits(num) === digits }
}
