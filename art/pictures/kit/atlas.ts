/** Packs frames into one picture and writes the list by which PixiJS cuts it again. */
import type { Drawing } from './drawing'
import { drawing } from './drawing'

interface Size { width: number, height: number }

/** Places for frames in rows, the highest first, with room between them so that no frame shows its neighbour's edge. */
export function pack(sizes: Record<string, Size>, width: number, gap = 2) {
  const frames: Record<string, { x: number, y: number, w: number, h: number }> = {}
  let [x, y, rowHeight] = [0, 0, 0]
  const highestFirst = Object.entries(sizes).sort(([, one], [, other]) => other.height - one.height)
  for (const [name, { width: w, height: h }] of highestFirst) {
    if (w > width)
      throw new Error(`The frame ${name} is wider than its sheet`)
    if (x + w > width)
      [x, y, rowHeight] = [0, y + rowHeight + gap, 0]
    frames[name] = { x, y, w, h }
    x += w + gap
    rowHeight = Math.max(rowHeight, h)
  }
  return { frames, height: y + rowHeight }
}

/** The two files of an atlas, for a table of pictures: `...atlas('shop/img/a0', { 'apple@frame0': drawing(…) })`. */
export function atlas(path: string, drawings: Record<string, Drawing>, width = 2048): Record<string, Drawing | string> {
  const { frames, height } = pack(drawings, width)
  const parts = Object.entries(frames).map(([name, { x, y, w, h }]) =>
    `<svg x="${x}" y="${y}" width="${w}" height="${h}" viewBox="0 0 ${w} ${h}">${drawings[name]!.parts}</svg>`)
  const list = Object.fromEntries(Object.entries(frames).map(([name, frame]) => [name, { frame, sourceSize: { w: frame.w, h: frame.h } }]))
  const image = `${path.split('/').at(-1)}.png`
  return {
    [`${path}.png`]: drawing(width, height, parts.join('')),
    [`${path}.json`]: JSON.stringify({ frames: list, meta: { image, size: { w: width, h: height }, scale: '1' } }),
  }
}
