/**
 * Chooses the moves on all rods on which the practised formula isn't planned. Such a rod uses the formula if it happens
 * to show a suitable digit. Otherwise, the move is one that was taught before.
 */
import type { CarryFormulaType, FormulaCfg, FormulaInput } from '../formulaRule'
import type { PlannedOperand } from './planOperands'
import { pickRandom, pickRandomOrUndefined, randomInt } from '@/utils/random'
import { carryDefinitions } from '../createFormulaRules'
import { findMoves, getValuesToAddOrSubtract } from '../formulaRule'
import { DeadEndError } from './deadEnd'
import { needsLeftDigit } from './questionConditions'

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
  /**
   * Sign of the remaining digits of the operand. It can change after any digit, because the operand is the sum of its
   * moves: 3 on the ones rod and -2 on the tens rod make -17.
   */
  sign: number
}

/** Returns whether the formula subtracts and borrows from the left rod, such as -4=-10+6. */
export const isBorrowFormula = (cfg?: FormulaCfg): boolean => cfg?.formulasType === 'b10' || cfg?.formulasType === 'b69'

/** Returns whether the formula adds and carries to the left rod, such as +4=-6+10. */
const isAdditionWithCarry = (cfg?: FormulaCfg) => cfg?.formulasType === 't10' || cfg?.formulasType === 't69'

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
 * if possible, because hardly anything can be added to an 8 or 9 without a carry.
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
  canCarryOrBorrow: boolean,
): number {
  const chooseValue = canCarryOrBorrow ? chooseTaughtValue : chooseTaughtValueWithoutCarry
  let value = chooseValue(taughtMoves, rodDigit, sign)
  for (let retries = 0; retries < 4 && Math.abs(value) === previousDigit; retries++)
    value = chooseValue(taughtMoves, rodDigit, sign)
  return value
}

/** Returns whether a taught move with the sign of the operand may carry or borrow on this rod. */
function isCarryOrBorrowAllowed(cfg: FormulaCfg | undefined, rod: RodState, nextOperand?: PlannedOperand): boolean {
  const { rodIndex, rodDigit, sign, hasLeftDigit } = rod
  // The practised borrow needs a low digit on the ones rod. So a 0 stays 0 in a subtraction (40-10), and an addition
  // leaves the rod below 8.
  if (isBorrowFormula(cfg) && rodIndex === 0 && rodDigit === 0)
    return false
  // The last operand needs to leave no space. If the formula needs a digit on the left rod, a carry puts a bead there.
  if (!nextOperand || needsLeftDigit(cfg))
    return sign > 0 || hasLeftDigit
  // If the next operand has the same sign, it needs space on this rod: 2+3 leaves space for another addition.
  return sign !== nextOperand.symb
}

/**
 * Chooses a taught move. If it repeats a digit of the previous operand, as the 3 in 13+23, the sign can change: the
 * operand then subtracts on this rod instead of adding, or the reverse.
 */
function chooseTaughtMove(
  { cfg, taughtMoves }: PracticeMoves,
  rod: RodState,
  nextOperand?: PlannedOperand,
): RodMove {
  const { sign, previousDigit } = rod
  const value = chooseVariedValue(taughtMoves, rod, sign, isCarryOrBorrowAllowed(cfg, rod, nextOperand))
  const isRepeated = Math.abs(value) === previousDigit
  // Questions for all other formulas keep the planned sign. Direct moves have no `cfg`.
  const canChangeSign = !cfg || isAdditionWithCarry(cfg)
  if (!isRepeated || !canChangeSign)
    return { amount: value, sign }

  const otherSign = -sign
  // If the next operand has this sign, it needs space on this rod.
  const otherValue = chooseVariedValue(taughtMoves, rod, otherSign, otherSign !== nextOperand?.symb)
  // If no move with the other sign is possible, this digit is repeated. The remaining digits still get the other sign.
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
  if (isAdditionWithCarry(cfg) && move.amount === 0)
    throw new DeadEndError('10组合出现0')
  return move
}

/**
 * If the next operand has only one digit, it can use a carry formula only if the left rods show certain digits: 47+5
 * needs the 4, and 102-5 needs the 0 and a digit on the hundreds rod. Returns such a digit for an empty rod, or
 * undefined if this rod can show any digit.
 */
function chooseDigitForCarryFormula(
  type: CarryFormulaType,
  rodIndex: number,
  nextOperand?: PlannedOperand,
): number | undefined {
  const isTensRod = rodIndex === 1
  const isHundredsRodToBorrowFrom = rodIndex === 2 && type === 'b90100'
  if (!isTensRod && !isHundredsRodToBorrowFrom)
    return undefined
  if (!nextOperand)
    throw new DeadEndError('出题逻辑有误')
  if (nextOperand.digits !== 1)
    return undefined
  return isTensRod ? carryDefinitions[type].leftDigit : randomInt(1, 9)
}

/** Chooses the digit that an empty rod shows afterwards. */
function chooseDigitForEmptyRod(
  { cfg, taughtMoves, onesRodMoves }: PracticeMoves,
  { rodIndex, sign }: RodState,
  nextOperand?: PlannedOperand,
): number {
  if (onesRodMoves) {
    const neededDigit = chooseDigitForCarryFormula(cfg!.formulasType as CarryFormulaType, rodIndex, nextOperand)
    if (neededDigit !== undefined)
      return neededDigit
  }
  if (sign < 0)
    throw new DeadEndError('无数 但是符号不一致')
  // A later operand needs a taught move for the new digit. From 2 to 8, it can usually both add and subtract.
  const movesOnMiddleDigits = taughtMoves.filter(({ d }) => d >= 2 && d <= 8)
  const { d: newRodDigit } = pickRandom(movesOnMiddleDigits.length ? movesOnMiddleDigits : taughtMoves)
  return newRodDigit
}

/** Chooses the move on one rod. `nextOperand` is the next operand of the same group. */
export function chooseRegularMove(practice: PracticeMoves, rod: RodState, nextOperand?: PlannedOperand): RodMove {
  if (rod.hasDigit)
    return chooseMoveOnUsedRod(practice, rod, nextOperand)
  return { amount: chooseDigitForEmptyRod(practice, rod, nextOperand), sign: rod.sign }
}
