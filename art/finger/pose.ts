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
  /** Of an idle finger: its direction in degrees, 0 being up, and how much of its length is seen. */
  idle: { turn: number, length: number }
}

export const fingers: Record<Finger, Bones> = {
  fore: { base: [-35, -46], lengths: [64, 46, 40], width: 40, bends: -1, idle: { turn: -6, length: 0.46 } },
  middle: { base: [0, -54], lengths: [72, 52, 42], width: 40, bends: -1, idle: { turn: 2, length: 0.32 } },
  thumb: { base: [-42, 34], lengths: [56, 46, 40], width: 42, bends: 1, idle: { turn: -24, length: 0.55 } },
}

/** The part of the last bone that lies beyond the middle of the finger tip. */
const beyond = 18

const add = ([x, y]: Point, [dx, dy]: Point): Point => [x + dx, y + dy]
const toward = (angle: number, length: number): Point => [Math.cos(angle) * length, Math.sin(angle) * length]
const turned = ([x, y]: Point, angle: number): Point => [x * Math.cos(angle) - y * Math.sin(angle), x * Math.sin(angle) + y * Math.cos(angle)]

/** The tip of a finger whose root lies at 0, 0 and points right, when it is bent by an angle in all. */
function tip({ lengths, bends }: Bones, bend: number): Point {
  const [a, b, c] = lengths as [number, number, number]
  return [toward(0, a), toward(bends * bend * 0.55, b), toward(bends * bend, c - beyond)].reduce(add)
}

/** The same angle within half a turn of a finger that points up, so that it changes without a leap. */
const nearUp = (angle: number) => Math.atan2(Math.cos(angle), -Math.sin(angle)) - Math.PI / 2

const reach = (bones: Bones, bend: number) => Math.hypot(...tip(bones, bend))

export interface Pose {
  palm: Point
  /** Radians of each bone against the one before. */
  joints: Partial<Record<Finger, number[]>>
}

/** Finds the palm from which all tips are reached with ease, then bends every finger until its tip is there. */
export function pose(tips: Partial<Record<Finger, Point>>, turn: number, start: Point): Pose {
  const active = Object.entries(tips) as [Finger, Point][]
  const root = (palm: Point, finger: Finger) => add(palm, turned(fingers[finger].base, turn))
  let palm = start
  for (let round = 0; round < 80; round++) {
    for (const [finger, [x, y]] of active) {
      const [rootX, rootY] = root(palm, finger)
      const [dx, dy] = [x - rootX, y - rootY]
      const excess = 1 - reach(fingers[finger], 0.75) / Math.hypot(dx, dy)
      palm = add(palm, [dx * excess * 0.4, dy * excess * 0.4])
    }
  }
  const joints: Pose['joints'] = {}
  for (const [finger, [x, y]] of active) {
    const bones = fingers[finger]
    const [rootX, rootY] = root(palm, finger)
    const far = Math.hypot(x - rootX, y - rootY)
    let [low, high] = [0, 2.6]
    for (let round = 0; round < 30; round++) {
      const middle = (low + high) / 2
      if (reach(bones, middle) > far)
        low = middle
      else
        high = middle
    }
    const [tipX, tipY] = tip(bones, low)
    joints[finger] = [
      nearUp(Math.atan2(y - rootY, x - rootX) - Math.atan2(tipY, tipX) - turn),
      bones.bends * low * 0.55,
      bones.bends * low * 0.45,
    ]
  }
  return { palm, joints }
}
