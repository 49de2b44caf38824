/**
 * Generates up to four planned operands. If one of them must use the practised formula, the two operands before it
 * bring the rod to a digit on which this is possible.
 * Most formulas are practised on the ones rod, carry formulas on the ones and tens rods.
 */
import type { GeneratedOperand, OperandTask, RodMove, RodState } from './generateOperand'
import type { PlannedOperand } from './planOperands'
import type { PracticeMoves } from './regularMoves'
import { pickRandom } from '@/utils/random'
import { getDigitOnRod } from '../abacusDigits'
import { DeadEndError } from './deadEnd'
import { generateOperand } from './generateOperand'
import { chooseFormulaValue, chooseRegularMove, chooseTaughtValue, findValues, isBorrowFormula } from './regularMoves'

/**
 * Returns up to four operands. `previousTotal` is the sum of all earlier operands. Throws `DeadEndError` if the attempt
 * fails.
 */
export function generateOperandGroup(
  practice: PracticeMoves,
  plan: readonly PlannedOperand[],
  previousTotal: number,
): number[] {
  const operands: number[] = []
  let total = previousTotal
  let plannedMove: number | undefined
  for (const [index, planned] of plan.entries()) {
    const previousOperand = operands.at(-1) ?? 0
    const laterOperands = plan.slice(index + 1)
    const operand = generateValidOperand(practice, { planned, laterOperands, previousOperand, total, plannedMove })
    operands.push(operand.num)
    total += operand.num
    plannedMove = operand.moveForNextOperand
  }
  return operands
}

/** Generates one operand. If it has too few digits, tries again with the other sign. */
function generateValidOperand(practice: PracticeMoves, task: OperandTask): GeneratedOperand {
  const { cfg } = practice
  const { planned: { symb }, total, plannedMove } = task
  const canRetryWithOtherSign = cfg?.formulasType !== 'b90100' && cfg?.formulasType !== 't10'

  let operand = generateOperand(task, symb, isBorrowFormula(cfg), rod => chooseMoveForRod(practice, task, rod))
  if (!operand.hasPlannedDigitCount && canRetryWithOtherSign) {
    // A planned move that the ones rod has made isn't made again.
    const isMoveUsed = getRodOfPlannedMove(practice, total, symb) === 0
    const retryTask = { ...task, plannedMove: isMoveUsed ? undefined : plannedMove }
    operand = generateOperand(retryTask, -operand.sign, false, rod => chooseMoveForRod(practice, retryTask, rod))
  }

  if (total + operand.num < 0)
    throw new DeadEndError(`出现负数${operand.num}`)
  if (!operand.hasPlannedDigitCount)
    throw new DeadEndError('位数与配置不符')
  return operand
}

function chooseMoveForRod(practice: PracticeMoves, task: OperandTask, rod: RodState): RodMove {
  const { planned, laterOperands } = task
  const [nextOperand, operandAfterNext] = laterOperands
  const isFormulaRod = rod.rodIndex === 0 || (rod.rodIndex === 1 && practice.onesRodMoves !== undefined)
  if (isFormulaRod && planned.putout)
    return chooseFormulaMove(practice, rod)
  if (isFormulaRod && nextOperand?.putout)
    return chooseSecondPreparingMove(practice, task, rod)
  if (isFormulaRod && operandAfterNext?.putout)
    return chooseFirstPreparingMove(practice, rod, nextOperand!.symb)
  return chooseRegularMove(practice, rod, nextOperand)
}

/**
 * Finds two moves that bring the rod to a digit on which the formula can be used. The second move is planned for the next
 * operand.
 */
function chooseFirstPreparingMove(
  { practisedMoves, taughtMoves }: PracticeMoves,
  { rodDigit, sign }: RodState,
  nextSign: number,
): RodMove {
  // After a carry or a borrow, the rod shows 10 less or 10 more.
  const allowsFormula = (newDigit: number) =>
    practisedMoves.some(({ d }) => [newDigit, newDigit - 10, newDigit + 10].includes(d))

  const movePairs: { amount: number, moveForNextOperand: number }[] = []
  for (const amount of findValues(taughtMoves, rodDigit, sign)) {
    const nextDigit = rodDigit + amount
    for (const moveForNextOperand of findValues(taughtMoves, nextDigit, nextSign)) {
      if (allowsFormula(nextDigit + moveForNextOperand))
        movePairs.push({ amount, moveForNextOperand })
    }
  }
  const variedPairs = movePairs.filter(({ amount, moveForNextOperand }) =>
    Math.abs(amount) !== rodDigit && Math.abs(amount) !== Math.abs(moveForNextOperand))
  const movePair = pickRandom(variedPairs) ?? pickRandom(movePairs)
  if (!movePair)
    throw new DeadEndError('无法找到可出题路径~~~')
  return { ...movePair, sign }
}

/**
 * Returns the index of the rod that makes the planned move. This is the ones rod, but for a carry formula the tens rod if
 * the ones rod can use its own part of the formula.
 */
function getRodOfPlannedMove({ onesRodMoves = [] }: PracticeMoves, total: number, sign: number): number {
  const onesRodValues = findValues(onesRodMoves, getDigitOnRod(total, 0), sign)
  return onesRodValues.length ? 1 : 0
}

/** Makes the planned move. If there is none, chooses a move after which the formula can be used, if possible. */
function chooseSecondPreparingMove(
  practice: PracticeMoves,
  { total, plannedMove }: OperandTask,
  { rodIndex, rodDigit, sign }: RodState,
): RodMove {
  const { practisedMoves, taughtMoves, onesRodMoves } = practice
  if (!onesRodMoves)
    return { amount: plannedMove ?? pickRandom(practisedMoves).d, sign }

  const onesRodValue = rodIndex === 0 ? pickRandom(findValues(onesRodMoves, rodDigit, sign)) : undefined
  if (onesRodValue !== undefined)
    return { amount: onesRodValue, sign }
  if (plannedMove !== undefined && rodIndex === getRodOfPlannedMove(practice, total, sign))
    return { amount: plannedMove, sign }
  return { amount: chooseTaughtValue(taughtMoves, rodDigit, sign), sign }
}

function chooseFormulaMove({ practisedMoves, onesRodMoves }: PracticeMoves, rod: RodState): RodMove {
  const formulaMoves = rod.rodIndex === 0 && onesRodMoves ? onesRodMoves : practisedMoves
  return { amount: chooseFormulaValue(formulaMoves, rod), sign: rod.sign }
}
