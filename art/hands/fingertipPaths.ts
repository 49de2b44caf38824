/** Lists the finger movements of a demonstration on the abacus, and calculates the path of each fingertip. */
import { abacusGeometries, getBeadYPositions } from '@/utils/abacus/canvasGeometry'

export type Finger = 'thumb' | 'fore' | 'middle'

interface FingerMethod {
  /** Finger that moves the heaven bead 上珠 (worth 5). */
  heavenFinger?: Finger
  /** Finger that moves the earth beads 下珠 (worth 1 each). */
  earthFinger?: Finger
  /** Top of the rod, relative to the origin of the hand's skeleton. The demonstration places the hand accordingly. */
  rodTop: [x: number, y: number]
  /** Names of the finger movements, see `getFingertipPaths`. */
  actions: string[]
}

const earthUp = ['shang1', 'shang12', 'shang123', 'shang1234']
const earthDown = ['xia4', 'xia34', 'xia234', 'xia1234']
const heavenOnly = ['shang0', 'xia0']
const heavenAndEarth = ['he01', 'he012', 'he0123', 'he01234', 'fen04', 'fen034', 'fen0234', 'fen01234', 'qishang01', 'qishang012', 'qishang0123', 'qishang01234', 'qixia01234', 'qixia0234', 'qixia034', 'qixia04']

export const fingerMethods: Record<string, FingerMethod> = {
  thumbfore: { heavenFinger: 'fore', earthFinger: 'thumb', rodTop: [-220, -205], actions: heavenAndEarth },
  foremiddle: { heavenFinger: 'middle', earthFinger: 'fore', rodTop: [-325, -190], actions: heavenAndEarth },
  thumb: { earthFinger: 'thumb', rodTop: [-220, -325], actions: [...earthUp, ...earthDown] },
  fore: { heavenFinger: 'fore', earthFinger: 'fore', rodTop: [-230, -190], actions: [...heavenOnly, ...earthUp, ...earthDown] },
  middle: { heavenFinger: 'middle', earthFinger: 'middle', rodTop: [-265, -180], actions: [...heavenOnly, ...earthUp, ...earthDown] },
}

/** Vertical distance between the fingertip and the centre of the bead that it pushes. */
const verticalOffset = 9
/** Horizontal distance between the fingertip and the rod, so that one half of the bead stays visible. */
const horizontalOffset = 12

export interface FingertipPath {
  finger: Finger
  x: number
  /** Vertical position of the fingertip at the start and at the end of the movement. */
  y: [from: number, to: number]
}

/**
 * Returns the path of each fingertip during a finger movement. For example, the movement `qishang012` pushes the heaven
 * bead (0) away from the beam, and the earth beads 1 and 2 to the beam.
 */
export function getFingertipPaths(fingerMethod: string, fingerMovement: string): FingertipPath[] {
  const { heavenFinger, earthFinger, rodTop: [x, top] } = fingerMethods[fingerMethod]!
  const [, direction = '', beads = ''] = /^([a-z]+)(\d+)$/.exec(fingerMovement)!
  const earthBeads = beads.replace('0', '')
  const createPath = (finger: Finger, bead: number, movesToBeam: boolean): FingertipPath => {
    const { rest, set } = getBeadYPositions(abacusGeometries.demonstration, bead)
    const [from, to] = movesToBeam ? [rest, set] : [set, rest]
    const offset = Math.sign(from - to) * verticalOffset
    return { finger, x: x + horizontalOffset, y: [from + offset + top, to + offset + top] }
  }
  const paths: FingertipPath[] = []
  if (beads.startsWith('0'))
    paths.push(createPath(heavenFinger!, 0, ['he', 'qixia', 'xia'].includes(direction)))
  if (earthBeads) {
    const movesUp = ['he', 'qishang', 'shang'].includes(direction)
    // The finger pushes the lowest bead up, or the highest bead down. That bead pushes the others.
    paths.push(createPath(earthFinger!, Number(movesUp ? earthBeads.at(-1) : earthBeads[0]), movesUp))
  }
  return paths
}
