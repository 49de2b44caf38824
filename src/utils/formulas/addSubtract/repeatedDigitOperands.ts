/**
 * Generates add-subtract questions whose operands repeat one digit, such as 444 (多档同数). A carry changes the rod on the
 * left, so a digit that is possible on one rod may not be possible on the next. So the search tries whole operands.
 */
import type { AllowedMoves } from './allowedMoves'
import { countBy, sortBy } from 'es-toolkit'
import { draw, shuffle } from '@/utils/random'
import { splitIntoDigitMoves } from '../abacusDigits'
import { getValuesWithSign, isMoveOfFormula } from '../formulaRule'
import { isMovePossible } from './possibleDigits'

const digits = [1, 2, 3, 4, 5, 6, 7, 8, 9]
const signedDigits = [...digits, ...digits.map(digit => -digit)]

interface RepeatedDigitOperand {
  /** The repeated digit, negative if the operand is subtracted. */
  digit: number
  num: number
  /** Total after this operand. */
  total: number
  usesFormula: boolean
}

/** Returns the operand that has `digit` on every rod. Returns undefined if one of the moves isn't allowed. */
function createOperand(
  { movesByDigit, mainFormulas }: AllowedMoves,
  previousTotal: number,
  digit: number,
  digitsPerOperand: number,
): RepeatedDigitOperand | undefined {
  // 444 is 4 × 111.
  const num = digit * Number('1'.repeat(digitsPerOperand))
  const moves = splitIntoDigitMoves(previousTotal, num)
  const isAllowed = moves.every(({ rodDigit, leftDigit }) =>
    getValuesWithSign(movesByDigit[rodDigit]!, digit).includes(digit)
    && isMovePossible(digit, rodDigit, leftDigit, mainFormulas.excludedFormulas))
  if (!isAllowed)
    return undefined
  const usesFormula = moves.some(({ rodDigit, leftDigit }) => isMoveOfFormula(mainFormulas, digit, rodDigit, leftDigit))
  return { digit, num, total: previousTotal + num, usesFormula }
}

/** Returns the operands that can follow a total, in random order. `undoingDigit` isn't used. */
function createNextOperands(
  allowedMoves: AllowedMoves,
  total: number,
  undoingDigit: number | undefined,
  digitsPerOperand: number,
): RepeatedDigitOperand[] {
  return shuffle(signedDigits)
    .filter(digit => digit !== undoingDigit)
    .map(digit => createOperand(allowedMoves, total, digit, digitsPerOperand))
    .filter(operand => operand !== undefined)
}

/** Sorts operands by how often their digits were used before. If preferred, operands with the formula come first. */
function sortByPreference(
  operands: readonly RepeatedDigitOperand[],
  previousOperands: readonly RepeatedDigitOperand[],
  prefersFormula: boolean,
): RepeatedDigitOperand[] {
  const digitUses = countBy(previousOperands, ({ digit }) => Math.abs(digit))
  return sortBy(operands, [
    ({ usesFormula }) => prefersFormula && usesFormula ? 0 : 1,
    ({ digit }) => digitUses[Math.abs(digit)] ?? 0,
  ])
}

/**
 * Returns `operandCount` numbers that each repeat one digit `digitsPerOperand` times, such as 444. At least one number
 * from the index `firstCountedOperand` on uses the practised formula. Returns an empty list if that isn't possible.
 */
export function generateRepeatedDigitOperands(
  allowedMoves: AllowedMoves,
  operandCount: number,
  digitsPerOperand: number,
  firstCountedOperand = 0,
): number[] {
  /** States from which the question can't be completed. They aren't tried a second time. */
  const deadEnds = new Set<string>()

  /** Tries all operands that can follow, and all operands after them, until the question is complete and valid. */
  function completeQuestion(operands: readonly RepeatedDigitOperand[]): readonly RepeatedDigitOperand[] | undefined {
    const lastOperand = operands.at(-1)
    const total = lastOperand?.total ?? 0
    const isFormulaUsed = operands.slice(firstCountedOperand).some(({ usesFormula }) => usesFormula)
    if (operands.length === operandCount)
      return total > 0 && isFormulaUsed ? operands : undefined

    // A child learns nothing from an operand that only undoes the previous one.
    const undoingDigit = lastOperand && -lastOperand.digit
    // These values alone decide whether the question can be completed.
    const state = [operands.length, total, undoingDigit, isFormulaUsed].join()
    if (deadEnds.has(state))
      return undefined

    const prefersFormula = draw() < 0.5 && operands.length >= firstCountedOperand
    const nextOperands = createNextOperands(allowedMoves, total, undoingDigit, digitsPerOperand)
    for (const nextOperand of sortByPreference(nextOperands, operands, prefersFormula)) {
      const question = completeQuestion([...operands, nextOperand])
      if (question)
        return question
    }
    deadEnds.add(state)
    return undefined
  }

  return completeQuestion([])?.map(({ num }) => num) ?? []
}
