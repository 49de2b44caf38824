/** Backgrounds of the share poster and the certificate, and the icons of the two share buttons. */
import { palette } from '@/config/palette'
import { drawBead } from './shared/abacus'
import { drawDinosaur, drawFox } from './shared/animalsAndObjects'
import { createDrawing } from './shared/drawing'
import { createRandomItems, drawCloud, drawHotAirBalloon, drawLand, drawSun } from './shared/landscape'
import { drawFlower, drawGrass, drawRoundTree, drawTulip } from './shared/plants'
import { drawShape, fillPath, fillWithGradient, getEllipsePath, getRectanglePath, getStarPath, joinElements, mirrorElements, placeAt, strokePath } from './shared/svg'

// The application writes on this poster: the results on the white paper, and a white invitation on the orange area
// beside the QR code.
const poster = joinElements(
  fillWithGradient(getRectanglePath(0, 0, 750, 1334), ['#8FD9F7', '#CDEFFA', '#CDEFFA', '#CDEFFA']),
  drawSun(430, 90, 40),
  drawCloud(150, 90, 1),
  placeAt(250, 190, 1.1, drawHotAirBalloon(['#FF8F5E', '#FFE08A'])),
  drawLand([[0, 250], [200, 205], [420, 245], [620, 200], [750, 230]], 1334, '#A9DD8E', '#7CC552'),
  placeAt(70, 240, 0.9, drawRoundTree('#72BF55')),
  placeAt(690, 228, 0.8, drawRoundTree('#7CC75C')),
  fillPath(getRectanglePath(44, 210, 662, 1076, 38), '#3A6A20', 0.2),
  fillPath(getRectanglePath(40, 200, 670, 1076, 38), '#FFC93C'),
  fillPath(getRectanglePath(50, 210, 650, 1056, 30), '#FFFFFF'),
  placeAt(600, 208, 1.15, drawDinosaur()),
  drawShape(getRectanglePath(322, 1109, 236, 48, 24), '#FF8A3C', { line: 0, shade: 4, light: 0 }),
  ...createRandomItems(5, 15, (random, i) => placeAt(30 + i * 50, 1322 + random() * 8, 0.9 + random() * 0.4, [drawTulip('#FF6B6B'), drawGrass('#7CC95C'), drawFlower('#FFFFFF')][i % 3]!)),
)

/**
 * The first centre is at 112 and the last at 112 + 32 * 48 = 1648, which leaves the same margin on
 * both sides of the 1760 wide certificate. A bead of 44 on a step of 48 leaves a gap of 4. If you
 * change the count, the step or the start, adjust the others too, or the row is no longer centred.
 */
const drawBeadRow = (y: number) => Array.from({ length: 33 }, (_, i) => drawBead(112 + i * 48, y, 44, 24, ['#FF9A4C', '#FFCB3C', '#6CC95A', '#4FB8F0', '#B48BEF'][i % 5]!, { line: 1.4 })).join('')

/**
 * Three copies of one leaf fan out from 0, 0 at 0, 52 and 100 degrees. The star comes last because
 * it hides the point where they meet. The origin is the anchor for both upper corners: 96 from the
 * left, and mirrored at 1664 = 1760 - 96.
 */
const cornerOrnament = joinElements(
  drawShape('M0 0Q-16 -34 -4 -74Q24 -40 0 0Z', '#6CC24A', { line: 2, shade: 5, light: 2 }),
  placeAt(0, 0, 1, drawShape('M0 0Q-16 -34 -4 -74Q24 -40 0 0Z', '#8AD65E', { line: 2, shade: 5, light: 2 }), 52),
  placeAt(0, 0, 1, drawShape('M0 0Q-16 -34 -4 -74Q24 -40 0 0Z', '#6CC24A', { line: 2, shade: 5, light: 2 }), 100),
  drawShape(getStarPath(6, -2, 24), '#FFCB1F', { line: 2.4, shade: 5, light: 2 }),
)

/**
 * The order is the depth: the ribbons come first so that the discs cover their upper ends, then
 * the layers shrink from 92 to 58 to 36.
 */
const medal = joinElements(
  drawShape('M-44 -20L-76 96L-44 84L-26 112L0 0Z', '#FF6B57', { line: 3, shade: 7, light: 3 }),
  drawShape('M44 -20L76 96L44 84L26 112L0 0Z', '#F0523F', { line: 3, shade: 7, light: 3 }),
  drawShape(getStarPath(0, -30, 92, 16, 0.86), '#FFCB1F', { line: 3, shade: 9, light: 4 }),
  drawShape(getEllipsePath(0, -30, 58), '#FFE27A', { line: 3, shade: 7, light: 3 }),
  drawShape(getStarPath(0, -28, 36), palette.acts, { line: 2.4, shade: 5, light: 2 }),
)

/** The left half of a wreath of leaves, from its lower end upwards. */
const leftHalfOfWreath = Array.from({ length: 6 }, (_, i) => {
  // SVG has y pointing down, so 138 degrees is at the lower left, 180 is straight left and the
  // last value, 208, is at the upper left.
  const angle = 138 + i * 14
  // The position is relative to the centre of the wreath. The first pair of leaves is at about
  // -128, 115 and the last at about -152, -81, so the two halves stay apart at the top and the
  // bottom.
  const [x, y] = [Math.cos(angle * Math.PI / 180) * 172, Math.sin(angle * Math.PI / 180) * 172]
  // The leaf path points upwards, and angle - 180 turns it along the ring: -42 degrees for the
  // first pair, 0 at the far left. The 34 degrees then spread the pair, with the lighter leaf
  // outside. The scale falls from 1 to 0.75 towards the tip.
  return [-34, 34].map(leafDegrees => placeAt(x, y, 1 - i * 0.05, drawShape('M0 0Q-15 -20 0 -50Q15 -20 0 0Z', leafDegrees < 0 ? '#8AD65E' : '#6CC24A', { line: 2, shade: 4, light: 2 }), angle - 180 + leafDegrees)).join('')
}).join('')

// The application writes on this certificate: the name at y = 566, a sentence at 684, and the institution and the date
// at 812.
const certificate = joinElements(
  fillPath(getRectanglePath(0, 0, 1760, 1001), '#FFD76A'),
  fillPath(getRectanglePath(18, 18, 1724, 965, 34), '#E59B3C'),
  fillPath(getRectanglePath(26, 26, 1708, 949, 28), '#FFFDF2'),
  fillWithGradient(getRectanglePath(26, 26, 1708, 949, 28), ['#FFF6D2', '#FFFEF6', '#FFFEF6']),
  drawBeadRow(62),
  drawBeadRow(938),
  strokePath(getRectanglePath(70, 98, 1620, 804, 26), '#F2C25A', 5),
  strokePath(getRectanglePath(84, 112, 1592, 776, 18), '#F7D98C', 2.5),
  placeAt(96, 140, 1, cornerOrnament),
  placeAt(1664, 140, 1, mirrorElements(cornerOrnament)),
  placeAt(880, 262, 1.12, medal),
  placeAt(880, 240, 1, leftHalfOfWreath),
  placeAt(880, 240, 1, mirrorElements(leftHalfOfWreath)),
  placeAt(330, 450, 2, drawDinosaur()),
  placeAt(1420, 450, 2.5, mirrorElements(drawFox())),
  strokePath('M205 832H565M1330 832H1580', '#E9CF9A', 3),
)

/**
 * The face and the tail are multiples of the radius, so bubbles of 22 and 17 have the same
 * proportions. Only the outline style is fixed.
 */
function drawSpeechBubble(x: number, y: number, radius: number, colour: string) {
  // The tail belongs to the path of the ellipse, so both get one fill. It points to the lower
  // left: with radius 22 at 40, 42 its tip is at 23.5, 65.76.
  return joinElements(
    drawShape(`${getEllipsePath(x, y, radius, radius * 0.84)}M${x - radius * 0.2} ${y + radius * 0.7}L${x - radius * 0.75} ${y + radius * 1.08}L${x - radius * 0.72} ${y + radius * 0.4}Z`, colour, { line: 2, shade: 4, light: 0 }),
    fillPath(getEllipsePath(x - radius * 0.34, y - radius * 0.12, radius * 0.12) + getEllipsePath(x + radius * 0.34, y - radius * 0.12, radius * 0.12), palette.ink),
    strokePath(`M${x - radius * 0.24} ${y + radius * 0.24}Q${x} ${y + radius * 0.46} ${x + radius * 0.24} ${y + radius * 0.24}`, palette.ink, radius * 0.1),
  )
}

/**
 * The disc of radius 44 leaves 4.5 to each edge for its outline. The elements follow the disc, so
 * they lie on top of it, in coordinates of the 97 by 97 picture.
 */
const drawBadge = (colour: string, elements: string) => createDrawing(97, 97, joinElements(drawShape(getEllipsePath(48.5, 48.5, 44), colour, { line: 2.4, shade: 7, light: 3 }), elements), 2)
/**
 * Eight colours times 45 degrees close the circle, so another number of colours needs another
 * angle. Each petal starts about 8 from the centre and ends about 32 from it, inside the disc of
 * 44.
 */
const petals = ['#FF6B57', palette.acts, '#FFD43C', '#8AD65E', '#3DBB6B', '#3FB8E8', '#5B7FE8', '#B070E0'].map((colour, i) => placeAt(48.5, 48.5, 1, fillPath('M-2 -8Q-14 -20 -6 -31Q10 -30 10 -15Z', colour), i * 45)).join('')

/**
 * Mirroring flips around x = 0, so the second bubble is drawn at 0, 0 and moved to 62, 58
 * afterwards. It comes last and therefore overlaps the larger one.
 */
export const sharePictures = {
  'student/share_bg.png': createDrawing(750, 1334, poster),
  'student/share2_bg.png': createDrawing(1760, 1001, certificate),
  'student/wechat_ic.png': drawBadge('#52C95A', drawSpeechBubble(40, 42, 22, '#FFFFFF') + placeAt(62, 58, 1, mirrorElements(drawSpeechBubble(0, 0, 17, '#F4FBEF')))),
  'student/moments_ic.png': drawBadge('#FFFFFF', petals),
}
