/** Chooses the moves on all rods on which the practised formula isn't planned. */
import type { CarryFormulaType, FormulaCfg, FormulaInput } from '../formulaRule'
import type { PlannedOperand } from './planOperands'
import { pickRandom, pickRandomOrUndefined, randomInt } from '@/utils/random'
import { carryDefinitions } from '../createFormulaRules'
import { getValuesWithSign } from '../formulaRule'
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
export function findValues(moves: FormulaInput[], rodDigit: number, sign: number): number[] {
  const movesOnRod = findMoves(moves, rodDigit)
  return movesOnRod ? getValuesWithSign(movesOnRod, sign) : []
}

/** Returns a random value of the formula. Throws `DeadEndError` if the formula can't be used on this rod. */
export function chooseFormulaValue(formulaMoves: FormulaInput[], { rodDigit, sign }: RodState): number {
  const movesOnRod = findMoves(formulaMoves, rodDigit)
  const value = movesOnRod && pickRandomOrUndefined(getValuesWithSign(movesOnRod, sign))
  if (value === undefined)
    throw new DeadEndError('出题逻辑有误')
  return value
}

/**
 * Returns a random taught value for the rod, or 0 if there is none. If `signWithoutCarry` equals `sign`, the value
 * doesn't carry or borrow, and an addition leaves the rod below 8 if possible.
 */
export function chooseTaughtValue(
  taughtMoves: FormulaInput[],
  rodDigit: number,
  sign: number,
  signWithoutCarry?: number,
): number {
  const values = findValues(taughtMoves, rodDigit, sign)
  if (sign !== signWithoutCarry)
    return pickRandomOrUndefined(values) ?? 0
  if (sign < 0)
    return pickRandomOrUndefined(values.filter(value => rodDigit + value >= 0)) ?? 0
  const valuesBelowEight = values.filter(value => rodDigit + value < 8)
  const valuesWithoutCarry = values.filter(value => rodDigit + value < 10)
  return pickRandomOrUndefined(valuesBelowEight) ?? pickRandomOrUndefined(valuesWithoutCarry) ?? 0
}

/** Chooses a taught value. Draws up to five times to avoid the digit that the previous operand had on this rod. */
function chooseVariedValue(
  taughtMoves: FormulaInput[],
  { rodDigit, previousDigit }: RodState,
  sign: number,
  signWithoutCarry?: number,
): number {
  let value = chooseTaughtValue(taughtMoves, rodDigit, sign, signWithoutCarry)
  for (let retries = 0; retries < 4 && Math.abs(value) === previousDigit; retries++)
    value = chooseTaughtValue(taughtMoves, rodDigit, sign, signWithoutCarry)
  return value
}

/** Returns the sign of the moves that must not carry or borrow on this rod. Returns undefined if all moves may. */
function getSignWithoutCarry(
  cfg: FormulaCfg | undefined,
  rod: RodState,
  nextOperand?: PlannedOperand,
): number | undefined {
  const { rodIndex, rodDigit, sign, hasLeftDigit } = rod
  if (isBorrowFormula(cfg) && rodIndex === 0 && rodDigit === 0)
    return sign
  // If the next operand has the same sign, it needs space on this rod.
  if (nextOperand && !cfg?.param2AvgLimits)
    return nextOperand.symb
  const isBorrowImpossible = sign < 0 && !hasLeftDigit
  return isBorrowImpossible ? sign : undefined
}

/** Uses the practised formula if possible. Otherwise, chooses a taught move. */
function chooseMoveOnUsedRod(
  { cfg, practisedMoves, taughtMoves }: PracticeMoves,
  rod: RodState,
  nextOperand?: PlannedOperand,
): RodMove {
  const { rodDigit, sign, hasLeftDigit, previousDigit } = rod
  const canAddOrBorrow = sign > 0 || hasLeftDigit
  if (sign === cfg?.symbol && canAddOrBorrow && findMoves(practisedMoves, rodDigit))
    return { amount: chooseFormulaValue(practisedMoves, rod), sign }

  const signWithoutCarry = getSignWithoutCarry(cfg, rod, nextOperand)
  const isTenFormula = cfg?.formulasType === 't10' || cfg?.formulasType === 't69'
  const canSwitchSign = !cfg || isTenFormula
  let value = chooseVariedValue(taughtMoves, rod, sign, signWithoutCarry)
  const switchesSign = canSwitchSign && Math.abs(value) === previousDigit
  if (switchesSign)
    value = chooseVariedValue(taughtMoves, rod, -sign, signWithoutCarry) || value
  if (isTenFormula && value === 0)
    throw new DeadEndError('10组合出现0')
  return { amount: value, sign: switchesSign ? -sign : sign }
}

/** Chooses a digit for an empty rod, preferably 2 to 8, so that later operands can add and subtract on this rod. */
function chooseValueOnEmptyRod(
  { cfg, taughtMoves, onesRodMoves }: PracticeMoves,
  { rodIndex, sign }: RodState,
  nextOperand?: PlannedOperand,
): number {
  const type = cfg?.formulasType
  const canReceiveCarry = onesRodMoves && (rodIndex === 1 || (rodIndex === 2 && type === 'b90100'))
  if (canReceiveCarry && !nextOperand)
    throw new DeadEndError('出题逻辑有误')
  if (canReceiveCarry && nextOperand?.digits === 1) {
    // The next operand has one digit and should carry to this rod or borrow from it. For that, the rod must show a
    // certain digit.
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
