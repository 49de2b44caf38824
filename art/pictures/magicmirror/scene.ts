/** Creates the pictures of a scene for the game 找不同 (spot the difference). */
import type { DeferredFile, Drawing } from '../shared/drawing'
import { Buffer } from 'node:buffer'
import { convertDrawingToSvg, createDrawing } from '../shared/drawing'
import { getColourDifferencePerPixel, getOutlineAroundPoints, visibleColourDifference } from './pictureDifferences'

/** Width and height of a scene. */
export const sceneSize = 800

/**
 * An area in which the two pictures of a scene can differ. The whole change must be inside the area, and areas must not
 * touch each other.
 */
export interface SceneDifference {
  x: number
  y: number
  width: number
  height: number
  /** SVG elements of the left picture. */
  original: string
  /** SVG elements of the right picture, if the game uses this difference. */
  changed: string
}

/** SVG elements and possible differences, from the back to the front. */
export type Scene = readonly (string | SceneDifference)[]

export const getSceneDifferences = (scene: Scene): SceneDifference[] => scene.filter(layer => typeof layer !== 'string')

export function drawScene(scene: Scene, version: 'original' | 'changed'): Drawing {
  return createDrawing(sceneSize, sceneSize, scene.map(layer => typeof layer === 'string' ? layer : layer[version]).join(''))
}

/** Returns the area of each difference, and the outline around the pixels that change. */
async function createFrameList(pathPrefix: string, scene: Scene) {
  const colourDifferences = await getColourDifferencePerPixel(drawScene(scene, 'original'), drawScene(scene, 'changed'))
  return Object.fromEntries(getSceneDifferences(scene).map(({ x, y, width: w, height: h }, i) => {
    const points = Array.from({ length: w * h }, (_, pixelIndex) => [x + pixelIndex % w, y + Math.floor(pixelIndex / w)] as const)
    const outline = getOutlineAroundPoints(points.filter(([x, y]) => colourDifferences[y * sceneSize + x]! > visibleColourDifference))
    return [`${pathPrefix}_place${i + 1}`, { frame: { x, y, w, h }, outline }]
  }))
}

/**
 * Creates the files of a scene: the original picture, the picture with all differences, and a frame list. With the
 * frame list, the game cuts single differences out of the second picture.
 */
export function createSceneFiles(pathPrefix: string, scene: Scene): Record<string, Drawing | DeferredFile> {
  const [original, changed] = [drawScene(scene, 'original'), drawScene(scene, 'changed')]
  return {
    [`${pathPrefix}_origin.jpg`]: original,
    [`${pathPrefix}_diff.jpg`]: changed,
    [`${pathPrefix}_diff.jpg.json`]: {
      source: `outlines ${convertDrawingToSvg(original)}${convertDrawingToSvg(changed)}`,
      make: async () => Buffer.from(JSON.stringify({ frames: await createFrameList(pathPrefix, scene) })),
    },
  }
}
