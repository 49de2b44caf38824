/** The bones of the hand, and how they lie when finger tips are at given places. */
import type { Finger } from './strokes'

export type Point = [x: number, y: number]

interface Bones {
  /** Its root, seen from the palm of a hand that points up. */
  base: Point
  lengths: number[]
  width: number
  /** Which way it bends: the forefinger towards the thumb, the thumb towards the forefinger. */
  bends: 1 | -1
  /** Of an idle finger: its direction in degrees, 0 being up, and how much of its first bones is seen. */
  idle: { turn: number, seen: number }
}

export const fingers: Record<Finger, Bones> = {
  fore: { base: [-35, -46], lengths: [64, 46, 40], width: 40, bends: -1, idle: { turn: -10, seen: 0.42 } },
  middle: { base: [0, -54], lengths: [72, 52, 42], width: 40, bends: -1, idle: { turn: 2, seen: 0.4 } },
  thumb: { base: [-42, 34], lengths: [56, 46, 40], width: 42, bends: 1, idle: { turn: -24, seen: 0.4 } },
}

/** The part of the last bone that lies beyond the middle of the finger tip. */
const beyond = 18

const add = ([x, y]: Point, [dx, dy]: Point): Point => [x + dx, y + dy]
const toward = (angle: number, length: number): Point => [Math.cos(angle) * length, Math.sin(angle) * length]
const turned = ([x, y]: Point, angle: number): Point => [x * Math.cos(angle) - y * Math.sin(angle), x * Math.sin(angle) + y * Math.cos(angle)]

/** How a finger looks from above that is straight at 0 and bent most at 2: from 1 on it bends away from the eye, so that less of it is seen. */
function bent({ lengths, bends }: Bones, curl: number) {
  const bend = bends * 0.9 * Math.min(1, curl)
  const seen = 1 - 0.55 * Math.max(0, curl - 1)
  const [a, b, c] = lengths as [number, number, number]
  const tip = [toward(0, a * seen), toward(bend * 0.55, b * seen), toward(bend, c - beyond)].reduce(add)
  return { bend, seen, tip, reach: Math.hypot(...tip) }
}

/** The same angle within half a turn of a finger that points up, so that it changes without a leap. */
const nearUp = (angle: number) => Math.atan2(Math.cos(angle), -Math.sin(angle)) - Math.PI / 2

export interface Pose {
  palm: Point
  /** Radians of each bone against the one before, and how much of the first two is seen. */
  fingers: Partial<Record<Finger, { joints: number[], seen: number }>>
}

/** Moves the palm no further than the tips need to be reached with ease, then bends every finger until its tip is there. */
export function pose(tips: Partial<Record<Finger, Point>>, turn: number, start: Point): Pose {
  const active = Object.entries(tips) as [Finger, Point][]
  let palm = start
  const way = (finger: Finger, tip: Point) => add(tip, add(palm, turned(fingers[finger].base, turn)).map(value => -value) as Point)
  for (let round = 0; round < 80; round++) {
    for (const [finger, tip] of active) {
      const [dx, dy] = way(finger, tip)
      const far = Math.hypot(dx, dy)
      const near = Math.min(Math.max(far, bent(fingers[finger], 1.6).reach), bent(fingers[finger], 0.5).reach)
      palm = add(palm, [dx * (1 - near / far) * 0.4, dy * (1 - near / far) * 0.4])
    }
  }
  const result: Pose = { palm, fingers: {} }
  for (const [finger, tip] of active) {
    const bones = fingers[finger]
    const [dx, dy] = way(finger, tip)
    let [low, high] = [0, 2]
    for (let round = 0; round < 30; round++) {
      const middle = (low + high) / 2
      if (bent(bones, middle).reach > Math.hypot(dx, dy))
        low = middle
      else
        high = middle
    }
    const { bend, seen, tip: [tipX, tipY] } = bent(bones, low)
    result.fingers[finger] = { joints: [nearUp(Math.atan2(dy, dx) - Math.atan2(tipY, tipX) - turn), bend * 0.55, bend * 0.45], seen }
  }
  return result
}
