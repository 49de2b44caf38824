/*
 * Checks atlases in two ways: the placing of the frames as pure arithmetic, and the finished sheet
 * as rendered pixels. The second test takes the crop positions from the JSON list, so it fails as
 * soon as the list and the image disagree.
 */
import type { Drawing } from './drawing'
import sharp from 'sharp'
import { expect, it } from 'vitest'
import { convertDrawingToSvg, convertSvgToImage, createDrawing } from './drawing'
import { arrangeFramesInRows, createTextureAtlas } from './textureAtlas'

it('arranges frames inside the image, without overlap', () => {
  const sizes = Object.fromEntries(Array.from({ length: 40 }, (_, i) => [`frame ${i}`, { width: 20 + (i * 37) % 90, height: 15 + (i * 53) % 70 }]))
  const { frames, height } = arrangeFramesInRows(sizes, 256)
  const placed = Object.entries(frames)
  expect(placed).toHaveLength(40)
  for (const [name, { x, y, w, h }] of placed) {
    expect({ width: w, height: h }).toEqual(sizes[name])
    expect(x + w).toBeLessThanOrEqual(256)
    expect(y + h).toBeLessThanOrEqual(height)
    // The comparisons are strict, so frames that merely touch fail as well. The default gap of 2
    // is what satisfies them.
    for (const [other, b] of placed)
      expect(name === other || x + w < b.x || b.x + b.w < x || y + h < b.y || b.y + b.h < y).toBe(true)
  }
})

it('draws each frame at its position in the frame list', async () => {
  // The fill reaches far beyond the 30 x 20 drawing on purpose. Red is placed at x = 0 and green
  // at x = 32, so without clipping green would paint over red.
  const plain = (colour: string) => createDrawing(30, 20, `<path d="M-50 -50H90V90H-50Z" fill="${colour}"/>`)
  const files = createTextureAtlas('game/a0', { 'red@frame0': plain('#FF0000'), 'green@frame0': plain('#00FF00') }, 64)
  const { frames, meta } = JSON.parse(files['game/a0.json'] as string)
  expect(meta.image).toBe('a0.png')
  const sheet = await convertSvgToImage(convertDrawingToSvg(files['game/a0.png'] as Drawing), 'a0.png')
  for (const [name, colour] of [['red@frame0', [255, 0, 0]], ['green@frame0', [0, 255, 0]]] as const) {
    const { x, y, w, h } = frames[name].frame
    const pixels = await sharp(sheet).extract({ left: x, top: y, width: w, height: h }).removeAlpha().raw().toBuffer()
    expect([...pixels.subarray(0, 3), ...pixels.subarray(-3)]).toEqual([...colour, ...colour])
  }
})
