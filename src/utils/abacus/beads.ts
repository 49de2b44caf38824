import { range } from 'es-toolkit'

/**
 * The five beads of a rod: first the heaven bead (上珠, worth 5), then the four earth beads (下珠, worth 1 each) from the
 * beam (梁) down. 1 = the bead touches the beam and counts, 0 = it doesn't.
 */
export type BeadStates = (0 | 1)[]

export function convertDigitToBeads(digit: number): BeadStates {
  const earthCount = digit % 5
  const heavenBead = digit >= 5 ? 1 : 0
  const earthBeads = [1, 2, 3, 4].map(bead => bead <= earthCount ? 1 : 0)
  return [heavenBead, ...earthBeads]
}

/** Returns undefined for impossible positions, for example if only the second earth bead touches the beam. */
export function convertBeadsToDigit(beadStates: BeadStates): number | undefined {
  const digit = beadStates.reduce<number>((sum, counts, bead) => sum + counts * (bead ? 1 : 5), 0)
  return convertDigitToBeads(digit).every((counts, bead) => counts === beadStates[bead]) ? digit : undefined
}

/** Number of rods for decimals, to the right of the units rod. */
export const decimalRodCount = 2

/** Returns whether a rod is marked with a unit point (定位点): the units rod, and every third rod to its left. */
export function hasUnitPoint(rodIndex: number, rodCount: number, rodsAfterUnits: number): boolean {
  const distanceToUnits = rodCount - 1 - rodsAfterUnits - rodIndex
  return distanceToUnits >= 0 && distanceToUnits % 3 === 0
}

/**
 * Returns the beads of a rod after a tap. Bead 0 is the heaven bead and moves alone. A tap on earth bead 3 makes the
 * earth beads show 3, or 0 if they already show 3.
 */
export function getBeadsAfterTap(beadStates: BeadStates, tappedBead: number): BeadStates {
  const digit = convertBeadsToDigit(beadStates) ?? 0
  if (tappedBead === 0)
    return convertDigitToBeads((digit + 5) % 10)
  const earthCount = digit % 5
  const heavenValue = digit - earthCount
  if (tappedBead === earthCount)
    return convertDigitToBeads(heavenValue)
  return convertDigitToBeads(heavenValue + tappedBead)
}

/** Returns the dragged bead and the beads that it pushes. Bead 0 is the heaven bead. */
export function findBeadsMovedByDrag(digit: number, draggedBead: number): number[] {
  if (draggedBead === 0)
    return [0]
  const earthCount = digit % 5
  const touchesBeam = draggedBead <= earthCount
  // A bead at the beam pushes the beads below it down. Any other bead pushes the beads above it up.
  return touchesBeam ? range(draggedBead, earthCount + 1) : range(earthCount + 1, draggedBead + 1)
}
