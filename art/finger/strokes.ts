/** What the fingers do: which beads they hold, and where these are during a stroke. */
import { geometries, heights } from '@/utils/abacus/geometry'

export type Finger = 'thumb' | 'fore' | 'middle'

interface Method {
  /** The fingers for the heaven bead and for the earth beads. */
  heaven?: Finger
  earth?: Finger
  /** Where the rod's top is, seen from the armature's origin: the demonstration places the hand so. */
  rod: [x: number, y: number]
  actions: string[]
}

const earthUp = ['shang1', 'shang12', 'shang123', 'shang1234']
const earthDown = ['xia4', 'xia34', 'xia234', 'xia1234']
const heavenAlone = ['shang0', 'xia0']
const both = ['he01', 'he012', 'he0123', 'he01234', 'fen04', 'fen034', 'fen0234', 'fen01234', 'qishang01', 'qishang012', 'qishang0123', 'qishang01234', 'qixia01234', 'qixia0234', 'qixia034', 'qixia04']

export const methods: Record<string, Method> = {
  thumbfore: { heaven: 'fore', earth: 'thumb', rod: [-220, -205], actions: both },
  foremiddle: { heaven: 'middle', earth: 'fore', rod: [-325, -190], actions: both },
  thumb: { earth: 'thumb', rod: [-220, -325], actions: [...earthUp, ...earthDown] },
  fore: { heaven: 'fore', earth: 'fore', rod: [-230, -190], actions: [...heavenAlone, ...earthUp, ...earthDown] },
  middle: { heaven: 'middle', earth: 'middle', rod: [-265, -180], actions: [...heavenAlone, ...earthUp, ...earthDown] },
}

/** A finger pushes a bead from its far side and leaves one half of it in sight. */
const push = 9
const aside = 12

export interface Hold {
  finger: Finger
  x: number
  /** At the beginning and at the end. */
  y: [from: number, to: number]
}

/** `qishang012`: the heaven bead leaves the beam while two earth beads come to it. */
export function holds(method: string, action: string): Hold[] {
  const { heaven, earth, rod: [x, top] } = methods[method]!
  const [, verb = '', moved = ''] = /^([a-z]+)(\d+)$/.exec(action)!
  const earthBeads = moved.replace('0', '')
  const hold = (finger: Finger, bead: number, comes: boolean): Hold => {
    const { rest, set } = heights(geometries.demonstration, bead)
    const [from, to] = comes ? [rest, set] : [set, rest]
    const side = Math.sign(from - to) * push
    return { finger, x: x + aside, y: [from + side + top, to + side + top] }
  }
  const result: Hold[] = []
  if (moved.startsWith('0'))
    result.push(hold(heaven!, 0, ['he', 'qixia', 'xia'].includes(verb)))
  if (earthBeads) {
    const rises = ['he', 'qishang', 'shang'].includes(verb)
    // The last bead pushes the others up, the first one pushes them down.
    result.push(hold(earth!, Number(rises ? earthBeads.at(-1) : earthBeads[0]), rises))
  }
  return result
}
