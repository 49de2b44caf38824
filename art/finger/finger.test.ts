/*
 * Checks the calculated hands by following their bones forward, from the palm to the finger tip,
 * and comparing the result with the path that `holds` asks for. The skeletons are built once, and
 * every pair of method and action becomes a test. Keys are read the way the runtime does, so
 * errors between two keys show up as well as errors on them.
 */
import type { Finger } from './strokes'
import { expect, it } from 'vitest'
import { armature } from './armature'
import { holds, methods } from './strokes'

interface Keys { duration: number, x?: number, y?: number, rotate?: number }
interface Timeline { name: string, translateFrame?: Keys[], rotateFrame?: Keys[], scaleFrame?: Keys[] }

/** The value of a timeline between its keys, as the runtime reads it. */
function at(keys: Keys[] | undefined, name: 'x' | 'y' | 'rotate', time: number): number {
  let start = 0
  for (const [index, key] of (keys ?? []).entries()) {
    const next = keys![index + 1]
    // The last key holds its value, so its duration of 0 is never a divisor. With keys every 3
    // frames, time 4.5 lies halfway between the second and the third.
    if (!next || time < start + key.duration)
      return next ? key[name]! + (next[name]! - key[name]!) * (time - start) / key.duration : key[name]!
    start += key.duration
  }
  // Without a timeline nothing is added to the rest position or angle.
  return 0
}

const hands = new Map(Object.keys(methods).map(method => [method, armature(method).armature[0]!]))

it.each(Object.entries(methods).flatMap(([method, { actions }]) => actions.map(action => [method, action])))('%s keeps its tips on the beads during %s', (method, action) => {
  const { bone: bones, animation } = hands.get(method!)!
  const timelines = animation.find(({ name }) => name === action)!.bone as Timeline[]

  function tip(finger: Finger, time: number) {
    let [x, y, angle, seen] = [0, 0, 0, 1]
    for (const name of ['palm', `${finger}1`, `${finger}2`, `${finger}3`]) {
      const { transform = {} } = bones.find(bone => bone.name === name)! as { transform?: { x?: number, y?: number } }
      const timeline = timelines.find(timeline => timeline.name === name)
      // A bone seen shortened carries the next one at a shorter distance.
      const [dx, dy] = [(transform.x ?? 0) * seen + at(timeline?.translateFrame, 'x', time), (transform.y ?? 0) + at(timeline?.translateFrame, 'y', time)]
      // The offset is turned by the angle of the bones before, so the bone's own rotation may only
      // be added afterwards.
      x += dx * Math.cos(angle) - dy * Math.sin(angle)
      y += dx * Math.sin(angle) + dy * Math.cos(angle)
      angle += at(timeline?.rotateFrame, 'rotate', time) * Math.PI / 180
      seen = timeline?.scaleFrame ? at(timeline.scaleFrame, 'x', time) : 1
    }
    // The middle of the finger tip lies 22 units along the last bone.
    return [x + 22 * Math.cos(angle), y + 22 * Math.sin(angle)] as const
  }

  const astray = holds(method!, action!).flatMap(({ finger, x, y: [from, to] }) =>
    Array.from({ length: 49 }, (_, at) => at / 2)
      .filter((time) => {
        const [tipX, tipY] = tip(finger, time)
        return Math.hypot(tipX - x, tipY - (from + (to - from) * time / 24)) >= 2.5
      })
      .map(time => `${finger} at frame ${time}`))
  // Comparing with an empty list makes a failure name each finger and frame that is off.
  expect(astray).toEqual([])
})
