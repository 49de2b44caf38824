/** A rectangle in a room. `x` and `y` are its centre. */
interface Area {
  x: number
  y: number
  width: number
  height: number
  off?: boolean
}

/** Returns the smallest rectangle that contains all points. */
export function areaOf(points: readonly { x: number, y: number }[]): Area {
  const [left, right] = [Math.min, Math.max].map(limit => limit(...points.map(({ x }) => x))) as [number, number]
  const [top, bottom] = [Math.min, Math.max].map(limit => limit(...points.map(({ y }) => y))) as [number, number]
  return { x: (left + right) / 2, y: (top + bottom) / 2, width: right - left, height: bottom - top }
}

/**
 * Returns the width and height to which a small tap target may be enlarged for a finger.
 * At this size, it doesn't overlap any other tap target.
 */
export function reachOf(area: Area, allAreas: readonly Area[]): number {
  const limits = allAreas.filter(other => other !== area && !other.off).map((other) => {
    // Only the direction with the larger gap matters: two areas don't overlap if there is a gap in one direction.
    const [direction] = [
      { apart: Math.abs(area.x - other.x), own: area.width, theirs: other.width },
      { apart: Math.abs(area.y - other.y), own: area.height, theirs: other.height },
    ].sort((one, two) => (2 * two.apart - two.own - two.theirs) - (2 * one.apart - one.own - one.theirs))
    return Math.min(direction!.apart, 2 * direction!.apart - direction!.theirs)
  })
  return Math.max(0, Math.min(1920, ...limits))
}
