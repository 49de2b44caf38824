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

/** The fingers for each group of beads that move together. */
type FingerChoice = Record<'heaven' | 'heavenAndEarth' | 'earthUp' | 'earthDown', FingerMethod>

const usualFingers: FingerChoice = { heaven: 'fore', heavenAndEarth: 'thumbfore', earthUp: 'thumb', earthDown: 'fore' }
const fingering3: FingerChoice = { ...usualFingers, earthDown: 'thumb' }
const leftFingering4: FingerChoice = { heaven: 'middle', heavenAndEarth: 'foremiddle', earthUp: 'fore', earthDown: 'fore' }

function chooseFingers(hand: Hand, fingering: Fingering): FingerChoice {
  if (fingering === '3')
    return fingering3
  if (fingering === '4' && hand === 'left')
    return leftFingering4
  return usualFingers
}

/** Movements of the heaven bead together with earth beads. A heaven bead that moves down touches the beam and counts. */
const combinedMovements = {
  heavenDown: { earthUp: 'he', earthDown: 'qixia' },
  heavenUp: { earthUp: 'qishang', earthDown: 'fen' },
}

/** The new digit must differ from the old digit. */
export function getFingerMovement(oldDigit: number, newDigit: number, hand: Hand, fingering: Fingering): FingerMovement {
  const fingers = chooseFingers(hand, fingering)
  const [oldEarthCount, newEarthCount] = [oldDigit % 5, newDigit % 5]
  const [oldHeavenCounts, newHeavenCounts] = [oldDigit >= 5, newDigit >= 5]

  if (newEarthCount === oldEarthCount)
    return { method: fingers.heaven, action: newHeavenCounts ? 'xia0' : 'shang0' }

  const isEarthUp = newEarthCount > oldEarthCount
  const earthBeads = isEarthUp ? '1234'.slice(0, newEarthCount) : '1234'.slice(newEarthCount)
  if (newHeavenCounts !== oldHeavenCounts) {
    const movements = combinedMovements[newHeavenCounts ? 'heavenDown' : 'heavenUp']
    const movement = isEarthUp ? movements.earthUp : movements.earthDown
    return { method: fingers.heavenAndEarth, action: `${movement}0${earthBeads}` }
  }
  if (isEarthUp)
    return { method: fingers.earthUp, action: `shang${earthBeads}` }
  return { method: fingers.earthDown, action: `xia${earthBeads}` }
}
