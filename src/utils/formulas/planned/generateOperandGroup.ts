/**
 * Generates up to four planned operands. If one of them must use the practised formula, the two operands before it
 * bring the rod to a digit on which this is possible.
 * Most formulas are practised on the ones rod, carry formulas on the ones and tens rods.
 */
import type { GeneratedOperand, OperandTask, RodMove, RodState } from './generateOperand'
import type { PlannedOperand } from './planOperands'
import type { PracticeMoves } from './regularMoves'
import { pickRandom } from '@/utils/random'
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
    const task: OperandTask = { planned, laterOperands: plan.slice(index + 1), previousOperand, total }
    const operand = generateValidOperand(practice, task, plannedMove)
    operands.push(operand.num)
    total += operand.num
    plannedMove = operand.plannedMove
  }
  return operands
}

/** Generates one operand. If it has too few digits, tries again with the other sign. */
function generateValidOperand(
  practice: PracticeMoves,
  task: OperandTask,
  plannedMove: number | undefined,
): GeneratedOperand {
  const type = practice.cfg?.formulasType
  const canRetryWithOtherSign = type !== 'b90100' && type !== 't10'
  const chooseMove = (rod: RodState) => chooseMoveForRod(practice, task, rod)

  let operand = generateOperand(task, { sign: task.planned.symb, plannedMove }, isBorrowFormula(practice.cfg), chooseMove)
  if (!operand.hasPlannedDigitCount && canRetryWithOtherSign)
    operand = generateOperand(task, { sign: -operand.sign, plannedMove: operand.plannedMove }, false, chooseMove)

  if (task.total + operand.num < 0)
    throw new DeadEndError(`出现负数${operand.num}`)
  if (!operand.hasPlannedDigitCount)
    throw new DeadEndError('位数与配置不符')
  return operand
}

function chooseMoveForRod(practice: PracticeMoves, { planned, laterOperands }: OperandTask, rod: RodState): RodMove {
  const [nextOperand, operandAfterNext] = laterOperands
  const isFormulaRod = rod.rodIndex === 0 || (rod.rodIndex === 1 && practice.onesRodMoves !== undefined)
  if (isFormulaRod && planned.putout)
    return chooseFormulaMove(practice, rod)
  if (isFormulaRod && nextOperand?.putout)
    return chooseSecondPreparingMove(practice, rod)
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

  const movePairs: { amount: number, plannedMove: number }[] = []
  for (const amount of findValues(taughtMoves, rodDigit, sign)) {
    const nextDigit = rodDigit + amount
    for (const plannedMove of findValues(taughtMoves, nextDigit, nextSign)) {
      if (allowsFormula(nextDigit + plannedMove))
        movePairs.push({ amount, plannedMove })
    }
  }
  const variedPairs = movePairs.filter(({ amount, plannedMove }) =>
    Math.abs(amount) !== rodDigit && Math.abs(amount) !== Math.abs(plannedMove))
  const movePair = pickRandom(variedPairs) ?? pickRandom(movePairs)
  if (!movePair)
    throw new DeadEndError('无法找到可出题路径~~~')
  return { ...movePair, sign }
}

/** Makes the planned move. If there is none, chooses a move after which the formula can be used, if possible. */
function chooseSecondPreparingMove(
  { practisedMoves, taughtMoves, onesRodMoves }: PracticeMoves,
  rod: RodState,
): RodMove {
  const { rodIndex, rodDigit, sign, plannedMove } = rod
  if (!onesRodMoves)
    return { amount: plannedMove ?? pickRandom(practisedMoves).d, sign, plannedMove: undefined }

  const isOnesRod = rodIndex === 0
  const onesRodValue = isOnesRod ? pickRandom(findValues(onesRodMoves, rodDigit, sign)) : undefined
  // The planned move is then still available for the tens rod.
  if (onesRodValue !== undefined)
    return { amount: onesRodValue, sign, plannedMove }
  const amount = plannedMove ?? chooseTaughtValue(taughtMoves, rodDigit, sign)
  return { amount, sign, plannedMove: isOnesRod ? undefined : plannedMove }
}

function chooseFormulaMove({ practisedMoves, onesRodMoves }: PracticeMoves, rod: RodState): RodMove {
  const { rodIndex, sign, plannedMove } = rod
  const formulaMoves = rodIndex === 0 && onesRodMoves ? onesRodMoves : practisedMoves
  return { amount: chooseFormulaValue(formulaMoves, rod), sign, plannedMove }
}
