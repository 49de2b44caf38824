/**
 * Generates add-subtract questions that practise no special formula. They use any allowed move, and have a given number
 * of subtractions, never two in a row.
 */
import type { AllowedMoves } from './allowedMoves'
import type { DigitPosition } from './possibleDigits'
import type { QuestionDraft } from './questionDraft'
import type { QuestionGenerator } from './searchValidQuestion'
import { pickRandom, pickRandomOrUndefined, randomFraction } from '@/utils/random'
import { getDigitOnRod, hasDigitOnRod } from '../abacusDigits'
import { generateOperand } from './generateOperand'
import { getLeastUsedDigits, getPossibleDigits } from './possibleDigits'
import { addOperand, getDraftTotal, getNextOperandSettings, isDraftComplete } from './questionDraft'

/** How many attempts are made to generate an operand without regular digits. Then the whole draft is rejected. */
const maxAttempts = 100

/** A negative `subtractionCount` means 0. */
export function createAddSubtractQuestionGenerator(allowedMoves: AllowedMoves, subtractionCount: number): QuestionGenerator {
  return {
    minTotal: 0,
    completeDraft(draft) {
      let remainingSubtractions = Math.max(subtractionCount, 0)
      while (!isDraftComplete(draft)) {
        const operand = generateIrregularOperand(allowedMoves, draft, remainingSubtractions)
        if (operand === undefined)
          return false
        addOperand(draft, operand)
        if (operand < 0)
          remainingSubtractions--
      }
      return remainingSubtractions === 0
    },
  }
}

/** Generates the next operand. Its digits look random, except in the first operand. */
function generateIrregularOperand(allowedMoves: AllowedMoves, draft: QuestionDraft, remainingSubtractions: number): number | undefined {
  const { digitsQuantity } = getNextOperandSettings(draft)
  for (let attempt = 0; attempt < maxAttempts; attempt++) {
    const sign = chooseSign(draft, remainingSubtractions)
    const operand = generateOperand(draft, {
      sign,
      chooseDigit: position => chooseDigit(allowedMoves, draft, position),
      // An operand such as 05 may be shorter than planned, but a single 0 is no operand.
      canStartWithZero: digitsQuantity > 1,
    })
    if (operand === undefined || !draft.strokes.length || !hasRegularDigits(operand, digitsQuantity))
      return operand
  }
  return undefined
}

/** Returns the sign of the next operand. Spreads the remaining subtractions randomly over the remaining operands. */
function chooseSign(draft: QuestionDraft, remainingSubtractions: number): 1 | -1 {
  const previousStroke = draft.strokes.at(-1)
  if (!remainingSubtractions || !previousStroke || previousStroke.symb < 0)
    return 1
  const isTotalLongEnough = hasDigitOnRod(getDraftTotal(draft), getNextOperandSettings(draft).digitsQuantity - 1)
  if (!isTotalLongEnough)
    return 1
  const remainingStrokes = draft.strokeSettings.length - draft.strokes.length
  const mustSubtractNow = remainingSubtractions > Math.ceil((remainingStrokes - 1) / 2)
  return mustSubtractNow || randomFraction() < remainingSubtractions / remainingStrokes ? -1 : 1
}

function chooseDigit({ movesByDigit, mainFormulas, usesDigitsEvenly }: AllowedMoves, { strokes, digitUses }: QuestionDraft, position: DigitPosition) {
  const moves = movesByDigit[position.rodDigit]!
  const possibleDigits = getPossibleDigits(moves, position)
  if (possibleDigits.length)
    return pickRandom(usesDigitsEvenly && !mainFormulas.preNumbers ? getLeastUsedDigits(possibleDigits, digitUses) : possibleDigits)
  if (!strokes.length && !position.isFirstDigit)
    return 0
  if (strokes.length < 3 && position.isFirstDigit)
    return undefined
  return pickRandomOrUndefined(getPossibleDigits(moves, { ...position, undoingValue: undefined })) ?? 0
}

/** Returns whether a number looks too regular to be random, such as 22 or 353. */
function hasRegularDigits(num: number, digitsQuantity: number) {
  const digits = Array.from({ length: digitsQuantity }, (_, index) => getDigitOnRod(num, digitsQuantity - 1 - index))
  const digitSum = digits.reduce((sum, digit) => sum + digit, 0)
  return digitsQuantity > 1 && (digits[0]! * digitsQuantity === digitSum || (digitsQuantity === 3 && new Set(digits).size < 3))
}
