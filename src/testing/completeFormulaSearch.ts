/** Tries all add-subtract questions. Tests compare the fast random search with this slow but complete search. */
import type { AllowedMoves } from '@/utils/formulas/addSubtract/allowedMoves'
import { memoize } from 'es-toolkit'
import { getDigitOnLeftRod, getDigitOnRod, powersOfTen } from '@/utils/formulas/abacusDigits'
import { getAllowedMoves } from '@/utils/formulas/addSubtract/allowedMoves'
import { getValuesToAddOrSubtract, isMoveOfFormula } from '@/utils/formulas/formulaRule'

/** A rod before a digit is added or subtracted. */
interface RodState {
  rodDigit: number
  /** Digit of the next rod to the left. Undefined if that rod is empty. */
  leftDigit: number | undefined
  sign: 1 | -1
  /** Whether the digit can be 0, which moves no bead. */
  zero: 'never' | 'always' | 'ifNoOtherMove'
}

interface Move {
  /** The digit. Negative if it is subtracted. */
  value: number
  /** Whether this move uses the practised formula. */
  usesFormula: boolean
}

interface Result {
  total: number
  /** Whether the practised formula was used to reach this total. */
  usesFormula: boolean
}

/** Returns the moves that a question may use on this rod. */
function findMoves({ rodDigit, leftDigit, sign, zero }: RodState, { movesByDigit, mainFormulas: practisedFormula }: AllowedMoves): Move[] {
  const isPossible = (value: number) => rodDigit + value >= 0 || leftDigit !== undefined
  const isExcluded = (value: number) => practisedFormula.excludedFormulas?.some(rule => isMoveOfFormula(rule, value, rodDigit, leftDigit))
  const values = getValuesToAddOrSubtract(movesByDigit[rodDigit]!, sign).filter(value => isPossible(value) && !isExcluded(value))
  if (zero === 'always' || (zero === 'ifNoOtherMove' && !values.length))
    values.push(0)
  return values.map(value => ({ value, usesFormula: isMoveOfFormula(practisedFormula, value, rodDigit, leftDigit) }))
}

/**
 * Adds each possible operand to `previousTotal`, or subtracts it if `sign` is -1. Returns the result of each operand.
 */
function addOperands(previousTotal: number, sign: 1 | -1, digitCount: number, getMoves: (state: RodState) => Move[]): Result[] {
  // The first digit of an operand is never 0. Later digits are 0 only if the rod allows no other move. Exception: if
  // the abacus is empty, they can always be 0.
  const zeroAfterFirstDigit = previousTotal === 0 ? 'always' : 'ifNoOtherMove'
  let results: Result[] = [{ total: previousTotal, usesFormula: false }]
  for (let rod = digitCount - 1; rod >= 0; rod--) {
    const isFirstDigit = rod === digitCount - 1
    const nextResults: Result[] = []
    for (const { total, usesFormula } of results) {
      const moves = getMoves({
        rodDigit: getDigitOnRod(total, rod),
        leftDigit: getDigitOnLeftRod(total, rod),
        sign,
        zero: isFirstDigit ? 'never' : zeroAfterFirstDigit,
      })
      for (const move of moves)
        nextResults.push({ total: total + move.value * powersOfTen[rod]!, usesFormula: usesFormula || move.usesFormula })
    }
    results = nextResults
  }
  return results
}

/**
 * Returns the numbers of operands, from 1 to `maxOperands`, for which at least one question uses the practised formula.
 * All operands have `digitCount` digits.
 */
export function findOperandCountsThatUseFormula(teachingOrderIndex: number, formulaPosition: number, digitCount: number, maxOperands: number): number[] {
  const allowedMoves = getAllowedMoves(teachingOrderIndex, formulaPosition)
  const getMoves = memoize((state: RodState) => findMoves(state, allowedMoves), {
    getCacheKey: ({ rodDigit, leftDigit, sign, zero }) => `${rodDigit} ${leftDigit} ${sign} ${zero}`,
  })
  /** Returns the results of all operands that can follow `total`. Nothing can be subtracted from 0. */
  function getNextResults(total: number): Result[] {
    const sums = addOperands(total, 1, digitCount, getMoves)
    return total === 0 ? sums : [...sums, ...addOperands(total, -1, digitCount, getMoves)]
  }

  const operandCounts: number[] = []
  /** The key is a possible total. The value is whether a question that uses the formula can have this total. */
  let totals = new Map([[0, false]])
  for (let operandCount = 1; operandCount <= maxOperands; operandCount++) {
    const nextTotals = new Map<number, boolean>()
    for (const [previousTotal, usedFormulaBefore] of totals) {
      for (const { total, usesFormula } of getNextResults(previousTotal)) {
        if (!nextTotals.get(total))
          nextTotals.set(total, usedFormulaBefore || usesFormula)
      }
    }
    totals = nextTotals
    if ([...totals].some(([total, usesFormula]) => usesFormula && total > 0))
      operandCounts.push(operandCount)
  }
  return operandCounts
}
