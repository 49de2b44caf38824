/**
 * Background of the screen on which the child selects a number game: balloons, and a train full of animals below the
 * tiles.
 */
import { palette } from '@/config/palette'
import { animalHeads } from '../shared/animalHeads'
import { rainbowColours } from '../shared/cards'
import { drawDigit } from '../shared/digits'
import { createDrawing } from '../shared/drawing'
import { drawElephantHead } from '../shared/elephant'
import { createRandomItems, drawCloud, drawLand, drawSky, drawSun } from '../shared/landscape'
import { drawBush, drawFlower, drawGrass, drawRoundTree, drawTulip } from '../shared/plants'
import { drawOutlinedLine, drawShape, fillPath, getEllipsePath, getRectanglePath, joinElements, placeAt, strokePath } from '../shared/svg'

/**
 * Paints the park from back to front as one picture of 1920 by 1080. Balloons, wagons and the
 * locomotive are drawn around their own origin, and `placeAt` then puts them in the scene. Wagons
 * and locomotive share `drawWheels`, with the origin at the height of the wheel centres, so they
 * can stand on the same rail. Balloons and wagons take their colour from `rainbowColours` in the
 * same order, so equal numbers have equal colours.
 */
function drawDigitBalloon(value: number, colour: string) {
  return joinElements(
    strokePath('M0 62Q-12 96 2 128Q14 156 0 184', '#FFFFFF', 4),
    drawShape('M-9 74L0 58L9 74Z', colour, { line: 3, shade: 3, light: 0 }),
    drawShape('M0 -62C42 -62 56 -30 52 -4C48 30 20 62 0 62C-20 62 -48 30 -52 -4C-56 -30 -42 -62 0 -62Z', colour, { line: 4, shade: 10, light: 6 }),
    fillPath(getEllipsePath(-26, -32, 8, 13), '#FFFFFF', 0.7),
    drawDigit(value, 2, 0, 62, '#FFFFFF'),
  )
}

const drawWheels = (...positions: number[]) => positions.map(x => drawShape(getEllipsePath(x, 0, 22), '#5B6B8A', { line: 4, shade: 6, light: 3 }) + fillPath(getEllipsePath(x, 0, 8), '#DCE2EC')).join('')

/**
 * The rider is painted before the body, which hides its lower part, so that the animal seems to
 * sit inside. The bar on the right is the coupling to the next wagon.
 */
function drawWagon(value: number, colour: string, rider: string) {
  return joinElements(
    strokePath('M80 -34H138', '#5B6B8A', 11),
    placeAt(0, -124, 0.72, rider),
    drawShape('M-92 -82H92L84 -10Q82 0 72 0H-72Q-82 0 -84 -10Z', colour, { line: 5, shade: 11, light: 6 }),
    fillPath(getEllipsePath(0, -41, 32), '#FFFDF4'),
    drawDigit(value, 0, -41, 40, palette.ink),
    drawWheels(-50, 50),
  )
}

/**
 * The order makes the window: dark cab, elephant head, then the lower wall from y -86, which
 * covers the bottom of the head. The posts and the roof come after that.
 */
const locomotive = joinElements(
  drawShape('M78 -104L70 -168H118L110 -104Z', '#FFC93C', { line: 5, shade: 9, light: 5 }),
  drawShape(getRectanglePath(-10, -116, 160, 116, 34), '#FF7A5C', { line: 5, shade: 13, light: 7 }),
  fillPath('M-110 -190H10V-60H-110Z', '#6B5078'),
  placeAt(-50, -112, 0.34, drawElephantHead('happy')),
  drawShape('M-122 -86H22V0H-122Z', '#4FB8F0', { line: 5, shade: 11, light: 6 }),
  drawOutlinedLine('M-112 -90V-196M12 -90V-196', '#4FB8F0', 12),
  drawShape(getRectanglePath(-138, -222, 176, 32, 15), '#FFC93C', { line: 5, shade: 9, light: 5 }),
  drawShape('M146 -36L196 6H146Z', '#FFC93C', { line: 5, shade: 8, light: 4 }),
  drawShape(getEllipsePath(150, -72, 15, 19), '#FFF3B0', { line: 4, shade: 5, light: 2 }),
  drawWheels(-84, -14, 56, 118),
)

/**
 * Wagons stand 186 apart, from x 360 to 1104. At scale 0.84 a coupling ends 116 to the right of
 * its wagon, and the next body starts at 109 and covers the end, because it is painted later. The
 * wheels reach 1010 + 22 × 0.84 = 1028.5, the upper edge of the rail. If you change the scale,
 * adjust the spacing and the height too.
 */
const train = joinElements(
  strokePath('M-20 1040H1940', '#B98455', 22),
  `<path d="M-20 1040H1940" stroke="#94654A" stroke-width="34" stroke-dasharray="16 34"/>`,
  strokePath('M-20 1032H1940', '#DCE2EC', 7),
  ...(['cat', 'frog', 'monkey', 'rabbit', 'pig'] as const).map((rider, i) => placeAt(360 + i * 186, 1010, 0.84, drawWagon(i + 1, rainbowColours[i]!, animalHeads[rider]))),
  placeAt(1318, 1010, 0.84, locomotive),
)

/**
 * The train comes after the random plants, so none of them grows over it. The bushes have their
 * origin at y 1100, below the picture's edge, so they are cut off there.
 */
export const parkBackground = createDrawing(1920, 1080, joinElements(
  drawSky('#7CCBF5', '#C2E9FA', '#FFF4D9', '#FFF4D9'),
  drawSun(1500, 150, 60),
  drawCloud(420, 120, 1.4),
  drawCloud(1440, 330, 1.5, 0.9),
  drawCloud(60, 420, 1.5, 0.9),
  drawLand([[0, 700], [400, 620], [900, 690], [1400, 620], [1920, 690]], 1080, '#BFE6B0'),
  ...[60, 180, 1700, 1830].map((x, i) => placeAt(x, 740, 2 + i % 2 * 0.4, drawRoundTree(['#8CCB74', '#A3D68A'][i % 2]!))),
  drawLand([[0, 800], [500, 750], [1000, 790], [1500, 750], [1920, 800]], 1080, '#A9DE86', '#86C968'),
  ...[[90, 250, 1], [230, 160, 2], [1650, 190, 3], [1800, 300, 4]].map(([x, y, value], i) => placeAt(x!, y!, 0.85, drawDigitBalloon(value!, rainbowColours[i]!))),
  createRandomItems(71, 40, (random, i) => placeAt(random() * 1920, 850 + random() * 220, 1.2 + random() * 0.7, [drawGrass('#79BE5E'), drawFlower('#FFFFFF'), drawTulip('#FF8FA3'), drawGrass('#79BE5E'), drawFlower('#FFD43C')][i % 5]!)).join(''),
  train,
  placeAt(40, 1100, 3, drawBush('#74BB5E')),
  placeAt(1890, 1100, 3, drawBush('#74BB5E')),
))
