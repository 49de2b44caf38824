/** Backgrounds of the student's and the teacher's sign-in screen. */
import { palette } from '@/config/palette'
import { drawToyAbacus } from './shared/abacus'
import { createDrawing } from './shared/drawing'
import { backgroundHeight, backgroundWidth, createRandomItems, drawCloud, drawHotAirBalloon, drawHouse, drawLand, drawSky, drawSun } from './shared/landscape'
import { drawPerson, people } from './shared/people'
import { drawBush, drawFlower, drawGrass, drawRoundTree, drawTulip } from './shared/plants'
import { clipToPath, drawShape, fillPath, fillWithGradient, getEllipsePath, getHeartPath, getRectanglePath, getStarPath, joinElements, mirrorElements, placeAt, strokePath } from './shared/svg'

/**
 * `y` is the height of both ends, and `x` the middle between them. For (1030, 640, 720) the outer
 * band goes from x = 310 to 1750, and its top would be at y = -80. The upper part of the rainbow
 * therefore lies outside the picture, and mainly its sides are visible.
 */
function drawRainbow(x: number, y: number, radius: number) {
  return ['#FF9C8F', '#FFC46B', '#FFE98A', '#A5E39A', '#8FD0F5', '#C0A9F0'].map((colour, i) => strokePath(`M${x - radius + 16 * i} ${y}A${radius - 16 * i} ${radius - 16 * i} 0 0 1 ${x + radius - 16 * i} ${y}`, colour, 17, 0.55)).join('')
}

function drawStudentSignIn() {
  const beadColours = ['#FF8F5E', palette.chosen, '#62D06B', '#4FB8F0', '#B48BEF']
  // Painted from the back to the front. The first hill is filled only down to y = 1000, which is
  // enough because the second one covers everything from about 770 to 1152. The hills and most
  // positions are literal numbers for a width of 2048, so they don't follow a change of
  // `backgroundWidth`. People are mirrored first and placed afterwards, so that each turns around
  // its own origin and stays at its x. The spread copies `people.girl` and `people.boy`, so other
  // pictures keep the original hair and shirt colours. In the last row, `i % 5` repeats five
  // plants, two of which are grass.
  return [
    drawSky('#8FD9F7', '#CDEFFA', '#FFF8DC', '#FFF8DC'),
    drawSun(330, 180, 60),
    drawRainbow(1030, 640, 720),
    drawCloud(560, 120, 1.4),
    drawCloud(1480, 110, 1.6),
    drawCloud(1860, 330, 1.1),
    drawCloud(190, 420, 1.1),
    placeAt(1740, 330, 1.7, drawHotAirBalloon(['#FF8F5E', '#FFE08A'])),
    placeAt(1930, 210, 1.1, drawHotAirBalloon(['#62D06B', '#E7F7A8'])),
    drawLand([[0, 620], [260, 540], [560, 620], [1000, 560], [1500, 630], [1800, 550], [2048, 600]], 1000, '#B5E59B', '#A9DF88'),
    placeAt(250, 610, 1.1, drawRoundTree('#86CC6B')),
    placeAt(330, 612, 0.8, drawRoundTree('#93D478')),
    placeAt(1560, 640, 0.9, drawRoundTree('#86CC6B')),
    drawLand([[0, 760], [350, 700], [900, 770], [1450, 760], [1800, 700], [2048, 730]], 1152, '#93D66A', '#7CC552'),
    fillPath(getEllipsePath(260, 842, 250, 14), '#4F8F3A', 0.3),
    placeAt(20, 560, 1.55, drawToyAbacus([3, 8, 6, 1, 5, 7], beadColours)),
    placeAt(1830, 805, 3, drawHouse({ wallColour: '#FFF1D2', roofColour: '#F2845C' })),
    placeAt(1630, 790, 1.9, drawRoundTree('#6DBB4F')),
    placeAt(2010, 850, 1.6, drawBush('#6DBB4F')),
    drawLand([[0, 950], [400, 930], [1000, 1010], [1600, 940], [2048, 930]], 1152, '#7FC956', '#68B545'),
    placeAt(150, 1085, 3, drawPerson(people.boy)),
    placeAt(350, 1100, 2.6, mirrorElements(drawPerson({ ...people.girl, hair: '#5A4038', shirt: '#FFC23C' }))),
    placeAt(1700, 1085, 3, mirrorElements(drawPerson(people.girl))),
    placeAt(1880, 1100, 2.5, drawPerson({ ...people.boy, hair: '#4F4148', shirt: '#62C96B' }, '#A8714A')),
    createRandomItems(5, 40, (random, i) => placeAt(random() * backgroundWidth, 1090 + random() * 60, 1 + random() * 0.7, [drawFlower('#FFFFFF'), drawGrass('#8FD662'), drawTulip('#FF6B6B'), drawFlower('#FFD0DC'), drawGrass('#8FD662')][i % 5]!)).join(''),
  ].join('')
}

function drawTeacherSignIn() {
  // Takes any path, so the shapes from the helpers and the handwritten ones look as if drawn with
  // the same piece of chalk.
  const drawChalkLine = (path: string, colour: string) => strokePath(path, colour, 5, 0.9)
  // Coordinates are relative to the board, which is 990 x 580. The writing surface starts 26
  // inside the wooden frame, and the darker strip along its top is painted over it. The drawings
  // keep to the left and right margins, because the toy abacus is later placed over the middle.
  // The sun is one path: a circle with radius 26 and eight separate rays, with a gap between them.
  const blackboard = joinElements(
    drawShape(getRectanglePath(0, 0, 990, 580, 20), '#D99A5B', { line: 4, shade: 10, light: 5 }),
    fillPath(getRectanglePath(26, 26, 938, 528, 8), '#3F8F74'),
    fillPath(getRectanglePath(26, 26, 938, 12), '#357C64'),
    drawChalkLine(`${getEllipsePath(110, 110, 26)}M110 66v-14M110 168v-14M66 110h-14M168 110h-14M79 79l-9 -9M141 79l9 -9M79 141l-9 9M141 141l9 9`, '#FFE98A'),
    drawChalkLine(getStarPath(870, 115, 34), '#FFE98A'),
    drawChalkLine(getStarPath(800, 90, 17), '#FFFFFF'),
    drawChalkLine(getHeartPath(110, 460, 62), '#FFB0C0'),
    drawChalkLine('M850 470V500M850 470m-16 -14a16 16 0 1 1 32 0a16 16 0 1 1 -32 0M850 490q16 -16 24 -8', '#A9E0FF'),
  )
  // The board is placed at (170, 80) with scale 1, so it ends at x = 1160, and the window starts
  // 50 further right. The window's content uses its own 250 x 330 coordinates and is then scaled
  // by 0.92 to 230 x 303.6. The skirting strip covers y = 868 to 886 and so hides the seam at 880,
  // where the floor starts. The five leaves of the plant share one base point at y = -38, just
  // below the rim of the pot at -40, and fan out from -38 to 38 degrees.
  return [
    drawSky('#FFF3CF', '#FFEDB8', '#FFE6A0'),
    fillPath(getRectanglePath(0, 880, backgroundWidth, 280), '#E9B97C'),
    fillPath(getRectanglePath(0, 868, backgroundWidth, 18), '#D69F5F'),
    ...[0, 1, 2, 3, 4, 5, 6, 7, 8].map(i => strokePath(`M${i * 256 + 40} 890L${(i * 256 + 40 - 1024) * 1.35 + 1024} 1152`, '#DBA665', 4)),
    placeAt(170, 80, 1, blackboard),
    placeAt(1210, 110, 0.92, joinElements(
      drawShape(getRectanglePath(0, 0, 250, 330, 16), '#FFFFFF', { line: 4, shade: 8, light: 0 }),
      fillWithGradient(getRectanglePath(16, 16, 218, 298, 8), ['#A9DFF8', '#E4F7F5']),
      drawCloud(110, 90, 0.7),
      clipToPath(getRectanglePath(16, 16, 218, 298, 8), joinElements(
        drawLand([[0, 240], [110, 205], [250, 250]], 330, '#A6DE88'),
        placeAt(170, 260, 1, drawRoundTree('#7CC45F')),
      )),
      strokePath('M125 16V314M16 165H234', '#FFFFFF', 10),
    )),
    placeAt(345, 180, 1.8, drawToyAbacus([2, 7, 5, 8, 1, 6, 4], ['#FF8F5E', '#FFC93C', '#62C96B', '#4FB8F0', '#B48BEF'])),
    placeAt(330, 1050, 5, drawPerson(people.woman)),
    placeAt(1010, 1085, 3.4, mirrorElements(drawPerson({ ...people.boy, shirt: '#62C96B' }))),
    placeAt(800, 1100, 3.3, drawPerson({ ...people.girl, shirt: '#FFB03C' })),
    placeAt(1290, 990, 2, joinElements(
      drawShape('M-24 0L-30 -40H30L24 0Z', '#F2845C', { line: 1.4, shade: 5, light: 2 }),
      ...[-38, -18, 0, 18, 38].map((degrees, i) => placeAt(0, -38, 1, drawShape('M0 0Q-14 -34 0 -62Q14 -34 0 0Z', i % 2 ? '#5CB56A' : '#74C97A', { line: 1, shade: 3, light: 1 }), degrees)),
    )),
  ].join('')
}

/**
 * Drawing happens on import, so an error in a helper appears there and not when an image is
 * written.
 */
export const signInBackgrounds = {
  'bg_login.webp': createDrawing(backgroundWidth, backgroundHeight, drawStudentSignIn()),
  'LogIn_bg.webp': createDrawing(backgroundWidth, backgroundHeight, drawTeacherSignIn()),
}
