/** Generates the operands (strokes) of a question after their signs and numbers of digits were planned. */
import type { PlannedOperand } from './planOperands'
import type { PracticeMoves } from './regularMoves'
import { chunk, sum } from 'es-toolkit'
import { DeadEndError, retryAfterDeadEnd } from './deadEnd'
import { generateOperandGroup } from './generateOperandGroup'

/** Generates the operands in groups of four. Throws `DeadEndError` if 3 attempts for a group fail. */
export function generateFromPlan(practice: PracticeMoves, plan: readonly PlannedOperand[]): number[] {
  const operands: number[] = []
  for (const group of chunk(plan, 4)) {
    const total = sum(operands)
    operands.push(...retryAfterDeadEnd(3, () => generateOperandGroup(practice, group, total)))
  }
  if (sum(operands) <= 0)
    throw new DeadEndError('总和必须大于0')
  return operands
}
