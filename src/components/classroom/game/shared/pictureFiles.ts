/** Loads the picture files of a game. A file contains a single picture, or many small pictures (an atlas). */
import type { CanvasStage } from '@/composables/canvasStage'
import { Rectangle, Texture } from 'pixi.js'
import { loadJson } from '@/utils/loadFile'

/** The corners of the visible shape in a picture, in pixels from the upper left corner of the picture file. */
export type Outline = readonly (readonly [x: number, y: number])[]

export interface NamedPicture {
  name: string
  texture: Texture
  /** Only some atlases have outlines. */
  outline?: Outline
}

/** A JSON file that lists the small pictures (frames) inside one large picture. */
interface Atlas {
  frames: Record<string, { frame: Record<'x' | 'y' | 'w' | 'h', number>, outline?: Outline }>
}

async function loadAtlas(stage: CanvasStage, path: string): Promise<NamedPicture[]> {
  const largePicturePath = path.replace('.jpg.json', '.jpg').replace('.json', '.png')
  const loadingLargePicture = stage.loadTexture(`./pixi/${largePicturePath}`)
  const [{ source }, { frames }] = await Promise.all([loadingLargePicture, loadJson<Atlas>(`./pixi/${path}`)])

  return Object.entries(frames).map(([name, { frame, outline }]) => {
    const area = new Rectangle(frame.x, frame.y, frame.w, frame.h)
    return { name, texture: new Texture({ source, frame: area }), outline }
  })
}

/**
 * Returns all pictures of a file. The name of a single picture is its path.
 * A path that ends in ".json" is an atlas: "a0.json" belongs to "a0.png", and "a0.jpg.json" belongs to "a0.jpg".
 */
export async function loadPictureFile(stage: CanvasStage, path: string): Promise<NamedPicture[]> {
  if (path.endsWith('.json'))
    return loadAtlas(stage, path)
  const texture = await stage.loadTexture(`./pixi/${path}`)
  return [{ name: path, texture }]
}
