/** A picture for spot the difference: a scene with places that can look otherwise. */
import type { Drawing } from '../kit/drawing'
import { drawing } from '../kit/drawing'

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

/**
 * The files of a scene: the picture, the same with every place changed, and the list by which the game cuts single
 * places out of the latter.
 */
export function sceneFiles(path: string, scene: Scene): Record<string, Drawing | string> {
  const frames = Object.fromEntries(placesOf(scene).map(({ x, y, width: w, height: h }, i) => [`${path}_place${i + 1}`, { frame: { x, y, w, h } }]))
  return {
    [`${path}_origin.jpg`]: draw(scene, 'usual'),
    [`${path}_diff.jpg`]: draw(scene, 'changed'),
    [`${path}_diff.jpg.json`]: JSON.stringify({ frames }),
  }
}
