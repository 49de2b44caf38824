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
  const [left, right] = [Math.min, Math.max].map(limit => limit(...points.map(({ x }) => x))) as [number, number]
  const [top, bottom] = [Math.min, Math.max].map(limit => limit(...points.map(({ y }) => y))) as [number, number]
  return { x: (left + right) / 2, y: (top + bottom) / 2, width: right - left, height: bottom - top }
}

/**
 * Returns the width and height to which a small tap target may be enlarged for a finger.
 * At this size, it doesn't overlap any other tap target, even if the others are enlarged in the same way.
 */
export function getMaxTapTargetSize(area: Area, allAreas: readonly Area[]): number {
  const limits = allAreas.filter(other => other !== area && !other.isDisabled).map((other) => {
    // Only the direction with the larger gap matters: two areas don't overlap if there is a gap in one direction.
    const [direction] = [
      { distance: Math.abs(area.x - other.x), ownSize: area.width, otherSize: other.width },
      { distance: Math.abs(area.y - other.y), ownSize: area.height, otherSize: other.height },
    ].sort((one, two) => (2 * two.distance - two.ownSize - two.otherSize) - (2 * one.distance - one.ownSize - one.otherSize))
    return Math.min(direction!.distance, 2 * direction!.distance - direction!.otherSize)
  })
  return Math.max(0, Math.min(1920, ...limits))
}
