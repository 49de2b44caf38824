/** Background pictures for whole screens, for example the settings and the clock. */
import { palette } from '@/config/palette'
import { darker } from './kit/colour'
import { fish } from './kit/creatures'
import { drawing } from './kit/drawing'
import { face } from './kit/face'
import { balloon, bird, cloud, height, house, land, scatter, sky, sun, way, width } from './kit/nature'
import { child, people } from './kit/people'
import { bush, flower, grass, pine, roundTree, tulip } from './kit/plants'
import { at, box, ellipse, flat, group, mirrored, solid, star, stroke } from './kit/shape'

/** Draws the background of the teacher screens: pale colours, with hills at the bottom. */
function drawTeacherBackground() {
  return [
    sky('#FFFDF0', '#FFF8DD', '#FFF3C9'),
    cloud(700, 130, 1.3, 0.9),
    cloud(1500, 90, 1.6, 0.9),
    cloud(1900, 250, 1, 0.9),
    land([[0, 960], [300, 890], [700, 970], [1150, 920], [1600, 980], [2048, 890]], 1152, '#EDF0BE', '#E8ECB0'),
    ...[260, 330, 1760, 1850, 1930].map((x, i) => at(x, 950 - (i % 2) * 16, 0.9 + (i % 3) * 0.2, roundTree('#D3E2A0', '#D9BC84'))),
    land([[0, 1060], [400, 1010], [900, 1075], [1500, 1030], [2048, 1060]], 1152, '#F9E6A0', '#F7DC86'),
  ].join('')
}

function drawSettingsBackground() {
  return [
    sky('#FFD3C7', '#FFE6D3', '#FFF7E3', '#FFF7E3'),
    sun(840, 320, 80, '#FFF1B8'),
    cloud(420, 190, 1.9),
    cloud(980, 130, 1.2, 0.8),
    cloud(1650, 200, 1.9),
    cloud(520, 470, 1.2, 0.75),
    cloud(1080, 400, 1, 0.7),
    at(300, 560, 2.6, balloon(['#FF9C7A', '#FFE6B8'])),
    at(1890, 480, 3, balloon(['#6FC7E8', '#E2F6FB'])),
    at(1560, 400, 1.2, balloon(['#FFC93C', '#FFF1BD'])),
    at(640, 300, 0.9, balloon(['#9BD67A', '#EAF7C2'])),
    land([[0, 700], [300, 620], [650, 700], [1050, 640], [1450, 710], [1800, 620], [2048, 680]], 1152, '#EFCBDB', '#F3D6DF'),
    land([[0, 820], [380, 760], [900, 830], [1400, 790], [1750, 750], [2048, 790]], 1152, '#D5CDEB', '#DDD8EE'),
    ...[210, 300, 370, 1640, 1740, 1850, 1950].map((x, i) => at(x, 800 - (i % 2) * 12, 1.2 + (i % 3) * 0.25, roundTree(['#9CCFA6', '#B5D99A', '#8CC6A8'][i % 3]!, '#B98A5A'))),
    land([[0, 960], [420, 900], [1000, 990], [1600, 920], [2048, 900]], 1152, '#C6E3A8', '#B2D88F'),
    at(240, 1085, 2.6, bush('#8FC97C')),
    at(420, 1110, 1.8, bush('#A3D68A')),
    at(1930, 1090, 2.8, bush('#8FC97C')),
    at(1740, 1115, 1.9, bush('#A3D68A')),
    scatter(6, 34, (random, i) => at(170 + random() * 1880, 1110 + random() * 40, 1.1 + random() * 0.6, i % 3 ? grass('#8FC97C') : flower('#FFF4DC'))).join(''),
  ].join('')
}

function drawClockTown() {
  const clockTower = group(
    solid(box(-34, -250, 68, 250), '#FBE3B0', { line: 1.4, shade: 9, light: 3 }),
    solid('M-44 -246L0 -318L44 -246Z', '#E8694A', { line: 1.4, shade: 7, light: 3 }),
    solid(ellipse(0, -322, 6), palette.chosen, { line: 1, shade: 2, light: 1 }),
    solid(ellipse(0, -205, 27), '#FFFFFF', { line: 3, shade: 3, light: 0 }),
    ...[0, 30, 60, 90, 120, 150, 180, 210, 240, 270, 300, 330].map(degrees => at(0, -205, 1, stroke('M0 -22V-19', '#9A6A50', 2), degrees)),
    stroke('M0 -205V-221M0 -205L11 -199', palette.ink, 3),
    flat(ellipse(0, -205, 2.6), palette.wrong),
    ...[-140, -90].map(y => flat(`M-9 ${y + 26}V${y + 8}Q0 ${y - 4} 9 ${y + 8}V${y + 26}Z`, '#A9CFE8')),
    flat('M-12 0V-26Q0 -42 12 -26V0Z', '#8E5A48'),
  )
  const houseColours = [['#FFD9C2', '#D9694F'], ['#D6EBC8', '#7BAA6B'], ['#FFF1C9', '#E39A4F'], ['#D2E6F7', '#6A93C4'], ['#F7D3DE', '#C4708A']] as const
  const drawHouses = (startX: number, count: number, y: number, scale: number) => Array.from({ length: count }, (_, i) => at(startX + i * 76 * scale, y + i % 2 * 8, scale * (1 + i % 3 * 0.12), house({ wall: houseColours[(i + count) % 5]![0], roof: houseColours[(i + count) % 5]![1] }))).join('')
  return [
    sky('#A5DDF8', '#D6F0FA', '#FFF6E0', '#FFF6E0'),
    sun(880, 230, 62),
    cloud(520, 160, 1.5),
    cloud(1250, 130, 1.7),
    cloud(1600, 280, 1),
    cloud(720, 390, 0.8, 0.8),
    at(1100, 330, 1.2, bird()),
    at(1150, 310, 1, bird()),
    land([[0, 600], [300, 520], [700, 590], [1100, 540], [1600, 590], [2048, 520]], 1000, '#C3E6C2', '#CFEBC4'),
    drawHouses(230, 5, 690, 1.2),
    drawHouses(1420, 6, 690, 1.2),
    land([[0, 690], [500, 670], [1024, 700], [1550, 675], [2048, 690]], 1152, '#A8DC86', '#96D072'),
    at(1800, 860, 2, clockTower),
    drawHouses(200, 2, 850, 2.3),
    at(1610, 850, 1.6, roundTree('#6DBB4F')),
    at(1960, 880, 2.2, roundTree('#7CC75C')),
    at(560, 850, 1.7, roundTree('#6DBB4F')),
    way([[1000, 700, 50], [1040, 760, 90], [1000, 850, 170], [1040, 960, 300], [1000, 1160, 620]], '#F9E7C2'),
    land([[0, 990], [250, 950], [520, 1020], [760, 1152]], 1152, '#86CB5E', '#72BA4C'),
    land([[1330, 1152], [1540, 1020], [1800, 960], [2048, 980]], 1152, '#86CB5E', '#72BA4C'),
    at(320, 1110, 2.2, bush('#62AF45')),
    at(1850, 1110, 2.4, bush('#62AF45')),
    scatter(8, 30, (random, i) => at(i % 2 ? 180 + random() * 420 : 1560 + random() * 480, 1070 + random() * 75, 1.1 + random() * 0.5, i % 3 ? tulip(['#FF6B6B', palette.chosen, '#FF9DB7'][i % 3 + (i % 2 ? 0 : -1)] ?? palette.chosen) : flower('#FFFFFF'))).join(''),
  ].join('')
}

/** Draws the bottom of the sea with fish, for the drill 影像连连看 (matching numbers and beads). */
function drawSea() {
  const drawSeaweed = (seed: number, colour: string, maxHeight: number) => scatter(seed, 4, (random, i) => {
    const x = (i - 1.5) * 16
    const bladeHeight = maxHeight * (0.6 + random() * 0.4)
    return stroke(`M${x} 0Q${x - 16} ${-bladeHeight * 0.3} ${x} ${-bladeHeight * 0.5}Q${x + 16} ${-bladeHeight * 0.75} ${x + 4} ${-bladeHeight}`, colour, 9)
  }).join('')
  const drawCoral = (colour: string) => group(
    stroke('M0 0V-52M0 -20Q-22 -24 -24 -50M0 -30Q20 -32 24 -62M-15 -31Q-34 -34 -36 -46M14 -38Q32 -40 38 -50', darker(colour, 0.25), 13),
    stroke('M0 0V-52M0 -20Q-22 -24 -24 -50M0 -30Q20 -32 24 -62M-15 -31Q-34 -34 -36 -46M14 -38Q32 -40 38 -50', colour, 9),
  )
  const drawLightRay = (x: number) => flat(`M${x} 0H${x + 120}L${x - 160} 1000H${x - 460}Z`, '#FFFFFF', 0.09)
  const octopus = group(
    ...[-30, -16, 0, 16, 30].map(x => stroke(`M${x * 0.7} -20Q${x * 1.2} 0 ${x * 1.5} -8`, '#8F6AD0', 12) + stroke(`M${x * 0.7} -20Q${x * 1.2} 0 ${x * 1.5} -8`, '#B48BEF', 9)),
    solid('M-32 -22Q-38 -76 0 -78Q38 -76 32 -22Q16 -12 0 -16Q-16 -12 -32 -22Z', '#B48BEF', { line: 1.4, shade: 6, light: 3 }),
    face(0, -46, 1.1),
  )
  return [
    sky('#9BE7F5', '#5CC9EB', '#3FAEDD', '#3A9ED4'),
    drawLightRay(420),
    drawLightRay(820),
    drawLightRay(1240),
    drawLightRay(1700),
    land([[0, 860], [300, 760], [620, 870], [1000, 900], [1500, 860], [1800, 750], [2048, 830]], 1152, '#3FA5D4', '#4FB4DC'),
    at(330, 860, 1.6, drawSeaweed(1, '#3F9FB8', 170)),
    at(1720, 850, 1.7, drawSeaweed(2, '#3F9FB8', 170)),
    land([[0, 980], [350, 930], [800, 1010], [1250, 1020], [1700, 940], [2048, 970]], 1152, '#FBE3A8', '#F0CB82'),
    at(240, 1040, 2.3, drawSeaweed(3, '#4DBB7B', 190)),
    at(1960, 1050, 2.5, drawSeaweed(4, '#4DBB7B', 190)),
    at(1800, 1060, 1.6, drawSeaweed(5, '#74CF86', 150)),
    at(400, 1060, 2, drawCoral('#FF8FA3')),
    at(1640, 1070, 2, drawCoral('#FFAE6B')),
    at(1840, 700, 1.9, fish('#FF9A3C')),
    at(320, 560, 2, mirrored(fish('#FFD43C', '#F29A2E'))),
    at(500, 700, 1.1, mirrored(fish('#FF7A8A'))),
    at(1640, 400, 1.2, fish('#7BD67A')),
    at(300, 260, 1, fish('#B48BEF')),
    at(1900, 250, 1.1, mirrored(fish('#FF7A8A'))),
    at(560, 1110, 1.8, octopus),
    at(1480, 1120, 1.5, solid(star(0, -20, 30, 5, 0.55), '#FF9A5C', { line: 2, shade: 5, light: 2 }) + face(0, -21, 0.6), 10),
    scatter(3, 50, (random) => {
      const [x, y, r] = [random() * width, random() * 900, 4 + random() * 12]
      return group(flat(ellipse(x, y, r), '#FFFFFF', 0.22), stroke(ellipse(x, y, r), '#FFFFFF', 2, 0.6))
    }).join(''),
  ].join('')
}

/** Draws mountains with a path to a flag on the summit, for the grading exams (鉴定). */
function drawMountains() {
  const drawPeak = (x: number, y: number, halfWidth: number, colour: string) => {
    const bottomY = 900
    return group(
      flat(`M${x} ${y}L${x + halfWidth} ${bottomY}H${x - halfWidth}Z`, colour),
      flat(`M${x} ${y}L${x + halfWidth} ${bottomY}H${x + halfWidth * 0.1}L${x + halfWidth * 0.16} ${y + (bottomY - y) * 0.5}L${x - halfWidth * 0.04} ${y + (bottomY - y) * 0.28}Z`, '#6F8FC0', 0.22),
      flat(`M${x} ${y}L${x + halfWidth * 0.3} ${y + (bottomY - y) * 0.3}L${x + halfWidth * 0.16} ${y + (bottomY - y) * 0.25}L${x + halfWidth * 0.05} ${y + (bottomY - y) * 0.34}L${x - halfWidth * 0.09} ${y + (bottomY - y) * 0.24}L${x - halfWidth * 0.3} ${y + (bottomY - y) * 0.3}Z`, '#FFFFFF'),
    )
  }
  const drawFlag = (scale: number, x: number, y: number) => at(x, y, scale, group(
    stroke('M0 0V-80', '#94654A', 5),
    solid('M2 -82Q24 -90 42 -80Q56 -73 70 -77L56 -60L66 -42Q48 -38 34 -47Q18 -54 2 -46Z', '#FF8A3C', { line: 1.4, shade: 5, light: 2 }),
    flat('M2 -70Q20 -78 38 -69Q50 -63 60 -65L57 -60L59 -56Q48 -53 36 -59Q18 -67 2 -59Z', '#FFF3C9'),
  ))
  return [
    sky('#8CCBF5', '#C5E8FA', '#F3FAF2', '#F3FAF2'),
    sun(560, 210, 60),
    cloud(900, 130, 1.5),
    cloud(330, 330, 1.1),
    drawPeak(420, 380, 420, '#B4CEEA'),
    drawPeak(860, 450, 400, '#C2D8EF'),
    drawPeak(1260, 420, 420, '#B4CEEA'),
    drawPeak(1680, 210, 640, '#9CBCE2'),
    drawFlag(1.5, 1680, 222),
    cloud(1420, 360, 1.1, 0.85),
    cloud(1960, 420, 1.2, 0.85),
    land([[0, 680], [360, 620], [800, 690], [1250, 670], [1700, 610], [2048, 640]], 1152, '#A5D9A0', '#B0DF98'),
    ...[210, 290, 370, 470, 1460, 1540, 1900, 1990].map((x, i) => at(x, 690 - (i % 3) * 14, 1.1 + (i % 2) * 0.3, pine('#6DB48A'))),
    way([[1660, 640, 14], [1560, 690, 26], [1690, 740, 44], [1480, 800, 70], [1240, 870, 100], [1330, 960, 150], [1180, 1160, 300]], '#FBECC4'),
    land([[0, 880], [260, 830], [600, 920], [900, 1152]], 1152, '#8BCB74', '#74BB5E'),
    land([[1480, 1152], [1640, 990], [1840, 880], [2048, 850]], 1152, '#8BCB74', '#74BB5E'),
    at(300, 980, 4, pine('#4FA07A')),
    at(200, 1070, 4.6, pine('#459270')),
    at(1970, 1030, 4.8, pine('#459270')),
    at(520, 1080, 2.9, child(people.boy)),
    at(1720, 1090, 2.7, mirrored(child({ ...people.girl, shirt: '#FFB03C' }))),
    drawFlag(1.5, 1510, 1100),
  ].join('')
}

export const backgrounds = {
  'student/bg_setting.jpg': drawing(width, height, drawSettingsBackground()),
  'student/bg_sz.png': drawing(width, height, drawClockTown()),
  'student/bg_yxllk.png': drawing(width, height, drawSea()),
  'student/jianding_bg.png': drawing(width, height, drawMountains()),
  'bg.png': drawing(width, height, drawTeacherBackground()),
}
