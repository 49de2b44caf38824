/** Backgrounds of the share poster and the certificate, and the icons of the two share buttons. */
import { palette } from '@/config/palette'
import { bead } from './kit/abacus'
import { dinosaur, fox } from './kit/creatures'
import { drawing } from './kit/drawing'
import { balloon, cloud, land, scatter, sun } from './kit/nature'
import { flower, grass, roundTree, tulip } from './kit/plants'
import { at, blend, box, ellipse, flat, group, mirrored, solid, star, stroke } from './kit/shape'

// The application writes on this poster: the results on the white paper, and a white invitation on the orange area
// beside the QR code.
const poster = group(
  blend(box(0, 0, 750, 1334), ['#8FD9F7', '#CDEFFA', '#CDEFFA', '#CDEFFA']),
  sun(430, 90, 40),
  cloud(150, 90, 1),
  at(250, 190, 1.1, balloon(['#FF8F5E', '#FFE08A'])),
  land([[0, 250], [200, 205], [420, 245], [620, 200], [750, 230]], 1334, '#A9DD8E', '#7CC552'),
  at(70, 240, 0.9, roundTree('#72BF55')),
  at(690, 228, 0.8, roundTree('#7CC75C')),
  flat(box(44, 210, 662, 1076, 38), '#3A6A20', 0.2),
  flat(box(40, 200, 670, 1076, 38), '#FFC93C'),
  flat(box(50, 210, 650, 1056, 30), '#FFFFFF'),
  at(600, 208, 1.15, dinosaur()),
  solid(box(322, 1109, 236, 48, 24), '#FF8A3C', { line: 0, shade: 4, light: 0 }),
  ...scatter(5, 15, (random, i) => at(30 + i * 50, 1322 + random() * 8, 0.9 + random() * 0.4, [tulip('#FF6B6B'), grass('#7CC95C'), flower('#FFFFFF')][i % 3]!)),
)

/**
 * The x of the beads runs from 112 to 112 + 32 * 48 = 1648. The middle of that is 880, the middle
 * of the certificate, so a change to the count or the step needs a new start value. The five
 * colours repeat along the row.
 */
const drawBeadRow = (y: number) => Array.from({ length: 33 }, (_, i) => bead(112 + i * 48, y, 44, 24, ['#FF9A4C', '#FFCB3C', '#6CC95A', '#4FB8F0', '#B48BEF'][i % 5]!, { line: 1.4 })).join('')

/**
 * One leaf shape, drawn three times and turned by 0, 52 and 100 degrees around its base at the
 * origin. The star comes last because it covers the point where the leaves meet. The certificate
 * places the ornament 96 from the left edge and, mirrored, 96 from the right edge (1760 - 1664).
 */
const cornerOrnament = group(
  solid('M0 0Q-16 -34 -4 -74Q24 -40 0 0Z', '#6CC24A', { line: 2, shade: 5, light: 2 }),
  at(0, 0, 1, solid('M0 0Q-16 -34 -4 -74Q24 -40 0 0Z', '#8AD65E', { line: 2, shade: 5, light: 2 }), 52),
  at(0, 0, 1, solid('M0 0Q-16 -34 -4 -74Q24 -40 0 0Z', '#6CC24A', { line: 2, shade: 5, light: 2 }), 100),
  solid(star(6, -2, 24), '#FFCB1F', { line: 2.4, shade: 5, light: 2 }),
)

/**
 * Painted from back to front: the two ribbon ends, the jagged disc, the inner disc and the star.
 * The ribbons start behind the disc, so their upper ends stay hidden. The disc is centred at y =
 * -30, not at the origin, which matters when the medal is moved or scaled.
 */
const medal = group(
  solid('M-44 -20L-76 96L-44 84L-26 112L0 0Z', '#FF6B57', { line: 3, shade: 7, light: 3 }),
  solid('M44 -20L76 96L44 84L26 112L0 0Z', '#F0523F', { line: 3, shade: 7, light: 3 }),
  solid(star(0, -30, 92, 16, 0.86), '#FFCB1F', { line: 3, shade: 9, light: 4 }),
  solid(ellipse(0, -30, 58), '#FFE27A', { line: 3, shade: 7, light: 3 }),
  solid(star(0, -28, 36), palette.acts, { line: 2.4, shade: 5, light: 2 }),
)

/** The left half of a laurel wreath. */
const laurel = Array.from({ length: 6 }, (_, i) => {
  // The six positions go from 138 to 208 degrees. Because y increases downwards, that leads from
  // the lower left (about -128, 115) up to the upper left (about -152, -81) on a circle with
  // radius 172 around the origin. Mirroring about the origin therefore gives the matching right
  // half.
  const angle = 138 + i * 14
  const [x, y] = [Math.cos(angle * Math.PI / 180) * 172, Math.sin(angle * Math.PI / 180) * 172]
  // Two leaves per position, 34 degrees to either side of the circle's direction. The leaf path
  // points upwards, which is that direction at 180 degrees, hence `angle - 180`: for i = 3 the
  // turns are just -34 and 34. The scale drops from 1 to 0.75 towards the tip.
  return [-34, 34].map(leafDegrees => at(x, y, 1 - i * 0.05, solid('M0 0Q-15 -20 0 -50Q15 -20 0 0Z', leafDegrees < 0 ? '#8AD65E' : '#6CC24A', { line: 2, shade: 4, light: 2 }), angle - 180 + leafDegrees)).join('')
}).join('')

// The application writes on this certificate: the name at y = 566, a sentence at 684, and the institution and the date
// at 812.
const certificate = group(
  flat(box(0, 0, 1760, 1001), '#FFD76A'),
  flat(box(18, 18, 1724, 965, 34), '#E59B3C'),
  flat(box(26, 26, 1708, 949, 28), '#FFFDF2'),
  blend(box(26, 26, 1708, 949, 28), ['#FFF6D2', '#FFFEF6', '#FFFEF6']),
  drawBeadRow(62),
  drawBeadRow(938),
  stroke(box(70, 98, 1620, 804, 26), '#F2C25A', 5),
  stroke(box(84, 112, 1592, 776, 18), '#F7D98C', 2.5),
  at(96, 140, 1, cornerOrnament),
  at(1664, 140, 1, mirrored(cornerOrnament)),
  at(880, 262, 1.12, medal),
  at(880, 240, 1, laurel),
  at(880, 240, 1, mirrored(laurel)),
  at(330, 450, 2, dinosaur()),
  at(1420, 450, 2.5, mirrored(fox())),
  stroke('M205 832H565M1330 832H1580', '#E9CF9A', 3),
)

/**
 * Draws a smiling bubble whose tail points to the lower left. Positions and sizes are fractions of
 * `radius`, but the outline keeps its width of 2. Body and tail form a single path. With (40, 42)
 * and radius 22, the tip of the tail is at (23.5, 65.76).
 */
function drawSpeechBubble(x: number, y: number, radius: number, colour: string) {
  return group(
    solid(`${ellipse(x, y, radius, radius * 0.84)}M${x - radius * 0.2} ${y + radius * 0.7}L${x - radius * 0.75} ${y + radius * 1.08}L${x - radius * 0.72} ${y + radius * 0.4}Z`, colour, { line: 2, shade: 4, light: 0 }),
    flat(ellipse(x - radius * 0.34, y - radius * 0.12, radius * 0.12) + ellipse(x + radius * 0.34, y - radius * 0.12, radius * 0.12), palette.ink),
    stroke(`M${x - radius * 0.24} ${y + radius * 0.24}Q${x} ${y + radius * 0.46} ${x + radius * 0.24} ${y + radius * 0.24}`, palette.ink, radius * 0.1),
  )
}

/**
 * The disc has radius 44 around the middle of a 97 x 97 picture, which leaves 4.5 on each side for
 * the outline. `elements` use the coordinates of the whole badge and lie on top of the disc.
 */
const drawBadge = (colour: string, elements: string) => drawing(97, 97, group(solid(ellipse(48.5, 48.5, 44), colour, { line: 2.4, shade: 7, light: 3 }), elements), 2)
/**
 * Eight petals, 45 degrees apart. Each starts 8 above the centre, so a small hole stays open in
 * the middle. They are already moved to (48.5, 48.5) and fit only a picture of the badge's size.
 */
const petals = ['#FF6B57', palette.acts, '#FFD43C', '#8AD65E', '#3DBB6B', '#3FB8E8', '#5B7FE8', '#B070E0'].map((colour, i) => at(48.5, 48.5, 1, flat('M-2 -8Q-14 -20 -6 -31Q10 -30 10 -15Z', colour), i * 45)).join('')

/**
 * The second speech bubble is drawn around (0, 0) and mirrored before it is moved. Mirroring it at
 * its final position would throw it to the other side of the origin.
 */
export const sharing = {
  'student/share_bg.png': drawing(750, 1334, poster),
  'student/share2_bg.png': drawing(1760, 1001, certificate),
  'student/wechat_ic.png': drawBadge('#52C95A', drawSpeechBubble(40, 42, 22, '#FFFFFF') + at(62, 58, 1, mirrored(drawSpeechBubble(0, 0, 17, '#F4FBEF')))),
  'student/moments_ic.png': drawBadge('#FFFFFF', petals),
}
