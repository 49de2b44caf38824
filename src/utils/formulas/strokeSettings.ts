import { draw, shuffle } from '@/utils/random'

/** Type 1: `strokes` of `digits` each. Type 2: how many strokes have 1, 2, 3… digits. Type 3: the digits of each stroke. */
export type StrokeRequest
  = | { type: 1, strokes: number, digits: number }
    | { type: 2 | 3, param2: readonly number[] }

export interface StrokeSetting {
  digitsQuantity: number
}

const repeat = (count: number, digitsQuantity: number) => Array.from({ length: count }, () => ({ digitsQuantity }))

/** The strokes of a chain in order. Of mixed strokes the longest is never the last. */
export function planStrokes(request: StrokeRequest): StrokeSetting[] {
  if (request.type === 1 && request.strokes >= 1 && request.digits >= 1)
    return repeat(request.strokes, request.digits)
  if (request.type === 1 || !request.param2.length)
    throw new Error('没有指定参数')

  const strokes = request.type === 2
    ? request.param2.flatMap((count, i) => repeat(count, i + 1))
    : request.param2.map(digitsQuantity => ({ digitsQuantity }))
  const longest = strokes.sort((a, b) => a.digitsQuantity - b.digitsQuantity).pop()
  if (!longest?.digitsQuantity)
    throw new Error('参数2错误')
  const mixed = shuffle(strokes)
  mixed.splice(Math.floor(draw() * mixed.length), 0, longest)
  return mixed
}
