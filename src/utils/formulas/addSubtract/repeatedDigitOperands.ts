/**
 * Generates add-subtract questions whose operands repeat one digit, such as 444 (多档同数). A carry changes the rod on the
 * left, so a digit that is possible on one rod may not be possible on the next. So the search tries whole operands.
 */
import type { AllowedMoves } from './allowedMoves'
import { countBy, sortBy } from 'es-toolkit'
import { draw, shuffle } from '@/utils/random'
import { getDigitOnRod, getLeftDigit, powersOfTen } from '../abacusDigits'
import { getValuesWithSign, isMoveOfFormula } from '../formulaRule'
import { findSequence } from './findSequence'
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

const getTotal = (operands: readonly RepeatedDigitOperand[]): number => operands.at(-1)?.total ?? 0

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
    if (!isTaught || !isMovePossible(digit, rodDigit, leftDigit, mainFormulas.excludedFormulas))
      return undefined
    usesFormula ||= isMoveOfFormula(mainFormulas, digit, rodDigit, leftDigit)
    total += digit * powersOfTen[rod]!
  }
  return { digit, num: total - previousTotal, total, usesFormula }
}

/** Returns the operands that can follow, in random order. Operands with less used digits come first. */
function getNextOperands(
  allowedMoves: AllowedMoves,
  operands: readonly RepeatedDigitOperand[],
  digitsPerOperand: number,
  prefersFormula: boolean,
): RepeatedDigitOperand[] {
  const previousOperand = operands.at(-1)
  const undoingDigit = previousOperand && -previousOperand.digit
  const nextOperands = shuffle(signedDigits)
    .filter(digit => digit !== undoingDigit)
    .map(digit => createOperand(allowedMoves, getTotal(operands), digit, digitsPerOperand))
    .filter(operand => operand !== undefined)
  const digitUses = countBy(operands, ({ digit }) => Math.abs(digit))
  return sortBy(nextOperands, [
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
  const isFormulaUsed = (operands: readonly RepeatedDigitOperand[]) =>
    operands.slice(firstCountedOperand).some(({ usesFormula }) => usesFormula)

  const question = findSequence<RepeatedDigitOperand>({
    length: operandCount,
    getNextItems(operands) {
      const prefersFormula = draw() < 0.5 && operands.length >= firstCountedOperand
      return getNextOperands(allowedMoves, operands, digitsPerOperand, prefersFormula)
    },
    isValid: operands => getTotal(operands) > 0 && isFormulaUsed(operands),
    // The total and the last digit decide which operands can follow.
    getKey: operands => [getTotal(operands), operands.at(-1)?.digit, isFormulaUsed(operands)].join(),
  })
  return question?.map(({ num }) => num) ?? []
}
