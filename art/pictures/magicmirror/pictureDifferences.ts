/** Compares the colours of two pictures, and finds the outline around the pixels that differ. */
import type { Drawing } from '../shared/drawing'
import { Buffer } from 'node:buffer'
import sharp from 'sharp'
import { convertDrawingToSvg } from '../shared/drawing'

type Point = readonly [x: number, y: number]

/** Returns for each pixel how much its colours differ, from 0 to 255. Both drawings must have the same size. */
export async function getColourDifferencePerPixel(drawing: Drawing, otherDrawing: Drawing): Promise<number[]> {
  const [pixels, otherPixels] = await Promise.all([drawing, otherDrawing].map(image => sharp(Buffer.from(convertDrawingToSvg(image))).removeAlpha().raw().toBuffer()))
  return Array.from({ length: drawing.width * drawing.height }, (_, pixelIndex) =>
    Math.max(...[0, 1, 2].map(channel => Math.abs(pixels![3 * pixelIndex + channel]! - otherPixels![3 * pixelIndex + channel]!))))
}

/** If the colours of a pixel differ by more than this, the eye sees the difference clearly. */
export const visibleColourDifference = 40

/** Returns whether a line from a over b to c turns left at b, or doesn't turn. */
const isLeftTurnOrStraight = ([ax, ay]: Point, [bx, by]: Point, [cx, cy]: Point) => (bx - ax) * (cy - ay) <= (by - ay) * (cx - ax)

/**
 * Returns the corners of the outline around all points, as if a rubber band lay around them (the convex hull). The
 * points must be sorted by y, and then by x.
 */
export function getOutlineAroundPoints(sortedPoints: readonly Point[]): Point[] {
  const getHalfOutline = (points: readonly Point[]) => points.reduce<Point[]>((corners, point) => {
    while (corners.length > 1 && isLeftTurnOrStraight(corners.at(-2)!, corners.at(-1)!, point))
      corners.pop()
    return [...corners, point]
  }, []).slice(0, -1)
  return [...getHalfOutline(sortedPoints), ...getHalfOutline([...sortedPoints].reverse())]
}
