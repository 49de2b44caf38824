/** Pictures of the game 舒尔特方格 (Schulte table): the child taps the numbers of a table in the right order. */
import { palette } from '@/config/palette'
import { rainbowColours } from './shared/cards'
import { lightenColour } from './shared/colour'
import { drawDigit } from './shared/digits'
import { createDrawing } from './shared/drawing'
import { drawGameTile, drawGameTitle, iconButtons } from './shared/gameControls'
import { drawShape, fillPath, getRectanglePath, joinElements } from './shared/svg'
import { createTextureAtlas } from './shared/textureAtlas'

/**
 * Draws the digits side by side, with x as the middle of the whole number.
 */
function drawNumber(value: number, x: number, y: number, fontSize: number) {
  // Digits are 0.68 of the font size apart. For 25 at size 96 the offsets are -0.5 and 0.5 times
  // 65.28, so with x 100 the digits are at about 67 and 133. A single digit has offset 0.
  return [...String(value)].map((character, i, characters) =>
    drawDigit(Number(character), x + (i - (characters.length - 1) / 2) * fontSize * 0.68, y, fontSize, palette.ink)).join('')
}

/**
 * The shadow lies 10 lower than the tile and ends at y 198, just inside the picture of 200.
 * Doubling the value before `% 5` keeps consecutive numbers from sharing a colour: 1, 2, 3 pick 2,
 * 4, 1.
 */
function drawNumberTile(value: number) {
  return createDrawing(200, 200, joinElements(
    fillPath(getRectanglePath(8, 16, 184, 182, 36), palette.ink, 0.2),
    drawShape(getRectanglePath(8, 6, 184, 182, 36), lightenColour(rainbowColours[value * 2 % 5]!, 0.5), { line: 5, shade: 11, light: 6 }),
    drawNumber(value, 100, 96, 96),
  ))
}

/** Draws the tile for selecting a table size, for example 3 by 3 numbers. */
function drawSizeTile(columnCount: number) {
  // The table is always 150 wide, centred on the origin. Three columns give cells of 50, five give
  // 30, and each square is 6 smaller to leave a gap.
  const cellSize = 150 / columnCount
  const cells = Array.from({ length: columnCount * columnCount }, (_, i) => drawShape(
    getRectanglePath(-75 + i % columnCount * cellSize + 3, -75 + Math.floor(i / columnCount) * cellSize + 3, cellSize - 6, cellSize - 6, 7),
    rainbowColours[i * 2 % 5]!,
    { line: 2, shade: 4, light: 2 },
  ))
  return drawGameTile(`${columnCount * columnCount}个数`, '#DDE4FB', cells.join(''))
}

/**
 * The names run from `number1` to `number25`, one for each cell of the largest table.
 */
export const schulte = createTextureAtlas('schulte/img/a0', {
  ...iconButtons,
  title: drawGameTitle('舒尔特方格', '#6C82E0'),
  size3: drawSizeTile(3),
  size4: drawSizeTile(4),
  size5: drawSizeTile(5),
  ...Object.fromEntries(Array.from({ length: 25 }, (_, i) => [`number${i + 1}`, drawNumberTile(i + 1)])),
})
