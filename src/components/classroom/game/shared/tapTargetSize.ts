import { roomWidth } from './roomLayout'

/** A rectangle in a room. `x` and `y` are its centre. */
interface Area {
  x: number
  y: number
  width: number
  height: number
  isDisabled?: boolean
}

/** Returns the smallest rectangle that contains all points. */
export function getBoundingBox(points: readonly { x: number, y: number }[]): Area {
  const xs = points.map(({ x }) => x)
  const ys = points.map(({ y }) => y)
  const left = Math.min(...xs)
  const right = Math.max(...xs)
  const top = Math.min(...ys)
  const bottom = Math.max(...ys)
  return { x: (left + right) / 2, y: (top + bottom) / 2, width: right - left, height: bottom - top }
}

/** Returns the largest size of `area` at which it doesn't overlap `other`, even if `other` is enlarged too. */
function getMaxSizeBeside(area: Area, other: Area): number {
  const distanceX = Math.abs(area.x - other.x)
  const distanceY = Math.abs(area.y - other.y)
  const gapX = (2 * distanceX - area.width - other.width) / 2
  const gapY = (2 * distanceY - area.height - other.height) / 2
  // Only the direction with the larger gap matters: two areas don't overlap if there is a gap in one direction.
  if (gapX >= gapY)
    return Math.min(distanceX, 2 * distanceX - other.width)
  return Math.min(distanceY, 2 * distanceY - other.height)
}

/**
 * Returns the width and height to which a small tap target may be enlarged for a finger.
 * At this size, it doesn't overlap any other tap target, even if the others are enlarged in the same way.
 */
export function getMaxTapTargetSize(area: Area, allAreas: readonly Area[]): number {
  const otherAreas = allAreas.filter(other => other !== area && !other.isDisabled)
  const maxSizes = otherAreas.map(other => getMaxSizeBeside(area, other))
  const maxSize = Math.min(roomWidth, ...maxSizes)
  return Math.max(0, maxSize)
}
