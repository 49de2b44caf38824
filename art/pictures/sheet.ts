/** `npx tsx art/pictures/sheet.ts [part of a path]` shows the pictures together, in `.cache/sheet.png`. */
import { Buffer } from 'node:buffer'
import { mkdir } from 'node:fs/promises'
import process from 'node:process'
import sharp from 'sharp'
import { drawings } from './index'
import { render, svg } from './kit/drawing'

/**
 * A page holds 6 * 7 = 42 pictures and is 16 + 6 * 316 = 1912 pixels wide.
 */
const [cell, gap, columns, rows] = [300, 16, 6, 7]
const filter = process.argv[2] ?? ''
/**
 * Plain strings and entries with `make` are left out, because the code below needs a drawing with
 * a width, height and density.
 */
const chosen = Object.entries(drawings).flatMap(([file, drawing]) => typeof drawing === 'string' || 'make' in drawing || !file.includes(filter) ? [] : [{ file, drawing }])
await mkdir('.cache', { recursive: true })

// 43 pictures give `sheet.png` and `sheet1.png`. If nothing matches, no file is written.
for (let page = 0; page * columns * rows < chosen.length; page++) {
  const shown = chosen.slice(page * columns * rows, (page + 1) * columns * rows)
  // `Promise.all` keeps the order, so `i` determines the tile's place. The picture gets at most
  // 250 of the 300 pixels in height, and the label the lowest 46.
  const tiles = await Promise.all(shown.map(async ({ file, drawing }, i) => {
    const picture = await render(svg(drawing), file)
    const [left, top] = [gap + i % columns * (cell + gap), gap + Math.floor(i / columns) * (cell + gap)]
    const input = await sharp(picture).resize(cell, cell - 50, { fit: 'inside', withoutEnlargement: true }).png().toBuffer()
    const label = `<svg xmlns="http://www.w3.org/2000/svg" width="${cell}" height="46"><text font-family="sans-serif" font-size="13" fill="#444"><tspan x="0" y="14">${file.split('/').at(-1)}</tspan><tspan x="0" y="32">${Math.round(drawing.width * drawing.density)} x ${Math.round(drawing.height * drawing.density)}, ${Math.round(picture.length / 102.4) / 10} kB</tspan></text></svg>`
    return [{ input, left, top }, { input: Buffer.from(label), left, top: top + cell - 46 }]
  }))
  // Only the rows in use count: 8 pictures need 2 rows, so 16 + 2 * 316 = 648 pixels.
  const height = gap + Math.ceil(shown.length / columns) * (cell + gap)
  const file = `.cache/sheet${page || ''}.png`
  await sharp({ create: { width: gap + columns * (cell + gap), height, channels: 3, background: '#D5D9DE' } }).composite(tiles.flat()).png().toFile(file)
  console.log(file)
}
