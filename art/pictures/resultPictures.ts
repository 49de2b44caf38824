/** Pictures for the end of a drill, for empty lists, and for published homework. */
import { palette } from '@/config/palette'
import { drawBead } from './shared/abacus'
import { drawDinosaur, drawFox } from './shared/animalsAndObjects'
import { darkenColour } from './shared/colour'
import { createDrawing } from './shared/drawing'
import { drawFace } from './shared/face'
import { createRandomItems } from './shared/landscape'
import { clipToPath, drawShape, fillPath, fillWithGradient, formatSvgNumber, getEllipsePath, getRectanglePath, getStarPath, joinElements, mirrorElements, placeAt, strokePath } from './shared/svg'

/**
 * The code picks colours with `i % 6`, so the list must keep six entries. With fewer, the `!`
 * would hide an undefined colour.
 */
const brightColours = ['#FF6B57', '#FFCB1F', '#4FB8F0', '#62CB5E', '#B48BEF', '#FF8FB0']
const cupStyle = { line: 4, shade: 16, light: 8 }

/**
 * Tries 64 pieces over nearly the whole picture, but leaves the middle free for the cup and the
 * wreath.
 */
const confetti = createRandomItems(21, 64, (random, i) => {
  const [x, y] = [40 + random() * 1060, 20 + random() * 470]
  // Distance from 570, 290, measured so that 1 is the edge of an ellipse 600 wide and 540 high. A
  // piece at 720, 290 gives 0.5 and is dropped, one at 900, 290 gives 1.1 and stays.
  const distance = Math.hypot((x - 570) / 300, (y - 290) / 270)
  // A dropped piece becomes an empty string, so `join` needs no filter and fewer than 64 pieces
  // can appear. Shape and colour both follow from `i`, so the strips, where `i % 3` is 0, only get
  // colours 0 and 3.
  return distance < 1 ? '' : placeAt(x, y, 0.8 + random() * 0.7, fillPath([getRectanglePath(-9, -5, 18, 10, 2), getEllipsePath(0, 0, 7), getStarPath(0, 0, 11)][i % 3]!, brightColours[i % 6]!), random() * 360)
}).join('')

/** The left half of a wreath of leaves. */
const leftHalfOfWreath = strokePath('M-60 236C-190 226 -250 130 -248 20C-246 -70 -220 -130 -180 -176', '#4E9A3C', 8) + Array.from({ length: 11 }, (_, i) => {
  // The angle is in radians and starts at the bottom of the wreath. It runs from 0.3 to 2.3 up the
  // left side, so the first leaf sits near -73, 227, close to where the stem begins.
  const angle = 0.3 + i * 0.2
  // Multiplying by 57 turns radians into approximate degrees, so the leaves turn along with the
  // stem. Odd leaves subtract 128 and even ones 52, which makes them point to different sides of
  // it.
  return placeAt(-246 * Math.sin(angle), 238 * Math.cos(angle) + (angle > 1.57 ? 10 : 0), 0.9, drawShape('M0 0Q-24 -30 0 -72Q24 -30 0 0Z', i % 2 ? '#7CCF4F' : '#62BD48', { line: 2.5, shade: 7, light: 3 }), angle * 57 - (i % 2 ? 128 : 52))
}).join('')

/**
 * Drawn around its own origin, so the caller decides where it stands. The handles come first
 * because the bowl has to cover their inner ends. Their wide dark stroke of 36 shows 4.5 on each
 * side of the yellow one of 27.
 */
const cup = joinElements(
  strokePath('M-112 -150Q-206 -158 -196 -78Q-184 -8 -92 0M112 -150Q206 -158 196 -78Q184 -8 92 0', darkenColour('#FFC21F', 0.3), 36),
  strokePath('M-112 -150Q-206 -158 -196 -78Q-184 -8 -92 0M112 -150Q206 -158 196 -78Q184 -8 92 0', '#FFC21F', 27),
  drawShape('M-24 60H24L34 132H-34Z', '#F5AE1C', cupStyle),
  drawShape('M-132 -186H132Q140 40 40 78Q0 92 -40 78Q-140 40 -132 -186Z', '#FFCB1F', cupStyle),
  drawShape(getRectanglePath(-146, -206, 292, 36, 18), '#FFD84A', cupStyle),
  fillPath('M-104 -156Q-102 -20 -50 36Q-72 -40 -76 -156Z', '#FFF3B8', 0.9),
  drawShape(getRectanglePath(-84, 124, 168, 30, 12), '#FFD84A', cupStyle),
  drawShape(getRectanglePath(-106, 150, 212, 48, 14), '#B9744A', cupStyle),
  drawFace(0, -66, 4, '#FF9A5C'),
)

/**
 * The confetti is at the back and the cup lies over the wreath. Both halves of the wreath need the
 * same position, or they would not meet. In the list of stars the third number is passed as the
 * radius of the star, while the scale given to `placeAt` stays 1.
 */
const victory = joinElements(
  confetti,
  placeAt(186, 530, 2.5, drawDinosaur()),
  placeAt(930, 530, 3, drawFox()),
  placeAt(570, 282, 1, leftHalfOfWreath),
  placeAt(570, 282, 1, mirrorElements(leftHalfOfWreath)),
  placeAt(570, 290, 1, cup),
  ...[[300, 116, 46, -14], [840, 116, 46, 14], [570, 38, 36, 0]].map(([x, y, scale, degrees]) => placeAt(x!, y!, 1, drawShape(getStarPath(0, 0, scale!), '#FFE04A', { line: 4, shade: 8, light: 4 }), degrees)),
)

/**
 * The drop reaches from -20 to 20 around its origin, so x and y give its middle. A scale of 1.2
 * makes it 48 high.
 */
const drawDrop = (x: number, y: number, scale: number) => placeAt(x, y, scale, drawShape('M0 -20Q18 4 12 14Q0 26 -12 14Q-18 4 0 -20Z', '#7CCBF2', { line: 2, shade: 4, light: 2 }))

/** For a failed drill: a dinosaur that gets up again after a fall. The picture should encourage the child. */
const fail = joinElements(
  ...[[250, 130, 1.5], [890, 120, 1.7]].map(([x, y, scale]) => placeAt(x!, y!, scale!, drawShape(getEllipsePath(0, 0, 62, 32) + getEllipsePath(-36, 8, 42, 24) + getEllipsePath(42, 8, 46, 24) + getEllipsePath(4, -20, 38), '#C9D3E6', { line: 2.5, shade: 8, light: 4 }))),
  drawDrop(190, 230, 1.2),
  drawDrop(262, 262, 1),
  drawDrop(318, 222, 1.2),
  drawDrop(820, 226, 1.2),
  drawDrop(900, 262, 1),
  drawDrop(960, 222, 1.2),
  fillPath(getEllipsePath(570, 520, 230, 24), '#293241', 0.22),
  placeAt(570, 520, 4.1, drawDinosaur('sad')),
  placeAt(370, 500, 1, drawBead(0, 0, 130, 62, '#FF9A4C', { line: 3 }), -14),
  placeAt(800, 508, 1, drawBead(0, 0, 120, 58, '#4FB8F0', { line: 3 }), 12),
)

/**
 * Twelve wedges from the centre 300, 300, one for every 30 degrees. Each is 14 degrees wide, which
 * leaves gaps of 16. They form one path, so a single clip cuts all of them out.
 */
const raysPath = Array.from({ length: 12 }, (_, i) => {
  const [startAngle, endAngle] = [i * 30 - 7, i * 30 + 7].map(angle => angle * Math.PI / 180)
  return `M300 300L${formatSvgNumber(300 + 295 * Math.cos(startAngle!))} ${formatSvgNumber(300 + 295 * Math.sin(startAngle!))}L${formatSvgNumber(300 + 295 * Math.cos(endAngle!))} ${formatSvgNumber(300 + 295 * Math.sin(endAngle!))}Z`
}).join('')

/**
 * The order makes the dinosaur sit in the box: first the dark inside, then the animal, then the
 * two front sides that cover its lower part, and finally the open flaps.
 */
const emptyBox = joinElements(
  fillPath(getEllipsePath(240, 330, 170, 18), '#8A6A3A', 0.18),
  drawShape('M92 190L240 150L388 190L240 236Z', '#C98F55', { line: 3, shade: 6, light: 3 }),
  placeAt(240, 264, 1.95, drawDinosaur()),
  drawShape('M92 190L240 236V334L104 296Q92 292 92 280Z', '#F2BE7A', { line: 3, shade: 8, light: 4 }),
  drawShape('M388 190L240 236V334L376 296Q388 292 388 280Z', '#E3A862', { line: 3, shade: 8, light: 4 }),
  drawShape('M92 190L240 236L208 268L56 220Z', '#FFD494', { line: 3, shade: 6, light: 3 }),
  drawShape('M388 190L240 236L272 268L424 220Z', '#F7C685', { line: 3, shade: 6, light: 3 }),
)

/** A dinosaur and a fox that are happy about the new homework. */
const publishedHomework = joinElements(
  ...createRandomItems(8, 44, (random, i) => placeAt(30 + random() * 660, 16 + random() * 250, 0.8 + random() * 0.6, fillPath(i % 2 ? getStarPath(0, 0, 10) : getEllipsePath(0, 0, 6), brightColours[i % 6]!), random() * 90)),
  fillPath(getEllipsePath(360, 388, 300, 16), '#8A6A3A', 0.18),
  drawShape(getRectanglePath(262, 62, 200, 318, 22), '#F2A93C', { line: 4, shade: 12, light: 5 }),
  drawShape(getRectanglePath(280, 92, 164, 270, 10), '#FFFFFF', { line: 2, shade: 0, light: 0 }),
  drawShape(getRectanglePath(312, 44, 100, 44, 16), '#8FA3C4', { line: 3, shade: 6, light: 3 }),
  ...[130, 178, 226].map((y, row) => joinElements(
    drawBead(308, y, 34, 20, brightColours[row]!, { line: 2 }),
    strokePath(`M338 ${y}H${row === 1 ? 400 : 422}`, '#D9DEE8', 12),
  )),
  drawShape(getEllipsePath(398, 308, 56), palette.right, { line: 4, shade: 10, light: 5 }),
  strokePath('M373 310L391 328L425 290', '#FFFFFF', 14),
  placeAt(140, 388, 2.1, drawDinosaur('laughing')),
  placeAt(598, 388, 2.5, mirrorElements(drawFox())),
)

/**
 * In the light beam the last two digits of each colour are its opacity, so both gradients fade to
 * nothing. Only the first is clipped to the rays; the second also fills the gaps near the centre.
 * The last argument of 1.5 is pixels per unit, so 480 by 360 becomes 720 by 540.
 */
export const resultPictures = {
  'classroom/victory.png': createDrawing(1140, 600, victory),
  'classroom/fail.png': createDrawing(1140, 600, fail),
  'classroom/lightBeam.png': createDrawing(600, 600, joinElements(
    clipToPath(raysPath, fillWithGradient(getEllipsePath(300, 300, 295), ['#FFF3B0FF', '#FFE98ACC', '#FFE98A00'], true)),
    fillWithGradient(getEllipsePath(300, 300, 240), ['#FFFBE0E6', '#FFFBE000'], true),
  )),
  'teacher/noneData.png': createDrawing(480, 360, emptyBox, 1.5),
  'teacher/publishComplete.png': createDrawing(720, 410, publishedHomework, 1.5),
}
