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
 * Returns up to four operands. `currentTotal` is the sum of all earlier operands. Throws `DeadEndError` if the attempt
 * fails.
 */
export function generateOperandGroup(practice: PracticeMoves, plannedOperands: readonly PlannedOperand[], currentTotal: number): number[] {
  const type = practice.cfg?.formulasType
  const chooseMove = (draft: OperandGroupDraft, rod: RodState) => chooseMoveForRod(practice, draft, rod)
  const operands: number[] = []
  let plannedMove = 0
  for (const { symb } of plannedOperands) {
    const draft: OperandGroupDraft = { plan: plannedOperands, operands, total: currentTotal, plannedMove }
    let operand = generatePlannedOperand(draft, { sign: symb, plannedMove, startsAtHighestRod: type === 'b10' || type === 'b69' }, chooseMove)
    if (!operand.hasPlannedDigitCount && type !== 'b90100' && type !== 't10')
      operand = generatePlannedOperand(draft, { sign: -operand.sign, plannedMove: operand.plannedMove, startsAtHighestRod: false }, chooseMove)
    if (currentTotal + operand.num < 0)
      throw new DeadEndError(`出现负数${operand.num}`)
    if (!operand.hasPlannedDigitCount)
      throw new DeadEndError('位数与配置不符')
    operands.push(operand.num)
    currentTotal += operand.num
    plannedMove = operand.plannedMove
  }
  return operands
}

function chooseMoveForRod(practice: PracticeMoves, draft: OperandGroupDraft, rod: RodState): RodMove {
  /** How many operands later the formula is practised. 0: in this operand. Negative: in no later operand. */
  const distance = draft.plan.findIndex(({ putout }) => putout) - draft.operands.length
  const isFormulaRod = rod.rodIndex === 0 || (rod.rodIndex === 1 && practice.onesRodMoves)
  if (isFormulaRod && distance === 2)
    return chooseFirstPreparingMove(practice, draft, rod)
  if (isFormulaRod && distance === 1)
    return chooseSecondPreparingMove(practice, draft, rod)
  if (isFormulaRod && distance === 0)
    return { amount: requireValue(pickRandom(getValuesWithSign(requireValue(findMoves(rod.rodIndex ? practice.practisedMoves : practice.onesRodMoves ?? practice.practisedMoves, rod.rodDigit)), rod.sign))) }
  return rod.hasDigit ? chooseMoveOnUsedRod(practice, draft, rod) : chooseMoveOnEmptyRod(practice, draft, rod)
}

/**
 * Finds two moves that bring the rod to a digit on which the formula can be used. The second move is for the next
 * operand.
 */
function chooseFirstPreparingMove({ practisedMoves, taughtMoves }: PracticeMoves, { plan, operands }: OperandGroupDraft, { rodDigit, sign }: RodState): RodMove {
  const nextStroke = plan[operands.length + 1]!
  const getValues = ({ p, n }: FormulaInput) => [...p, ...n]
  const movePairs = getValues(requireValue(findMoves(taughtMoves, rodDigit))).flatMap((firstAmount) => {
    const secondMoves = findMoves(taughtMoves, rodDigit + firstAmount)
    return secondMoves
      ? getValues(secondMoves)
          .filter(secondAmount => practisedMoves.some(entry => [0, 10, -10].includes(rodDigit + firstAmount + secondAmount - entry.d)))
          .map((secondAmount): PreparingMove => ({ amount: firstAmount, plannedMove: secondAmount }))
      : []
  }).filter(({ amount: firstAmount, plannedMove: secondAmount }) => firstAmount * sign > 0 && secondAmount * nextStroke.symb > 0)
  const variedPairs = movePairs.filter(({ amount: firstAmount, plannedMove: secondAmount }) => rodDigit !== Math.abs(firstAmount) && Math.abs(firstAmount) !== Math.abs(secondAmount))
  return requireValue(pickRandom(variedPairs) ?? pickRandom(movePairs), '无法找到可出题路径~~~')
}

/**
 * Returns the second of the two preparing moves, or another move after which the next operand can use the formula on
 * this rod, if possible.
 */
function chooseSecondPreparingMove({ practisedMoves, taughtMoves, onesRodMoves }: PracticeMoves, { plannedMove }: OperandGroupDraft, { rodIndex, rodDigit, sign }: RodState): RodMove {
  if (rodIndex)
    return { amount: plannedMove || chooseTaughtValue(taughtMoves, rodDigit, sign) }
  if (!onesRodMoves)
    return { amount: plannedMove || pickRandom(practisedMoves).d, plannedMove: 0 }
  const amount = pickRandom(getValuesWithSign(findMoves(onesRodMoves, rodDigit) ?? { d: rodDigit, p: [], n: [] }, sign))
  return amount ? { amount } : { amount: plannedMove || chooseTaughtValue(taughtMoves, rodDigit, sign), plannedMove: 0 }
}

/**
 * Chooses a move on a rod that has a digit. Uses the practised formula if possible. Otherwise uses a taught move, and
 * avoids the digit that the previous operand had on this rod.
 */
function chooseMoveOnUsedRod({ cfg, practisedMoves, taughtMoves }: PracticeMoves, { plan, operands }: OperandGroupDraft, { rodIndex, rodDigit, sign, hasLeftDigit, previousDigit }: RodState): RodMove {
  const formulaMoves = findMoves(practisedMoves, rodDigit)
  if (cfg && formulaMoves && sign === cfg.symbol && (sign > 0 || hasLeftDigit))
    return { amount: requireValue(pickRandom(getValuesWithSign(formulaMoves, sign))) }

  const nextStroke = plan[operands.length + 1]
  /** Sign of the next move for which this rod should keep space. 0 if that doesn't matter. */
  let nextSign = sign < 0 && !hasLeftDigit ? -1 : 0
  if (!cfg?.param2AvgLimits && nextStroke)
    nextSign = nextStroke.symb
  if (rodIndex === 0 && rodDigit === 0 && (cfg?.formulasType === 'b69' || cfg?.formulasType === 'b10'))
    nextSign = sign

  const isRepetition = (value: number) => Math.abs(value) === previousDigit
  const chooseNewValue = (valueSign: number) => {
    let value = chooseTaughtValue(taughtMoves, rodDigit, valueSign, nextSign)
    for (let attempts = 1; attempts < 5 && isRepetition(value); attempts++)
      value = chooseTaughtValue(taughtMoves, rodDigit, valueSign, nextSign)
    return value
  }
  const isTenFormula = cfg?.formulasType === 't10' || cfg?.formulasType === 't69'
  const value = chooseNewValue(sign)
  const switchesSign = isRepetition(value) && (!cfg || isTenFormula)
  const amount = switchesSign ? chooseNewValue(-sign) || value : value
  if (!amount && isTenFormula)
    throw new DeadEndError('10组合出现0')
  return { amount, switchesSign }
}

/** Chooses a digit for an empty rod, preferably 2 to 8, so that later operands can add and subtract on this rod. */
function chooseMoveOnEmptyRod({ cfg, taughtMoves, onesRodMoves }: PracticeMoves, { plan, operands }: OperandGroupDraft, { rodIndex, sign }: RodState): RodMove {
  const type = cfg?.formulasType
  if (onesRodMoves && (rodIndex === 1 || (rodIndex === 2 && type === 'b90100')) && requireValue(plan[operands.length + 1]).digits === 1) {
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
function chooseTaughtValue(taughtMoves: FormulaInput[], rodDigit: number, sign: number, nextSign = 0): number {
  const { p, n } = findMoves(taughtMoves, rodDigit) ?? { p: [], n: [] }
  if (sign < 0)
    return pickRandom(nextSign < 0 ? n.filter(value => rodDigit + value >= 0) : n) ?? 0
  if (nextSign <= 0)
    return pickRandom(p) ?? 0
  return pickRandom(p.filter(value => rodDigit + value < 8)) ?? pickRandom(p.filter(value => rodDigit + value < 10)) ?? 0
}
