/**
 * Generates add-subtract questions whose operands repeat one digit, such as 444 (多档同数). A carry changes the rod on the
 * left, so a digit that is possible on one rod may not be possible on the next. So the search tries whole operands.
 */
import type { AllowedMoves } from './allowedMoves'
import { countBy, sortBy, sum } from 'es-toolkit'
import { randomFraction, shuffle } from '@/utils/random'
import { splitIntoDigitMoves } from '../abacusDigits'
import { getValuesToAddOrSubtract } from '../formulaRule'
import { isMovePossible } from './possibleDigits'
import { checkEachDigitForFormula } from './practiceRequirements'

const digits = [1, 2, 3, 4, 5, 6, 7, 8, 9]
const signedDigits = [...digits, ...digits.map(digit => -digit)]

/** Returns whether all moves that add `operand` to `total` are allowed. */
function isOperandAllowed({ movesByDigit, mainFormulas }: AllowedMoves, total: number, operand: number): boolean {
  return splitIntoDigitMoves(total, operand).every(({ value, rodDigit, leftDigit }) =>
    getValuesToAddOrSubtract(movesByDigit[rodDigit]!, value).includes(value)
    && isMovePossible(value, rodDigit, leftDigit, mainFormulas.excludedFormulas))
}

interface NextOperand {
  num: number
  usesFormula: boolean
}

/**
 * Returns the `candidates` that can follow the previous operands, the best first: if preferred, those that use the
 * formula, and then those that were used least often. Equally good operands are in random order.
 */
function getNextOperands(allowedMoves: AllowedMoves, candidates: number[], previousOperands: number[], prefersFormula: boolean): NextOperand[] {
  const total = sum(previousOperands)
  // A child learns nothing from an operand that only undoes the previous one.
  const undoingOperand = -(previousOperands.at(-1) ?? 0)
  const nextOperands = shuffle(candidates)
    .filter(num => num !== undoingOperand && isOperandAllowed(allowedMoves, total, num))
    .map(num => ({ num, usesFormula: checkEachDigitForFormula(allowedMoves.mainFormulas, total, num).includes(true) }))
  const previousUses = countBy(previousOperands, Math.abs)
  return sortBy(nextOperands, [
    ({ usesFormula }) => prefersFormula && usesFormula ? 0 : 1,
    ({ num }) => previousUses[Math.abs(num)] ?? 0,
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
  firstCountedOperand: number,
): number[] {
  // 444 is 4 × 111.
  const candidates = signedDigits.map(digit => digit * Number('1'.repeat(digitsPerOperand)))
  const triedStates = new Set<string>()

  /** Tries all operands that can follow, and all operands after them, until the question is complete and valid. */
  function completeQuestion(operands: number[], isFormulaUsed: boolean): number[] | undefined {
    const total = sum(operands)
    if (operands.length === operandCount)
      return total > 0 && isFormulaUsed ? operands : undefined

    // Whether the question can be completed depends only on these values. So if they were tried before, it can't.
    const state = [operands.length, operands.at(-1), total, isFormulaUsed].join()
    if (triedStates.has(state))
      return undefined
    triedStates.add(state)

    const isCounted = operands.length >= firstCountedOperand
    const prefersFormula = randomFraction() < 0.5 && isCounted
    for (const { num, usesFormula } of getNextOperands(allowedMoves, candidates, operands, prefersFormula)) {
      const question = completeQuestion([...operands, num], isFormulaUsed || (isCounted && usesFormula))
      if (question)
        return question
    }
    return undefined
  }

  return completeQuestion([], false) ?? []
}
