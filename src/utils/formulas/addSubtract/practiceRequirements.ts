/** Defines which questions can practise a formula: some formulas need a large total, or are rarely possible. */
import type { BasicFormulaType, CarryFormulaType, FormulaRule } from '../formulaRule'
import { splitIntoDigitMoves } from '../abacusDigits'
import { isMoveOfFormula } from '../formulaRule'

/** Conditions for questions that practise a formula. */
interface PracticeRequirements {
  /**
   * Smallest total at which the formula can be used. A borrow needs a digit on the left rod, so at least 10. A carry
   * from 40 to 50 needs at least 40.
   */
  minTotal: number
  /**
   * If the formula isn't used often enough in this number of operands, the draft of the question is rejected, because
   * a later use is unlikely.
   */
  maxOperandsBeforeUse: number
  /** A question with more operands than this needs to use the formula only once, because a second use is unlikely. */
  maxOperandsForTwoUses: number
}

const unlimited = Infinity
const defaultRequirements: PracticeRequirements = { minTotal: 0, maxOperandsBeforeUse: 16, maxOperandsForTwoUses: unlimited }
const requirementsByType: Partial<Record<BasicFormulaType | CarryFormulaType, PracticeRequirements>> = {
  b10: { ...defaultRequirements, minTotal: 10 },
  b69: { ...defaultRequirements, minTotal: 10, maxOperandsBeforeUse: 10 },
  t4050: { minTotal: 40, maxOperandsBeforeUse: 10, maxOperandsForTwoUses: 16 },
  b4050: { minTotal: 50, maxOperandsBeforeUse: 10, maxOperandsForTwoUses: 0 },
  t90100: { minTotal: 90, maxOperandsBeforeUse: 10, maxOperandsForTwoUses: 0 },
  b90100: { minTotal: 100, maxOperandsBeforeUse: 10, maxOperandsForTwoUses: 0 },
}

/** Returns what a question must fulfil to practise this formula. */
export function getPracticeRequirements({ cfg }: FormulaRule): PracticeRequirements {
  return (cfg && requirementsByType[cfg.formulasType]) ?? defaultRequirements
}

/** Questions with fewer one-digit operands need to use a formula only once. */
const minOneDigitOperandsForTwoUses = 8

/** Returns whether a question with so many operands (strokes) and digits should use the formula at least twice. */
export function shouldUseFormulaTwice(practisedFormula: FormulaRule, strokes: number, digits: number): boolean {
  const isShortQuestion = digits < 2 ? strokes < minOneDigitOperandsForTwoUses : strokes * digits < 16
  return !isShortQuestion && strokes <= getPracticeRequirements(practisedFormula).maxOperandsForTwoUses
}

/**
 * Returns whether a single practised move, such as +7, should be used after the first operand, when the abacus isn't
 * empty. With few one-digit operands, hardly any question can do this.
 */
export function shouldUseMoveLater(practisedMove: number, operandCount: number, isLargestFirst = false): boolean {
  // 9 can only be added to an empty rod. With three operands, all questions would be like 2-2+9. Questions with many
  // operands use 9 twice anyway. If the largest operand is first, it is already a 9, and few questions can add another 9.
  if (practisedMove === 9)
    return !isLargestFirst && operandCount > 3 && operandCount < minOneDigitOperandsForTwoUses
  // With three operands, the largest first, the only question for +6 would be 6-5+6.
  if (isLargestFirst)
    return operandCount > 3
  // With two operands, the only question for +8 would be 1+8.
  return operandCount > (practisedMove === 8 ? 2 : 1)
}

/** Returns for each digit of the operand, from the left, whether it uses the practised formula. */
export function checkEachDigitForFormula(practisedFormula: FormulaRule, previousTotal: number, operand: number): boolean[] {
  return splitIntoDigitMoves(previousTotal, operand)
    .map(({ value, rodDigit, leftDigit }) => isMoveOfFormula(practisedFormula, value, rodDigit, leftDigit))
}
