/**
 * Creates the hands that move beads in a demonstration, as skeletal animations in the DragonBones format. All
 * animations are calculated: the moved beads give the fingertip positions, and these give the angle of every bone.
 */
import type { Work } from '../work'
import { Buffer } from 'node:buffer'
import sharp from 'sharp'
import { armature } from './armature'
import { atlas } from './atlas'
import { methods } from './strokes'

function createJsonFile(file: string, value: object): Work {
  const source = JSON.stringify(value)
  return { file, source, make: async () => Buffer.from(source) }
}

export async function fingers(): Promise<Work[]> {
  return Object.keys(methods).flatMap((method) => {
    const { svg, regions } = atlas(method)
    return [
      createJsonFile(`finger/${method}_ske.json`, armature(method)),
      createJsonFile(`finger/${method}_tex.json`, regions),
      { file: `finger/${method}_tex.png`, source: svg, make: () => sharp(Buffer.from(svg)).png({ palette: true, quality: 100, effort: 8 }).toBuffer() },
    ]
  })
}
