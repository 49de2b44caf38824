/** Pictures for the end of a drill, for empty lists, and for published homework. */
import { palette } from '@/config/palette'
import { bead } from './kit/abacus'
import { darker } from './kit/colour'
import { dinosaur, fox } from './kit/creatures'
import { drawing } from './kit/drawing'
import { face } from './kit/face'
import { scatter } from './kit/nature'
import { at, blend, box, clip, ellipse, flat, group, mirrored, n, solid, star, stroke } from './kit/shape'

/**
 * The first three colours also mark the rows of the published sheet, so changing their order
 * changes that picture as well as the confetti.
 */
const brightColours = ['#FF6B57', '#FFCB1F', '#4FB8F0', '#62CB5E', '#B48BEF', '#FF8FB0']
const cupStyle = { line: 4, shade: 16, light: 8 }

/**
 * The seed 21 and the order of the `random()` calls decide the pattern. One more call in here
 * would shift the values that follow it.
 */
const confetti = scatter(21, 64, (random, i) => {
  const [x, y] = [40 + random() * 1060, 20 + random() * 470]
  // Scales both directions so that the ellipse around the cup has radius 1. The point 570, 20 is
  // exactly on its edge, gives 1 and is still drawn, because only smaller values are dropped.
  const distance = Math.hypot((x - 570) / 300, (y - 290) / 270)
  // Kept pieces are 0.8 to 1.5 times their normal size and turned by any angle. The shape repeats
  // after three pieces and the colour after six, so each shape has two colours.
  return distance < 1 ? '' : at(x, y, 0.8 + random() * 0.7, flat([box(-9, -5, 18, 10, 2), ellipse(0, 0, 7), star(0, 0, 11)][i % 3]!, brightColours[i % 6]!), random() * 360)
}).join('')

/**
 * The left half of a wreath: a stem with eleven leaves. Its origin is the centre of the wreath, so
 * mirroring it there gives the matching right half.
 */
const laurel = stroke('M-60 236C-190 226 -250 130 -248 20C-246 -70 -220 -130 -180 -176', '#4E9A3C', 8) + Array.from({ length: 11 }, (_, i) => {
  // Steps of 0.2 radians from the bottom upwards, where 1.57 is the leftmost point of the wreath.
  const angle = 0.3 + i * 0.2
  // Leaves past the leftmost point, from `i` 7 with an angle of 1.7, are moved down by 10. The
  // turn of the first leaf is 0.3 * 57 - 52, about -35 degrees, and that of the second 0.5 * 57 -
  // 128, about -100.
  return at(-246 * Math.sin(angle), 238 * Math.cos(angle) + (angle > 1.57 ? 10 : 0), 0.9, solid('M0 0Q-24 -30 0 -72Q24 -30 0 0Z', i % 2 ? '#7CCF4F' : '#62BD48', { line: 2.5, shade: 7, light: 3 }), angle * 57 - (i % 2 ? 128 : 52))
}).join('')

/**
 * The order builds the cup from back to front: handles, stem, bowl, rim, highlight, foot and face.
 * Both handles are subpaths of one string, and this string appears twice, so a new shape has to be
 * entered in both strokes.
 */
const cup = group(
  stroke('M-112 -150Q-206 -158 -196 -78Q-184 -8 -92 0M112 -150Q206 -158 196 -78Q184 -8 92 0', darker('#FFC21F', 0.3), 36),
  stroke('M-112 -150Q-206 -158 -196 -78Q-184 -8 -92 0M112 -150Q206 -158 196 -78Q184 -8 92 0', '#FFC21F', 27),
  solid('M-24 60H24L34 132H-34Z', '#F5AE1C', cupStyle),
  solid('M-132 -186H132Q140 40 40 78Q0 92 -40 78Q-140 40 -132 -186Z', '#FFCB1F', cupStyle),
  solid(box(-146, -206, 292, 36, 18), '#FFD84A', cupStyle),
  flat('M-104 -156Q-102 -20 -50 36Q-72 -40 -76 -156Z', '#FFF3B8', 0.9),
  solid(box(-84, 124, 168, 30, 12), '#FFD84A', cupStyle),
  solid(box(-106, 150, 212, 48, 14), '#B9744A', cupStyle),
  face(0, -66, 4, '#FF9A5C'),
)

/**
 * The wreath is placed at 570, 282 and the cup at 570, 290, both in the middle of the width of
 * 1140. The stars are listed as x, y, radius and degrees; the outer two lean by 14 degrees in
 * opposite directions.
 */
const victory = group(
  confetti,
  at(186, 530, 2.5, dinosaur()),
  at(930, 530, 3, fox()),
  at(570, 282, 1, laurel),
  at(570, 282, 1, mirrored(laurel)),
  at(570, 290, 1, cup),
  ...[[300, 116, 46, -14], [840, 116, 46, 14], [570, 38, 36, 0]].map(([x, y, scale, degrees]) => at(x!, y!, 1, solid(star(0, 0, scale!), '#FFE04A', { line: 4, shade: 8, light: 4 }), degrees)),
)

/**
 * Draws one drop with its tip up, centred on x and y. The fixed shape is scaled as a whole, so its
 * outline grows with it.
 */
const drawDrop = (x: number, y: number, scale: number) => at(x, y, scale, solid('M0 -20Q18 4 12 14Q0 26 -12 14Q-18 4 0 -20Z', '#7CCBF2', { line: 2, shade: 4, light: 2 }))

/** For a failed drill: a dinosaur that gets up again after a fall. The picture should encourage the child. */
const fail = group(
  ...[[250, 130, 1.5], [890, 120, 1.7]].map(([x, y, scale]) => at(x!, y!, scale!, solid(ellipse(0, 0, 62, 32) + ellipse(-36, 8, 42, 24) + ellipse(42, 8, 46, 24) + ellipse(4, -20, 38), '#C9D3E6', { line: 2.5, shade: 8, light: 4 }))),
  drawDrop(190, 230, 1.2),
  drawDrop(262, 262, 1),
  drawDrop(318, 222, 1.2),
  drawDrop(820, 226, 1.2),
  drawDrop(900, 262, 1),
  drawDrop(960, 222, 1.2),
  flat(ellipse(570, 520, 230, 24), '#293241', 0.22),
  at(570, 520, 4.1, dinosaur('sad')),
  at(370, 500, 1, bead(0, 0, 130, 62, '#FF9A4C', { line: 3 }), -14),
  at(800, 508, 1, bead(0, 0, 120, 58, '#4FB8F0', { line: 3 }), 12),
)

/**
 * The wedges are subpaths that each start at the centre and close with Z, so they can be joined
 * without a separator.
 */
const raysPath = Array.from({ length: 12 }, (_, i) => {
  // The first ray runs from -7 to 7 degrees and so points to the right around the horizontal; the
  // next one is centred on 30 degrees.
  const [startAngle, endAngle] = [i * 30 - 7, i * 30 + 7].map(angle => angle * Math.PI / 180)
  // A radius of 295 leaves a margin of 5 in the picture of 600. The first ray has its corners near
  // 592.8, 264 and 592.8, 336, joined by a straight line and not an arc.
  return `M300 300L${n(300 + 295 * Math.cos(startAngle!))} ${n(300 + 295 * Math.sin(startAngle!))}L${n(300 + 295 * Math.cos(endAngle!))} ${n(300 + 295 * Math.sin(endAngle!))}Z`
}).join('')

/**
 * The front sides begin at y 236 in the middle and the dinosaur is placed at y 264, so it must be
 * drawn before them to look as if it were inside. The flaps come last because they fold out over
 * the sides.
 */
const emptyBox = group(
  flat(ellipse(240, 330, 170, 18), '#8A6A3A', 0.18),
  solid('M92 190L240 150L388 190L240 236Z', '#C98F55', { line: 3, shade: 6, light: 3 }),
  at(240, 264, 1.95, dinosaur()),
  solid('M92 190L240 236V334L104 296Q92 292 92 280Z', '#F2BE7A', { line: 3, shade: 8, light: 4 }),
  solid('M388 190L240 236V334L376 296Q388 292 388 280Z', '#E3A862', { line: 3, shade: 8, light: 4 }),
  solid('M92 190L240 236L208 268L56 220Z', '#FFD494', { line: 3, shade: 6, light: 3 }),
  solid('M388 190L240 236L272 268L424 220Z', '#F7C685', { line: 3, shade: 6, light: 3 }),
)

/** A dinosaur and a fox that are happy about the new homework. */
const publishedHomework = group(
  ...scatter(8, 44, (random, i) => at(30 + random() * 660, 16 + random() * 250, 0.8 + random() * 0.6, flat(i % 2 ? star(0, 0, 10) : ellipse(0, 0, 6), brightColours[i % 6]!), random() * 90)),
  flat(ellipse(360, 388, 300, 16), '#8A6A3A', 0.18),
  solid(box(262, 62, 200, 318, 22), '#F2A93C', { line: 4, shade: 12, light: 5 }),
  solid(box(280, 92, 164, 270, 10), '#FFFFFF', { line: 2, shade: 0, light: 0 }),
  solid(box(312, 44, 100, 44, 16), '#8FA3C4', { line: 3, shade: 6, light: 3 }),
  ...[130, 178, 226].map((y, row) => group(
    bead(308, y, 34, 20, brightColours[row]!, { line: 2 }),
    stroke(`M338 ${y}H${row === 1 ? 400 : 422}`, '#D9DEE8', 12),
  )),
  solid(ellipse(398, 308, 56), palette.right, { line: 4, shade: 10, light: 5 }),
  stroke('M373 310L391 328L425 290', '#FFFFFF', 14),
  at(140, 388, 2.1, dinosaur('laughing')),
  at(598, 388, 2.5, mirrored(fox())),
)

/**
 * Each key is the path of a picture. The rays and the glow of the light beam share the centre 300,
 * 300; the glow has the smaller radius of 240, so the ends of the rays stay separate. A ratio of
 * 1.5 turns 720 by 410 units into 1080 by 615 pixels.
 */
export const results = {
  'classroom/victory.png': drawing(1140, 600, victory),
  'classroom/fail.png': drawing(1140, 600, fail),
  'classroom/lightBeam.png': drawing(600, 600, group(
    clip(raysPath, blend(ellipse(300, 300, 295), ['#FFF3B0FF', '#FFE98ACC', '#FFE98A00'], true)),
    blend(ellipse(300, 300, 240), ['#FFFBE0E6', '#FFFBE000'], true),
  )),
  'teacher/noneData.png': drawing(480, 360, emptyBox, 1.5),
  'teacher/publishComplete.png': drawing(720, 410, publishedHomework, 1.5),
}
