/**
 * Generates up to four planned operands. If one of them must use the practised formula, the two operands before it
 * bring the rod to a digit on which this is possible.
 * Most formulas are practised on the ones rod, carry formulas on the ones and tens rods.
 */
import type { CarryFormulaType, FormulaCfg, FormulaInput } from '../formulaRule'
import type { OperandGroupDraft, RodMove, RodState } from './generateOperand'
import type { PlannedOperand } from './planOperands'
import { pickRandom, randomInt } from '@/utils/random'
import { carryDefinitions } from '../createFormulaRules'
import { getValuesWithSign } from '../formulaRule'
import { DeadEndError, generatePlannedOperand } from './generateOperand'

/** The practised formula, and the moves that may be used with it. */
export interface PracticeMoves {
  cfg?: FormulaCfg
  /** Moves of the practised formula. */
  practisedMoves: FormulaInput[]
  /** All moves that were taught so far. */
  taughtMoves: FormulaInput[]
  /** Only for carry formulas: the moves of the ones rod. `practisedMoves` is then for the tens rod. */
  onesRodMoves?: FormulaInput[]
}

/** The first of two moves that lead to the formula. `plannedMove` is the second. */
interface PreparingMove extends RodMove {
  plannedMove: number
}

const findMoves = (moves: FormulaInput[], rodDigit: number) => moves.find(entry => entry.d === rodDigit)

function requireValue<T>(value: T | undefined, message = '出题逻辑有误'): T {
  if (value === undefined)
    throw new DeadEndError(message)
  return value
}

/**
 * Returns up to four operands. `previousTotal` is the sum of all earlier operands. Throws `DeadEndError` if the attempt
 * fails.
 */
export function generateOperandGroup(practice: PracticeMoves, plan: readonly PlannedOperand[], previousTotal: number): number[] {
  const type = practice.cfg?.formulasType
  const startsAtHighestRod = type === 'b10' || type === 'b69'
  const canRetryWithOtherSign = type !== 'b90100' && type !== 't10'
  const chooseMove = (draft: OperandGroupDraft, rod: RodState) => chooseMoveForRod(practice, draft, rod)
  const operands: number[] = []
  let total = previousTotal
  let plannedMove = 0
  for (const { symb } of plan) {
    const draft: OperandGroupDraft = { plan, operands, total, plannedMove }
    let operand = generatePlannedOperand(draft, { sign: symb, plannedMove, startsAtHighestRod }, chooseMove)
    if (!operand.hasPlannedDigitCount && canRetryWithOtherSign) {
      const retryStart = { sign: -operand.sign, plannedMove: operand.plannedMove, startsAtHighestRod: false }
      operand = generatePlannedOperand(draft, retryStart, chooseMove)
    }
    if (total + operand.num < 0)
      throw new DeadEndError(`出现负数${operand.num}`)
    if (!operand.hasPlannedDigitCount)
      throw new DeadEndError('位数与配置不符')
    operands.push(operand.num)
    total += operand.num
    plannedMove = operand.plannedMove
  }
  return operands
}

function chooseMoveForRod(practice: PracticeMoves, draft: OperandGroupDraft, rod: RodState): RodMove {
  const operandIndex = draft.operands.length
  const formulaIndex = draft.plan.findIndex(({ putout }) => putout)
  const isFormulaRod = rod.rodIndex === 0 || (rod.rodIndex === 1 && practice.onesRodMoves !== undefined)
  if (isFormulaRod && operandIndex === formulaIndex - 2)
    return chooseFirstPreparingMove(practice, draft, rod)
  if (isFormulaRod && operandIndex === formulaIndex - 1)
    return chooseSecondPreparingMove(practice, draft, rod)
  if (isFormulaRod && operandIndex === formulaIndex)
    return chooseFormulaMove(practice, rod)
  return rod.hasDigit ? chooseMoveOnUsedRod(practice, draft, rod) : chooseMoveOnEmptyRod(practice, draft, rod)
}

/**
 * Finds two moves that bring the rod to a digit on which the formula can be used. The second move is for the next
 * operand.
 */
function chooseFirstPreparingMove(practice: PracticeMoves, { plan, operands }: OperandGroupDraft, { rodDigit, sign }: RodState): RodMove {
  const { practisedMoves, taughtMoves } = practice
  const nextSign = plan[operands.length + 1]!.symb
  const getAmounts = ({ p, n }: FormulaInput, amountSign: number) => [...p, ...n].filter(amount => amount * amountSign > 0)
  // After a carry or a borrow, the rod shows 10 less or 10 more.
  const allowsFormula = (newDigit: number) => practisedMoves.some(({ d }) => [newDigit, newDigit - 10, newDigit + 10].includes(d))

  const movePairs: PreparingMove[] = []
  for (const amount of getAmounts(requireValue(findMoves(taughtMoves, rodDigit)), sign)) {
    const nextDigit = rodDigit + amount
    const nextMoves = findMoves(taughtMoves, nextDigit)
    const nextAmounts = nextMoves ? getAmounts(nextMoves, nextSign) : []
    for (const plannedMove of nextAmounts.filter(nextAmount => allowsFormula(nextDigit + nextAmount)))
      movePairs.push({ amount, plannedMove })
  }
  const variedPairs = movePairs.filter(({ amount, plannedMove }) =>
    Math.abs(amount) !== rodDigit && Math.abs(amount) !== Math.abs(plannedMove))
  return requireValue(pickRandom(variedPairs) ?? pickRandom(movePairs), '无法找到可出题路径~~~')
}

/**
 * Returns the second of the two preparing moves, or another move after which the next operand can use the formula on
 * this rod, if possible.
 */
function chooseSecondPreparingMove(practice: PracticeMoves, { plannedMove }: OperandGroupDraft, { rodIndex, rodDigit, sign }: RodState): RodMove {
  const { practisedMoves, taughtMoves, onesRodMoves } = practice
  if (rodIndex > 0)
    return { amount: plannedMove || chooseTaughtValue(taughtMoves, rodDigit, sign) }
  if (!onesRodMoves)
    return { amount: plannedMove || pickRandom(practisedMoves).d, plannedMove: 0 }

  const moves = findMoves(onesRodMoves, rodDigit)
  const onesRodAmount = pickRandom(moves ? getValuesWithSign(moves, sign) : [])
  if (onesRodAmount)
    return { amount: onesRodAmount }
  return { amount: plannedMove || chooseTaughtValue(taughtMoves, rodDigit, sign), plannedMove: 0 }
}

/** Uses the practised formula on this rod. */
function chooseFormulaMove({ practisedMoves, onesRodMoves }: PracticeMoves, { rodIndex, rodDigit, sign }: RodState): RodMove {
  const formulaMoves = rodIndex === 0 && onesRodMoves ? onesRodMoves : practisedMoves
  const moves = requireValue(findMoves(formulaMoves, rodDigit))
  return { amount: requireValue(pickRandom(getValuesWithSign(moves, sign))) }
}

/**
 * Chooses a move on a rod that has a digit. Uses the practised formula if possible. Otherwise uses a taught move, and
 * avoids the digit that the previous operand had on this rod.
 */
function chooseMoveOnUsedRod(practice: PracticeMoves, draft: OperandGroupDraft, rod: RodState): RodMove {
  const { cfg, practisedMoves, taughtMoves } = practice
  const { rodDigit, sign, hasLeftDigit, previousDigit } = rod
  const formulaMoves = findMoves(practisedMoves, rodDigit)
  const canAddOrBorrow = sign > 0 || hasLeftDigit
  if (formulaMoves && canAddOrBorrow && sign === cfg?.symbol)
    return { amount: requireValue(pickRandom(getValuesWithSign(formulaMoves, sign))) }

  const isTenFormula = cfg?.formulasType === 't10' || cfg?.formulasType === 't69'
  const nextSign = getSignToKeepSpaceFor(cfg, draft, rod)
  const value = chooseVariedValue(taughtMoves, rod, sign, nextSign)
  const switchesSign = Math.abs(value) === previousDigit && (!cfg || isTenFormula)
  const valueWithOtherSign = switchesSign ? chooseVariedValue(taughtMoves, rod, -sign, nextSign) : 0
  const amount = valueWithOtherSign || value
  if (!amount && isTenFormula)
    throw new DeadEndError('10组合出现0')
  return { amount, switchesSign }
}

/** Returns the sign of the next move for which the rod should keep space, or undefined if that doesn't matter. */
function getSignToKeepSpaceFor(cfg: FormulaCfg | undefined, { plan, operands }: OperandGroupDraft, rod: RodState): number | undefined {
  const { rodIndex, rodDigit, sign, hasLeftDigit } = rod
  const isBorrowFormula = cfg?.formulasType === 'b10' || cfg?.formulasType === 'b69'
  if (isBorrowFormula && rodIndex === 0 && rodDigit === 0)
    return sign
  const nextOperand = plan[operands.length + 1]
  if (nextOperand && !cfg?.param2AvgLimits)
    return nextOperand.symb
  return sign < 0 && !hasLeftDigit ? sign : undefined
}

/** Chooses a taught value. Draws up to five times to avoid the digit that the previous operand had on this rod. */
function chooseVariedValue(taughtMoves: FormulaInput[], { rodDigit, previousDigit }: RodState, sign: number, nextSign?: number): number {
  let value = chooseTaughtValue(taughtMoves, rodDigit, sign, nextSign)
  for (let retries = 0; retries < 4 && Math.abs(value) === previousDigit; retries++)
    value = chooseTaughtValue(taughtMoves, rodDigit, sign, nextSign)
  return value
}

/** Chooses a digit for an empty rod, preferably 2 to 8, so that later operands can add and subtract on this rod. */
function chooseMoveOnEmptyRod(practice: PracticeMoves, { plan, operands }: OperandGroupDraft, { rodIndex, sign }: RodState): RodMove {
  const { cfg, taughtMoves, onesRodMoves } = practice
  const type = cfg?.formulasType
  const canReceiveCarry = onesRodMoves && (rodIndex === 1 || (rodIndex === 2 && type === 'b90100'))
  if (canReceiveCarry && requireValue(plan[operands.length + 1]).digits === 1) {
    // The next operand has one digit and should carry to this rod or borrow from it. For that, the rod must show a
    // certain digit.
    return { amount: rodIndex === 2 ? randomInt(1, 9) : carryDefinitions[type as CarryFormulaType].leftDigit }
  }
  if (sign < 0)
    throw new DeadEndError('无数 但是符号不一致')
  const middleDigits = taughtMoves.filter(({ d }) => d >= 2 && d <= 8)
  return { amount: pickRandom(middleDigits.length ? middleDigits : taughtMoves).d }
}

/**
 * Returns a random taught value for the rod, or 0 if there is none. If `nextSign` equals `sign`, the rod keeps space
 * for another such move: additions don't carry and leave the rod below 8 if possible, subtractions don't borrow.
 */
function chooseTaughtValue(taughtMoves: FormulaInput[], rodDigit: number, sign: number, nextSign?: number): number {
  const moves = findMoves(taughtMoves, rodDigit)
  const values = moves ? getValuesWithSign(moves, sign) : []
  if (nextSign !== sign)
    return pickRandom(values) ?? 0
  if (sign < 0)
    return pickRandom(values.filter(value => rodDigit + value >= 0)) ?? 0
  const valuesBelowEight = values.filter(value => rodDigit + value < 8)
  const valuesWithoutCarry = values.filter(value => rodDigit + value < 10)
  return pickRandom(valuesBelowEight) ?? pickRandom(valuesWithoutCarry) ?? 0
}
