/** The table of numbers, which are to be found in their order. */
import { palette } from '@/config/palette'
import { atlas } from './kit/atlas'
import { rainbow } from './kit/cards'
import { lighter } from './kit/colour'
import { digit } from './kit/digits'
import { drawing } from './kit/drawing'
import { signs, tile, title } from './kit/game'
import { box, flat, group, solid } from './kit/shape'

function written(value: number, x: number, y: number, size: number) {
  return [...String(value)].map((one, i, all) =>
    digit(Number(one), x + (i - (all.length - 1) / 2) * size * 0.68, y, size, palette.ink)).join('')
}

function number(value: number) {
  return drawing(200, 200, group(
    flat(box(8, 16, 184, 182, 36), palette.ink, 0.2),
    solid(box(8, 6, 184, 182, 36), lighter(rainbow[value * 2 % 5]!, 0.5), { line: 5, shade: 11, light: 6 }),
    written(value, 100, 96, 96),
  ))
}

/** A small table of so many in a row. */
function size(count: number) {
  const pitch = 150 / count
  const cells = Array.from({ length: count * count }, (_, i) => solid(
    box(-75 + i % count * pitch + 3, -75 + Math.floor(i / count) * pitch + 3, pitch - 6, pitch - 6, 7),
    rainbow[i * 2 % 5]!,
    { line: 2, shade: 4, light: 2 },
  ))
  return tile(`${count * count}个数`, '#DDE4FB', cells.join(''))
}

export const schulte = atlas('schulte/img/a0', {
  ...signs,
  title: title('舒尔特方格', '#6C82E0'),
  size3: size(3),
  size4: size(4),
  size5: size(5),
  ...Object.fromEntries(Array.from({ length: 25 }, (_, i) => [`number${i + 1}`, number(i + 1)])),
})
