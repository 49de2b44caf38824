/**
 * Generates add-subtract questions whose operands repeat one digit, such as 444 (多档同数). A carry changes the rod on the
 * left, so a digit that is possible on one rod may not be possible on the next. So the search tries whole operands, and
 * remembers which attempts led to no question.
 */
import type { AllowedMoves } from './allowedMoves'
import { countBy, sortBy, sumBy } from 'es-toolkit'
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
export function generateRepeatedDigitOperands(
  allowedMoves: AllowedMoves,
  operandCount: number,
  digitsPerOperand: number,
  firstCountedOperand = 0,
): number[] {
  /** Returns the possible next operands in the order in which to try them. */
  function getNextOperands(operands: readonly RepeatedDigitOperand[], total: number): RepeatedDigitOperand[] {
    const prefersFormula = draw() < 0.5 && operands.length >= firstCountedOperand
    const previousOperand = operands.at(-1)
    const undoingDigit = previousOperand && -previousOperand.digit
    const nextOperands = shuffle(signedDigits)
      .filter(digit => digit !== undoingDigit)
      .map(digit => createOperand(allowedMoves, total, digit, digitsPerOperand))
      .filter(operand => operand !== undefined)
    const digitUses = countBy(operands, ({ digit }) => Math.abs(digit))
    return sortBy(nextOperands, [
      ({ usesFormula }) => prefersFormula && usesFormula ? 0 : 1,
      // Use all digits equally often.
      ({ digit }) => digitUses[Math.abs(digit)] ?? 0,
    ])
  }

  const deadEnds = new Set<string>()

  /** Adds the missing operands. Returns undefined if no question begins with the given operands. */
  function completeQuestion(operands: readonly RepeatedDigitOperand[]): readonly RepeatedDigitOperand[] | undefined {
    const total = sumBy(operands, ({ num }) => num)
    const isFormulaUsed = operands.slice(firstCountedOperand).some(({ usesFormula }) => usesFormula)
    if (operands.length === operandCount)
      return isFormulaUsed && total > 0 ? operands : undefined

    // Only these four values decide whether the question can be completed. So if one attempt fails, all others with the
    // same values are skipped.
    const searchState = [operands.length, total, isFormulaUsed, operands.at(-1)?.digit].join()
    if (deadEnds.has(searchState))
      return undefined
    for (const operand of getNextOperands(operands, total)) {
      const question = completeQuestion([...operands, operand])
      if (question)
        return question
    }
    deadEnds.add(searchState)
    return undefined
  }

  const question = completeQuestion([]) ?? []
  return question.map(({ num }) => num)
}
