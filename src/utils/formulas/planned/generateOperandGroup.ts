/** Generates up to four planned operands (strokes), each with its planned number of digits. */
import type { GeneratedOperand, OperandTask } from './generateOperand'
import type { PlannedOperand } from './planOperands'
import type { PracticeMoves } from './regularMoves'
import { sumBy } from 'es-toolkit'
import { DeadEndError } from './deadEnd'
import { generateOperand } from './generateOperand'
import { isBorrowFormula } from './regularMoves'

/**
 * Returns up to four operands. `previousTotal` is the sum of all earlier operands. Throws `DeadEndError` if the attempt
 * fails.
 */
export function generateOperandGroup(
  practice: PracticeMoves,
  plan: readonly PlannedOperand[],
  previousTotal: number,
): number[] {
  const operands: GeneratedOperand[] = []
  for (const [index, planned] of plan.entries()) {
    const previousOperand = operands.at(-1)
    const total = previousTotal + sumBy(operands, ({ num }) => num)
    const operand = generateWithEitherSign(practice, {
      planned,
      laterOperands: plan.slice(index + 1),
      previousOperand: previousOperand?.num ?? 0,
      total,
      plannedMove: previousOperand?.moveForNextOperand,
    })
    if (total + operand.num < 0)
      throw new DeadEndError(`出现负数${operand.num}`)
    if (!operand.hasPlannedDigitCount)
      throw new DeadEndError('位数与配置不符')
    operands.push(operand)
  }
  return operands.map(({ num }) => num)
}

/** Generates an operand with the planned sign. If it has too few digits, tries again with the other sign. */
function generateWithEitherSign(practice: PracticeMoves, task: OperandTask): GeneratedOperand {
  const { cfg } = practice
  const startsAtHighestRod = isBorrowFormula(cfg)
  const operand = generateOperand(practice, task, task.planned.symb, startsAtHighestRod)
  const canRetry = cfg?.formulasType !== 'b90100' && cfg?.formulasType !== 't10'
  if (operand.hasPlannedDigitCount || !canRetry)
    return operand
  // The planned move was chosen for the planned sign, so the retry makes another move.
  return generateOperand(practice, { ...task, plannedMove: undefined }, -operand.sign, false)
}
