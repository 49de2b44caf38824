/**
 * Conditions for the questions in which a formula can be practised, in a readable form. `createRequirements` turns them
 * into the fields that a formula rule contains.
 */
import type { FormulaCfg, OperandRequirements } from '../formulaRule'

/** Questions are planned in groups of four operands. The formula is practised in the first group. */
export interface QuestionConditions {
  /** If all operands have the same number of digits: how many operands the question needs at least. */
  equalDigitCounts: { digits: number, minOperands: number }[]
  /**
   * If the numbers of digits differ: how many operands need at least `minDigits` digits. Each operand counts for one
   * entry only.
   */
  mixedDigitCounts: { minDigits: number, minOperands: number }[]
  /**
   * Possible signs of the operands in a group: '++-+' is a question such as 12+5-8+3. The first operand is added. One
   * of the others practises the formula. So for a formula that subtracts, at least one of them must be a minus. One
   * entry is chosen at random: an entry that is listed twice is chosen twice as often.
   */
  signsOfFourOperands: string[]
  /** The same for the last group if it has only three operands. */
  signsOfThreeOperands: string[]
}

/** Used as `minOperands` if the formula can't be practised with this number of digits. */
export const impossible = -1

/** Turns '++-+' into [1, -1, 1]. The first sign is left out, because it is always a plus. */
const parseSigns = (signs: string): number[] => [...signs.slice(1)].map(sign => sign === '+' ? 1 : -1)

/**
 * Returns the fields for a formula that needs a digit on the left rod. `sign` is 1 if the formula adds, and -1 if it
 * subtracts.
 */
export function createRequirements(sign: 1 | -1, conditions: QuestionConditions): OperandRequirements {
  const signsAfterFirstOfFour = conditions.signsOfFourOperands.map(parseSigns)
  const signsAfterFirstOfThree = conditions.signsOfThreeOperands.map(parseSigns)
  return {
    // "param1" stands for requests with one number of digits for all operands, "param2" for different numbers.
    param1DigitsLimits: conditions.equalDigitCounts.map(({ digits, minOperands }) => [digits, minOperands]),
    param2DigitsLimits: conditions.mixedDigitCounts.map(({ minDigits, minOperands }) => [minDigits, minOperands]),
    // Minimum average number of digits. All questions fulfil it, but `needsLeftDigit` recognises the formula by it.
    param2AvgLimits: 1,
    // The fields without a number are for groups of four operands, those with a 2 for groups of three.
    ...(sign > 0
      ? { symbPlusModes: signsAfterFirstOfFour, symbPlusModes2: signsAfterFirstOfThree }
      : { symbMinusModes: signsAfterFirstOfFour, symbMinusModes2: signsAfterFirstOfThree }),
  }
}

/**
 * Returns whether the formula needs a digit on the left rod: to borrow from it, or to change it from 4 to 5. Only such
 * formulas have `param2AvgLimits`, because only `createRequirements` sets it.
 */
export const needsLeftDigit = (cfg?: FormulaCfg): boolean => !!cfg?.param2AvgLimits
