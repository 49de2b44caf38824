/** Lists the finger movements of a demonstration, and calculates the path of each fingertip. */
import { geometries, heights } from '@/utils/abacus/geometry'

export type Finger = 'thumb' | 'fore' | 'middle'

interface FingerMethod {
  /** Finger that moves the heaven bead 上珠 (worth 5). */
  heaven?: Finger
  /** Finger that moves the earth beads 下珠 (worth 1 each). */
  earth?: Finger
  /** Top of the rod, relative to the origin of the hand's skeleton. The demonstration places the hand accordingly. */
  rod: [x: number, y: number]
  actions: string[]
}

const earthUp = ['shang1', 'shang12', 'shang123', 'shang1234']
const earthDown = ['xia4', 'xia34', 'xia234', 'xia1234']
const heavenOnly = ['shang0', 'xia0']
const heavenAndEarth = ['he01', 'he012', 'he0123', 'he01234', 'fen04', 'fen034', 'fen0234', 'fen01234', 'qishang01', 'qishang012', 'qishang0123', 'qishang01234', 'qixia01234', 'qixia0234', 'qixia034', 'qixia04']

export const methods: Record<string, FingerMethod> = {
  thumbfore: { heaven: 'fore', earth: 'thumb', rod: [-220, -205], actions: heavenAndEarth },
  foremiddle: { heaven: 'middle', earth: 'fore', rod: [-325, -190], actions: heavenAndEarth },
  thumb: { earth: 'thumb', rod: [-220, -325], actions: [...earthUp, ...earthDown] },
  fore: { heaven: 'fore', earth: 'fore', rod: [-230, -190], actions: [...heavenOnly, ...earthUp, ...earthDown] },
  middle: { heaven: 'middle', earth: 'middle', rod: [-265, -180], actions: [...heavenOnly, ...earthUp, ...earthDown] },
}

/** Vertical distance between the fingertip and the centre of the bead that it pushes. */
const verticalOffset = 9
/** The fingertip is this far to the right of the rod, so that the left half of the bead stays visible. */
const horizontalOffset = 12

export interface Hold {
  finger: Finger
  x: number
  /** Vertical position of the fingertip at the start and at the end of the movement. */
  y: [from: number, to: number]
}

/**
 * Returns the path of each fingertip during a finger movement. For example, the movement `qishang012` pushes the heaven
 * bead (0) away from the beam, and the earth beads 1 and 2 to the beam.
 */
export function holds(method: string, action: string): Hold[] {
  const { heaven: heavenFinger, earth: earthFinger, rod: [x, top] } = methods[method]!
  const [, direction = '', beads = ''] = /^([a-z]+)(\d+)$/.exec(action)!
  const earthBeads = beads.replace('0', '')
  const createPath = (finger: Finger, bead: number, movesToBeam: boolean): Hold => {
    const { rest, set } = heights(geometries.demonstration, bead)
    const [from, to] = movesToBeam ? [rest, set] : [set, rest]
    const offset = Math.sign(from - to) * verticalOffset
    return { finger, x: x + horizontalOffset, y: [from + offset + top, to + offset + top] }
  }
  const paths: Hold[] = []
  if (beads.startsWith('0'))
    paths.push(createPath(heavenFinger!, 0, ['he', 'qixia', 'xia'].includes(direction)))
  if (earthBeads) {
    const movesUp = ['he', 'qishang', 'shang'].includes(direction)
    // The finger pushes the lowest bead up, or the highest bead down. That bead pushes the others.
    paths.push(createPath(earthFinger!, Number(movesUp ? earthBeads.at(-1) : earthBeads[0]), movesUp))
  }
  return paths
}
