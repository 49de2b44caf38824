/**
 * Creates the hands that move beads in a demonstration, as skeletal animations in the DragonBones format. All
 * animations are calculated: the moved beads give the fingertip positions, and these give the angle of every bone.
 */
import type { ArtFile } from '../artFile'
import { Buffer } from 'node:buffer'
import sharp from 'sharp'
import { fingerMethods } from './fingertipPaths'
import { createAnimatedHandSkeleton } from './handSkeleton'
import { createHandTextureAtlas } from './textureAtlas'

function createJsonFile(file: string, value: object): ArtFile {
  const source = JSON.stringify(value)
  return { file, source, make: async () => Buffer.from(source) }
}

export async function listHandAnimationFiles(): Promise<ArtFile[]> {
  return Object.keys(fingerMethods).flatMap((method) => {
    const { svg, regions } = createHandTextureAtlas(method)
    return [
      createJsonFile(`finger/${method}_ske.json`, createAnimatedHandSkeleton(method)),
      createJsonFile(`finger/${method}_tex.json`, regions),
      { file: `finger/${method}_tex.png`, source: svg, make: () => sharp(Buffer.from(svg)).png({ palette: true, quality: 100, effort: 8 }).toBuffer() },
    ]
  })
}
