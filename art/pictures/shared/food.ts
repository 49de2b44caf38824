/** Fruit and other food. Each picture is 100 units wide and high. */
import { palette } from '@/config/palette'
import { darkenColour, getOutlineColour } from './colour'
import { clipToPath, drawShape, fillPath, getEllipsePath, getHeartPath, getRectanglePath, joinElements, placeAt, strokePath } from './svg'

/** Thick outlines, because food is displayed very small: a fruit is only 40 design pixels wide. */
export const foodStyle = { line: 4, shade: 9, light: 4 }

/**
 * The base of the leaf is at `x`, `y`, and its tip is 30 units above. Positive degrees turn it to
 * the right: 62 degrees at 50, 34 puts the tip near 76, 20. The pictures below are constants that
 * are created when the module loads, so this helper must be defined above them.
 */
const drawLeaf = (x: number, y: number, degrees: number, colour = '#5CB847') => placeAt(x, y, 1, drawShape('M0 0Q-14 -14 0 -30Q14 -14 0 0Z', colour, { line: 3, shade: 4, light: 2 }), degrees)

/**
 * Two sets of parallel lines, 19 units apart, that mirror each other at x = 50. For `i` = 0 they
 * start at 8 and 92. They run from y = 26 to 98 and so cross the whole fruit, which spans 30 to
 * 94.
 */
const pineapplePattern = [-2, -1, 0, 1, 2, 3].map(i => `M${i * 19 + 8} 26l60 72M${92 - i * 19} 26l-60 72`).join('')

/**
 * The outer leaves come first and the upright one last, so it stands in front. The fruit then
 * hides all the leaf bases. The pattern is wider than the fruit, so it is clipped to the same
 * ellipse.
 */
export const pineapple = joinElements(
  drawLeaf(50, 34, -62),
  drawLeaf(50, 34, 62),
  drawLeaf(50, 35, -32, '#6BC853'),
  drawLeaf(50, 35, 32, '#6BC853'),
  drawLeaf(50, 35, 0, '#7DD861'),
  drawShape(getEllipsePath(50, 62, 29, 32), '#FFC42E', foodStyle),
  clipToPath(getEllipsePath(50, 62, 29, 32), strokePath(pineapplePattern, darkenColour('#FFC42E', 0.18), 3.4, 0.8)),
)

/**
 * Each seed needs exactly two numbers, because `x!` and `y!` only silence the type check and a
 * missing value would end up in the path.
 */
export const strawberry = joinElements(
  drawShape('M50 96Q12 70 16 42Q22 26 50 32Q78 26 84 42Q88 70 50 96Z', '#FF4F5E', foodStyle),
  ...[[34, 50], [50, 56], [66, 50], [40, 68], [60, 68], [50, 82]].map(([x, y]) => fillPath(getEllipsePath(x!, y!, 2.9, 4), '#FFE98A')),
  drawShape('M50 36L40 44L34 34L20 36L32 24L30 14L44 20L50 6L56 20L70 14L68 24L80 36L66 34L60 44Z', '#5CC24F', { line: 3, shade: 4, light: 2 }),
)

/**
 * Neighbours in a row are 20 apart with a radius of 13, so they overlap by 6. Each highlight is
 * painted directly after its grape, and the lower rows lie in front of the upper ones.
 */
export const grape = joinElements(
  strokePath('M52 26Q50 12 60 6', '#8A5A40', 6),
  drawLeaf(50, 24, -68),
  ...[[30, 38], [50, 36], [70, 38], [39, 55], [61, 55], [50, 73]].map(([x, y]) =>
    joinElements(
      drawShape(getEllipsePath(x!, y!, 13), '#A06BE0', { line: 3.5, shade: 6, light: 2 }),
      fillPath(getEllipsePath(x! - 4, y! - 5, 3), '#E7D5FF'),
    )),
)

/**
 * The darker right half is translucent, so the shading of the fruit remains visible through it.
 */
export const peach = joinElements(
  drawShape('M50 26Q20 12 12 46Q10 82 50 95Q90 82 88 46Q80 12 50 26Z', '#FFA9A0', foodStyle),
  fillPath('M54 27Q80 16 85 46Q86 76 56 90Q76 56 54 27Z', '#FF7F85', 0.55),
  strokePath('M50 27Q60 46 50 62', '#E0656F', 4),
  drawLeaf(50, 28, -66),
  drawLeaf(50, 28, 60),
)

/**
 * Both stems are one line that bends at the top. Its ends at y = 62 and 56 lie inside the
 * cherries, which are painted later and cover them.
 */
export const cherry = joinElements(
  strokePath('M30 62Q36 28 60 12Q66 34 70 56', '#7A9A3A', 6),
  drawLeaf(60, 15, 78),
  ...[[29, 70], [70, 66]].map(([x, y]) =>
    joinElements(drawShape(getEllipsePath(x!, y!, 21), '#F23B4E', foodStyle), fillPath(getEllipsePath(x! - 8, y! - 8, 5, 3.6), '#FFC4C4'))),
)

/**
 * Must be painted after the fruit it belongs to, otherwise the fruit would cover it.
 */
const drawHighlight = (x: number, y: number) => fillPath(getEllipsePath(x, y, 6, 4.5), '#FFFFFF', 0.75)

export const apple = joinElements(
  strokePath('M50 32Q50 16 58 8', '#8A5A40', 6),
  drawShape('M50 32Q22 14 12 42Q8 78 36 94Q50 88 64 94Q92 78 88 42Q78 14 50 32Z', '#F7484E', foodStyle),
  drawLeaf(54, 22, 66),
  drawHighlight(30, 44),
)

export const banana = joinElements(
  drawShape('M22 12L34 8Q40 46 92 62Q96 70 88 76Q24 84 16 32Z', '#FFD43C', foodStyle),
  strokePath('M28 24Q38 58 84 68', darkenColour('#FFD43C', 0.14), 4),
  drawShape('M21 13L34 8L36 17L23 21Z', '#9A7A3A', { line: 3, shade: 2, light: 0 }),
)

/**
 * The clipping path of the kernel grid repeats the outline of the cob, so both texts must be
 * changed together. The husk leaves come last and cover the lower part of the grid.
 */
export const corn = joinElements(
  drawShape('M50 6Q76 30 70 72Q64 94 50 94Q36 94 30 72Q24 30 50 6Z', '#FFCF3A', foodStyle),
  clipToPath('M50 6Q76 30 70 72Q64 94 50 94Q36 94 30 72Q24 30 50 6Z', strokePath('M38 0V100M50 0V100M62 0V100M20 24H80M20 37H80M20 50H80M20 63H80M20 76H80', '#E0A21F', 3)),
  drawShape('M48 96Q10 84 16 38Q38 54 48 96ZM52 96Q90 84 84 38Q62 54 52 96Z', '#6CC24A', { ...foodStyle, shade: 6 }),
)

export const eggplant = joinElements(
  drawShape('M62 28Q90 46 78 72Q62 98 34 92Q8 82 18 60Q28 46 44 40Q52 34 54 26Z', '#8A5CC9', foodStyle),
  drawHighlight(34, 62),
  strokePath('M64 22L74 8', '#5A9A3C', 8),
  drawShape('M46 30Q48 14 64 16Q80 20 78 38Q68 34 66 42Q58 32 46 30Z', '#6CC24A', { ...foodStyle, shade: 5 }),
)

/**
 * The drawing is slightly reduced and moved to fit the 100 units: its lowest point at y = 95 lands
 * at 95.25, and the stem starts at 8.8 instead of 4.
 */
export const pear = placeAt(2, 5, 0.95, joinElements(
  strokePath('M50 16Q50 8 58 4', '#8A5A40', 6),
  drawShape('M50 14Q65 14 67 32Q68 42 77 51Q88 62 85 76Q77 95 50 95Q23 95 15 76Q12 62 23 51Q32 42 33 32Q35 14 50 14Z', '#BFDB4A', foodStyle),
  drawLeaf(53, 14, 70),
  drawHighlight(36, 56),
))

/**
 * Rind, pale edge and flesh share the upper edge at y = 36 and end at 88, 78 and 70. Each covers
 * most of the previous one and leaves a band along the curve.
 */
export const watermelon = joinElements(
  drawShape('M6 36H94Q92 88 50 88Q8 88 6 36Z', '#3DAA55', foodStyle),
  fillPath('M12 36H88Q84 78 50 78Q16 78 12 36Z', '#E9F7C5'),
  fillPath('M18 36H82Q78 70 50 70Q22 70 18 36Z', '#FF5A60'),
  fillPath(getEllipsePath(34, 46, 2.6, 4) + getEllipsePath(50, 46, 2.6, 4) + getEllipsePath(66, 46, 2.6, 4) + getEllipsePath(42, 58, 2.6, 4) + getEllipsePath(58, 58, 2.6, 4), palette.ink),
)

export const orange = joinElements(drawShape(getEllipsePath(50, 54, 40), '#FF9F2E', foodStyle), drawLeaf(52, 20, 62), fillPath(getEllipsePath(50, 20, 4), '#5A9A3C'), fillPath(getEllipsePath(34, 66, 2) + getEllipsePath(46, 76, 2) + getEllipsePath(62, 70, 2) + getEllipsePath(70, 56, 2), '#D9761A'), drawHighlight(34, 40))

export const bread = joinElements(
  drawShape('M14 52Q2 18 30 18H72Q98 20 86 52V84Q86 90 80 90H20Q14 90 14 84Z', '#D9934A', foodStyle),
  fillPath('M24 50Q12 28 32 27H68Q88 28 76 50V76Q76 81 71 81H29Q24 81 24 76Z', '#FFE3B0'),
)

/**
 * The icing follows the pink layer and the base, because its drips must hang in front of the cake.
 */
export const cake = joinElements(
  drawShape('M10 52L50 34L90 52V84Q50 98 10 84Z', '#FFE9C2', foodStyle),
  fillPath('M10 64Q50 78 90 64V72Q50 87 10 72Z', '#FF8FA3'),
  drawShape('M8 52Q8 34 50 32Q92 34 92 52Q88 66 78 58Q70 68 60 60Q50 72 40 60Q30 68 22 58Q12 66 8 52Z', '#FFFFFF', { ...foodStyle, shade: 5 }),
  drawShape('M50 40Q34 30 38 18Q44 8 50 14Q56 8 62 18Q66 30 50 40Z', '#FF4F5E', { ...foodStyle, line: 3, shade: 5 }),
)

/**
 * The four pieces start at x = 25 and 52 and at y = 15 and 34, with gaps of 4 between them. The
 * lower row ends at 49, just above the wrapper, which covers the rest of the bar. More rows would
 * disappear behind it.
 */
export const chocolate = joinElements(
  drawShape(getRectanglePath(18, 8, 64, 84, 7), '#8A5238', foodStyle),
  ...[0, 1].flatMap(x => [0, 1].map(y => drawShape(getRectanglePath(25 + 27 * x, 15 + 19 * y, 23, 15, 3), '#A5684A', { line: 2, shade: 3, light: 1 }))),
  drawShape('M16 54L28 50L38 56L50 50L62 56L74 50L84 54V88Q84 94 78 94H22Q16 94 16 88Z', '#FF6B57', foodStyle),
  fillPath(getHeartPath(50, 75, 20), '#FFFFFF'),
)

/**
 * The hole is a cream-coloured ellipse on top, not an opening, so the background doesn't show
 * through.
 */
export const donut = joinElements(
  drawShape(getEllipsePath(50, 52, 43, 41), '#E3A45A', foodStyle),
  drawShape('M50 14Q90 14 90 50Q86 66 76 62Q68 76 56 68Q44 80 34 68Q20 74 14 56Q6 14 50 14Z', '#FF9DB7', { ...foodStyle, shade: 5 }),
  drawShape(getEllipsePath(50, 48, 14, 12), '#FFF3DC', { line: 3, shade: 0, light: 0 }),
  strokePath('M26 34l6 5M40 22l7 2M64 24l-5 6M76 40l-7 3M26 52l6 -3M66 58l6 3', '#FFFFFF', 5),
)

/**
 * The bone gets its outline from two strokes: 22 under 16 leaves 3 units on each side. The knobs
 * are painted between them, so that the light stroke opens their outline where they join the bone.
 */
export const drumstick = placeAt(0, 1, 0.96, joinElements(
  strokePath('M60 62L80 82', getOutlineColour('#FFF3DC'), 22),
  drawShape(getEllipsePath(76, 89, 9) + getEllipsePath(88, 77, 9), '#FFF3DC', { ...foodStyle, line: 3, shade: 3 }),
  strokePath('M60 62L80 82', '#FFF3DC', 16),
  drawShape('M14 44Q10 12 42 10Q72 12 74 40Q76 60 68 72Q56 78 40 72Q16 64 14 44Z', '#D98A3C', foodStyle),
  strokePath('M28 32Q34 24 42 24M32 50Q38 56 46 56', '#FFD59A', 5),
))

/**
 * The layers are painted from bottom to top, so the patty covers the upper edge of the lower bun.
 * In the lettuce path, `T` mirrors the previous control point, which makes the waves alternate up
 * and down.
 */
export const hamburger = joinElements(
  drawShape('M10 62H90V74Q88 90 72 90H28Q12 90 10 74Z', '#E59B45', foodStyle),
  drawShape(getRectanglePath(7, 56, 86, 14, 7), '#8A4F34', { ...foodStyle, shade: 4 }),
  drawShape('M6 50Q14 44 24 50T44 50T64 50T94 50Q92 62 82 58Q70 66 60 58Q48 66 38 58Q26 66 16 58Q8 60 6 50Z', '#7CCF4F', { ...foodStyle, line: 3, shade: 3 }),
  drawShape('M8 46Q8 10 50 10Q92 10 92 46Q50 52 8 46Z', '#F0AC55', foodStyle),
  fillPath(getEllipsePath(32, 26, 4, 2.6) + getEllipsePath(50, 20, 4, 2.6) + getEllipsePath(68, 27, 4, 2.6) + getEllipsePath(42, 34, 4, 2.6) + getEllipsePath(60, 36, 4, 2.6), '#FFF3DC'),
)

export const milk = joinElements(
  drawShape('M24 36L34 14H66L76 36V90Q76 95 71 95H29Q24 95 24 90Z', '#FFFFFF', foodStyle),
  fillPath('M24 50Q38 42 50 50T76 50V76H24Z', '#4FA8F0'),
  strokePath('M24 36H76', '#9CA8BC', 4),
  drawShape(getRectanglePath(33, 6, 34, 11, 3), '#4FA8F0', { ...foodStyle, line: 3, shade: 3 }),
  fillPath(getEllipsePath(50, 64, 8), '#FFFFFF'),
)

/**
 * The meat is a separate path, inset by about 9 units, so that the pale rim remains visible. It
 * must be adjusted by hand if the outer shape changes.
 */
export const steak = joinElements(
  drawShape('M10 52Q8 18 44 16Q86 12 92 44Q94 66 72 68Q60 70 56 82Q46 94 28 86Q10 76 10 52Z', '#FFD9C7', foodStyle),
  fillPath('M19 52Q18 27 46 25Q78 22 83 45Q84 58 68 60Q52 62 47 75Q40 84 30 77Q19 70 19 52Z', '#E5625A'),
  drawShape(getEllipsePath(36, 48, 10), '#FFF3DC', { line: 3, shade: 3, light: 0 }),
  strokePath('M56 36Q66 34 72 42M56 50Q62 48 68 50', '#F5A59C', 4.5),
)
