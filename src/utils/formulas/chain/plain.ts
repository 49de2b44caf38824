/** Plain chains: any numbers that the known moves allow, with so many subtractions, never two in a row. */
import type { Course } from './course'
import type { Draft, Rod } from './draft'
import type { Kind } from './search'
import type { StrokeData } from './strokes'
import { draw, pick } from '@/utils/random'
import { digitOn, hasRod } from '../rods'
import { movesOn, totalOf, writeStroke } from './draft'

/** How often a number that looks odd is drawn again before the draft is given up. */
const redrawLimit = 100

export function plainChains(course: Course, subtractions: number): Kind {
  return {
    least: 0,
    next(draft) {
      for (let redraws = 0; redraws < redrawLimit; redraws++) {
        const stroke = writeStroke(draft, signFor(draft, subtractions), rod => digitFor(course, draft, rod))
        if (!stroke || !draft.strokes.length || !isMonotonous(stroke))
          return stroke
      }
    },
    accepts: draft => draft.subtractions === subtractions,
  }
}

/** Spreads the subtractions that are still owed over the strokes that are left. */
function signFor(draft: Draft, subtractions: number) {
  const { plan, strokes } = draft
  const [left, rest] = [plan.length - strokes.length, subtractions - draft.subtractions]
  if (!rest || !strokes.length || strokes.at(-1)!.symb < 0 || !hasRod(totalOf(draft), plan[strokes.length]!.digitsQuantity - 1))
    return 1
  const lastChance = rest > Math.ceil((left - 1) / 2)
  return lastChance || draw() < rest / left ? -1 : 1
}

function digitFor({ moves, mainFormulas, takesTurns }: Course, { strokes, turns }: Draft, rod: Rod) {
  const known = moves[rod.d]!
  const options = movesOn(known, rod, takesTurns && !mainFormulas.preNumbers ? turns : undefined)
  if (options.length)
    return pick(options)
  if (!strokes.length && rod.place)
    return 0
  if (strokes.length < 3 && !rod.place)
    return undefined
  return pick(movesOn(known, { ...rod, previous: 0 })) ?? 0
}

/** 22 or 353: a plain number should look like any other. */
function isMonotonous({ num, digitsQuantity }: StrokeData) {
  const digits = Array.from({ length: digitsQuantity }, (_, place) => digitOn(num, digitsQuantity - 1 - place))
  const total = digits.reduce((sum, digit) => sum + digit, 0)
  return digitsQuantity > 1 && (digits[0]! * digitsQuantity === total || (digitsQuantity === 3 && new Set(digits).size < 3))
}
