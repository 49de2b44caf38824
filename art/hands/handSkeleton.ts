/** Creates the skeleton of a hand, with one animation for each finger movement, in the DragonBones format. */
import type { Finger } from './fingertipPaths'
import type { HandPart } from './handParts'
import type { FingerPose, Point } from './pose'
import { fingerMethods, getFingertipPaths } from './fingertipPaths'
import { calculateHandPose, fingerBones } from './pose'
import { drawHandParts } from './textureAtlas'

/** Number of frames of each animation, and also frames per second: at normal speed, an animation lasts one second. */
const frameCount = 24
/** Distance between two keyframes, in frames. The application interpolates linearly between them. */
const framesPerKey = 3

const round = (value: number, decimals = 2) => Number(value.toFixed(decimals))

/**
 * For each finger method (which fingers move the beads): the angle of the hand in degrees (0 = fingers point up), and
 * the preferred position of the palm relative to the fingertips. The palm is at the lower right, so that it covers
 * little of the rod.
 */
const stances: Record<string, { angle: number, palmOffset: Point }> = {
  thumbfore: { angle: -50, palmOffset: [150, 70] },
  foremiddle: { angle: -42, palmOffset: [150, 70] },
  thumb: { angle: -18, palmOffset: [140, 10] },
  fore: { angle: -38, palmOffset: [150, 70] },
  middle: { angle: -38, palmOffset: [150, 70] },
}

const fingerNames = Object.keys(fingerBones) as Finger[]
const boneNamesOf = (finger: Finger) => [1, 2, 3].map(bone => finger + bone)

/** The meshes refer to a bone by its index in this list. */
const bones = [
  { name: 'palm' },
  ...fingerNames.flatMap((finger) => {
    const { root: [x, y], lengths } = fingerBones[finger]
    const [first, second, third] = boneNamesOf(finger)
    return [
      { name: first, parent: 'palm', length: lengths[0], transform: { x, y } },
      { name: second, parent: first, length: lengths[1], transform: { x: lengths[0] }, inheritScale: false },
      { name: third, parent: second, length: lengths[2], transform: { x: lengths[1] }, inheritScale: false },
    ]
  }),
]

/** Creates a mesh with one row of rectangles. Each rectangle consists of two triangles. */
function createGridMesh(name: string, { x, y, width, height }: HandPart, columns: number) {
  const columnEdges = Array.from({ length: columns + 1 }, (_, i) => i / columns)
  return {
    type: 'mesh',
    name,
    width: Math.ceil(width),
    height: Math.ceil(height),
    uvs: columnEdges.flatMap(u => [u, 0, u, 1]).map(u => round(u, 4)),
    triangles: columnEdges.slice(1).flatMap((_, i) => [0, 1, 2, 1, 3, 2].map(corner => corner + i * 2)),
    vertices: columnEdges.flatMap(u => [x + u * width, y, x + u * width, y + height]).map(value => round(value)),
  }
}

/** Creates the mesh of a finger. Near a joint, the mesh follows both bones, so that the finger bends smoothly. */
function createFingerMesh(finger: Finger, part: HandPart) {
  const { root: [baseX, baseY], lengths } = fingerBones[finger]
  const mesh = createGridMesh(finger, part, 16)
  const firstBone = bones.findIndex(bone => bone.name === `${finger}1`)
  const joints = [lengths[0]!, lengths[0]! + lengths[1]!]
  const blendDistance = 18
  const weights = mesh.vertices.filter((_, i) => i % 2 === 0).flatMap((x) => {
    const [second, third] = joints.map(joint => Math.min(1, Math.max(0, (x - joint + blendDistance) / (2 * blendDistance)))) as [number, number]
    const boneWeights = [1 - second, second - third, third].flatMap((weight, bone) => weight > 0 ? [[firstBone + bone, round(weight, 4)]] : [])
    return [boneWeights.length, ...boneWeights.flat()]
  })
  return {
    ...mesh,
    vertices: mesh.vertices.map((value, i) => round(value + (i % 2 ? baseY : baseX))),
    weights,
    slotPose: [1, 0, 0, 1, 0, 0],
    bonePose: [0, ...joints].flatMap((x, bone) => [firstBone + bone, 1, 0, 0, 1, baseX + x, baseY]),
  }
}

function createAnimation(method: string, action: string) {
  const { angle: degrees, palmOffset } = stances[method]!
  const handAngle = degrees * Math.PI / 180
  const tipPaths = getFingertipPaths(method, action)
  const midpoints = tipPaths.map(({ x, y: [from, to] }) => [x, (from + to) / 2] as Point)
  const preferredPalm: Point = [midpoints[0]![0] + palmOffset[0], midpoints.reduce((sum, [, y]) => sum + y, 0) / midpoints.length + palmOffset[1]]
  const keyTimes = Array.from({ length: frameCount / framesPerKey + 1 }, (_, i) => i * framesPerKey)
  const poses = keyTimes.map(time => calculateHandPose(Object.fromEntries(tipPaths.map(({ finger, x, y: [from, to] }) => [finger, [x, from + (to - from) * time / frameCount]])), handAngle, preferredPalm))
  const createSingleKeyframe = (value: object) => [{ duration: frameCount, ...value }]
  /** Returns one keyframe for each key time, or a single keyframe if the value never changes. */
  const createKeyframes = (getValue: (keyIndex: number) => object) => {
    const values = keyTimes.map((_, keyIndex) => getValue(keyIndex))
    return new Set(values.map(value => JSON.stringify(value))).size === 1
      ? createSingleKeyframe(values[0]!)
      : values.map((value, keyIndex) => ({ duration: keyTimes[keyIndex] === frameCount ? 0 : framesPerKey, tweenEasing: 0, ...value }))
  }

  return {
    name: action,
    duration: frameCount,
    playTimes: 0,
    bone: [
      {
        name: 'palm',
        translateFrame: createKeyframes(keyIndex => ({ x: round(poses[keyIndex]!.palm[0]), y: round(poses[keyIndex]!.palm[1]) })),
        rotateFrame: createSingleKeyframe({ rotate: degrees }),
      },
      ...fingerNames.flatMap((finger) => {
        const { angle: idleAngle, visibleShare } = fingerBones[finger].idlePose
        const idlePose: FingerPose = { jointAngles: [(idleAngle - 90) * Math.PI / 180, 0, 0], visibleShare }
        const fingerPoses = poses.map(pose => pose.fingers[finger] ?? idlePose)
        return boneNamesOf(finger).map((name, bone) => ({
          name,
          rotateFrame: createKeyframes(keyIndex => ({ rotate: round(fingerPoses[keyIndex]!.jointAngles[bone]! * 180 / Math.PI) })),
          // The last bone is never shortened, so that the fingertip keeps its shape.
          ...bone < 2 && { scaleFrame: createKeyframes(keyIndex => ({ x: round(fingerPoses[keyIndex]!.visibleShare), y: 1 })) },
        }))
      }),
    ],
  }
}

/** Returns the content of a skeleton file. The DragonBones format calls a skeleton "armature". */
export function createAnimatedHandSkeleton(fingerMethod: string): object {
  const { actions } = fingerMethods[fingerMethod]!
  const parts = Object.entries(drawHandParts(fingerMethod)) as ['palm' | Finger, HandPart][]
  return {
    name: fingerMethod,
    version: '5.5',
    compatibleVersion: '5.5',
    frameRate: frameCount,
    armature: [{
      type: 'Armature',
      name: fingerMethod,
      frameRate: frameCount,
      bone: bones,
      slot: parts.map(([name]) => ({ name, parent: name === 'palm' ? name : `${name}1` })),
      skin: [{ slot: parts.map(([name, part]) => ({ name, display: [name === 'palm' ? createGridMesh(name, part, 1) : createFingerMesh(name, part)] })) }],
      animation: actions.map(action => createAnimation(fingerMethod, action)),
    }],
  }
}
