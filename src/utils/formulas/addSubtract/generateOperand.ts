/** Generates the next operand (stroke) of a question, digit by digit from the highest rod to the lowest. */
import type { FormulaInput, FormulaRule } from '../formulaRule'
import type { StrokeData, StrokeSetting } from './operandSettings'
import { countDigits, getDigitOnRod, getLeftDigit, powersOfTen } from '../abacusDigits'
import { getValuesWithSign, isMoveOfFormula } from '../formulaRule'

/** An add-subtract question, such as 12+5-3, that is still being generated. */
export interface QuestionDraft {
  readonly strokeSettings: readonly StrokeSetting[]
  readonly strokes: StrokeData[]
  /** Number of operands that are subtracted. */
  subtractions: number
  /**
   * How often each digit was chosen, also for discarded operands. Less used digits are preferred. The index is the digit.
   */
  readonly digitUses: number[]
  /** Number of drafts that were rejected so far. */
  readonly rejectedDrafts: number
}

/** The position for which a digit is chosen, and what the abacus shows there. */
export interface DigitPosition {
  /** Whether this is the highest digit of the operand. Digits are chosen from the highest to the lowest. */
  isFirstDigit: boolean
  isLastDigit: boolean
  /** Number of digits of the operand. */
  digitsQuantity: number
  symb: 1 | -1
  /** Digit that the rod shows. */
  rodDigit: number
  /** Digit of the next rod to the left. Undefined if that rod is empty, so that nothing can be borrowed. */
  leftDigit?: number
  /**
   * The value that would only undo a digit of the previous operand: the one at the same index from the left. Undefined
   * if there is no such digit, or if undoing is allowed.
   */
  undoingValue?: number
}

/** Returns the digit to add at this position, negative if subtracted. Returns undefined if no digit is possible. */
type ChooseDigit = (position: DigitPosition) => number | undefined

interface ChosenDigit {
  /** The digit, negative if subtracted. */
  value: number
  position: DigitPosition
}

export const getDraftTotal = ({ strokes }: QuestionDraft): number => strokes.at(-1)?.result ?? 0

/** Returns the value that would undo a digit of the operand. `index` is the index of the digit from the left. */
function getUndoingValue({ num, symb }: StrokeData, index: number): number | undefined {
  const rod = countDigits(num) - 1 - index
  return rod >= 0 ? -symb * getDigitOnRod(num, rod) : undefined
}

const getNextSetting = ({ strokeSettings, strokes }: QuestionDraft): StrokeSetting => strokeSettings[strokes.length]!

/** Describes one rod for the next operand. `total` includes the digits already chosen for the rods on the left. */
function describePosition(draft: QuestionDraft, sign: 1 | -1, rod: number, total: number): DigitPosition {
  const { digitsQuantity } = getNextSetting(draft)
  const indexFromLeft = digitsQuantity - 1 - rod
  const previousStroke = draft.strokes.at(-1)
  return {
    isFirstDigit: indexFromLeft === 0,
    isLastDigit: rod === 0,
    digitsQuantity,
    symb: sign,
    rodDigit: getDigitOnRod(total, rod),
    leftDigit: getLeftDigit(total, rod),
    undoingValue: previousStroke && getUndoingValue(previousStroke, indexFromLeft),
  }
}

/**
 * Chooses the digits of the next operand, from the left. Returns undefined if no digit is possible, or if the operand
 * would start with a 0 that isn't allowed.
 */
function chooseDigits(
  draft: QuestionDraft,
  sign: 1 | -1,
  chooseDigit: ChooseDigit,
  canStartWithZero: boolean,
): ChosenDigit[] | undefined {
  const chosenDigits: ChosenDigit[] = []
  let total = getDraftTotal(draft)
  for (let rod = getNextSetting(draft).digitsQuantity - 1; rod >= 0; rod--) {
    const position = describePosition(draft, sign, rod, total)
    const value = chooseDigit(position)
    const isForbiddenZero = value === 0 && position.isFirstDigit && !canStartWithZero
    if (value === undefined || isForbiddenZero)
      return undefined
    chosenDigits.push({ value, position })
    total += value * powersOfTen[rod]!
  }
  return chosenDigits
}

/**
 * Tries to generate the next operand, and counts how often it uses the practised formula. Returns undefined if the
 * attempt fails. In both cases, the chosen digits are counted in `draft.digitUses`.
 */
export function generateOperand(
  draft: QuestionDraft,
  sign: 1 | -1,
  chooseDigit: ChooseDigit,
  practisedFormula?: FormulaRule,
): StrokeData | undefined {
  const { digitsQuantity, type } = getNextSetting(draft)
  // Digits of discarded operands count too, so that the next attempt prefers other digits.
  const chooseAndCountDigit: ChooseDigit = (position) => {
    const digit = chooseDigit(position)
    if (digit !== undefined)
      draft.digitUses[Math.abs(digit)]!++
    return digit
  }
  // Only questions without a practised formula accept 05 as the shorter operand 5.
  const canStartWithZero = !practisedFormula && digitsQuantity > 1
  const digits = chooseDigits(draft, sign, chooseAndCountDigit, canStartWithZero)
  if (!digits)
    return undefined

  const num = digits.reduce((higherDigits, { value }) => higherDigits * 10 + value, 0)
  const formulaUses = digits.map(({ value, position: { rodDigit, leftDigit } }) =>
    practisedFormula !== undefined && isMoveOfFormula(practisedFormula, value, rodDigit, leftDigit))
  return {
    digitsQuantity,
    type,
    num,
    symb: sign,
    result: getDraftTotal(draft) + num,
    displayDigit: formulaUses.lastIndexOf(true),
    displayCount: formulaUses.filter(isUsed => isUsed).length,
  }
}

/**
 * Returns the values from `moves` that are possible at this position of the operand, negative if subtracted. Excluded
 * formulas aren't used.
 */
export function getPossibleDigits(
  moves: FormulaInput,
  { symb, rodDigit, undoingValue, leftDigit }: DigitPosition,
  excludedFormulas: readonly FormulaRule[] = [],
): number[] {
  return getValuesWithSign(moves, symb).filter((value) => {
    // A child learns nothing from a move that only undoes a digit of the previous operand.
    if (value === undoingValue)
      return false
    const needsBorrow = rodDigit + value < 0
    if (needsBorrow && leftDigit === undefined)
      return false
    return !excludedFormulas.some(rule => isMoveOfFormula(rule, value, rodDigit, leftDigit))
  })
}

/** Returns the digits that were used least often. The index of `digitUses` is the digit without its sign. */
export function getLeastUsedDigits(digits: readonly number[], digitUses: readonly number[]): number[] {
  const getUses = (digit: number) => digitUses[Math.abs(digit)]!
  const fewestUses = Math.min(...digits.map(getUses))
  return digits.filter(digit => getUses(digit) === fewestUses)
}
