/**
 * Generates the operands (strokes) of an add-subtract question in two steps. First, the number of digits and the sign of
 * each operand are planned, and one operand is chosen to practise the formula. Then, the digits are chosen so that this
 * is possible.
 */
import type { FormulaPractice } from '../formulaPractice'
import type { PlannedOperand } from './planOperands'
import type { PracticeMoves } from './regularMoves'
import { chunk, sum } from 'es-toolkit'
import { mergeFmsInput } from '../formulaRule'
import { assertEqualDigitCountsAllowed, assertMixedDigitCountsAllowed } from './checkDigitCounts'
import { DeadEndError, retryAfterDeadEnd } from './deadEnd'
import { generateOperandGroup } from './generateOperandGroup'
import { planOperands } from './planOperands'

/** Returns the operands of one question. Throws an error if the request is impossible or 5 attempts fail. */
export function generatePlannedOperands(practice: FormulaPractice): number[] {
  const moves = getPracticeMoves(practice)
  return retryAfterDeadEnd(5, () => generateFromPlan(moves, planQuestion(practice)))
}

/** Plans the size and sign of each operand. Throws an error if the formula can't be practised with this request. */
export function planQuestion({ practisedRule: { cfg }, request }: FormulaPractice): PlannedOperand[] {
  if (request.type === 1) {
    assertEqualDigitCountsAllowed(cfg ?? {}, request.strokes, request.digits)
    return planOperands(cfg, Array.from<number>({ length: request.strokes }).fill(request.digits))
  }
  assertMixedDigitCountsAllowed(cfg ?? {}, request.param2)
  return planOperands(cfg, request.param2)
}

export function getPracticeMoves({ practisedRule: { cfg, inputF }, allowedRules }: FormulaPractice): PracticeMoves {
  return {
    cfg,
    practisedMoves: inputF,
    taughtMoves: mergeFmsInput(allowedRules),
    onesRodMoves: cfg?.preDigitGroup && mergeFmsInput(cfg.preDigitGroup),
  }
}

/** Generates the operands in groups of four. Throws `DeadEndError` if 3 attempts for a group fail. */
function generateFromPlan(moves: PracticeMoves, plan: readonly PlannedOperand[]): number[] {
  const operands: number[] = []
  for (const group of chunk(plan, 4)) {
    const total = sum(operands)
    operands.push(...retryAfterDeadEnd(3, () => generateOperandGroup(moves, group, total)))
  }
  if (sum(operands) <= 0)
    throw new DeadEndError('总和必须大于0')
  return operands
}
