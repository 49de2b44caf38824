/** A place on the drawing, by its middle. */
interface Area {
  x: number
  y: number
  width: number
  height: number
  off?: boolean
}

/** The place that holds these corners. */
export function areaOf(corners: readonly { x: number, y: number }[]): Area {
  const [left, right] = [Math.min, Math.max].map(end => end(...corners.map(({ x }) => x))) as [number, number]
  const [top, bottom] = [Math.min, Math.max].map(end => end(...corners.map(({ y }) => y))) as [number, number]
  return { x: (left + right) / 2, y: (top + bottom) / 2, width: right - left, height: bottom - top }
}

/** To what width and height a small place may grow for a finger without touching what else can be tapped. */
export function reachOf(place: Area, all: readonly Area[]) {
  const limits = all.filter(other => other !== place && !other.off).map((other) => {
    // They lie beside each other or one above the other: the way on which more is free between them counts.
    const [way] = [
      { apart: Math.abs(place.x - other.x), own: place.width, theirs: other.width },
      { apart: Math.abs(place.y - other.y), own: place.height, theirs: other.height },
    ].sort((one, two) => (2 * two.apart - two.own - two.theirs) - (2 * one.apart - one.own - one.theirs))
    return Math.min(way!.apart, 2 * way!.apart - way!.theirs)
  })
  return Math.max(0, Math.min(1920, ...limits))
}
