/**
 * Generates add-subtract questions whose operands repeat one digit, such as 444 (多档同数). A carry changes the rod on the
 * left, so a digit that is possible on one rod may not be possible on the next. So the search tries whole operands, and
 * remembers which attempts led to no question.
 */
import type { AllowedMoves } from './allowedMoves'
import { countBy, sortBy } from 'es-toolkit'
import { draw, shuffle } from '@/utils/random'
import { getDigitOnRod, getLeftDigit, powersOfTen } from '../abacusDigits'
import { getValuesWithSign, isMoveOfFormula } from '../formulaRule'

const digits = [1, 2, 3, 4, 5, 6, 7, 8, 9]
const signedDigits = [...digits, ...digits.map(digit => -digit)]

interface RepeatedDigitOperand {
  /** The repeated digit, negative if the operand is subtracted. */
  digit: number
  num: number
  usesFormula: boolean
}

/** All that decides whether a question can be completed. Only the order of the search depends on anything else. */
interface SearchState {
  /** Index of the next operand. */
  index: number
  total: number
  /** Whether a counted operand uses the practised formula. */
  isFormulaUsed: boolean
  /** The digit that would only undo the previous operand. Undefined before the first operand. */
  undoingDigit?: number
}

/** Returns the operand that has `digit` on every rod. Returns undefined if one of the moves isn't allowed. */
function createOperand(
  { movesByDigit, mainFormulas }: AllowedMoves,
  previousTotal: number,
  digit: number,
  digitsPerOperand: number,
): RepeatedDigitOperand | undefined {
  let total = previousTotal
  let usesFormula = false
  for (let rod = digitsPerOperand - 1; rod >= 0; rod--) {
    const rodDigit = getDigitOnRod(total, rod)
    const leftDigit = getLeftDigit(total, rod)
    const isTaught = getValuesWithSign(movesByDigit[rodDigit]!, digit).includes(digit)
    const isBorrowImpossible = rodDigit + digit < 0 && leftDigit === undefined
    const isExcluded = mainFormulas.excludedFormulas?.some(rule => isMoveOfFormula(rule, digit, rodDigit, leftDigit))
    if (!isTaught || isBorrowImpossible || isExcluded)
      return undefined
    usesFormula ||= isMoveOfFormula(mainFormulas, digit, rodDigit, leftDigit)
    total += digit * powersOfTen[rod]!
  }
  return { digit, num: total - previousTotal, usesFormula }
}

/**
 * Returns `operandCount` numbers that each repeat one digit `digitsPerOperand` times, such as 444. At least one number
 * from the index `firstCountedOperand` on uses the practised formula. Returns an empty list if that isn't possible.
 */
export function generateRepeatedDigitOperands(allowedMoves: AllowedMoves, operandCount: number, digitsPerOperand: number, firstCountedOperand = 0): number[] {
  /** States from which no question can be completed. */
  const deadEnds = new Set<string>()

  /** Returns the possible next operands in the order in which to try them. */
  function getNextOperands({ index, total, undoingDigit }: SearchState, usedDigits: readonly number[]) {
    const prefersFormula = draw() < 0.5 && index >= firstCountedOperand
    const nextOperands = shuffle(signedDigits)
      .filter(digit => digit !== undoingDigit)
      .map(digit => createOperand(allowedMoves, total, digit, digitsPerOperand))
      .filter(operand => operand !== undefined)
    const digitUses = countBy(usedDigits, Math.abs)
    return sortBy(nextOperands, [
      ({ usesFormula }) => prefersFormula && usesFormula ? 0 : 1,
      // Use all digits equally often.
      ({ digit }) => digitUses[Math.abs(digit)] ?? 0,
    ])
  }

  /** Returns the state after one more operand. */
  function addOperand(state: SearchState, { digit, num, usesFormula }: RepeatedDigitOperand): SearchState {
    const isCounted = state.index >= firstCountedOperand
    return {
      index: state.index + 1,
      total: state.total + num,
      isFormulaUsed: state.isFormulaUsed || (isCounted && usesFormula),
      undoingDigit: -digit,
    }
  }

  /** Returns the missing operands of the question, or undefined if the question can't be completed. */
  function findMissingOperands(state: SearchState, usedDigits: readonly number[]): number[] | undefined {
    if (state.index === operandCount)
      return state.isFormulaUsed && state.total > 0 ? [] : undefined

    const stateKey = Object.values(state).join()
    if (deadEnds.has(stateKey))
      return undefined
    for (const operand of getNextOperands(state, usedDigits)) {
      const laterOperands = findMissingOperands(addOperand(state, operand), [...usedDigits, operand.digit])
      if (laterOperands)
        return [operand.num, ...laterOperands]
    }
    deadEnds.add(stateKey)
    return undefined
  }

  return findMissingOperands({ index: 0, total: 0, isFormulaUsed: false }, []) ?? []
}
