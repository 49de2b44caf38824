/** The skeleton of a hand with the animations of all its strokes. */
import type { Part } from './drawing'
import type { Point } from './pose'
import type { Finger } from './strokes'
import { partsOf } from './atlas'
import { fingers, pose } from './pose'
import { holds, methods } from './strokes'

/**
 * Serves as the frame rate too, so an animation lasts one second at normal speed. Keep it a
 * multiple of `step`, or no key falls on the last frame.
 */
const length = 24
/** Frames from one key to the next; between them the runtime goes straight. */
const step = 3

const rounded = (value: number, places = 2) => Number(value.toFixed(places))

/**
 * Which way the hand points, 0 being up, and where its palm would like to be, seen from the finger tips: to the lower
 * right, so that it covers little of the worked rod.
 */
const stances: Record<string, { turn: number, palm: Point }> = {
  thumbfore: { turn: -50, palm: [150, 70] },
  foremiddle: { turn: -42, palm: [150, 70] },
  thumb: { turn: -18, palm: [140, 10] },
  fore: { turn: -38, palm: [150, 70] },
  middle: { turn: -38, palm: [150, 70] },
}

const names = Object.keys(fingers) as Finger[]
const boneNames = (finger: Finger) => [1, 2, 3].map(bone => finger + bone)

/** In the order that the meshes count them in. */
const bones = [
  { name: 'palm' },
  ...names.flatMap((finger) => {
    // Each further bone begins where the one before it ends. With `inheritScale` off, a bone's
    // shortening is not multiplied into the next one, which has scale keys of its own or none.
    const { base: [x, y], lengths } = fingers[finger]
    const [first, second, third] = boneNames(finger)
    return [
      { name: first, parent: 'palm', length: lengths[0], transform: { x, y } },
      { name: second, parent: first, length: lengths[1], transform: { x: lengths[0] }, inheritScale: false },
      { name: third, parent: second, length: lengths[2], transform: { x: lengths[1] }, inheritScale: false },
    ]
  }),
]

/**
 * Each column edge gives a top and a bottom vertex, so 16 columns make 34 vertices. Column 1 uses
 * the corners 2, 3, 4 and 3, 5, 4, sharing an edge with column 0.
 */
function grid(name: string, { x, y, width, height }: Part, columns: number) {
  const across = Array.from({ length: columns + 1 }, (_, i) => i / columns)
  return {
    type: 'mesh',
    name,
    width: Math.ceil(width),
    height: Math.ceil(height),
    uvs: across.flatMap(u => [u, 0, u, 1]).map(u => rounded(u, 4)),
    triangles: across.slice(1).flatMap((_, i) => [0, 1, 2, 1, 3, 2].map(corner => corner + i * 2)),
    vertices: across.flatMap(u => [x + u * width, y, x + u * width, y + height]).map(value => rounded(value)),
  }
}

/** A finger as one piece that bends softly: near a joint both of its bones pull. */
function fingerMesh(finger: Finger, part: Part) {
  const { base: [baseX, baseY], lengths } = fingers[finger]
  const mesh = grid(finger, part, 16)
  // The three bones of a finger must stay next to each other in `bones`, because the weights add
  // 0, 1 or 2 to this index.
  const first = bones.findIndex(bone => bone.name === `${finger}1`)
  const joints = [lengths[0]!, lengths[0]! + lengths[1]!]
  const soft = 18
  // Even places hold the x values. They are read before the base is added, so they still count
  // from the root of the finger, as `joints` does.
  const weights = mesh.vertices.filter((_, i) => i % 2 === 0).flatMap((x) => {
    // Each value climbs from 0 to 1 across 36 units around its joint. On the forefinger, x = 73
    // gives (73 - 64 + 18) / 36 = 0.75 for the second bone and 0 for the third.
    const [second, third] = joints.map(joint => Math.min(1, Math.max(0, (x - joint + soft) / (2 * soft)))) as [number, number]
    // The shares add up to 1 before rounding, and the middle one is never negative because the
    // third bone starts to pull later than the second.
    const shares = [1 - second, second - third, third].flatMap((share, bone) => share > 0 ? [[first + bone, rounded(share, 4)]] : [])
    // The runtime reads a count, then pairs of bone and share: x = 73 on the forefinger gives 2,
    // 1, 0.25, 2, 0.75.
    return [shares.length, ...shares.flat()]
  })
  // Vertices and bone poses are moved by the same base. Moving only one of them would tear the
  // mesh off its bones.
  return {
    ...mesh,
    vertices: mesh.vertices.map((value, i) => rounded(value + (i % 2 ? baseY : baseX))),
    weights,
    slotPose: [1, 0, 0, 1, 0, 0],
    bonePose: [0, ...joints].flatMap((x, bone) => [first + bone, 1, 0, 0, 1, baseX + x, baseY]),
  }
}

function animation(method: string, action: string) {
  const { turn: degree, palm } = stances[method]!
  const turn = degree * Math.PI / 180
  const held = holds(method, action)
  const middle = held.map(({ x, y: [from, to] }) => [x, (from + to) / 2] as Point)
  // All paths of a method share one x, so the first is enough, while the heights are averaged.
  // Every key starts from this same place, so the palm does not drift from key to key.
  const start: Point = [middle[0]![0] + palm[0], middle.reduce((sum, [, y]) => sum + y, 0) / middle.length + palm[1]]
  const times = Array.from({ length: length / step + 1 }, (_, i) => i * step)
  const poses = times.map(time => pose(Object.fromEntries(held.map(({ finger, x, y: [from, to] }) => [finger, [x, from + (to - from) * time / length]])), turn, start))
  const still = (value: object) => [{ duration: length, ...value }]
  /** What never changes needs one key. */
  const keys = (value: (at: number) => object) => {
    // The callers round their values first, so changes too small to survive rounding still count
    // as no change.
    const values = times.map((_, at) => value(at))
    return new Set(values.map(value => JSON.stringify(value))).size === 1
      ? still(values[0]!)
      : values.map((value, at) => ({ duration: times[at] === length ? 0 : step, tweenEasing: 0, ...value }))
  }

  return {
    name: action,
    duration: length,
    playTimes: 0,
    bone: [
      {
        name: 'palm',
        translateFrame: keys(at => ({ x: rounded(poses[at]!.palm[0]), y: rounded(poses[at]!.palm[1]) })),
        rotateFrame: still({ rotate: degree }),
      },
      ...names.flatMap((finger) => {
        const { turn, seen } = fingers[finger].idle
        // A bone without rotation points right, so up is -90 degrees: the idle forefinger, at -10,
        // gets -100. Radians match what `pose` returns.
        const idle = { joints: [(turn - 90) * Math.PI / 180, 0, 0], seen }
        const at = poses.map(pose => pose.fingers[finger] ?? idle)
        return boneNames(finger).map((name, bone) => ({
          name,
          rotateFrame: keys(time => ({ rotate: rounded(at[time]!.joints[bone]! * 180 / Math.PI) })),
          // The tip keeps its shape.
          ...bone < 2 && { scaleFrame: keys(time => ({ x: rounded(at[time]!.seen), y: 1 })) },
        }))
      }),
    ],
  }
}

export function armature(method: string) {
  const { actions } = methods[method]!
  // The order of the parts becomes the order of the slots, from back to front. A middle finger
  // without work has no part here, though its bones stay in the skeleton.
  const parts = Object.entries(partsOf(method)) as ['palm' | Finger, Part][]
  return {
    name: method,
    version: '5.5',
    compatibleVersion: '5.5',
    frameRate: length,
    armature: [{
      type: 'Armature',
      name: method,
      frameRate: length,
      bone: bones,
      slot: parts.map(([name]) => ({ name, parent: name === 'palm' ? name : `${name}1` })),
      skin: [{ slot: parts.map(([name, part]) => ({ name, display: [name === 'palm' ? grid(name, part, 1) : fingerMesh(name, part)] })) }],
      animation: actions.map(action => animation(method, action)),
    }],
  }
}
