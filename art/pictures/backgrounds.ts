/** Background pictures for whole screens, for example the settings and the clock. */
import { palette } from '@/config/palette'
import { drawFish } from './shared/animalsAndObjects'
import { darkenColour } from './shared/colour'
import { createDrawing } from './shared/drawing'
import { drawFace } from './shared/face'
import { backgroundHeight, backgroundWidth, createRandomItems, drawBird, drawCloud, drawHotAirBalloon, drawHouse, drawLand, drawRoad, drawSky, drawSun } from './shared/landscape'
import { drawPerson, people } from './shared/people'
import { drawBush, drawFlower, drawGrass, drawPineTree, drawRoundTree, drawTulip } from './shared/plants'
import { drawShape, fillPath, getEllipsePath, getRectanglePath, getStarPath, joinElements, mirrorElements, placeAt, strokePath } from './shared/svg'

/** Draws the background of the teacher screens: pale colours, with hills at the bottom. */
function drawTeacherBackground() {
  // SVG paints later elements over earlier ones, so the list runs from the sky to the nearest
  // hill. Trees with an odd index stand 16 higher, and their scale cycles through 0.9, 1.1 and
  // 1.3: the tree at x 1760 has index 3 and gets y 934 and scale 0.9.
  return [
    drawSky('#FFFDF0', '#FFF8DD', '#FFF3C9'),
    drawCloud(700, 130, 1.3, 0.9),
    drawCloud(1500, 90, 1.6, 0.9),
    drawCloud(1900, 250, 1, 0.9),
    drawLand([[0, 960], [300, 890], [700, 970], [1150, 920], [1600, 980], [2048, 890]], 1152, '#EDF0BE', '#E8ECB0'),
    ...[260, 330, 1760, 1850, 1930].map((x, i) => placeAt(x, 950 - (i % 2) * 16, 0.9 + (i % 3) * 0.2, drawRoundTree('#D3E2A0', '#D9BC84'))),
    drawLand([[0, 1060], [400, 1010], [900, 1075], [1500, 1030], [2048, 1060]], 1152, '#F9E6A0', '#F7DC86'),
  ].join('')
}

/**
 * Builds a landscape at sunrise colours from layers that become greener and stronger towards the
 * bottom. The balloons are placed before the first land, so a hill would cover a balloon that is
 * moved down too far.
 */
function drawSettingsBackground() {
  // Tree size and tree colour both follow i % 3, so a given colour has one size here: the tree at
  // x 1640 has index 3 and gets y 788, scale 1.2 and the first colour. In the last layer, items 0,
  // 3, 6 and so on are flowers and the others are grass. The calls of random() give x, y and scale
  // in that order, so swapping them changes the scene.
  return [
    drawSky('#FFD3C7', '#FFE6D3', '#FFF7E3', '#FFF7E3'),
    drawSun(840, 320, 80, '#FFF1B8'),
    drawCloud(420, 190, 1.9),
    drawCloud(980, 130, 1.2, 0.8),
    drawCloud(1650, 200, 1.9),
    drawCloud(520, 470, 1.2, 0.75),
    drawCloud(1080, 400, 1, 0.7),
    placeAt(300, 560, 2.6, drawHotAirBalloon(['#FF9C7A', '#FFE6B8'])),
    placeAt(1890, 480, 3, drawHotAirBalloon(['#6FC7E8', '#E2F6FB'])),
    placeAt(1560, 400, 1.2, drawHotAirBalloon(['#FFC93C', '#FFF1BD'])),
    placeAt(640, 300, 0.9, drawHotAirBalloon(['#9BD67A', '#EAF7C2'])),
    drawLand([[0, 700], [300, 620], [650, 700], [1050, 640], [1450, 710], [1800, 620], [2048, 680]], 1152, '#EFCBDB', '#F3D6DF'),
    drawLand([[0, 820], [380, 760], [900, 830], [1400, 790], [1750, 750], [2048, 790]], 1152, '#D5CDEB', '#DDD8EE'),
    ...[210, 300, 370, 1640, 1740, 1850, 1950].map((x, i) => placeAt(x, 800 - (i % 2) * 12, 1.2 + (i % 3) * 0.25, drawRoundTree(['#9CCFA6', '#B5D99A', '#8CC6A8'][i % 3]!, '#B98A5A'))),
    drawLand([[0, 960], [420, 900], [1000, 990], [1600, 920], [2048, 900]], 1152, '#C6E3A8', '#B2D88F'),
    placeAt(240, 1085, 2.6, drawBush('#8FC97C')),
    placeAt(420, 1110, 1.8, drawBush('#A3D68A')),
    placeAt(1930, 1090, 2.8, drawBush('#8FC97C')),
    placeAt(1740, 1115, 1.9, drawBush('#A3D68A')),
    createRandomItems(6, 34, (random, i) => placeAt(170 + random() * 1880, 1110 + random() * 40, 1.1 + random() * 0.6, i % 3 ? drawGrass('#8FC97C') : drawFlower('#FFF4DC'))).join(''),
  ].join('')
}

/** Draws a town with a clock tower, for the clock 时钟 and the game 舒尔特方格 (Schulte table). */
function drawClockTown() {
  // The tower is drawn around its foot at 0, 0 and rises towards negative y, so placeAt can set it
  // on the ground at any scale. The roof starts at -246, 4 below the top of the wall, which leaves
  // no gap. The twelve marks are one short line at the top of the dial, turned in steps of 30
  // degrees around the dial's centre at -205. The hands start at that centre too and show four
  // o'clock. Move the dial, and the marks, hands and hub must move with it.
  const clockTower = joinElements(
    drawShape(getRectanglePath(-34, -250, 68, 250), '#FBE3B0', { line: 1.4, shade: 9, light: 3 }),
    drawShape('M-44 -246L0 -318L44 -246Z', '#E8694A', { line: 1.4, shade: 7, light: 3 }),
    drawShape(getEllipsePath(0, -322, 6), palette.chosen, { line: 1, shade: 2, light: 1 }),
    drawShape(getEllipsePath(0, -205, 27), '#FFFFFF', { line: 3, shade: 3, light: 0 }),
    ...[0, 30, 60, 90, 120, 150, 180, 210, 240, 270, 300, 330].map(degrees => placeAt(0, -205, 1, strokePath('M0 -22V-19', '#9A6A50', 2), degrees)),
    strokePath('M0 -205V-221M0 -205L11 -199', palette.ink, 3),
    fillPath(getEllipsePath(0, -205, 2.6), palette.wrong),
    ...[-140, -90].map(y => fillPath(`M-9 ${y + 26}V${y + 8}Q0 ${y - 4} 9 ${y + 8}V${y + 26}Z`, '#A9CFE8')),
    fillPath('M-12 0V-26Q0 -42 12 -26V0Z', '#8E5A48'),
  )
  // Pairs of wall colour and roof colour, in that order. With `as const` the pairs are tuples, so
  // reading index 0 or 1 gives a string and not a possibly undefined value.
  const houseColours = [['#FFD9C2', '#D9694F'], ['#D6EBC8', '#7BAA6B'], ['#FFF1C9', '#E39A4F'], ['#D2E6F7', '#6A93C4'], ['#F7D3DE', '#C4708A']] as const
  // Draws a row of houses from left to right. The distance grows with the scale, the height of the
  // ground alternates by 8, and the size cycles through three steps. Adding count to the colour
  // index makes rows of different length start with different colours: 5 houses start at pair 0, 6
  // at pair 1, and 2 at pair 2. For drawHouses(1420, 6, 690, 1.2) the second house stands at x
  // 1511.2 and y 698, with scale 1.344 and colour pair 2.
  const drawHouses = (startX: number, count: number, y: number, scale: number) => Array.from({ length: count }, (_, i) => placeAt(startX + i * 76 * scale, y + i % 2 * 8, scale * (1 + i % 3 * 0.12), drawHouse({ wallColour: houseColours[(i + count) % 5]![0], roofColour: houseColours[(i + count) % 5]![1] }))).join('')
  // The small houses come before the land whose edge lies near y 690, so that land can cover their
  // feet. The flowers with odd index fall on the left from x 180, those with even index on the
  // right from x 1560, which keeps the middle free for the road. The tulip's colour index stays
  // between 0 and 2: item 4 gives 0, item 1 gives 1 and item 5 gives 2.
  return [
    drawSky('#A5DDF8', '#D6F0FA', '#FFF6E0', '#FFF6E0'),
    drawSun(880, 230, 62),
    drawCloud(520, 160, 1.5),
    drawCloud(1250, 130, 1.7),
    drawCloud(1600, 280, 1),
    drawCloud(720, 390, 0.8, 0.8),
    placeAt(1100, 330, 1.2, drawBird()),
    placeAt(1150, 310, 1, drawBird()),
    drawLand([[0, 600], [300, 520], [700, 590], [1100, 540], [1600, 590], [2048, 520]], 1000, '#C3E6C2', '#CFEBC4'),
    drawHouses(230, 5, 690, 1.2),
    drawHouses(1420, 6, 690, 1.2),
    drawLand([[0, 690], [500, 670], [1024, 700], [1550, 675], [2048, 690]], 1152, '#A8DC86', '#96D072'),
    placeAt(1800, 860, 2, clockTower),
    drawHouses(200, 2, 850, 2.3),
    placeAt(1610, 850, 1.6, drawRoundTree('#6DBB4F')),
    placeAt(1960, 880, 2.2, drawRoundTree('#7CC75C')),
    placeAt(560, 850, 1.7, drawRoundTree('#6DBB4F')),
    drawRoad([[1000, 700, 50], [1040, 760, 90], [1000, 850, 170], [1040, 960, 300], [1000, 1160, 620]], '#F9E7C2'),
    drawLand([[0, 990], [250, 950], [520, 1020], [760, 1152]], 1152, '#86CB5E', '#72BA4C'),
    drawLand([[1330, 1152], [1540, 1020], [1800, 960], [2048, 980]], 1152, '#86CB5E', '#72BA4C'),
    placeAt(320, 1110, 2.2, drawBush('#62AF45')),
    placeAt(1850, 1110, 2.4, drawBush('#62AF45')),
    createRandomItems(8, 30, (random, i) => placeAt(i % 2 ? 180 + random() * 420 : 1560 + random() * 480, 1070 + random() * 75, 1.1 + random() * 0.5, i % 3 ? drawTulip(['#FF6B6B', palette.chosen, '#FF9DB7'][i % 3 + (i % 2 ? 0 : -1)] ?? palette.chosen) : drawFlower('#FFFFFF'))).join(''),
  ].join('')
}

/** Draws the bottom of the sea, for the matching game 影像连连看 and the game 找珍珠 (find the pearl). */
function drawSea() {
  // A plant of four blades that grow up from y 0. The caller passes the seed on to
  // createRandomItems, and the five plants below use the seeds 1 to 5.
  const drawSeaweed = (seed: number, colour: string, maxHeight: number) => createRandomItems(seed, 4, (random, i) => {
    // Subtracting 1.5 centres the four blades on the plant's origin: they stand at -24, -8, 8 and
    // 24. Another number of blades needs another offset.
    const x = (i - 1.5) * 16
    // A blade has at least 60 percent of the greatest height. With maxHeight 170 and a random
    // value of 0.5 it becomes 136 high.
    const bladeHeight = maxHeight * (0.6 + random() * 0.4)
    // Two curves meet at half the height: the lower one bends to the left, the upper one to the
    // right, and the tip ends 4 to the right of the root. The heights are negative because y grows
    // downwards in SVG.
    return strokePath(`M${x} 0Q${x - 16} ${-bladeHeight * 0.3} ${x} ${-bladeHeight * 0.5}Q${x + 16} ${-bladeHeight * 0.75} ${x + 4} ${-bladeHeight}`, colour, 9)
  }).join('')
  // The same branches are drawn twice, 13 wide in a darker colour and then 9 wide on top, which
  // leaves an outline of 2 on both sides. Both copies of the path must stay equal, or the outline
  // no longer fits the branches.
  const drawCoral = (colour: string) => joinElements(
    strokePath('M0 0V-52M0 -20Q-22 -24 -24 -50M0 -30Q20 -32 24 -62M-15 -31Q-34 -34 -36 -46M14 -38Q32 -40 38 -50', darkenColour(colour, 0.25), 13),
    strokePath('M0 0V-52M0 -20Q-22 -24 -24 -50M0 -30Q20 -32 24 -62M-15 -31Q-34 -34 -36 -46M14 -38Q32 -40 38 -50', colour, 9),
  )
  // The ray leans to the left and widens from 120 at the surface to 300 at y 1000. For x 420 it
  // runs from 420 to 540 at the top and from -40 to 260 at the bottom, so part of it falls outside
  // the picture.
  const drawLightRay = (x: number) => fillPath(`M${x} 0H${x + 120}L${x - 160} 1000H${x - 460}Z`, '#FFFFFF', 0.09)
  // The five arms spread out from one formula: for x 30 an arm starts at 21, bends at 36 and ends
  // at 45, and for x -30 it is the mirror image. The arms come before the head because their
  // starting points at y -20 have to disappear under it. The two strokes of an arm are joined
  // inside the map, so a neighbouring arm covers an arm together with its outline.
  const octopus = joinElements(
    ...[-30, -16, 0, 16, 30].map(x => strokePath(`M${x * 0.7} -20Q${x * 1.2} 0 ${x * 1.5} -8`, '#8F6AD0', 12) + strokePath(`M${x * 0.7} -20Q${x * 1.2} 0 ${x * 1.5} -8`, '#B48BEF', 9)),
    drawShape('M-32 -22Q-38 -76 0 -78Q38 -76 32 -22Q16 -12 0 -16Q-16 -12 -32 -22Z', '#B48BEF', { line: 1.4, shade: 6, light: 3 }),
    drawFace(0, -46, 1.1),
  )
  // The light rays precede the land, so they brighten the water but not the sea floor. The
  // starfish and its face are joined into one string before placeAt turns them by 10 degrees,
  // which keeps the face straight on the body. The bubbles come last and therefore float in front
  // of the animals.
  return [
    drawSky('#9BE7F5', '#5CC9EB', '#3FAEDD', '#3A9ED4'),
    drawLightRay(420),
    drawLightRay(820),
    drawLightRay(1240),
    drawLightRay(1700),
    drawLand([[0, 860], [300, 760], [620, 870], [1000, 900], [1500, 860], [1800, 750], [2048, 830]], 1152, '#3FA5D4', '#4FB4DC'),
    placeAt(330, 860, 1.6, drawSeaweed(1, '#3F9FB8', 170)),
    placeAt(1720, 850, 1.7, drawSeaweed(2, '#3F9FB8', 170)),
    drawLand([[0, 980], [350, 930], [800, 1010], [1250, 1020], [1700, 940], [2048, 970]], 1152, '#FBE3A8', '#F0CB82'),
    placeAt(240, 1040, 2.3, drawSeaweed(3, '#4DBB7B', 190)),
    placeAt(1960, 1050, 2.5, drawSeaweed(4, '#4DBB7B', 190)),
    placeAt(1800, 1060, 1.6, drawSeaweed(5, '#74CF86', 150)),
    placeAt(400, 1060, 2, drawCoral('#FF8FA3')),
    placeAt(1640, 1070, 2, drawCoral('#FFAE6B')),
    placeAt(1840, 700, 1.9, drawFish('#FF9A3C')),
    placeAt(320, 560, 2, mirrorElements(drawFish('#FFD43C', '#F29A2E'))),
    placeAt(500, 700, 1.1, mirrorElements(drawFish('#FF7A8A'))),
    placeAt(1640, 400, 1.2, drawFish('#7BD67A')),
    placeAt(300, 260, 1, drawFish('#B48BEF')),
    placeAt(1900, 250, 1.1, mirrorElements(drawFish('#FF7A8A'))),
    placeAt(560, 1110, 1.8, octopus),
    placeAt(1480, 1120, 1.5, drawShape(getStarPath(0, -20, 30, 5, 0.55), '#FF9A5C', { line: 2, shade: 5, light: 2 }) + drawFace(0, -21, 0.6), 10),
    createRandomItems(3, 50, (random) => {
      // The three values are drawn once and kept, because the fill and the outline below need the
      // same circle. With 0.5 for the last two calls, y is 450 and the radius 10.
      const [x, y, r] = [random() * backgroundWidth, random() * 900, 4 + random() * 12]
      // Both parts are partly transparent, the fill more than the outline, so that whatever lies
      // behind a bubble stays visible.
      return joinElements(fillPath(getEllipsePath(x, y, r), '#FFFFFF', 0.22), strokePath(getEllipsePath(x, y, r), '#FFFFFF', 2, 0.6))
    }).join(''),
  ].join('')
}

/** Draws mountains with a path to a flag on the summit, for the grading exams (鉴定). */
function drawMountains() {
  // Draws a peak whose summit is at x, y. The shadow and the snow are given as fractions of the
  // width and the height, so they keep their form on wide, narrow, high and low peaks.
  const drawPeak = (x: number, y: number, halfWidth: number, colour: string) => {
    // All peaks share this foot, which lies below the edge of the green land painted afterwards.
    // The summit's y has to be smaller than this value, or the peak turns upside down.
    const bottomY = 900
    // The snow ends at 0.3 of the half width and 0.3 of the height, and equal fractions lie
    // exactly on the slope. For the peak at 1680, 210 with half width 640 that is 192 to either
    // side at y 417. If one fraction changes without the other, the snow leaves the slope. The
    // snow comes after the shadow and covers it near the summit.
    return joinElements(
      fillPath(`M${x} ${y}L${x + halfWidth} ${bottomY}H${x - halfWidth}Z`, colour),
      fillPath(`M${x} ${y}L${x + halfWidth} ${bottomY}H${x + halfWidth * 0.1}L${x + halfWidth * 0.16} ${y + (bottomY - y) * 0.5}L${x - halfWidth * 0.04} ${y + (bottomY - y) * 0.28}Z`, '#6F8FC0', 0.22),
      fillPath(`M${x} ${y}L${x + halfWidth * 0.3} ${y + (bottomY - y) * 0.3}L${x + halfWidth * 0.16} ${y + (bottomY - y) * 0.25}L${x + halfWidth * 0.05} ${y + (bottomY - y) * 0.34}L${x - halfWidth * 0.09} ${y + (bottomY - y) * 0.24}L${x - halfWidth * 0.3} ${y + (bottomY - y) * 0.3}Z`, '#FFFFFF'),
    )
  }
  // The foot of the pole is at 0, 0, so x and y say where the flag is planted. Note that the scale
  // comes first here, while placeAt takes it third. At scale 1.5 the pole is 120 high.
  const drawFlag = (scale: number, x: number, y: number) => placeAt(x, y, scale, joinElements(
    strokePath('M0 0V-80', '#94654A', 5),
    drawShape('M2 -82Q24 -90 42 -80Q56 -73 70 -77L56 -60L66 -42Q48 -38 34 -47Q18 -54 2 -46Z', '#FF8A3C', { line: 1.4, shade: 5, light: 2 }),
    fillPath('M2 -70Q20 -78 38 -69Q50 -63 60 -65L57 -60L59 -56Q48 -53 36 -59Q18 -67 2 -59Z', '#FFF3C9'),
  ))
  // The highest peak is drawn after the other three and stands in front of them. Its flag is
  // planted at y 222, 12 below the summit at 210, so that the pole starts in the snow. The two
  // nearest hills slope down to x 900 and x 1480 at the bottom edge, which leaves the road visible
  // between them. The girl's shirt is replaced in a copy: the new value must follow the spread to
  // win, and people.girl itself stays as it is.
  return [
    drawSky('#8CCBF5', '#C5E8FA', '#F3FAF2', '#F3FAF2'),
    drawSun(560, 210, 60),
    drawCloud(900, 130, 1.5),
    drawCloud(330, 330, 1.1),
    drawPeak(420, 380, 420, '#B4CEEA'),
    drawPeak(860, 450, 400, '#C2D8EF'),
    drawPeak(1260, 420, 420, '#B4CEEA'),
    drawPeak(1680, 210, 640, '#9CBCE2'),
    drawFlag(1.5, 1680, 222),
    drawCloud(1420, 360, 1.1, 0.85),
    drawCloud(1960, 420, 1.2, 0.85),
    drawLand([[0, 680], [360, 620], [800, 690], [1250, 670], [1700, 610], [2048, 640]], 1152, '#A5D9A0', '#B0DF98'),
    ...[210, 290, 370, 470, 1460, 1540, 1900, 1990].map((x, i) => placeAt(x, 690 - (i % 3) * 14, 1.1 + (i % 2) * 0.3, drawPineTree('#6DB48A'))),
    drawRoad([[1660, 640, 14], [1560, 690, 26], [1690, 740, 44], [1480, 800, 70], [1240, 870, 100], [1330, 960, 150], [1180, 1160, 300]], '#FBECC4'),
    drawLand([[0, 880], [260, 830], [600, 920], [900, 1152]], 1152, '#8BCB74', '#74BB5E'),
    drawLand([[1480, 1152], [1640, 990], [1840, 880], [2048, 850]], 1152, '#8BCB74', '#74BB5E'),
    placeAt(300, 980, 4, drawPineTree('#4FA07A')),
    placeAt(200, 1070, 4.6, drawPineTree('#459270')),
    placeAt(1970, 1030, 4.8, drawPineTree('#459270')),
    placeAt(520, 1080, 2.9, drawPerson(people.boy)),
    placeAt(1720, 1090, 2.7, mirrorElements(drawPerson({ ...people.girl, shirt: '#FFB03C' }))),
    drawFlag(1.5, 1510, 1100),
  ].join('')
}

/**
 * The keys are the paths of the pictures. The drawing functions run once, when this module is
 * loaded, and all five results have the same size.
 */
export const backgrounds = {
  'student/bg_setting.jpg': createDrawing(backgroundWidth, backgroundHeight, drawSettingsBackground()),
  'student/bg_sz.png': createDrawing(backgroundWidth, backgroundHeight, drawClockTown()),
  'student/bg_yxllk.png': createDrawing(backgroundWidth, backgroundHeight, drawSea()),
  'student/jianding_bg.png': createDrawing(backgroundWidth, backgroundHeight, drawMountains()),
  'bg.png': createDrawing(backgroundWidth, backgroundHeight, drawTeacherBackground()),
}
