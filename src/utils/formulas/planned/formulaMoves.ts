/**
 * Chooses the moves on the rods on which the formula is practised. One operand (stroke) uses the formula. The two
 * operands before it bring the rod to a digit on which this is possible.
 */
import type { PracticeMoves, RodState } from './regularMoves'
import { pickRandom, pickRandomOrUndefined } from '@/utils/random'
import { DeadEndError } from './deadEnd'
import { chooseFormulaValue, chooseTaughtValue, findValuesForRod } from './regularMoves'

/** Indexes of the rods on which a carry formula is practised. Other formulas are practised on the ones rod only. */
const [onesRod, tensRod] = [0, 1]

/** A move of one operand, and the move that the next operand then makes. */
interface MovePair {
  amount: number
  moveForNextOperand: number
}

/** Returns all pairs of taught moves after which the rod shows a digit on which the formula can be used. */
function findMovePairs(
  { practisedMoves, taughtMoves }: PracticeMoves,
  { rodDigit, sign }: RodState,
  nextSign: number,
): MovePair[] {
  // After a carry or a borrow, the rod shows 10 less or 10 more.
  const allowsFormula = (newDigit: number) =>
    practisedMoves.some(({ d }) => [newDigit, newDigit - 10, newDigit + 10].includes(d))

  const movePairs: MovePair[] = []
  for (const amount of findValuesForRod(taughtMoves, rodDigit, sign)) {
    const nextDigit = rodDigit + amount
    for (const moveForNextOperand of findValuesForRod(taughtMoves, nextDigit, nextSign)) {
      if (allowsFormula(nextDigit + moveForNextOperand))
        movePairs.push({ amount, moveForNextOperand })
    }
  }
  return movePairs
}

/** Chooses the moves of the two operands before the formula. Prefers two different amounts. */
export function chooseTwoMovesBeforeFormula(practice: PracticeMoves, rod: RodState, nextSign: number): MovePair {
  const movePairs = findMovePairs(practice, rod, nextSign)
  const variedPairs = movePairs.filter(({ amount, moveForNextOperand }) =>
    Math.abs(amount) !== rod.rodDigit && Math.abs(amount) !== Math.abs(moveForNextOperand))
  const movePair = pickRandomOrUndefined(variedPairs) ?? pickRandomOrUndefined(movePairs)
  if (!movePair)
    throw new DeadEndError('无法找到可出题路径~~~')
  return movePair
}

/**
 * Chooses the move of the operand right before the formula. `plannedMove` was chosen together with the move before it.
 * `onesDigit` is the digit that the ones rod shows before this operand.
 */
export function chooseMoveBeforeFormula(
  { practisedMoves, taughtMoves, onesRodMoves }: PracticeMoves,
  { rodIndex, rodDigit, sign }: RodState,
  onesDigit: number,
  plannedMove: number | undefined,
): number {
  // Without a planned move, the rod usually shows 0. Adding `d` brings it to a digit on which the formula can be used.
  if (!onesRodMoves)
    return plannedMove ?? pickRandom(practisedMoves).d

  // The ones rod uses its own part of a carry formula if possible. The planned move is then left for the tens rod.
  const onesRodValues = findValuesForRod(onesRodMoves, onesDigit, sign)
  const rodOfPlannedMove = onesRodValues.length ? tensRod : onesRod

  const formulaValue = rodIndex === onesRod ? pickRandomOrUndefined(onesRodValues) : undefined
  const plannedValue = rodIndex === rodOfPlannedMove ? plannedMove : undefined
  return formulaValue ?? plannedValue ?? chooseTaughtValue(taughtMoves, rodDigit, sign)
}

/** Chooses a value of the practised formula. */
export function chooseFormulaMove({ practisedMoves, onesRodMoves }: PracticeMoves, rod: RodState): number {
  const formulaMoves = rod.rodIndex === onesRod && onesRodMoves ? onesRodMoves : practisedMoves
  return chooseFormulaValue(formulaMoves, rod)
}
