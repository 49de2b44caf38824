/** Pictures of the game 舒尔特方格 (Schulte table): the child taps the numbers of a table in the right order. */
import { palette } from '@/config/palette'
import { atlas } from './kit/atlas'
import { rainbow } from './kit/cards'
import { lighter } from './kit/colour'
import { digit } from './kit/digits'
import { drawing } from './kit/drawing'
import { signs, tile, title } from './kit/game'
import { box, flat, group, solid } from './kit/shape'

function drawNumber(value: number, x: number, y: number, fontSize: number) {
  return [...String(value)].map((character, i, characters) =>
    digit(Number(character), x + (i - (characters.length - 1) / 2) * fontSize * 0.68, y, fontSize, palette.ink)).join('')
}

function drawNumberTile(value: number) {
  return drawing(200, 200, group(
    flat(box(8, 16, 184, 182, 36), palette.ink, 0.2),
    solid(box(8, 6, 184, 182, 36), lighter(rainbow[value * 2 % 5]!, 0.5), { line: 5, shade: 11, light: 6 }),
    drawNumber(value, 100, 96, 96),
  ))
}

/** Draws the tile for selecting a table size, for example 3 by 3 numbers. */
function drawSizeTile(columnCount: number) {
  const cellSize = 150 / columnCount
  const cells = Array.from({ length: columnCount * columnCount }, (_, i) => solid(
    box(-75 + i % columnCount * cellSize + 3, -75 + Math.floor(i / columnCount) * cellSize + 3, cellSize - 6, cellSize - 6, 7),
    rainbow[i * 2 % 5]!,
    { line: 2, shade: 4, light: 2 },
  ))
  return tile(`${columnCount * columnCount}个数`, '#DDE4FB', cells.join(''))
}

export const schulte = atlas('schulte/img/a0', {
  ...signs,
  title: title('舒尔特方格', '#6C82E0'),
  size3: drawSizeTile(3),
  size4: drawSizeTile(4),
  size5: drawSizeTile(5),
  ...Object.fromEntries(Array.from({ length: 25 }, (_, i) => [`number${i + 1}`, drawNumberTile(i + 1)])),
})
