/**
 * Generates add-subtract questions whose operands repeat one digit, such as 444 (多档同数). A carry changes the rod on the
 * left, so a digit that is possible on one rod may not be possible on the next. So the search tries whole operands, and
 * remembers which attempts led to no question.
 */
import type { AllowedMoves } from './allowedMoves'
import { sortBy } from 'es-toolkit'
import { draw, shuffle } from '@/utils/random'
import { getDigitOnRod, hasDigitOnRod, powersOfTen } from '../abacusDigits'
import { getValuesWithSign, isMoveOfFormula } from '../formulaRule'

const digits = [1, 2, 3, 4, 5, 6, 7, 8, 9]
const signedDigits = [...digits, ...digits.map(digit => -digit)]

/**
 * Returns `operandCount` numbers that each repeat one digit `digitsPerOperand` times, such as 444. At least one number
 * from the index `firstCountedOperand` on uses the practised formula. Returns an empty list if that isn't possible.
 */
export function generateRepeatedDigitOperands({ movesByDigit, mainFormulas }: AllowedMoves, operandCount: number, digitsPerOperand: number, firstCountedOperand = 0): number[] {
  const deadEnds = new Set<string>()
  const operands: number[] = []
  /** How often each digit was used, so that all digits are used equally often. */
  const digitUses = Array.from<number>({ length: 10 }).fill(0)

  /**
   * Returns the operand that has the digit `value` on every rod. Returns undefined if one of the moves isn't allowed.
   */
  function createOperand(previousTotal: number, value: number) {
    let [total, usesFormula] = [previousTotal, false]
    for (let rod = digitsPerOperand - 1; rod >= 0; rod--) {
      const rodDigit = getDigitOnRod(total, rod)
      const leftDigit = hasDigitOnRod(total, rod + 1) ? getDigitOnRod(total, rod + 1) : undefined
      const isAllowed = getValuesWithSign(movesByDigit[rodDigit]!, value).includes(value) && (leftDigit !== undefined || rodDigit + value >= 0)
      if (!isAllowed || mainFormulas.excludedFormulas?.some(rule => isMoveOfFormula(rule, value, rodDigit, leftDigit)))
        return
      usesFormula ||= operands.length >= firstCountedOperand && isMoveOfFormula(mainFormulas, value, rodDigit, leftDigit)
      total += value * powersOfTen[rod]!
    }
    return { value, num: total - previousTotal, total, usesFormula }
  }

  /** Adds the missing operands to `operands`. Returns false and restores `operands` if that isn't possible. */
  function addMissingOperands(total: number, previousValue: number, isFormulaUsed: boolean): boolean {
    if (operands.length === operandCount)
      return isFormulaUsed && total > 0
    const state = [operands.length, total, previousValue, isFormulaUsed].join()
    if (deadEnds.has(state))
      return false
    const prefersFormula = draw() < 0.5
    const possibleOperands = shuffle(signedDigits).filter(value => value !== -previousValue).flatMap(value => createOperand(total, value) ?? [])
    for (const operand of sortBy(possibleOperands, [({ usesFormula }) => !(prefersFormula && usesFormula), ({ value }) => digitUses[Math.abs(value)]])) {
      operands.push(operand.num)
      digitUses[Math.abs(operand.value)]++
      if (addMissingOperands(operand.total, operand.value, isFormulaUsed || operand.usesFormula))
        return true
      digitUses[Math.abs(operand.value)]--
      operands.pop()
    }
    deadEnds.add(state)
    return false
  }

  addMissingOperands(0, 0, false)
  return operands
}
