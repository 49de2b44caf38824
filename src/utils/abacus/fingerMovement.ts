/** Chooses the fingers and the hand animation that move the beads of one rod. */
import type { Fingering, Hand } from './beadMoves'

/** The fingers that move the beads: `fore` is the forefinger, `foremiddle` the forefinger and the middle finger. */
export type FingerMethod = 'thumbfore' | 'thumb' | 'fore' | 'middle' | 'foremiddle'

export interface FingerMovement {
  method: FingerMethod
  /**
   * Name of the animation: a movement and the moved beads (0 = heaven bead, 1 to 4 = earth beads). For example, `he012`
   * moves the heaven bead and two earth beads to the beam.
   */
  action: string
}

/** Movements of the heaven bead together with earth beads. A heaven bead that moves down touches the beam and counts. */
const combinedMovements = {
  heavenDown: { earthUp: 'he', earthDown: 'qixia' },
  heavenUp: { earthUp: 'qishang', earthDown: 'fen' },
}

/** The new digit must differ from the old digit. */
export function getFingerMovement(oldDigit: number, newDigit: number, hand: Hand, fingering: Fingering): FingerMovement {
  const [oldEarthCount, newEarthCount] = [oldDigit % 5, newDigit % 5]
  const [oldHeavenCounts, newHeavenCounts] = [oldDigit >= 5, newDigit >= 5]
  // In fingering 4, the left hand uses forefinger and middle finger instead of thumb and forefinger.
  const usesLongFingers = fingering === '4' && hand === 'left'

  if (newEarthCount === oldEarthCount)
    return { method: usesLongFingers ? 'middle' : 'fore', action: newHeavenCounts ? 'xia0' : 'shang0' }

  const isEarthUp = newEarthCount > oldEarthCount
  const earthBeads = isEarthUp ? '1234'.slice(0, newEarthCount) : '1234'.slice(newEarthCount)
  if (newHeavenCounts !== oldHeavenCounts) {
    const { earthUp, earthDown } = combinedMovements[newHeavenCounts ? 'heavenDown' : 'heavenUp']
    return { method: usesLongFingers ? 'foremiddle' : 'thumbfore', action: `${isEarthUp ? earthUp : earthDown}0${earthBeads}` }
  }
  if (isEarthUp)
    return { method: usesLongFingers ? 'fore' : 'thumb', action: `shang${earthBeads}` }
  return { method: fingering === '3' ? 'thumb' : 'fore', action: `xia${earthBeads}` }
}
