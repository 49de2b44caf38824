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

export function getFingerMovement(oldDigit: number, newDigit: number, hand: Hand, fingering: Fingering): FingerMovement {
  const [oldEarthCount, newEarthCount] = [oldDigit % 5, newDigit % 5]
  const heavenChange = Math.sign(Math.floor(newDigit / 5) - Math.floor(oldDigit / 5))
  const isEarthUp = newEarthCount > oldEarthCount
  const earthBeads = newEarthCount === oldEarthCount ? '' : isEarthUp ? '1234'.slice(0, newEarthCount) : '1234'.slice(newEarthCount)
  // In fingering 4, the left hand uses forefinger and middle finger instead of thumb and forefinger.
  const usesLongFingers = fingering === '4' && hand === 'left'

  if (heavenChange && earthBeads)
    return { method: usesLongFingers ? 'foremiddle' : 'thumbfore', action: `${heavenChange > 0 ? (isEarthUp ? 'he' : 'qixia') : (isEarthUp ? 'qishang' : 'fen')}0${earthBeads}` }
  if (heavenChange)
    return { method: usesLongFingers ? 'middle' : 'fore', action: heavenChange > 0 ? 'xia0' : 'shang0' }
  const usesThumb = isEarthUp ? !usesLongFingers : fingering === '3'
  return { method: usesThumb ? 'thumb' : 'fore', action: (isEarthUp ? 'shang' : 'xia') + earthBeads }
}
