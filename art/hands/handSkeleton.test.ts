/*
 * Recalculates where each fingertip ends up and compares it with the path from
 * `getFingertipPaths`, for every movement of every finger method. The skeletons are created once
 * and shared by the tests, which only read them. For each half frame, the keyframes are
 * interpolated and the bones are chained from the palm outwards, so the finished keyframes are
 * tested, rounding included, and not the pose calculation alone.
 */
import type { Finger } from './fingertipPaths'
import { expect, it } from 'vitest'
import { fingerMethods, getFingertipPaths } from './fingertipPaths'
import { createAnimatedHandSkeleton } from './handSkeleton'

interface Keyframe { duration: number, x?: number, y?: number, rotate?: number }
interface Timeline { name: string, translateFrame?: Keyframe[], rotateFrame?: Keyframe[], scaleFrame?: Keyframe[] }
interface Skeleton {
  bone: { name: string, transform?: { x?: number, y?: number } }[]
  animation: { name: string, bone: Timeline[] }[]
}

/** Returns the value at a time, in frames. Interpolates linearly between two keyframes, as the application does. */
function interpolate(keyframes: Keyframe[] | undefined, property: 'x' | 'y' | 'rotate', time: number): number {
  let start = 0
  for (const [index, keyframe] of (keyframes ?? []).entries()) {
    const next = keyframes![index + 1]
    // A single keyframe has no successor, so a constant timeline returns its value at any time.
    // Between x = 10 at frame 3 and x = 16 at frame 6, frame 4 gives 12.
    if (!next || time < start + keyframe.duration)
      return next ? keyframe[property]! + (next[property]! - keyframe[property]!) * (time - start) / keyframe.duration : keyframe[property]!
    start += keyframe.duration
  }
  return 0
}

const skeletons = new Map(Object.keys(fingerMethods).map(method => [method, (createAnimatedHandSkeleton(method) as { armature: [Skeleton] }).armature[0]]))

it.each(Object.entries(fingerMethods).flatMap(([method, { actions }]) => actions.map(action => [method, action])))('the fingertips of the hand %s stay on the beads during the movement %s', (method, action) => {
  const { bone: bones, animation } = skeletons.get(method)!
  const timelines = animation.find(({ name }) => name === action)!.bone

  function fingertipAt(finger: Finger, time: number) {
    // Position and angle add up along the chain, but `scale` belongs to the previous bone only and
    // is replaced at each step.
    let [x, y, angle, scale] = [0, 0, 0, 1]
    for (const name of ['palm', `${finger}1`, `${finger}2`, `${finger}3`]) {
      const { transform = {} } = bones.find(bone => bone.name === name)!
      const timeline = timelines.find(timeline => timeline.name === name)
      // The next bone begins at the end of the previous bone, which may be shortened.
      const [dx, dy] = [(transform.x ?? 0) * scale + interpolate(timeline?.translateFrame, 'x', time), (transform.y ?? 0) + interpolate(timeline?.translateFrame, 'y', time)]
      x += dx * Math.cos(angle) - dy * Math.sin(angle)
      y += dx * Math.sin(angle) + dy * Math.cos(angle)
      angle += interpolate(timeline?.rotateFrame, 'rotate', time) * Math.PI / 180
      // The last bone has no `scaleFrame`, so the distance to the fingertip is used at full
      // length.
      scale = timeline?.scaleFrame ? interpolate(timeline.scaleFrame, 'x', time) : 1
    }
    // The centre of the fingertip is 22 units from the start of the last bone.
    return [x + 22 * Math.cos(angle), y + 22 * Math.sin(angle)] as const
  }

  // The 49 half frames run from 0 to 24, both ends included. The 24 in the distance check has to
  // match the animation length.
  const misplacedTips = getFingertipPaths(method, action).flatMap(({ finger, x, y: [from, to] }) =>
    Array.from({ length: 49 }, (_, halfFrame) => halfFrame / 2)
      .filter((time) => {
        const [tipX, tipY] = fingertipAt(finger, time)
        return Math.hypot(tipX - x, tipY - (from + (to - from) * time / 24)) >= 2.5
      })
      .map(time => `${finger} at frame ${time}`))
  expect(misplacedTips).toEqual([])
})
