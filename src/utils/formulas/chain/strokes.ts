/** The numbers of a chain: how many digits each may have, and what is known of it when it is written. */
import { draw, shuffle } from '@/utils/random'

/**
 * Type 1: `strokes` of `digits` each. Type 2: how many strokes have 1, 2, 3… digits. Type 3: the digits of each stroke.
 * Type 4: the same, in this order.
 */
export type StrokeRequest = (
  | { type: 1, strokes: number, digits: number }
  | { type: 2 | 3 | 4, param2: readonly number[] }
) & {
  /** No later number is larger than the first. */
  largestFirst?: boolean
  /** How often a formula other than the practised one is preferred to a direct move, from 0 to 1. */
  otherFormulas?: number
  /** Of a lesson with many direct moves, the one that is practised. */
  move?: number
}

export interface StrokeSetting {
  digitsQuantity: number
  /** Every stroke is of the ordinary kind so far. */
  type: 0
  /** The place, from the left, where the practised formula was last at work; -1 when nowhere. */
  displayDigit: number
}

export interface StrokeData extends StrokeSetting {
  /** The signed value. */
  num: number
  symb: 1 | -1
  /** The total after this stroke. */
  result: number
  /** How often the practised formula was at work. */
  displayCount: number
}

const ordinary = (digitsQuantity: number): StrokeSetting => ({ digitsQuantity, type: 0, displayDigit: -1 })
const repeat = (count: number, digitsQuantity: number) => Array.from({ length: count }, () => ordinary(digitsQuantity))

/** The strokes of a chain in order. Of mixed strokes the longest is never the last. */
export function planStrokes(request: StrokeRequest): StrokeSetting[] {
  if (request.type === 1 && request.strokes >= 1 && request.digits >= 1)
    return repeat(request.strokes, request.digits)
  if (request.type === 1 || !request.param2.length)
    throw new Error('没有指定参数')

  if (request.type === 4)
    return request.param2.map(ordinary)
  const strokes = request.type === 2
    ? request.param2.flatMap((count, i) => repeat(count, i + 1))
    : request.param2.map(ordinary)
  const longest = strokes.sort((a, b) => a.digitsQuantity - b.digitsQuantity).pop()
  if (!longest?.digitsQuantity)
    throw new Error('参数2错误')
  const mixed = shuffle(strokes)
  mixed.splice(Math.floor(draw() * mixed.length), 0, longest)
  return mixed
}
