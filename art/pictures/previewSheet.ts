/**
 * Shows all pictures together, in `.cache/sheet.png` and, if there are many, in further files. Run
 * `npx tsx art/pictures/previewSheet.ts [part of a path]`.
 */
import { Buffer } from 'node:buffer'
import { mkdir } from 'node:fs/promises'
import process from 'node:process'
import sharp from 'sharp'
import { drawings } from './index'
import { convertDrawingToSvg, convertSvgToImage } from './shared/drawing'

const [cellSize, gap, columnCount, rowCount] = [300, 16, 6, 7]
const pathFilter = process.argv[2] ?? ''
/**
 * Strings and entries with `make` have no single drawing to convert here, so they are left out.
 * Without an argument the filter is empty, and every path includes the empty string.
 */
const chosenPictures = Object.entries(drawings).flatMap(([file, drawing]) => typeof drawing === 'string' || 'make' in drawing || !file.includes(pathFilter) ? [] : [{ file, drawing }])
await mkdir('.cache', { recursive: true })

// A page holds 42 pictures, so 43 make two pages. If nothing matches, the loop never runs and no
// sheet is written.
for (let page = 0; page * columnCount * rowCount < chosenPictures.length; page++) {
  const pagePictures = chosenPictures.slice(page * columnCount * rowCount, (page + 1) * columnCount * rowCount)
  const pageImages = await Promise.all(pagePictures.map(async ({ file, drawing }, i) => {
    const picture = await convertSvgToImage(convertDrawingToSvg(drawing), file)
    // Picture 7 is in column 1 of row 1, so its left and top are both 16 + 316 = 332.
    const [left, top] = [gap + i % columnCount * (cellSize + gap), gap + Math.floor(i / columnCount) * (cellSize + gap)]
    // The picture may be 250 high, which leaves room for the label of 46 at the bottom of the
    // cell.
    const input = await sharp(picture).resize(cellSize, cellSize - 50, { fit: 'inside', withoutEnlargement: true }).png().toBuffer()
    // Dividing by 102.4 and then by 10 rounds to tenths of a kB: 15360 bytes give 15.
    const label = `<svg xmlns="http://www.w3.org/2000/svg" width="${cellSize}" height="46"><text font-family="sans-serif" font-size="13" fill="#444"><tspan x="0" y="14">${file.split('/').at(-1)}</tspan><tspan x="0" y="32">${Math.round(drawing.width * drawing.pixelsPerUnit)} x ${Math.round(drawing.height * drawing.pixelsPerUnit)}, ${Math.round(picture.length / 102.4) / 10} kB</tspan></text></svg>`
    return [{ input, left, top }, { input: Buffer.from(label), left, top: top + cellSize - 46 }]
  }))
  const height = gap + Math.ceil(pagePictures.length / columnCount) * (cellSize + gap)
  // The first page has no number, so the files are `sheet.png`, `sheet1.png` and so on.
  const file = `.cache/sheet${page || ''}.png`
  await sharp({ create: { width: gap + columnCount * (cellSize + gap), height, channels: 3, background: '#D5D9DE' } }).composite(pageImages.flat()).png().toFile(file)
  console.log(file)
}
