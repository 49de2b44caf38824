/** Draws all parts of a hand into one picture, and lists the position of each part in it (a texture atlas). */
import type { Finger } from './fingertipPaths'
import type { HandPart } from './handParts'
import { formatSvgNumber } from '../pictures/shared/svg'
import { fingerMethods } from './fingertipPaths'
import { drawFinger, drawPalm } from './handParts'

/** The picture is twice as large as the drawing, so that the hand looks sharp on high-resolution screens. */
const pixelsPerUnit = 2
const gap = 4

/**
 * Returns the drawn parts of the hand, from back to front. If the method doesn't use the middle finger, the palm's
 * picture contains a bent middle finger.
 */
export function drawHandParts(fingerMethod: string): Partial<Record<'palm' | Finger, HandPart>> {
  const { heavenFinger, earthFinger } = fingerMethods[fingerMethod]!
  const usesMiddleFinger = [heavenFinger, earthFinger].includes('middle')
  return { palm: drawPalm(usesMiddleFinger), ...usesMiddleFinger && { middle: drawFinger('middle') }, fore: drawFinger('fore'), thumb: drawFinger('thumb') }
}

export function createHandTextureAtlas(fingerMethod: string): { svg: string, regions: object } {
  const parts = Object.entries(drawHandParts(fingerMethod))
  const width = Math.max(...parts.map(([, part]) => part.width)) * pixelsPerUnit
  let y = 0
  let content = ''
  const regions = parts.map(([name, { x, y: top, width, height, svg }]) => {
    const region = { name, x: 0, y, width: Math.ceil(width * pixelsPerUnit), height: Math.ceil(height * pixelsPerUnit) }
    content += `<svg x="0" y="${y}" width="${formatSvgNumber(width * pixelsPerUnit)}" height="${formatSvgNumber(height * pixelsPerUnit)}" viewBox="${formatSvgNumber(x)} ${formatSvgNumber(top)} ${formatSvgNumber(width)} ${formatSvgNumber(height)}">${svg}</svg>`
    y += region.height + gap
    return region
  })
  const size = `width="${Math.ceil(width)}" height="${y}"`
  return {
    svg: `<svg xmlns="http://www.w3.org/2000/svg" ${size}>${content}</svg>`,
    regions: { name: fingerMethod, imagePath: `${fingerMethod}_tex.png`, width: Math.ceil(width), height: y, SubTexture: regions },
  }
}
