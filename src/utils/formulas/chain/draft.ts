/** A chain on its way, and how its next number is worked: from the highest rod to the lowest. */
import type { FormulaInput, FormulaRule } from '../rules'
import type { StrokeData, StrokeSetting } from './strokes'
import { digitOn, hasRod, lengthOf, powers } from '../rods'
import { appears, valuesOf } from '../rules'

export interface Draft {
  readonly plan: readonly StrokeSetting[]
  readonly strokes: StrokeData[]
  /** How many of them subtract. */
  subtractions: number
  /** How often each digit was drawn, so that all take their turn. */
  readonly turns: number[]
  /** How many drafts were thrown away before this one. */
  readonly misses: number
}

/** Where a digit is drawn: its place in the stroke from the left, and what the abacus shows there. */
export interface Rod {
  place: number
  digitsQuantity: number
  symb: 1 | -1
  d: number
  /** What the stroke before did at the same place. */
  previous: number
  /** The digit of the next higher rod; without one nothing can be borrowed. */
  left?: number
}

export const totalOf = ({ strokes }: Draft) => strokes.at(-1)?.result ?? 0

/** The next stroke, with what it shows of the practised formula; nothing when a digit is missing or is a 0 that can't stand there. */
export function writeStroke({ plan, strokes, turns }: Draft, symb: 1 | -1, drawDigit: (rod: Rod) => number | undefined, practised?: FormulaRule): StrokeData | undefined {
  const { digitsQuantity, type } = plan[strokes.length]!
  const last = strokes.at(-1)
  const before = last?.result ?? 0
  const lastLength = last ? lengthOf(last.num) : 0
  let [num, displayDigit, displayCount] = [0, -1, 0]
  for (let place = 0; place < digitsQuantity; place++) {
    const rod = digitsQuantity - 1 - place
    const d = digitOn(before, rod)
    const left = hasRod(before + num, rod + 1) ? digitOn(before + num, rod + 1) : undefined
    const previous = last && place < lastLength ? last.symb * digitOn(last.num, lastLength - 1 - place) : 0
    const value = drawDigit({ place, digitsQuantity, symb, d, previous, left })
    if (value === undefined)
      return
    turns[Math.abs(value)]!++
    num += value * powers[rod]!
    // A plain chain takes a number that came out shorter than planned.
    if (!value && (digitsQuantity === 1 || (practised && place === 0)))
      return
    if (practised && appears(practised, value, d, left)) {
      displayDigit = place
      displayCount++
    }
  }
  return { digitsQuantity, type, num, symb, result: before + num, displayDigit, displayCount }
}

/** What a rod offers of an entry: without the excluded formulas, and with `turns` only the digits that had the fewest. */
export function movesOn(entry: FormulaInput, { symb, d, previous, left }: Rod, turns?: readonly number[], excluded?: readonly FormulaRule[]) {
  const moves: number[] = []
  let fewest = Infinity
  for (const value of valuesOf(entry, symb)) {
    // Taking back what the stroke before has just done teaches nothing.
    if (value === -previous || (left === undefined && d + value < 0) || excluded?.some(rule => appears(rule, value, d, left)))
      continue
    const had = turns?.[Math.abs(value)] ?? 0
    if (had < fewest)
      moves.length = 0
    fewest = Math.min(fewest, had)
    if (had === fewest)
      moves.push(value)
  }
  return moves
}
