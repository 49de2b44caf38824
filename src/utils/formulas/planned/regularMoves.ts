/** Chooses the moves on all rods on which the practised formula isn't planned. */
import type { CarryFormulaType, FormulaCfg, FormulaInput } from '../formulaRule'
import type { PlannedOperand } from './planOperands'
import { pickRandom, pickRandomOrUndefined, randomInt } from '@/utils/random'
import { carryDefinitions } from '../createFormulaRules'
import { getValuesToAddOrSubtract } from '../formulaRule'
import { DeadEndError } from './deadEnd'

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
}

export const isBorrowFormula = (cfg?: FormulaCfg): boolean => cfg?.formulasType === 'b10' || cfg?.formulasType === 'b69'

const findMoves = (moves: FormulaInput[], rodDigit: number) => moves.find(entry => entry.d === rodDigit)

/** Returns the values that can be added to the rod, or subtracted if `sign` is negative. */
export function findValuesForRod(moves: FormulaInput[], rodDigit: number, sign: number): number[] {
  const movesOnRod = findMoves(moves, rodDigit)
  return movesOnRod ? getValuesToAddOrSubtract(movesOnRod, sign) : []
}

/** Returns a random value of the formula. Throws `DeadEndError` if the formula can't be used on this rod. */
export function chooseFormulaValue(formulaMoves: FormulaInput[], { rodDigit, sign }: RodState): number {
  const movesOnRod = findMoves(formulaMoves, rodDigit)
  const value = movesOnRod && pickRandomOrUndefined(getValuesToAddOrSubtract(movesOnRod, sign))
  if (value === undefined)
    throw new DeadEndError('出题逻辑有误')
  return value
}

/** Returns a random taught value for the rod, or 0 if there is none. */
export function chooseTaughtValue(taughtMoves: FormulaInput[], rodDigit: number, sign: number): number {
  return pickRandomOrUndefined(findValuesForRod(taughtMoves, rodDigit, sign)) ?? 0
}

/**
 * Returns a random taught value that doesn't carry or borrow, or 0 if there is none. An addition leaves the rod below 8
 * if possible.
 */
function chooseTaughtValueWithoutCarry(taughtMoves: FormulaInput[], rodDigit: number, sign: number): number {
  const values = findValuesForRod(taughtMoves, rodDigit, sign)
  if (sign < 0) {
    const valuesWithoutBorrow = values.filter(value => rodDigit + value >= 0)
    return pickRandomOrUndefined(valuesWithoutBorrow) ?? 0
  }
  const valuesBelowEight = values.filter(value => rodDigit + value < 8)
  const valuesWithoutCarry = values.filter(value => rodDigit + value < 10)
  return pickRandomOrUndefined(valuesBelowEight) ?? pickRandomOrUndefined(valuesWithoutCarry) ?? 0
}

/** Chooses a taught value. Draws up to five times to avoid the digit that the previous operand had on this rod. */
function chooseVariedValue(
  taughtMoves: FormulaInput[],
  { rodDigit, previousDigit }: RodState,
  sign: number,
  canCarry: boolean,
): number {
  const chooseValue = canCarry ? chooseTaughtValue : chooseTaughtValueWithoutCarry
  let value = chooseValue(taughtMoves, rodDigit, sign)
  for (let retries = 0; retries < 4 && Math.abs(value) === previousDigit; retries++)
    value = chooseValue(taughtMoves, rodDigit, sign)
  return value
}

/** Returns whether a taught move with the sign of the operand may carry or borrow on this rod. */
function canCarryOrBorrow(cfg: FormulaCfg | undefined, rod: RodState, nextOperand?: PlannedOperand): boolean {
  const { rodIndex, rodDigit, sign, hasLeftDigit } = rod
  if (isBorrowFormula(cfg) && rodIndex === 0 && rodDigit === 0)
    return false
  // If the next operand has the same sign, it needs space on this rod. Formulas that need long operands ignore this.
  const needsLongOperands = !!cfg?.param2AvgLimits
  if (nextOperand && !needsLongOperands)
    return sign !== nextOperand.symb
  return sign > 0 || hasLeftDigit
}

const isTenFormula = (cfg?: FormulaCfg) => cfg?.formulasType === 't10' || cfg?.formulasType === 't69'

/** Chooses a taught move. Can switch the sign if the operand would otherwise repeat a digit of the previous one. */
function chooseTaughtMove(
  { cfg, taughtMoves }: PracticeMoves,
  rod: RodState,
  nextOperand?: PlannedOperand,
): RodMove {
  const { sign, previousDigit } = rod
  const value = chooseVariedValue(taughtMoves, rod, sign, canCarryOrBorrow(cfg, rod, nextOperand))
  const canSwitchSign = !cfg || isTenFormula(cfg)
  if (!canSwitchSign || Math.abs(value) !== previousDigit)
    return { amount: value, sign }

  const otherSign = -sign
  // If the next operand has this sign, it needs space on this rod.
  const canCarry = otherSign !== nextOperand?.symb
  const otherValue = chooseVariedValue(taughtMoves, rod, otherSign, canCarry)
  // The remaining digits get the other sign even if this digit keeps its value.
  return { amount: otherValue || value, sign: otherSign }
}

/** Uses the practised formula if possible. Otherwise, chooses a taught move. */
function chooseMoveOnUsedRod(practice: PracticeMoves, rod: RodState, nextOperand?: PlannedOperand): RodMove {
  const { cfg, practisedMoves } = practice
  const { rodDigit, sign, hasLeftDigit } = rod
  const canAddOrBorrow = sign > 0 || hasLeftDigit
  if (sign === cfg?.symbol && canAddOrBorrow && findMoves(practisedMoves, rodDigit))
    return { amount: chooseFormulaValue(practisedMoves, rod), sign }

  const move = chooseTaughtMove(practice, rod, nextOperand)
  if (isTenFormula(cfg) && move.amount === 0)
    throw new DeadEndError('10组合出现0')
  return move
}

/** Chooses a digit for an empty rod, preferably 2 to 8, so that later operands can add and subtract on this rod. */
function chooseValueOnEmptyRod(
  { cfg, taughtMoves, onesRodMoves }: PracticeMoves,
  { rodIndex, sign }: RodState,
  nextOperand?: PlannedOperand,
): number {
  const type = cfg?.formulasType
  const canReceiveCarry = onesRodMoves && (rodIndex === 1 || (rodIndex === 2 && type === 'b90100'))
  if (canReceiveCarry) {
    if (!nextOperand)
      throw new DeadEndError('出题逻辑有误')
    // An operand with one digit should carry to this rod or borrow from it. For that, the rod must show a certain digit.
    if (nextOperand.digits === 1)
      return rodIndex === 2 ? randomInt(1, 9) : carryDefinitions[type as CarryFormulaType].leftDigit
  }
  if (sign < 0)
    throw new DeadEndError('无数 但是符号不一致')
  const middleDigits = taughtMoves.filter(({ d }) => d >= 2 && d <= 8)
  return pickRandom(middleDigits.length ? middleDigits : taughtMoves).d
}

export function chooseRegularMove(practice: PracticeMoves, rod: RodState, nextOperand?: PlannedOperand): RodMove {
  if (rod.hasDigit)
    return chooseMoveOnUsedRod(practice, rod, nextOperand)
  return { amount: chooseValueOnEmptyRod(practice, rod, nextOperand), sign: rod.sign }
}
