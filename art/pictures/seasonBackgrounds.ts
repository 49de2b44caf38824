/**
 * Backgrounds of the student screens, one for each season. Cards, lists and the side menu cover the middle and the left
 * edge. So the middle is calm, and the animals and plants are near the edges.
 */
import { palette } from '@/config/palette'
import { drawBall, drawCrab, drawFox, drawHedgehog, drawLighthouse, drawMushroom, drawPumpkin, drawSailingBoat } from './shared/animalsAndObjects'
import { createDrawing } from './shared/drawing'
import { drawFace } from './shared/face'
import { backgroundHeight, backgroundWidth, createRandomItems, drawBird, drawButterfly, drawCloud, drawHotAirBalloon, drawHouse, drawLand, drawRabbit, drawRoad, drawSky, drawSnowman, drawSun } from './shared/landscape'
import { drawBush, drawFlower, drawGrass, drawPalmTree, drawPineTree, drawRoundTree, drawTreeWithLeaves, drawTulip } from './shared/plants'
import { drawShape, fillPath, fillWithGradient, getEllipsePath, getRectanglePath, getStarPath, joinElements, mirrorElements, placeAt, strokePath } from './shared/svg'

/**
 * Draws a row of items with random distances and sizes. Distant items are drawn first, so that closer items cover them.
 */
function drawRow(seed: number, count: number, startX: number, endX: number, getGroundY: (x: number) => number, scale: number, drawItem: (i: number) => string) {
  // The seed makes each row its own pattern. The index is kept in the result because sorting
  // changes the order, and `drawItem` still needs the original number to choose a kind or colour.
  return createRandomItems(seed, count, (random, i) => {
    // Every item gets its own section of the row and stands in the first 80% of it, so items are
    // spread out and never swap places. Nine trees from 180 to 700 have sections of about 58, and
    // the first tree stands between 180 and 226.
    const x = startX + (endX - startX) * (i + random() * 0.8) / count
    // The ground is asked for at the chosen x, then the item moves down by up to 12. This small
    // difference is what the sorting by y uses. The size varies from 0.75 to 1.25 times the scale.
    return { x, y: getGroundY(x) + random() * 12, size: scale * (0.75 + random() * 0.5), i }
  }).sort((a, b) => a.y - b.y).map(({ x, y, size, i }) => placeAt(x, y, size, drawItem(i))).join('')
}

/**
 * The scene is a list of elements painted in order, from the sky to the falling snow. Anything
 * inserted covers what comes before it and is covered by what follows.
 */
function drawWinter() {
  // The flakes spread over the whole picture with a radius of 2 to 6.5. They are prepared here but
  // joined in last, so they also fall in front of the nearest trees and animals.
  const snowflakes = createRandomItems(7, 120, random => fillPath(getEllipsePath(random() * backgroundWidth, random() * backgroundHeight, 2 + random() * 4.5), '#FFFFFF', 0.9)).join('')
  // The number of trees follows from the width and the scale, so larger trees get more room. The
  // first forest has 520 / 28, rounded to 19 trees, and the third, with a scale of 1.25, has 410 /
  // 50, rounded to 8.
  const drawForest = (seed: number, startX: number, endX: number, y: number, scale: number, colour: string) =>
    drawRow(seed, Math.round((endX - startX) / (40 * scale)), startX, endX, () => y, scale, () => drawPineTree(colour, true))
  // Hills and forests alternate, so each new stretch of land hides the feet of the trees behind
  // it. Towards the front the trees get larger and their colour stronger. The third number of the
  // road's points grows from 34 at y 700 to 320 at y 1160, which makes the road seem to come
  // closer. Shadows are joined with their house or rabbit before placing, so they move and scale
  // together.
  return [
    drawSky('#A9D8F5', '#D5ECF9', '#FDF3E3', '#FDF3E3'),
    drawSun(680, 230, 62),
    drawCloud(420, 150, 1.7),
    drawCloud(900, 90, 1.1, 0.75),
    drawCloud(1750, 130, 1.5),
    drawLand([[0, 470], [220, 380], [420, 440], [690, 340], [980, 450], [1240, 390], [1500, 440], [1790, 330], [2048, 430]], 800, '#CBE0F3', '#DCEBF7'),
    drawForest(1, 180, 700, 505, 0.7, '#9FC3D8'),
    drawForest(2, 1350, 2048, 505, 0.75, '#9FC3D8'),
    drawLand([[0, 520], [300, 480], [620, 520], [1000, 560], [1400, 515], [1750, 490], [2048, 530]], 900, '#DDECF9', '#E6F1FA'),
    drawForest(3, 150, 560, 610, 1.25, '#6FA9B5'),
    drawForest(4, 1600, 2048, 600, 1.3, '#6FA9B5'),
    drawLand([[0, 640], [350, 600], [800, 660], [1250, 670], [1650, 610], [2048, 650]], 1152, '#EAF4FD', '#E3EFFA'),
    drawRoad([[1545, 700, 34], [1470, 745, 44], [1340, 790, 66], [1290, 860, 96], [1370, 950, 140], [1330, 1050, 210], [1180, 1160, 320]], '#D3E4F4'),
    placeAt(1640, 715, 2.35, joinElements(
      fillPath(getEllipsePath(0, 2, 56, 8), '#B5CFE8', 0.6),
      drawHouse({ wallColour: '#F2C48D', roofColour: '#D9694F', hasSnow: true, isLit: true }),
    )),
    drawCloud(1720, 470, 0.34, 0.8),
    drawCloud(1755, 425, 0.46, 0.6),
    placeAt(1800, 740, 2.2, drawPineTree('#4F9A94', true)),
    placeAt(1500, 700, 1.5, drawPineTree('#5BA59C', true)),
    drawLand([[0, 860], [260, 820], [560, 880], [900, 960], [1250, 1010], [1600, 930], [1850, 860], [2048, 870]], 1152, '#F7FBFF', '#E4F0FB'),
    placeAt(330, 960, 4.6, drawPineTree('#3F8F8A', true)),
    placeAt(215, 1060, 5.2, drawPineTree('#378480', true)),
    placeAt(1990, 1010, 5.4, drawPineTree('#378480', true)),
    placeAt(1790, 1050, 2.5, drawSnowman()),
    placeAt(520, 1050, 1.7, joinElements(fillPath(getEllipsePath(2, 0, 26, 5), '#9DBBE0', 0.4), drawRabbit())),
    placeAt(610, 1085, 1.25, joinElements(fillPath(getEllipsePath(2, 0, 26, 5), '#9DBBE0', 0.4), mirrorElements(drawRabbit('#F4E3D3')))),
    drawLand([[0, 1105], [300, 1085], [700, 1120], [1300, 1128], [1700, 1100], [2048, 1090]], 1152, '#FFFFFF', '#F0F7FE'),
    snowflakes,
  ].join('')
}

/**
 * Like in the other seasons, the elements run from far to near. The butterflies are last, so no
 * plant covers them.
 */
function drawSpring() {
  // All blossoming trees share these colours. The number passed after them differs from tree to
  // tree, and the two large ones in front also set `near`.
  const blossomColours = ['#FFC4D4', '#FFE3EA', '#FFFFFF', '#FF9DB7']
  // Plants one item for every 34 units, whatever the scale, so 180 to 720 gets 16. The kind is `(i
  // * 5 + seed) % 7`; as 5 and 7 have no common factor, any seven consecutive indices give all
  // seven kinds. The seed also moves the start: with 11 the first item is kind 4, the pink flower,
  // and the second kind 2, grass. Adding a kind means changing the 7.
  const drawMeadow = (seed: number, startX: number, endX: number, y: number, scale: number) =>
    drawRow(seed, Math.round((endX - startX) / 34), startX, endX, () => y, scale, i =>
      [drawTulip('#FF6B6B'), drawFlower('#FFFFFF'), drawGrass('#6DBB45'), drawTulip(palette.chosen), drawFlower('#FFB0C8'), drawGrass('#7CC93F'), drawFlower('#C9A7F5')][(i * 5 + seed) % 7]!)
  // In the left row of trees every third one blossoms, in the right row every second one. The blue
  // band made with `drawRoad` is a river, and the light strokes after it are ripples, which have
  // to be moved with it. The two nearest pieces of land end at x 960 and begin at x 1420, so the
  // river stays visible between them at the bottom.
  return [
    drawSky('#8FD6F7', '#C9EDFB', '#F6FBE4', '#F6FBE4'),
    drawSun(640, 210, 60),
    drawCloud(1080, 130, 1.6),
    drawCloud(1600, 210, 1.2),
    drawCloud(330, 300, 1, 0.8),
    placeAt(1360, 330, 1.5, drawHotAirBalloon(['#FF8F5E', '#FFE08A'])),
    drawLand([[0, 500], [260, 420], [560, 480], [860, 400], [1200, 490], [1560, 410], [1850, 470], [2048, 430]], 900, '#BFE6C6', '#CDEBC0'),
    drawLand([[0, 560], [350, 520], [760, 570], [1200, 540], [1600, 580], [2048, 520]], 900, '#A9DD8E', '#B7E394'),
    drawRow(3, 9, 180, 700, () => 565, 0.8, i => i % 3 ? drawRoundTree('#86CC6B') : drawTreeWithLeaves(blossomColours, i)),
    drawRow(5, 9, 1400, 2030, () => 575, 0.85, i => i % 2 ? drawRoundTree('#86CC6B') : drawTreeWithLeaves(blossomColours, i)),
    drawLand([[0, 660], [400, 620], [900, 680], [1400, 650], [1800, 620], [2048, 650]], 1152, '#9AD872', '#8BCF62'),
    drawRoad([[1120, 668, 8], [1170, 705, 34], [1080, 750, 70], [960, 810, 110], [1080, 900, 170], [1240, 1000, 250], [1180, 1160, 400]], '#8ED8F0'),
    strokePath('M1060 800q20 8 44 2M1110 905q30 10 60 0M1230 1010q40 12 80 2M1150 960q20 6 40 0M1120 1080q40 12 90 2', '#E3F8FF', 5, 0.9),
    placeAt(1530, 735, 2.1, joinElements(fillPath(getEllipsePath(0, 2, 52, 7), '#6FB34C', 0.5), drawHouse({ wallColour: '#FFF1D2', roofColour: '#F2845C' }))),
    placeAt(1665, 750, 2, drawTreeWithLeaves(blossomColours, 8)),
    placeAt(1400, 730, 1.1, drawBush('#72BF55')),
    drawLand([[0, 850], [250, 800], [520, 860], [800, 990], [960, 1152]], 1152, '#83CC55', '#6DBB45'),
    drawLand([[1420, 1152], [1560, 1000], [1790, 880], [2048, 850]], 1152, '#83CC55', '#6DBB45'),
    placeAt(310, 960, 4.8, drawTreeWithLeaves(blossomColours, 21, { near: true })),
    placeAt(1960, 1010, 5.4, drawTreeWithLeaves(blossomColours, 34, { near: true })),
    drawMeadow(11, 180, 720, 1040, 1.3),
    drawMeadow(12, 170, 820, 1125, 1.8),
    drawMeadow(13, 1590, 2048, 1050, 1.3),
    drawMeadow(14, 1480, 2048, 1130, 1.8),
    placeAt(560, 985, 1.6, drawRabbit()),
    placeAt(1650, 1000, 1.5, mirrorElements(drawRabbit('#F4E3D3'))),
    placeAt(690, 830, 1.7, drawButterfly(palette.chosen), 20),
    placeAt(1500, 860, 1.5, drawButterfly('#FF8FA3'), -20),
    placeAt(470, 700, 1.2, drawButterfly('#9B7BEA'), 15),
  ].join('')
}

/**
 * The middle is kept free here too: the near land, the large trees and the animals are on the left
 * and right, while the road runs between them.
 */
function drawAutumn() {
  // Each entry is the set of leaf colours for one tree. With `as const` this is a tuple of known
  // length, so fixed indices such as `mapleColours[1]` need no `!`, unlike the computed ones.
  const mapleColours = [['#F08A3C', '#FFC15E', '#E2622F'], ['#F2B134', '#FFD97A', '#E08A24'], ['#E0603A', '#FF9A5C', '#C6472E']] as const
  // Each leaf picks a set and then a colour in it, so all nine colours can appear. The arguments
  // are evaluated from left to right, so the random values serve x, y, size, the two colour
  // choices and the turn in this order; moving an argument changes the picture. The leaves stop at
  // y 1000, above the grass at the lower edge.
  const leaves = createRandomItems(9, 42, random => placeAt(random() * backgroundWidth, random() * 1000, 0.7 + random() * 0.8, fillPath('M0 -12Q10 -4 0 12Q-10 -4 0 -12Z', mapleColours[Math.floor(random() * 3)]![Math.floor(random() * 3)]!, 0.95), random() * 360)).join('')
  // The right row of trees starts one colour set later than the left one, through `i + 1`. The
  // rails of the fence come before its posts, so the posts stand in front, and the near land
  // follows so that it can cover their feet. Both rows of grass have their ground at y 1148 and
  // follow the animals, so the blades overlap whatever stands low. The falling leaves are prepared
  // above but painted last.
  return [
    drawSky('#9FD3EE', '#D9ECEA', '#FFEFC9', '#FFEFC9'),
    drawSun(720, 240, 64, '#FFE9A0'),
    drawCloud(520, 140, 1.6),
    drawCloud(1050, 90, 1),
    drawCloud(1800, 160, 1.3),
    placeAt(1380, 250, 1.3, drawBird()),
    placeAt(1430, 225, 1.1, drawBird()),
    placeAt(1482, 245, 1, drawBird()),
    placeAt(1332, 232, 1, drawBird()),
    placeAt(1290, 262, 0.9, drawBird()),
    drawLand([[0, 490], [300, 390], [600, 470], [900, 410], [1250, 480], [1600, 380], [2048, 470]], 900, '#D8CFA6', '#EBDCA6'),
    drawLand([[0, 560], [400, 510], [800, 565], [1300, 530], [1700, 560], [2048, 520]], 900, '#EFC877', '#F3D388'),
    drawRow(3, 12, 170, 760, () => 565, 0.85, i => drawTreeWithLeaves(mapleColours[i % 3]!, i)),
    drawRow(4, 11, 1330, 2040, () => 565, 0.9, i => drawTreeWithLeaves(mapleColours[(i + 1) % 3]!, i)),
    drawLand([[0, 660], [400, 620], [900, 675], [1400, 650], [1800, 620], [2048, 640]], 1152, '#F2C964', '#E9B652'),
    drawRoad([[1545, 722, 22], [1440, 750, 40], [1280, 785, 62], [1150, 840, 92], [1230, 930, 140], [1180, 1040, 210], [1010, 1160, 330]], '#FBE6B4'),
    placeAt(1560, 725, 2.2, joinElements(fillPath(getEllipsePath(0, 2, 54, 7), '#B98A3C', 0.4), drawHouse({ wallColour: '#E8694A', roofColour: '#8E5A48' }))),
    placeAt(1700, 745, 2, drawTreeWithLeaves(mapleColours[1], 7)),
    placeAt(1430, 722, 1.1, drawBush('#D9A23C')),
    strokePath('M330 800H760M330 830H760', '#B98455', 9),
    ...[350, 430, 510, 590, 670, 740].map(x => drawShape(getRectanglePath(x - 7, 775, 14, 80, 6), '#C99463', { line: 1.5, shade: 4, light: 1 })),
    drawLand([[0, 860], [260, 820], [560, 880], [860, 1010], [1010, 1152]], 1152, '#DFA043', '#CF8B38'),
    drawLand([[1300, 1152], [1500, 1010], [1780, 890], [2048, 850]], 1152, '#DFA043', '#CF8B38'),
    placeAt(310, 970, 4.9, drawTreeWithLeaves(mapleColours[0], 21, { near: true })),
    placeAt(1960, 1010, 5.5, drawTreeWithLeaves(mapleColours[2], 5, { near: true })),
    placeAt(1700, 1060, 1.8, drawPumpkin()),
    placeAt(1790, 1085, 1.3, drawPumpkin('#F5A83A')),
    placeAt(1600, 1095, 1.1, drawPumpkin('#F5A83A')),
    placeAt(560, 1030, 2.1, drawFox()),
    placeAt(700, 1085, 1.5, drawHedgehog()),
    placeAt(430, 1095, 1.6, drawMushroom()),
    placeAt(475, 1110, 1.1, drawMushroom()),
    drawRow(12, 16, 170, 900, () => 1148, 1.7, i => drawGrass(i % 2 ? '#C98A32' : '#E0A848')),
    drawRow(13, 14, 1420, 2048, () => 1148, 1.7, i => drawGrass(i % 2 ? '#C98A32' : '#E0A848')),
    leaves,
  ].join('')
}

/**
 * The parts with many shapes are built first around their own origins. The list at the end then
 * only places them, from the sky through the sea to the sand.
 */
function drawSummer() {
  // Draws `count` short curved strokes on the water, at most 190 below the given y.
  const drawWaves = (seed: number, y: number, count: number) => createRandomItems(seed, count, (random) => {
    // The random `depth` from 0 to 1 stands for closeness to the viewer, and one value controls
    // several things in the stroke below. The x is a left end, so a wave may run out of the
    // picture at the right.
    const [x, depth, length] = [random() * backgroundWidth, random(), 16 + random() * 30]
    // Closer waves are lower, thicker and more curved. With y 530 and a depth of 0.5 the stroke
    // starts at y 625, is 3.75 wide and has its control point 6.5 lower. `q` is relative, so only
    // the start depends on the position.
    return strokePath(`M${x} ${y + depth * 190}q${length / 2} ${4 + depth * 5} ${length} 0`, '#E6FBFF', 2.5 + depth * 2.5, 0.75)
  }).join('')
  // The origin is the foot of the pole, so `placeAt` gives the point where it stands in the sand.
  // The canopy is red as a whole, and the white panels are painted over it, using the same points
  // along its lower edge; a change to that edge has to be made in both paths.
  const sunshade = joinElements(
    strokePath('M0 0L8 -92', '#FFFFFF', 4),
    drawShape('M-48 -74Q-30 -118 12 -116Q52 -108 62 -66Q48 -76 35 -68Q22 -80 7 -70Q-8 -82 -22 -72Q-34 -82 -48 -74Z', '#FF6B6B', { line: 1, shade: 5, light: 2 }),
    fillPath('M12 -115Q-10 -104 -22 -72Q-8 -82 7 -70Q12 -96 12 -115ZM12 -115Q42 -100 35 -68Q48 -76 62 -66Q50 -106 12 -115Z', '#FFFFFF', 0.92),
  )
  // Each tower is 30 wide, as its battlements add up to 7 + 5 + 6 + 5 + 7. The third one, in the
  // middle, is 16 taller and ends at -60, which is where the flagpole begins. A different height
  // for this tower means moving the pole and the flag too.
  const sandcastle = joinElements(
    fillPath(getEllipsePath(4, 0, 58, 6), '#B98A4A', 0.3),
    ...[-32, 32, 0].map((x, i) => drawShape(`M${x - 15} 0V${-44 - (i === 2 ? 16 : 0)}h7v6h5v-6h6v6h5v-6h7V0Z`, '#F3C877', { line: 1, shade: 5, light: 2 })),
    fillPath('M-7 0V-16Q0 -26 7 -16V0Z', '#B9823F'),
    strokePath('M0 -60V-84', '#94654A', 2.4),
    fillPath('M0 -84L20 -77L0 -69Z', palette.wrong),
  )
  // The far coasts end at y 512 and the sea begins at 510, so the water hides their lower edge
  // without a gap. The beach is drawn twice with nearly the same outline: the pale one first, then
  // the sand 22 to 24 lower, which leaves a narrow strip of foam. Both outlines have to change
  // together. The sand also covers the lower end of the sea. The specks of sand stay between y 930
  // and 1150, on the beach, and are painted last.
  return [
    drawSky('#5FC4F5', '#A9E3FA', '#E4F7F5', '#E4F7F5'),
    drawSun(700, 170, 66),
    drawCloud(1080, 150, 1.9),
    drawCloud(1560, 240, 1.2, 0.85),
    drawCloud(380, 290, 1.2, 0.85),
    drawCloud(1280, 400, 0.8, 0.8),
    drawCloud(880, 430, 0.6, 0.7),
    placeAt(1250, 290, 1.3, drawBird('#6F8FB5')),
    placeAt(1310, 265, 1, drawBird('#6F8FB5')),
    drawLand([[180, 512], [330, 440], [480, 465], [640, 430], [820, 512]], 514, '#A6D9B8', '#B9E3C4'),
    drawLand([[1420, 512], [1560, 455], [1700, 420], [1880, 440], [2048, 400]], 514, '#8FCFA0', '#A6DBAE'),
    placeAt(1690, 430, 1.4, drawLighthouse()),
    fillWithGradient(getRectanglePath(0, 510, backgroundWidth, 400), ['#5CC8EC', '#3FB4E4', '#6FD6EA']),
    drawWaves(5, 530, 46),
    placeAt(960, 600, 0.9, drawSailingBoat()),
    placeAt(1330, 570, 0.6, drawSailingBoat(palette.sky)),
    drawLand([[0, 800], [280, 770], [620, 830], [1020, 862], [1420, 840], [1760, 770], [2048, 780]], 1152, '#E9FBFB', '#FFF6DC'),
    drawLand([[0, 822], [280, 794], [620, 852], [1020, 884], [1420, 862], [1760, 794], [2048, 804]], 1152, '#FBE3A8', '#F5D184'),
    placeAt(300, 950, 4.7, drawPalmTree()),
    placeAt(1930, 1000, 5.2, mirrorElements(drawPalmTree())),
    placeAt(1640, 960, 2.1, sunshade),
    placeAt(1700, 975, 1, joinElements(
      drawShape('M-60 0H110L70 58H-120Z', '#6FD0E8', { line: 2, shade: 6, light: 2 }),
      fillPath('M-30 2H0L-45 56H-76ZM40 2H70L28 56H-2Z', '#FFFFFF', 0.85),
    )),
    placeAt(560, 1030, 1.6, sandcastle),
    placeAt(1560, 1080, 1.7, drawCrab()),
    placeAt(430, 1105, 1.1, drawShape(getStarPath(0, -14, 24, 5, 0.55), '#FF9A5C', { line: 2, shade: 4, light: 2 }) + drawFace(0, -16, 0.45), -12),
    placeAt(760, 1095, 1, drawShape('M-20 0Q-28 -26 0 -32Q28 -26 20 0Q0 8 -20 0Z', '#FFC4D4', { line: 1.6, shade: 4, light: 2 }) + strokePath('M0 -28V0M-9 -25L-6 0M9 -25L6 0', '#E88FA8', 1.8)),
    placeAt(1350, 1110, 1, drawBall()),
    createRandomItems(4, 90, random => fillPath(getEllipsePath(random() * backgroundWidth, 930 + random() * 220, 2 + random() * 2), '#DDB668', 0.6)).join(''),
  ].join('')
}

/**
 * Each key is the path of a picture, including its extension, which is not the same for all four.
 * The scenes are built when the module is loaded, and all share the size from the landscape
 * helpers, while many positions above are fixed numbers, such as 2048 for the right edge. A new
 * size would therefore need new positions too.
 */
export const seasonBackgrounds = {
  'student/bg_winter.jpg': createDrawing(backgroundWidth, backgroundHeight, drawWinter()),
  'student/bg_spring.png': createDrawing(backgroundWidth, backgroundHeight, drawSpring()),
  'student/bg_summer.jpg': createDrawing(backgroundWidth, backgroundHeight, drawSummer()),
  'student/bg_autumn.jpg': createDrawing(backgroundWidth, backgroundHeight, drawAutumn()),
}
