/** Finds the visible differences between two pictures, and the outline around them. */
import type { Drawing } from '../shared/drawing'
import { Buffer } from 'node:buffer'
import sharp from 'sharp'
import { convertToSvg } from '../shared/drawing'

type Point = readonly [x: number, y: number]

/** Returns how much the colours of each pixel differ, from 0 to 255. Both drawings must have the same size. */
export async function getColourDistances(drawing: Drawing, otherDrawing: Drawing): Promise<number[]> {
  const [pixels, otherPixels] = await Promise.all([drawing, otherDrawing].map(image => sharp(Buffer.from(convertToSvg(image))).removeAlpha().raw().toBuffer()))
  return Array.from({ length: drawing.width * drawing.height }, (_, pixelIndex) =>
    Math.max(...[0, 1, 2].map(channel => Math.abs(pixels![3 * pixelIndex + channel]! - otherPixels![3 * pixelIndex + channel]!))))
}

/** A pixel looks clearly different if its colour distance is larger than this. */
export const visibleColourDistance = 40

const isLeftTurnOrStraight = ([ax, ay]: Point, [bx, by]: Point, [cx, cy]: Point) => (bx - ax) * (cy - ay) <= (by - ay) * (cx - ax)

/**
 * Returns the convex hull: the corners of the smallest convex outline around all points. The points must be sorted by
 * y, and then by x.
 */
export function getConvexHull(points: readonly Point[]): Point[] {
  const getHalfHull = (sortedPoints: readonly Point[]) => sortedPoints.reduce<Point[]>((hull, point) => {
    while (hull.length > 1 && isLeftTurnOrStraight(hull.at(-2)!, hull.at(-1)!, point))
      hull.pop()
    return [...hull, point]
  }, []).slice(0, -1)
  return [...getHalfHull(points), ...getHalfHull([...points].reverse())]
}
