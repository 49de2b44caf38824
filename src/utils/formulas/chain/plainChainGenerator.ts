/**
 * Generates chains that practise no special formula. They use any allowed move and have a given number of subtractions,
 * never two in a row.
 */
import type { AllowedMoves } from './allowedMoves'
import type { ChainDraft, DigitPosition } from './generateOperand'
import type { ChainGenerator } from './searchChain'
import type { StrokeData } from './strokeSettings'
import { draw, pickRandom } from '@/utils/random'
import { getDigitOnRod, hasDigitOnRod } from '../abacusDigits'
import { generateOperand, getDraftTotal, getUsableValues } from './generateOperand'

/** How often an operand is generated again if its digits are too similar. After that, the whole draft is rejected. */
const maxRedraws = 100

export function createPlainChainGenerator(allowedMoves: AllowedMoves, subtractions: number): ChainGenerator {
  return {
    minTotal: 0,
    generateNextOperand(draft) {
      for (let redraws = 0; redraws < maxRedraws; redraws++) {
        const stroke = generateOperand(draft, chooseSign(draft, subtractions), position => chooseDigit(allowedMoves, draft, position))
        if (!stroke || !draft.strokes.length || !hasSimilarDigits(stroke))
          return stroke
      }
    },
    isValidChain: draft => draft.subtractions === subtractions,
  }
}

/** Returns the sign of the next operand. Spreads the remaining subtractions randomly over the remaining operands. */
function chooseSign(draft: ChainDraft, subtractions: number) {
  const { strokeSettings, strokes } = draft
  const [remainingStrokes, remainingSubtractions] = [strokeSettings.length - strokes.length, subtractions - draft.subtractions]
  if (!remainingSubtractions || !strokes.length || strokes.at(-1)!.symb < 0 || !hasDigitOnRod(getDraftTotal(draft), strokeSettings[strokes.length]!.digitsQuantity - 1))
    return 1
  const mustSubtractNow = remainingSubtractions > Math.ceil((remainingStrokes - 1) / 2)
  return mustSubtractNow || draw() < remainingSubtractions / remainingStrokes ? -1 : 1
}

function chooseDigit({ moves: movesByDigit, mainFormulas, usesDigitsEvenly }: AllowedMoves, { strokes, digitUses }: ChainDraft, position: DigitPosition) {
  const moves = movesByDigit[position.rodDigit]!
  const values = getUsableValues(moves, position, usesDigitsEvenly && !mainFormulas.preNumbers ? digitUses : undefined)
  if (values.length)
    return pickRandom(values)
  if (!strokes.length && position.digitIndex)
    return 0
  if (strokes.length < 3 && !position.digitIndex)
    return undefined
  return pickRandom(getUsableValues(moves, { ...position, previousDigit: 0 })) ?? 0
}

/** Returns whether a number looks too regular, such as 22 or 353. */
function hasSimilarDigits({ num, digitsQuantity }: StrokeData) {
  const digits = Array.from({ length: digitsQuantity }, (_, index) => getDigitOnRod(num, digitsQuantity - 1 - index))
  const digitSum = digits.reduce((sum, digit) => sum + digit, 0)
  return digitsQuantity > 1 && (digits[0]! * digitsQuantity === digitSum || (digitsQuantity === 3 && new Set(digits).size < 3))
}
