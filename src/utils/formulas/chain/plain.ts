/**
 * Generates chains that practise no special formula. They use any allowed move and have a given number of subtractions,
 * never two in a row.
 */
import type { Course } from './course'
import type { Draft, Rod } from './draft'
import type { Kind } from './search'
import type { StrokeData } from './strokes'
import { draw, pick } from '@/utils/random'
import { digitOn, hasRod } from '../rods'
import { movesOn, totalOf, writeStroke } from './draft'

/** How often an operand is generated again if its digits are too similar. After that, the whole draft is rejected. */
const maxRedraws = 100

export function plainChains(allowedMoves: Course, subtractions: number): Kind {
  return {
    least: 0,
    next(draft) {
      for (let redraws = 0; redraws < maxRedraws; redraws++) {
        const stroke = writeStroke(draft, chooseSign(draft, subtractions), position => chooseDigit(allowedMoves, draft, position))
        if (!stroke || !draft.strokes.length || !hasSimilarDigits(stroke))
          return stroke
      }
    },
    accepts: draft => draft.subtractions === subtractions,
  }
}

/** Returns the sign of the next operand. Spreads the remaining subtractions randomly over the remaining operands. */
function chooseSign(draft: Draft, subtractions: number) {
  const { plan: strokeSettings, strokes } = draft
  const [remainingStrokes, remainingSubtractions] = [strokeSettings.length - strokes.length, subtractions - draft.subtractions]
  if (!remainingSubtractions || !strokes.length || strokes.at(-1)!.symb < 0 || !hasRod(totalOf(draft), strokeSettings[strokes.length]!.digitsQuantity - 1))
    return 1
  const mustSubtractNow = remainingSubtractions > Math.ceil((remainingStrokes - 1) / 2)
  return mustSubtractNow || draw() < remainingSubtractions / remainingStrokes ? -1 : 1
}

function chooseDigit({ moves: movesByDigit, mainFormulas, takesTurns: usesDigitsEvenly }: Course, { strokes, turns: digitUses }: Draft, position: Rod) {
  const moves = movesByDigit[position.d]!
  const values = movesOn(moves, position, usesDigitsEvenly && !mainFormulas.preNumbers ? digitUses : undefined)
  if (values.length)
    return pick(values)
  if (!strokes.length && position.place)
    return 0
  if (strokes.length < 3 && !position.place)
    return undefined
  return pick(movesOn(moves, { ...position, previous: 0 })) ?? 0
}

/** Returns whether a number looks too regular, such as 22 or 353. */
function hasSimilarDigits({ num, digitsQuantity }: StrokeData) {
  const digits = Array.from({ length: digitsQuantity }, (_, index) => digitOn(num, digitsQuantity - 1 - index))
  const digitSum = digits.reduce((sum, digit) => sum + digit, 0)
  return digitsQuantity > 1 && (digits[0]! * digitsQuantity === digitSum || (digitsQuantity === 3 && new Set(digits).size < 3))
}
