/** Creates the pictures of a scene for the game 找不同 (spot the difference). */
import type { Drawing, Made } from '../kit/drawing'
import { Buffer } from 'node:buffer'
import { drawing, svg } from '../kit/drawing'
import { around, differences, plain } from './outline'

/** Width and height of a scene. */
export const side = 800

/**
 * An area of the scene that can differ between the two pictures. The whole change must be inside the area, and areas
 * must not touch each other.
 */
export interface Place {
  x: number
  y: number
  width: number
  height: number
  /** SVG elements of the left picture. */
  usual: string
  /** SVG elements of the right picture, if the game uses this difference. */
  changed: string
}

/** SVG elements and possible differences, from the back to the front. */
export type Scene = readonly (string | Place)[]

export const placesOf = (scene: Scene): Place[] => scene.filter(layer => typeof layer !== 'string')

export function draw(scene: Scene, version: 'usual' | 'changed'): Drawing {
  return drawing(side, side, scene.map(layer => typeof layer === 'string' ? layer : layer[version]).join(''))
}

/** Returns the area of each difference, and the outline around the pixels that change. */
async function createFrameList(path: string, scene: Scene) {
  const colourDistances = await differences(draw(scene, 'usual'), draw(scene, 'changed'))
  return Object.fromEntries(placesOf(scene).map(({ x, y, width: w, height: h }, i) => {
    const points = Array.from({ length: w * h }, (_, pixelIndex) => [x + pixelIndex % w, y + Math.floor(pixelIndex / w)] as const)
    const outline = around(points.filter(([x, y]) => colourDistances[y * side + x]! > plain))
    return [`${path}_place${i + 1}`, { frame: { x, y, w, h }, outline }]
  }))
}

/**
 * Creates the files of a scene: the original picture, the picture with all differences, and a frame list. With the
 * frame list, the game cuts single differences out of the second picture.
 */
export function sceneFiles(path: string, scene: Scene): Record<string, Drawing | Made> {
  const [usual, changed] = [draw(scene, 'usual'), draw(scene, 'changed')]
  return {
    [`${path}_origin.jpg`]: usual,
    [`${path}_diff.jpg`]: changed,
    [`${path}_diff.jpg.json`]: {
      source: `outlines ${svg(usual)}${svg(changed)}`,
      make: async () => Buffer.from(JSON.stringify({ frames: await createFrameList(path, scene) })),
    },
  }
}
