/** Generates one operand (stroke) digit by digit. */
import type { PlannedOperand } from './planOperands'
import type { PracticeMoves, RodMove, RodState } from './regularMoves'
import { countDigits, getDigitOnRod, hasDigitOnRod, powersOfTen } from '../abacusDigits'
import { chooseFormulaMove, chooseMoveBeforeFormula, chooseTwoMovesBeforeFormula } from './formulaMoves'
import { chooseRegularMove, isBorrowFormula } from './regularMoves'

/** The operand to generate, and what was generated before it. */
interface OperandTask {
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

interface GeneratedOperand {
  num: number
  /** Becomes the `plannedMove` of the next operand. */
  moveForNextOperand?: number
}

interface ChosenMove extends RodMove {
  /** Chosen only two operands before the formula: the move that the next operand then makes. */
  moveForNextOperand?: number
}

/** Returns false if a generated operand has fewer digits than planned. */
export function hasPlannedDigitCount({ digits }: PlannedOperand, num: number): boolean {
  return num !== 0 && countDigits(num) === digits
}

/**
 * Generates one operand with the planned sign. If it has too few digits, tries once again with the other sign. Two
 * formula types have no such retry.
 */
export function generateOperand(practice: PracticeMoves, task: OperandTask): GeneratedOperand {
  const { cfg } = practice
  const operand = chooseDigits(practice, task, task.planned.symb, isBorrowFormula(cfg))
  const canRetry = cfg?.formulasType !== 'b90100' && cfg?.formulasType !== 't10'
  if (!canRetry || hasPlannedDigitCount(task.planned, operand.num))
    return operand
  // The planned move was chosen for the planned sign, so the retry makes another move.
  return chooseDigits(practice, { ...task, plannedMove: undefined }, -operand.sign, false)
}

/**
 * Begins with the ones digit, or with the highest digit if `startsAtHighestRod` is true. The sign is `firstSign` at
 * first and can change on the way. Returns the sign of the last digit.
 */
function chooseDigits(
  practice: PracticeMoves,
  task: OperandTask,
  firstSign: number,
  startsAtHighestRod: boolean,
): GeneratedOperand & { sign: number } {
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
    const move = chooseMove(practice, task, {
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
  return { num, sign, moveForNextOperand }
}

/** Chooses the move on one rod: uses the practised formula, prepares the rod for it, or makes a regular move. */
function chooseMove(practice: PracticeMoves, task: OperandTask, rod: RodState): ChosenMove {
  const { planned, laterOperands, total, plannedMove } = task
  const [nextOperand, operandAfterNext] = laterOperands
  const { sign } = rod
  // Most formulas are practised on the ones rod, carry formulas on the ones and tens rods.
  const isFormulaRod = rod.rodIndex === 0 || (rod.rodIndex === 1 && practice.onesRodMoves !== undefined)
  if (isFormulaRod && planned.putout)
    return { amount: chooseFormulaMove(practice, rod), sign }
  if (isFormulaRod && nextOperand?.putout)
    return { amount: chooseMoveBeforeFormula(practice, rod, getDigitOnRod(total, 0), plannedMove), sign }
  if (isFormulaRod && operandAfterNext?.putout)
    return { ...chooseTwoMovesBeforeFormula(practice, rod, nextOperand!.symb), sign }
  return chooseRegularMove(practice, rod, nextOperand)
}
