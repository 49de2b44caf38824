/** Scene of the game 找不同 (spot the difference): a park with a picnic, a pond and a playground. */
import type { Person } from '../kit/people'
import type { Scene } from './scene'
import { palette } from '@/config/palette'
import { animals } from '../kit/animals'
import { darker } from '../kit/colour'
import { hedgehog, toadstool } from '../kit/creatures'
import { face } from '../kit/face'
import * as food from '../kit/food'
import { balloon, bird, butterfly, cloud, house, land, scatter, sun, way } from '../kit/nature'
import { child, head, people } from '../kit/people'
import { duck, sitting } from '../kit/pets'
import { bush, flower, grass, leafTree, roundTree, tulip } from '../kit/plants'
import { at, blend, box, clip, ellipse, flat, group, mirrored, solid, stroke } from '../kit/shape'
import { side } from './scene'

const smallStyle = { line: 1.4, shade: 4, light: 2 }
const normalStyle = { line: 2, shade: 7, light: 3 }
const addMirrorImage = (elements: string) => elements + mirrored(elements)
const drawLimb = (path: string, colour: string, width: number) => stroke(path, darker(colour, 0.3), width + 2.6) + stroke(path, colour, width)

const kite = group(
  solid('M0 -46L36 -4L0 52L-36 -4Z', '#FF7A5C', smallStyle),
  flat('M0 -46L36 -4H0ZM0 52L-36 -4H0Z', '#FFD43C'),
  face(0, -6, 1.1),
)
const drawBow = (x: number, y: number, colour: string) => at(x, y, 1, solid('M0 0L-13 -9V9ZM0 0L13 -9V9Z', colour, smallStyle))
function drawKiteTail(...bowColours: string[]) {
  return group(
    stroke('M0 0Q26 18 8 42T16 92', '#A8714A', 2.4),
    ...bowColours.map((colour, i) => drawBow([15, 9, 6][i]!, [18, 46, 74][i]!, colour)),
  )
}

function drawClock(hour: number, minute: number) {
  const drawHand = (degrees: number, length: number, width: number) => at(0, 0, 1, stroke(`M0 2V${-length}`, palette.ink, width), degrees)
  return group(
    solid(ellipse(0, 0, 31), '#FFFFFF', { line: 3.4, shade: 3, light: 0 }),
    ...[0, 90, 180, 270].map(degrees => at(0, 0, 1, stroke('M0 -26V-24', '#C98F55', 4), degrees)),
    drawHand(hour * 30 + minute / 2, 13, 7),
    drawHand(minute * 6, 20, 5),
    flat(ellipse(0, 0, 4), palette.wrong),
  )
}
const clockTower = group(
  solid(box(-38, -150, 76, 150), '#FBE3B0', normalStyle),
  solid('M-50 -148L0 -204L50 -148Z', '#E8694A', normalStyle),
  stroke('M0 -204V-222', '#94654A', 3),
  flat('M0 -222L22 -215L0 -208Z', palette.chosen),
  flat('M-11 0V-34Q0 -50 11 -34V0Z', '#8E5A48'),
  flat('M-26 -62H-14V-44H-26ZM14 -62H26V-44H14Z', '#A9CFE8'),
)

function drawOwl(isAwake: boolean) {
  const eye = isAwake
    ? solid(ellipse(11, -30, 10), '#FFFFFF', { ...smallStyle, shade: 0, light: 0 }) + flat(ellipse(10, -30, 4.6), palette.ink)
    : solid(ellipse(11, -30, 10), '#B9845A', { ...smallStyle, shade: 0, light: 0 }) + stroke('M4 -29Q11 -23 18 -29', palette.ink, 2.6)
  return group(
    addMirrorImage(solid('M8 -42Q20 -56 25 -54Q27 -44 22 -34Z', '#A8714A', smallStyle)),
    solid('M-25 4Q-30 -46 0 -48Q30 -46 25 4Z', '#B9845A', smallStyle),
    flat('M-15 4Q-18 -18 0 -20Q18 -18 15 4Z', '#F7DDB5'),
    stroke('M-7 -10l4 4l4 -4M1 -4l4 4l4 -4', '#C99A6B', 2),
    addMirrorImage(eye),
    flat('M-4 -25H4L0 -16Z', '#FFB03C'),
  )
}

/** Draws a person who sits on a blanket or a bench. The person is about 90 high. */
function drawSittingPerson(person: Person, trouserColour: string, armPath = 'M12 -33Q21 -27 20 -17') {
  const { shirt, skin = '#FFD9B8' } = person
  return group(
    addMirrorImage(drawLimb('M7 -10Q20 -14 23 -3', trouserColour, 9)),
    addMirrorImage(solid(ellipse(25, 0, 8, 6), palette.wrong, { ...smallStyle, shade: 2 })),
    solid(box(-14, -38, 28, 32, 10), shirt, smallStyle),
    addMirrorImage(drawLimb(armPath, skin, 5.5)),
    at(-32, -82, 0.32, head(person)),
  )
}

const sunHat = group(
  solid(ellipse(0, 0, 33, 8), '#FFE08A', smallStyle),
  solid('M-18 -1Q-18 -22 0 -22Q18 -22 18 -1Q0 4 -18 -1Z', '#FFE08A', smallStyle),
  stroke('M-18 -5Q0 0 18 -5', '#FF7A8A', 5),
)

const bench = group(
  flat(ellipse(0, 4, 100, 9), '#3A6A30', 0.25),
  stroke('M-74 0V-64M74 0V-64', '#5B6B8A', 8),
  ...[-66, -49, -28].map(y => solid(box(-92, y, 184, 12, 5), '#D99A5B', smallStyle)),
)

function drawIceCream(...scoopColours: string[]) {
  return group(
    solid('M-17 0H17L0 50Z', '#F2B866', smallStyle),
    clip('M-17 0H17L0 50Z', stroke('M-16 6L10 38M-4 0L16 24M16 6L-10 38M4 0L-16 24', '#C98A3C', 2)),
    ...scoopColours.map((colour, i) => solid(ellipse(0, -5 - i * 19, 18 - i * 1.5, 15), colour, smallStyle)),
  )
}
const parasol = group(
  stroke('M0 0V-150', '#FFFFFF', 6),
  solid('M-86 -112Q-70 -176 0 -178Q70 -176 86 -112Q71 -122 57 -112Q43 -122 29 -112Q14 -122 0 -112Q-14 -122 -29 -112Q-43 -122 -57 -112Q-71 -122 -86 -112Z', '#FF7A8A', normalStyle),
  flat('M0 -177Q-50 -160 -57 -112Q-43 -122 -29 -112Q-24 -158 0 -177Q24 -158 29 -112Q43 -122 57 -112Q50 -160 0 -177Z', '#FFFFFF', 0.92),
  solid(ellipse(0, -181, 6), palette.chosen, smallStyle),
)
const cartWheel = solid(ellipse(0, 0, 20), '#FFFFFF', { line: 4, shade: 0, light: 0 }) + stroke('M-18 0H18M0 -18V18M-13 -13L13 13M13 -13L-13 13', '#7A8AA8', 2.4) + flat(ellipse(0, 0, 5), '#FF7A8A')
const iceCreamCart = group(
  flat(ellipse(0, 20, 96, 9), '#3A6A30', 0.25),
  solid(box(-72, -62, 144, 64, 10), '#8ED8F0', normalStyle),
  flat(box(-72, -32, 144, 10), '#FFFFFF', 0.9),
  solid(box(-80, -72, 160, 14, 7), '#FFF6E0', smallStyle),
  at(-44, 2, 1, cartWheel),
  at(44, 2, 1, cartWheel),
)

const slide = group(
  flat(ellipse(40, 2, 92, 8), '#3A6A30', 0.22),
  stroke('M-34 0V-92M-10 0V-92', darker('#4FB8F0', 0.2), 7),
  stroke('M-34 -16H-10M-34 -34H-10M-34 -52H-10M-34 -70H-10', '#FFD43C', 5),
  solid('M-10 -84Q34 -78 58 -38Q78 -8 120 -10V2Q68 6 44 -32Q26 -64 -10 -66Z', '#FFB52E', normalStyle),
  stroke('M-34 -140V-84M-10 -140V-84', darker('#4FB8F0', 0.2), 5),
  solid('M-56 -138L-22 -166L12 -138Z', '#FF7A5C', smallStyle),
)

const seesaw = group(
  flat(ellipse(0, 4, 92, 8), '#3A6A30', 0.22),
  solid('M-16 2L0 -30L16 2Z', '#4FB8F0', smallStyle),
  at(0, -30, 1, group(
    at(-68, -4, 0.84, sitting(animals.pig, '#FFB8C6', '#FFE3E8')),
    at(66, -4, 0.72, sitting(animals.mouse, '#C3CBDB', '#F1F4FA')),
    solid(box(-94, -6, 188, 10, 5), '#FFC93C', smallStyle),
  ), -9),
)

const treeCrownCircles = [[0, 0, 92], [-82, 36, 70], [84, 34, 72], [-104, 96, 56], [110, 94, 54], [-40, 92, 74], [48, 92, 76], [-46, -44, 64], [52, -42, 62], [60, 20, 70], [-50, 20, 70], [84, -10, 52]] as const
const appleTree = group(
  flat(ellipse(0, 402, 120, 14), '#3A6A30', 0.25),
  solid('M-48 400Q-28 330 -34 250L-84 150L-64 140L-18 200L-10 120H18L20 196L66 138L84 150L38 252Q34 334 58 400Q30 408 12 398Q-14 410 -48 400Z', '#A8714A', { line: 2.4, shade: 9, light: 0 }),
  stroke('M-16 380Q-8 340 -14 310M30 388Q22 352 26 330M-6 240V216', '#8A5A38', 3),
  solid(treeCrownCircles.map(([x, y, r]) => ellipse(x, y, r, r * 0.86)).join(''), '#7CC75C', { line: 2.4, shade: 20, light: 9 }),
  scatter(5, 26, (random, i) => {
    const [x, y, r] = treeCrownCircles[i % treeCrownCircles.length]!
    return at(x + (random() - 0.5) * r, y + (random() - 0.5) * r, 1, stroke('M-12 0q6 7 12 1q6 6 12 -1', '#5DAF45', 3.4, 0.7))
  }).join(''),
  ...[[-96, 40], [-30, -50], [42, -12], [-50, 78], [104, 66], [74, -60], [-6, 28], [30, 104], [-112, 112]].map(([x, y]) =>
    solid(ellipse(x!, y!, 10), '#FF5A52', smallStyle) + flat(ellipse(x! - 3, y! - 4, 2.6), '#FFFFFF', 0.8)),
)

const hollowPath = ellipse(112, 372, 33, 37)
const blanketPath = 'M262 646H560L620 776H196Z'
const blanketPattern = [0, 1, 2, 3].map(i => stroke(`M${244 - i * 16 + 14} ${662 + i * 34}H${564 + i * 16}`, '#FFFFFF', 12, 0.5)).join('')
  + [0, 1, 2, 3, 4, 5, 6].map(i => stroke(`M${286 + i * 42} 646L${228 + i * 60} 776`, '#FFFFFF', 12, 0.5)).join('')

const basket = group(
  stroke('M-34 -30Q0 -84 34 -30', darker('#D99A5B', 0.3), 9),
  stroke('M-34 -30Q0 -84 34 -30', '#D99A5B', 6),
  at(-30, -66, 0.44, food.banana),
  at(-4, -68, 0.4, food.grape),
  solid('M-42 -34H42L34 4H-34Z', '#D99A5B', smallStyle),
  stroke('M-38 -20H38M-36 -8H36', '#B9743C', 2.6),
  stroke('M-24 -32L-20 2M-8 -32L-7 2M8 -32L7 2M24 -32L20 2', '#B9743C', 2.6),
)

const flowerColours = ['#FF6B6B', '#FFD43C', '#FF9DB7', '#B48BEF', '#FF9A3C']
const grandmother: Person = { kind: 'woman', hair: '#E4E2EA', shirt: '#A98BDD' }
const iceCreamSeller: Person = { kind: 'man', hair: '#5A4038', shirt: '#FFFFFF' }

export const park: Scene = [
  blend(box(0, 0, side, 330), ['#7FD0F5', '#BFEAFA', '#FBF9E0']),
  sun(726, 66, 32),
  cloud(330, 62, 0.8),
  cloud(610, 150, 0.6, 0.85),
  cloud(420, 190, 0.5, 0.8),
  at(590, 60, 0.9, bird()),
  at(622, 46, 0.8, bird()),
  land([[0, 262], [170, 226], [350, 260], [540, 214], [700, 246], [side, 222]], 500, '#BFE6C6', '#CDEBC0'),
  ...[250, 286, 330, 372, 420, 560, 596, 752, 790].map((x, i) => at(x, 286 - i % 2 * 8, 0.52 + i % 3 * 0.08, i % 4 ? roundTree(['#93CF83', '#A6D992', '#86C68C'][i % 3]!) : leafTree(['#FFC4D4', '#FFE3EA', '#FFFFFF', '#FF9DB7'], i))),
  at(752, 300, 0.95, house({ wall: '#D6EBF7', roof: '#6A93C4' })),
  at(578, 304, 0.85, house({ wall: '#FFF1D0', roof: '#F2845C' })),
  at(664, 308, 1, clockTower),
  { x: 626, y: 156, width: 76, height: 76, usual: at(664, 194, 1, drawClock(3, 0)), changed: at(664, 194, 1, drawClock(9, 30)) },
  { x: 466, y: 24, width: 92, height: 118, usual: at(512, 134, 1, balloon(['#FF8F5E', '#FFE9A8'])), changed: at(512, 134, 1, balloon(['#5CB8EC', '#FFE9A8'])) },
  land([[0, 312], [240, 288], [480, 306], [side, 296]], side, '#B3E293', '#9AD872'),
  way([[660, 306, 30], [600, 330, 40], [470, 352, 54], [420, 410, 74], [520, 480, 100], [560, 560, 130], [420, 640, 190], [200, 810, 300]], '#F9E7C2'),
  // Pond with ducks
  solid('M470 396Q480 344 600 340Q760 336 830 356V470Q720 482 600 466Q464 450 470 396Z', '#E9DDA8', { line: 0, shade: 0, light: 0 }),
  blend('M482 396Q490 352 606 349Q760 345 830 364V460Q720 472 606 457Q476 442 482 396Z', ['#8ADDF2', '#56BFE6']),
  stroke('M530 380q16 6 34 0M640 372q18 6 38 0M700 440q18 6 38 0M580 436q14 5 30 0M752 384q14 5 30 0', '#FFFFFF', 3, 0.7),
  flat(ellipse(748, 396, 34, 10) + ellipse(700, 372, 18, 6), '#5DB85A'),
  at(750, 380, 0.32, animals.frog),
  { x: 540, y: 344, width: 110, height: 72, usual: at(596, 406, 1.2, duck()), changed: at(594, 406, 1.2, mirrored(duck())) },
  at(560, 440, 0.6, duck('#FFD84A')),
  at(602, 444, 0.54, duck('#FFD84A')),
  ...[486, 498, 512].map((x, i) => stroke(`M${x} 446Q${x - 4} 410 ${x + 2} ${388 + i * 8}`, '#6DA83A', 3.4) + flat(box(x - 3, 378 + i * 8, 9, 24, 4.5), '#94654A')),
  scatter(10, 30, (random, i) => at(random() * side, 470 + i * 11, 0.7 + i * 0.012, i % 6 ? grass('#7FC562') : flower(['#FFFFFF', '#FFE27A'][i % 12 ? 0 : 1]!))).join(''),
  // Playground
  at(340, 426, 1.05, slide),
  at(318, 340, 0.62, drawSittingPerson({ ...people.boy, hair: '#E8A04A', shirt: '#62C95A' }, '#5B7FC7', 'M12 -32Q26 -38 27 -54')),
  at(322, 560, 1, seesaw),
  // Boy with a kite
  stroke('M486 470Q480 250 352 128', '#FFFFFF', 2, 0.9),
  at(352, 128, 0.9, kite),
  { x: 330, y: 176, width: 60, height: 92, usual: at(350, 175, 0.94, drawKiteTail('#62C95A', '#FF7A5C', '#4FB8F0')), changed: at(350, 175, 0.94, drawKiteTail('#62C95A')) },
  at(460, 526, 1.05, child({ ...people.boy, shirt: '#FFB52E' })),
  // Old tree with an owl, and a bench
  at(112, 92, 1, appleTree),
  solid(hollowPath, '#6B4630', { ...smallStyle, shade: 0, light: 0 }),
  { x: 78, y: 334, width: 70, height: 76, usual: clip(hollowPath, at(112, 404, 1.15, drawOwl(true))), changed: clip(hollowPath, at(112, 404, 1.15, drawOwl(false))) },
  at(232, 300, 1, stroke('M0 -74V-40', '#94654A', 2.4) + solid('M-20 -22L0 -42L20 -22V12H-20Z', '#FFD43C', smallStyle) + flat(ellipse(0, -6, 7), '#6B4630') + solid('M-27 -20L0 -46L27 -20L22 -16L0 -36L-22 -16Z', '#FF7A5C', smallStyle)),
  at(128, 590, 1, bench),
  at(86, 568, 1.06, drawSittingPerson(grandmother, '#7A6AA8', 'M12 -32Q20 -20 8 -18')),
  at(86, 552, 1, solid(box(-21, -17, 42, 24, 3), '#4FB8F0', smallStyle) + stroke('M0 -16V6', '#FFFFFF', 2)),
  { x: 50, y: 462, width: 72, height: 50, usual: at(86, 498, 1, sunHat), changed: '' },
  at(176, 566, 1, sitting(animals.cat, '#FFA94D')),
  // Ice cream cart
  at(690, 596, 1, parasol),
  at(668, 560, 1.1, drawSittingPerson(iceCreamSeller, '#5B7FC7')),
  at(700, 590, 1.05, iceCreamCart),
  at(700, 548, 0.5, drawIceCream('#9A6A50')),
  at(732, 548, 0.5, drawIceCream('#8FD9A8')),
  at(668, 548, 0.5, drawIceCream('#FFB0C8')),
  at(556, 634, 1.15, child({ ...people.girl, shirt: '#FF7A8A' })),
  { x: 560, y: 474, width: 52, height: 108, usual: at(586, 536, 0.86, drawIceCream('#FF9DB7', '#FFF3C9')), changed: at(586, 536, 0.86, drawIceCream('#FF9DB7', '#FFF3C9', '#9A6A50')) },
  // Picnic
  solid(blanketPath, '#FF8A80', { line: 2, shade: 4, light: 2 }),
  clip(blanketPath, blanketPattern),
  at(300, 690, 1.2, drawSittingPerson(people.girl, '#FFFFFF')),
  at(414, 672, 1.2, drawSittingPerson(people.boy, '#8A6AC0', 'M12 -32Q26 -36 27 -50')),
  at(520, 704, 1.05, basket),
  at(330, 704, 0.56, food.watermelon),
  at(440, 712, 0.5, food.cake),
  at(250, 714, 0.44, food.milk),
  { x: 386, y: 704, width: 52, height: 56, usual: at(388, 708, 0.48, food.apple), changed: at(388, 708, 0.48, food.pear) },
  at(120, 740, 1.45, sitting(animals.dog, '#F5CF9C', '#FFF6E6')),
  // Foreground: hedgehog, flowers and toadstool
  at(690, 700, 1.1, hedgehog()),
  at(760, 815, 2.2, bush('#6DBB4F')),
  ...[634, 658, 734, 757, 780].map((x, i) => at(x, 790 - i % 2 * 8, 1.7, i % 2 ? tulip(flowerColours[i]!) : flower(flowerColours[i]!))),
  { x: 672, y: 716, width: 50, height: 80, usual: '', changed: at(696, 792, 1.8, flower('#FFFFFF')) },
  { x: 6, y: 632, width: 62, height: 66, usual: at(37, 694, 1.08, toadstool()), changed: at(37, 694, 0.6, toadstool()) },
  at(620, 664, 1.3, butterfly('#B48BEF'), 15),
]
