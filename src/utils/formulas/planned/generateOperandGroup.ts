/** Generates up to four planned operands (strokes), each with its planned number of digits. */
import type { PlannedOperand } from './planOperands'
import type { PracticeMoves } from './regularMoves'
import { DeadEndError } from './deadEnd'
import { generateOperand, hasPlannedDigitCount } from './generateOperand'

/**
 * Returns the operands of a group. `previousTotal` is the sum of all earlier operands. Throws `DeadEndError` if the
 * attempt fails.
 */
export function generateOperandGroup(
  practice: PracticeMoves,
  group: readonly PlannedOperand[],
  previousTotal: number,
): number[] {
  const operands: number[] = []
  let total = previousTotal
  let plannedMove: number | undefined
  for (const [index, planned] of group.entries()) {
    const { num, moveForNextOperand } = generateOperand(practice, {
      planned,
      laterOperands: group.slice(index + 1),
      previousOperand: operands.at(-1) ?? 0,
      total,
      plannedMove,
    })
    total += num
    if (total < 0)
      throw new DeadEndError(`出现负数${num}`)
    if (!hasPlannedDigitCount(planned, num))
      throw new DeadEndError('位数与配置不符')
    operands.push(num)
    plannedMove = moveForNextOperand
  }
  return operands
}
