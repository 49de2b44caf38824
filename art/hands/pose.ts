/** Calculates the angles of the hand's bones that bring the fingertips to given positions. */
import type { Finger } from './fingertipPaths'

export type Point = [x: number, y: number]

interface FingerBones {
  /** Position where the finger joins the palm, relative to the palm of a hand that points up. */
  root: Point
  lengths: number[]
  width: number
  /** 1 = bends clockwise, -1 = counterclockwise. Thumb and forefinger bend towards each other. */
  bendDirection: 1 | -1
  /** Pose of an unused finger: angle in degrees (0 = up), and visible share of its first two bones (0 to 1). */
  idlePose: { angle: number, visibleShare: number }
}

export const fingerBones: Record<Finger, FingerBones> = {
  fore: { root: [-35, -46], lengths: [64, 46, 40], width: 40, bendDirection: -1, idlePose: { angle: -10, visibleShare: 0.42 } },
  middle: { root: [0, -54], lengths: [72, 52, 42], width: 40, bendDirection: -1, idlePose: { angle: 2, visibleShare: 0.4 } },
  thumb: { root: [-42, 34], lengths: [56, 46, 40], width: 42, bendDirection: 1, idlePose: { angle: -24, visibleShare: 0.4 } },
}

/** Distance from the centre of the fingertip to the end of the last bone. */
const tipRadius = 18

const add = ([x, y]: Point, [dx, dy]: Point): Point => [x + dx, y + dy]
const createVector = (angle: number, length: number): Point => [Math.cos(angle) * length, Math.sin(angle) * length]
const rotate = ([x, y]: Point, angle: number): Point => [x * Math.cos(angle) - y * Math.sin(angle), x * Math.sin(angle) + y * Math.cos(angle)]

/**
 * Returns how a finger looks from above. `curl` is 0 for a straight finger and 2 for a fully bent finger. Above 1, the
 * finger bends away from the viewer, so it looks shorter.
 */
function bendFinger({ lengths, bendDirection: direction }: FingerBones, curl: number) {
  const bend = direction * 0.9 * Math.min(1, curl)
  const visibleShare = 1 - 0.55 * Math.max(0, curl - 1)
  const [a, b, c] = lengths as [number, number, number]
  const tip = [createVector(0, a * visibleShare), createVector(bend * 0.55, b * visibleShare), createVector(bend, c - tipRadius)].reduce(add)
  return { bend, visibleShare, tip, reach: Math.hypot(...tip) }
}

/** Converts radians to the range from -270° to 90°. Otherwise, an animated finger could make a full turn. */
const normalizeAngle = (angle: number) => Math.atan2(Math.cos(angle), -Math.sin(angle)) - Math.PI / 2

export interface FingerPose {
  /** Angles of the bones in radians, each relative to the previous bone. */
  jointAngles: number[]
  /** How much of the length of the first two bones is visible, from 0 to 1. */
  visibleShare: number
}

export interface HandPose {
  palm: Point
  fingers: Partial<Record<Finger, FingerPose>>
}

/**
 * Returns the pose in which each fingertip is at its given position. `handAngle` is in radians. The palm stays as close
 * to `preferredPalm` as possible, but no finger may be too straight or too bent.
 */
export function calculateHandPose(tipPositions: Partial<Record<Finger, Point>>, handAngle: number, preferredPalm: Point): HandPose {
  const usedFingers = Object.entries(tipPositions) as [Finger, Point][]
  let palm = preferredPalm
  const vectorToTip = (finger: Finger, tip: Point) => add(tip, add(palm, rotate(fingerBones[finger].root, handAngle)).map(value => -value) as Point)
  for (let round = 0; round < 80; round++) {
    for (const [finger, tip] of usedFingers) {
      const [dx, dy] = vectorToTip(finger, tip)
      const distance = Math.hypot(dx, dy)
      const comfortableDistance = Math.min(Math.max(distance, bendFinger(fingerBones[finger], 1.6).reach), bendFinger(fingerBones[finger], 0.5).reach)
      palm = add(palm, [dx * (1 - comfortableDistance / distance) * 0.4, dy * (1 - comfortableDistance / distance) * 0.4])
    }
  }
  const result: HandPose = { palm, fingers: {} }
  for (const [finger, tip] of usedFingers) {
    const bones = fingerBones[finger]
    const [dx, dy] = vectorToTip(finger, tip)
    let [low, high] = [0, 2]
    for (let round = 0; round < 30; round++) {
      const curl = (low + high) / 2
      if (bendFinger(bones, curl).reach > Math.hypot(dx, dy))
        low = curl
      else
        high = curl
    }
    const { bend, visibleShare, tip: [tipX, tipY] } = bendFinger(bones, low)
    result.fingers[finger] = { jointAngles: [normalizeAngle(Math.atan2(dy, dx) - Math.atan2(tipY, tipX) - handAngle), bend * 0.55, bend * 0.45], visibleShare }
  }
  return result
}
