/**
 * Background of the screen on which the child selects a number game: balloons, and a train full of animals below the
 * tiles.
 */
import { palette } from '@/config/palette'
import { animals } from '../kit/animals'
import { rainbow } from '../kit/cards'
import { digit } from '../kit/digits'
import { drawing } from '../kit/drawing'
import { elephantHead } from '../kit/elephant'
import { cloud, land, scatter, sky, sun } from '../kit/nature'
import { bush, flower, grass, roundTree, tulip } from '../kit/plants'
import { at, box, ellipse, flat, group, rail, solid, stroke } from '../kit/shape'

function drawDigitBalloon(value: number, colour: string) {
  return group(
    stroke('M0 62Q-12 96 2 128Q14 156 0 184', '#FFFFFF', 4),
    solid('M-9 74L0 58L9 74Z', colour, { line: 3, shade: 3, light: 0 }),
    solid('M0 -62C42 -62 56 -30 52 -4C48 30 20 62 0 62C-20 62 -48 30 -52 -4C-56 -30 -42 -62 0 -62Z', colour, { line: 4, shade: 10, light: 6 }),
    flat(ellipse(-26, -32, 8, 13), '#FFFFFF', 0.7),
    digit(value, 2, 0, 62, '#FFFFFF'),
  )
}

const drawWheels = (...positions: number[]) => positions.map(x => solid(ellipse(x, 0, 22), '#5B6B8A', { line: 4, shade: 6, light: 3 }) + flat(ellipse(x, 0, 8), '#DCE2EC')).join('')

function drawWagon(value: number, colour: string, rider: string) {
  return group(
    stroke('M80 -34H138', '#5B6B8A', 11),
    at(0, -124, 0.72, rider),
    solid('M-92 -82H92L84 -10Q82 0 72 0H-72Q-82 0 -84 -10Z', colour, { line: 5, shade: 11, light: 6 }),
    flat(ellipse(0, -41, 32), '#FFFDF4'),
    digit(value, 0, -41, 40, palette.ink),
    drawWheels(-50, 50),
  )
}

const locomotive = group(
  solid('M78 -104L70 -168H118L110 -104Z', '#FFC93C', { line: 5, shade: 9, light: 5 }),
  solid(box(-10, -116, 160, 116, 34), '#FF7A5C', { line: 5, shade: 13, light: 7 }),
  flat('M-110 -190H10V-60H-110Z', '#6B5078'),
  at(-50, -112, 0.34, elephantHead('happy')),
  solid('M-122 -86H22V0H-122Z', '#4FB8F0', { line: 5, shade: 11, light: 6 }),
  rail('M-112 -90V-196M12 -90V-196', '#4FB8F0', 12),
  solid(box(-138, -222, 176, 32, 15), '#FFC93C', { line: 5, shade: 9, light: 5 }),
  solid('M146 -36L196 6H146Z', '#FFC93C', { line: 5, shade: 8, light: 4 }),
  solid(ellipse(150, -72, 15, 19), '#FFF3B0', { line: 4, shade: 5, light: 2 }),
  drawWheels(-84, -14, 56, 118),
)

const train = group(
  stroke('M-20 1040H1940', '#B98455', 22),
  `<path d="M-20 1040H1940" stroke="#94654A" stroke-width="34" stroke-dasharray="16 34"/>`,
  stroke('M-20 1032H1940', '#DCE2EC', 7),
  ...(['cat', 'frog', 'monkey', 'rabbit', 'pig'] as const).map((rider, i) => at(360 + i * 186, 1010, 0.84, drawWagon(i + 1, rainbow[i]!, animals[rider]))),
  at(1318, 1010, 0.84, locomotive),
)

export const park = drawing(1920, 1080, group(
  sky('#7CCBF5', '#C2E9FA', '#FFF4D9', '#FFF4D9'),
  sun(1500, 150, 60),
  cloud(420, 120, 1.4),
  cloud(1440, 330, 1.5, 0.9),
  cloud(60, 420, 1.5, 0.9),
  land([[0, 700], [400, 620], [900, 690], [1400, 620], [1920, 690]], 1080, '#BFE6B0'),
  ...[60, 180, 1700, 1830].map((x, i) => at(x, 740, 2 + i % 2 * 0.4, roundTree(['#8CCB74', '#A3D68A'][i % 2]!))),
  land([[0, 800], [500, 750], [1000, 790], [1500, 750], [1920, 800]], 1080, '#A9DE86', '#86C968'),
  ...[[90, 250, 1], [230, 160, 2], [1650, 190, 3], [1800, 300, 4]].map(([x, y, value], i) => at(x!, y!, 0.85, drawDigitBalloon(value!, rainbow[i]!))),
  scatter(71, 40, (random, i) => at(random() * 1920, 850 + random() * 220, 1.2 + random() * 0.7, [grass('#79BE5E'), flower('#FFFFFF'), tulip('#FF8FA3'), grass('#79BE5E'), flower('#FFD43C')][i % 5]!)).join(''),
  train,
  at(40, 1100, 3, bush('#74BB5E')),
  at(1890, 1100, 3, bush('#74BB5E')),
))
