/** Where two looks of a scene differ, to the eye. */
import type { Drawing } from '../kit/drawing'
import { Buffer } from 'node:buffer'
import sharp from 'sharp'
import { svg } from '../kit/drawing'

type Corner = readonly [x: number, y: number]

/** For every point of both how far its colours are apart, row by row. */
export async function differences(one: Drawing, other: Drawing) {
  const [first, second] = await Promise.all([one, other].map(drawing => sharp(Buffer.from(svg(drawing))).removeAlpha().raw().toBuffer()))
  return Array.from({ length: one.width * one.height }, (_, at) =>
    Math.max(...[0, 1, 2].map(channel => Math.abs(first![3 * at + channel]! - second![3 * at + channel]!))))
}

/** From this on it is plain to see. */
export const plain = 40

/** Whether a way turns to the left, or not at all, at its middle corner. */
const turnsLeft = ([ax, ay]: Corner, [bx, by]: Corner, [cx, cy]: Corner) => (bx - ax) * (cy - ay) <= (by - ay) * (cx - ax)

/** The corners that a string around these points touches. They come from the top to the bottom. */
export function around(points: readonly Corner[]): Corner[] {
  const side = (way: readonly Corner[]) => way.reduce<Corner[]>((corners, point) => {
    while (corners.length > 1 && turnsLeft(corners.at(-2)!, corners.at(-1)!, point))
      corners.pop()
    return [...corners, point]
  }, []).slice(0, -1)
  return [...side(points), ...side([...points].reverse())]
}
