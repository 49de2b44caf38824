/** Backgrounds of the student's and the teacher's sign-in screen. */
import { palette } from '@/config/palette'
import { toyAbacus } from './kit/abacus'
import { drawing } from './kit/drawing'
import { balloon, cloud, height, house, land, scatter, sky, sun, width } from './kit/nature'
import { child, people } from './kit/people'
import { bush, flower, grass, roundTree, tulip } from './kit/plants'
import { at, blend, box, clip, ellipse, flat, group, heart, mirrored, solid, star, stroke } from './kit/shape'

/**
 * Draws six half circles from the outermost colour to the innermost. The radius shrinks by 16 per
 * band while the line is 17 wide, so neighbouring bands overlap by 1 and no gap appears. The last
 * radius is `radius - 80`, so `radius` must be larger than 80.
 */
function drawRainbow(x: number, y: number, radius: number) {
  return ['#FF9C8F', '#FFC46B', '#FFE98A', '#A5E39A', '#8FD0F5', '#C0A9F0'].map((colour, i) => stroke(`M${x - radius + 16 * i} ${y}A${radius - 16 * i} ${radius - 16 * i} 0 0 1 ${x + radius - 16 * i} ${y}`, colour, 17, 0.55)).join('')
}

function drawStudentSignIn() {
  const beadColours = ['#FF8F5E', palette.chosen, '#62D06B', '#4FB8F0', '#B48BEF']
  // Later elements cover earlier ones, so the list goes from the sky to the plants at the front.
  // The rainbow's ends at y = 640 disappear behind the first hill, which is why the hill has to
  // follow it. The shadow ellipse likewise has to come before the abacus that stands on it.
  return [
    sky('#8FD9F7', '#CDEFFA', '#FFF8DC', '#FFF8DC'),
    sun(330, 180, 60),
    drawRainbow(1030, 640, 720),
    cloud(560, 120, 1.4),
    cloud(1480, 110, 1.6),
    cloud(1860, 330, 1.1),
    cloud(190, 420, 1.1),
    at(1740, 330, 1.7, balloon(['#FF8F5E', '#FFE08A'])),
    at(1930, 210, 1.1, balloon(['#62D06B', '#E7F7A8'])),
    land([[0, 620], [260, 540], [560, 620], [1000, 560], [1500, 630], [1800, 550], [2048, 600]], 1000, '#B5E59B', '#A9DF88'),
    at(250, 610, 1.1, roundTree('#86CC6B')),
    at(330, 612, 0.8, roundTree('#93D478')),
    at(1560, 640, 0.9, roundTree('#86CC6B')),
    land([[0, 760], [350, 700], [900, 770], [1450, 760], [1800, 700], [2048, 730]], 1152, '#93D66A', '#7CC552'),
    flat(ellipse(260, 842, 250, 14), '#4F8F3A', 0.3),
    at(20, 560, 1.55, toyAbacus([3, 8, 6, 1, 5, 7], beadColours)),
    at(1830, 805, 3, house({ wall: '#FFF1D2', roof: '#F2845C' })),
    at(1630, 790, 1.9, roundTree('#6DBB4F')),
    at(2010, 850, 1.6, bush('#6DBB4F')),
    land([[0, 950], [400, 930], [1000, 1010], [1600, 940], [2048, 930]], 1152, '#7FC956', '#68B545'),
    at(150, 1085, 3, child(people.boy)),
    at(350, 1100, 2.6, mirrored(child({ ...people.girl, hair: '#5A4038', shirt: '#FFC23C' }))),
    at(1700, 1085, 3, mirrored(child(people.girl))),
    at(1880, 1100, 2.5, child({ ...people.boy, hair: '#4F4148', shirt: '#62C96B' }, '#A8714A')),
    scatter(5, 40, (random, i) => at(random() * width, 1090 + random() * 60, 1 + random() * 0.7, [flower('#FFFFFF'), grass('#8FD662'), tulip('#FF6B6B'), flower('#FFD0DC'), grass('#8FD662')][i % 5]!)).join(''),
  ].join('')
}

function drawTeacherSignIn() {
  // Gives the chalk drawings one common line width and a slight transparency, so that a little of
  // the board shows through.
  const drawChalkLine = (path: string, colour: string) => stroke(path, colour, 5, 0.9)
  // The blackboard has its own origin at its upper left corner, and `at` moves it as a whole. In
  // the sun, the straight rays start 44 from the centre. The diagonal ones start 31 away in both
  // directions, which is also about 44. The last drawing builds its circle from two half arcs,
  // because an SVG arc that ends where it starts draws nothing.
  const blackboard = group(
    solid(box(0, 0, 990, 580, 20), '#D99A5B', { line: 4, shade: 10, light: 5 }),
    flat(box(26, 26, 938, 528, 8), '#3F8F74'),
    flat(box(26, 26, 938, 12), '#357C64'),
    drawChalkLine(`${ellipse(110, 110, 26)}M110 66v-14M110 168v-14M66 110h-14M168 110h-14M79 79l-9 -9M141 79l9 -9M79 141l-9 9M141 141l9 9`, '#FFE98A'),
    drawChalkLine(star(870, 115, 34), '#FFE98A'),
    drawChalkLine(star(800, 90, 17), '#FFFFFF'),
    drawChalkLine(heart(110, 460, 62), '#FFB0C0'),
    drawChalkLine('M850 470V500M850 470m-16 -14a16 16 0 1 1 32 0a16 16 0 1 1 -32 0M850 490q16 -16 24 -8', '#A9E0FF'),
  )
  // The floor lines move away from the middle at x = 1024 by the factor 1.35: the first goes from
  // x = 40 to about -304, the fifth only from 1064 to 1078. In the window, the hill and the tree
  // are clipped to the pane, and the white bars follow last so that they cross the view.
  return [
    sky('#FFF3CF', '#FFEDB8', '#FFE6A0'),
    flat(box(0, 880, width, 280), '#E9B97C'),
    flat(box(0, 868, width, 18), '#D69F5F'),
    ...[0, 1, 2, 3, 4, 5, 6, 7, 8].map(i => stroke(`M${i * 256 + 40} 890L${(i * 256 + 40 - 1024) * 1.35 + 1024} 1152`, '#DBA665', 4)),
    at(170, 80, 1, blackboard),
    at(1210, 110, 0.92, group(
      solid(box(0, 0, 250, 330, 16), '#FFFFFF', { line: 4, shade: 8, light: 0 }),
      blend(box(16, 16, 218, 298, 8), ['#A9DFF8', '#E4F7F5']),
      cloud(110, 90, 0.7),
      clip(box(16, 16, 218, 298, 8), group(
        land([[0, 240], [110, 205], [250, 250]], 330, '#A6DE88'),
        at(170, 260, 1, roundTree('#7CC45F')),
      )),
      stroke('M125 16V314M16 165H234', '#FFFFFF', 10),
    )),
    at(345, 180, 1.8, toyAbacus([2, 7, 5, 8, 1, 6, 4], ['#FF8F5E', '#FFC93C', '#62C96B', '#4FB8F0', '#B48BEF'])),
    at(330, 1050, 5, child(people.woman)),
    at(1010, 1085, 3.4, mirrored(child({ ...people.boy, shirt: '#62C96B' }))),
    at(800, 1100, 3.3, child({ ...people.girl, shirt: '#FFB03C' })),
    at(1290, 990, 2, group(
      solid('M-24 0L-30 -40H30L24 0Z', '#F2845C', { line: 1.4, shade: 5, light: 2 }),
      ...[-38, -18, 0, 18, 38].map((degrees, i) => at(0, -38, 1, solid('M0 0Q-14 -34 0 -62Q14 -34 0 0Z', i % 2 ? '#5CB56A' : '#74C97A', { line: 1, shade: 3, light: 1 }), degrees)),
    )),
  ].join('')
}

/**
 * Both pictures are drawn once, when the module is loaded. The keys are file names, so their
 * unequal use of capitals matters.
 */
export const signInGrounds = {
  'bg_login.webp': drawing(width, height, drawStudentSignIn()),
  'LogIn_bg.webp': drawing(width, height, drawTeacherSignIn()),
}
