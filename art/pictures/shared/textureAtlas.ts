/** Creates texture atlases for PixiJS: one image with many pictures (frames), and a list of their positions. */
import type { Drawing } from './drawing'
import { createDrawing } from './drawing'

interface Size { width: number, height: number }
interface Frame { x: number, y: number, w: number, h: number }

/**
 * Calculates the positions of the frames in the image: in rows, the highest frame first. There is a gap between the
 * frames, because otherwise the edge of a neighbouring frame could become visible.
 */
export function arrangeFramesInRows(sizes: Record<string, Size>, sheetWidth: number, gap = 2): { frames: Record<string, Frame>, height: number } {
  const frames: Record<string, Frame> = {}
  let [x, y, rowHeight] = [0, 0, 0]
  const highestFirst = Object.entries(sizes).sort(([, one], [, other]) => other.height - one.height)
  for (const [name, { width: w, height: h }] of highestFirst) {
    if (w > sheetWidth)
      throw new Error(`The frame ${name} is wider than its sheet`)
    if (x + w > sheetWidth)
      [x, y, rowHeight] = [0, y + rowHeight + gap, 0]
    frames[name] = { x, y, w, h }
    x += w + gap
    rowHeight = Math.max(rowHeight, h)
  }
  return { frames, height: y + rowHeight }
}

/**
 * Returns the image and the frame list of an atlas, by file path.
 * Example: `createTextureAtlas('shop/img/a0', { title: createDrawing(…) })` returns `shop/img/a0.png` and `shop/img/a0.json`.
 */
export function createTextureAtlas(pathWithoutExtension: string, drawings: Record<string, Drawing>, sheetWidth = 2048): Record<string, Drawing | string> {
  const { frames, height } = arrangeFramesInRows(drawings, sheetWidth)
  const frameElements = Object.entries(frames).map(([name, { x, y, w, h }]) =>
    `<svg x="${x}" y="${y}" width="${w}" height="${h}" viewBox="0 0 ${w} ${h}">${drawings[name]!.elements}</svg>`)
  const frameList = Object.fromEntries(Object.entries(frames).map(([name, frame]) => [name, { frame, sourceSize: { w: frame.w, h: frame.h } }]))
  const imageName = `${pathWithoutExtension.split('/').at(-1)}.png`
  return {
    [`${pathWithoutExtension}.png`]: createDrawing(sheetWidth, height, frameElements.join('')),
    [`${pathWithoutExtension}.json`]: JSON.stringify({ frames: frameList, meta: { image: imageName, size: { w: sheetWidth, h: height }, scale: '1' } }),
  }
}
