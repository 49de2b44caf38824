/** A picture for spot the difference: a scene with places that can look otherwise. */
import type { Drawing, Made } from '../kit/drawing'
import { Buffer } from 'node:buffer'
import { drawing, svg } from '../kit/drawing'
import { around, differences, plain } from './outline'

/** The scenes are drawn on a square of this size. */
export const side = 800

/** A place that can look otherwise. Nothing that changes may reach out of it, and no two places touch. */
export interface Place {
  x: number
  y: number
  width: number
  height: number
  /** As the left picture has it. */
  usual: string
  /** As only the right picture may have it. */
  changed: string
}

/** From the back to the front. */
export type Scene = readonly (string | Place)[]

export const placesOf = (scene: Scene) => scene.filter(layer => typeof layer !== 'string')

export function draw(scene: Scene, look: 'usual' | 'changed') {
  return drawing(side, side, scene.map(layer => typeof layer === 'string' ? layer : layer[look]).join(''))
}

/** Every place with the outline of what a child finds there. */
async function frames(path: string, scene: Scene) {
  const apart = await differences(draw(scene, 'usual'), draw(scene, 'changed'))
  return Object.fromEntries(placesOf(scene).map(({ x, y, width: w, height: h }, i) => {
    const points = Array.from({ length: w * h }, (_, at) => [x + at % w, y + Math.floor(at / w)] as const)
    const outline = around(points.filter(([x, y]) => apart[y * side + x]! > plain))
    return [`${path}_place${i + 1}`, { frame: { x, y, w, h }, outline }]
  }))
}

/**
 * The files of a scene: the picture, the same with every place changed, and the list by which the game cuts single
 * places out of the latter.
 */
export function sceneFiles(path: string, scene: Scene): Record<string, Drawing | Made> {
  const [usual, changed] = [draw(scene, 'usual'), draw(scene, 'changed')]
  return {
    [`${path}_origin.jpg`]: usual,
    [`${path}_diff.jpg`]: changed,
    [`${path}_diff.jpg.json`]: {
      source: `outlines ${svg(usual)}${svg(changed)}`,
      make: async () => Buffer.from(JSON.stringify({ frames: await frames(path, scene) })),
    },
  }
}
