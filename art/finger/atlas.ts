/** One picture with all parts of the hand, and where each lies in it. */
import type { Part } from './drawing'
import type { Finger } from './strokes'
import { n } from '../pictures/kit/shape'
import { finger, palm } from './drawing'
import { methods } from './strokes'

/** Pixels per unit of the stage, which sharp screens show enlarged. */
const density = 2
const gap = 4

/** From the back to the front. A middle finger without work is bent like its neighbours. */
export function partsOf(method: string): Partial<Record<'palm' | Finger, Part>> {
  const { heaven, earth } = methods[method]!
  const long = [heaven, earth].includes('middle')
  return { palm: palm(long), ...long && { middle: finger('middle') }, fore: finger('fore'), thumb: finger('thumb') }
}

export function atlas(name: string) {
  const parts = Object.entries(partsOf(name))
  const width = Math.max(...parts.map(([, part]) => part.width)) * density
  let y = 0
  let drawn = ''
  const regions = parts.map(([part, { x, y: top, width, height, drawing }]) => {
    const region = { name: part, x: 0, y, width: Math.ceil(width * density), height: Math.ceil(height * density) }
    drawn += `<svg x="0" y="${y}" width="${n(width * density)}" height="${n(height * density)}" viewBox="${n(x)} ${n(top)} ${n(width)} ${n(height)}">${drawing}</svg>`
    y += region.height + gap
    return region
  })
  const size = `width="${Math.ceil(width)}" height="${y}"`
  return {
    svg: `<svg xmlns="http://www.w3.org/2000/svg" ${size}>${drawn}</svg>`,
    regions: { name, imagePath: `${name}_tex.png`, width: Math.ceil(width), height: y, SubTexture: regions },
  }
}
