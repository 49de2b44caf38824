/**
 * Pictures of the game 找规律 (find the rule). Each set of pictures follows a rule. A set has four pictures, only the last
 * set has five.
 */
import { palette } from '@/config/palette'
import { animalHeads } from './shared/animalHeads'
import { drawDigit } from './shared/digits'
import { createDrawing } from './shared/drawing'
import { drawFace } from './shared/face'
import { drawGameTile, drawGameTitle, drawOutlinedText, iconButtons } from './shared/gameControls'
import { backgroundHeight, backgroundWidth, createRandomItems, drawCloud, drawHotAirBalloon, drawLand, drawSky, drawSun } from './shared/landscape'
import { drawBush, drawFlower, drawGrass, drawRoundTree } from './shared/plants'
import { drawShape, fillPath, getEllipsePath, getHeartPath, getPolygonPath, getRectanglePath, getStarPath, joinElements, placeAt, strokePath } from './shared/svg'
import { createTextureAtlas } from './shared/textureAtlas'

/**
 * The common look of the shapes in the patterns. A pattern that needs thinner shading spreads this
 * and overrides one value afterwards, as the staircase does.
 */
const shapeStyle = { line: 4, shade: 9, light: 5 }
/**
 * Angle 0 is at the top and angles grow clockwise, in radians. A quarter turn with radius 64 gives
 * 64 for x and, apart from a tiny rounding error, 0 for y.
 */
const getPointOnCircle = (angle: number, radius: number) => [radius * Math.sin(angle), -radius * Math.cos(angle)] as const
/**
 * The first corner is at the top, 66 from the centre. Four corners therefore give a square that
 * stands on its point: 0, -66, then 66, 0, then 0, 66, then -66, 0. At least three corners are
 * needed for a visible area.
 */
const getRegularPolygonPath = (cornerCount: number) => getPolygonPath(Array.from({ length: cornerCount }, (_, i) => getPointOnCircle(i * 2 * Math.PI / cornerCount, 66)))
/**
 * Places count parts at equal distances on a circle, starting at the top and going clockwise. A
 * single part would also stand at the top, so the first pattern passes radius 0 for one circle to
 * keep it in the middle.
 */
function drawRing(count: number, radius: number, drawPart: (x: number, y: number) => string) {
  return Array.from({ length: count }, (_, i) => drawPart(...getPointOnCircle(i * 2 * Math.PI / count, radius))).join('')
}

/** Returns the path of a circle slice that consists of one to four quarters. */
function getPieSlicePath(quarterCount: number) {
  // The end of the arc, which starts at the top. Three quarters end at the left, at -64, 0.
  const [x, y] = getPointOnCircle(quarterCount * Math.PI / 2, 64)
  // A full circle needs its own path, because the start and the end of its arc would practically
  // coincide, and SVG draws no arc between equal points. The first flag selects the longer arc and
  // is needed from three quarters on, where the angle exceeds 180 degrees. The second flag makes
  // the arc run clockwise.
  return quarterCount === 4 ? getEllipsePath(0, 0, 64) : `M0 0V-64A64 64 0 ${quarterCount > 2 ? 1 : 0} 1 ${x} ${y}Z`
}

/**
 * One function for each set of pictures. The function draws picture number `step` of the set, counted from 1, with its
 * centre at 0, 0.
 */
const patterns: ((step: number) => string)[] = [
  // Each picture has one more circle.
  step => drawRing(step, step > 1 ? 38 : 0, (x, y) => drawShape(getEllipsePath(x, y, 25), '#FF7A5C', shapeStyle)),
  // Each shape has one more corner.
  step => drawShape(getRegularPolygonPath(step + 2), '#4FB8F0', shapeStyle) + drawFace(0, 4, 1.7),
  // The arrow turns by 90 degrees each time.
  step => placeAt(0, 0, 1, drawShape('M0 -66L52 -8H22V62H-22V-8H-52Z', '#62C95A', shapeStyle), (step - 1) * 90),
  // Each picture has one more quarter of the circle.
  step => fillPath(getEllipsePath(0, 0, 64), '#FFE9B8') + strokePath(getEllipsePath(0, 0, 66), '#D99A3C', 5) + drawShape(getPieSlicePath(step), '#FFB52E', shapeStyle),
  // The star gets larger each time.
  step => drawShape(getStarPath(0, 4, 16 + step * 15), '#FFD02E', shapeStyle),
  // The dot moves clockwise from corner to corner.
  step => drawShape(getRectanglePath(-66, -66, 132, 132, 20), '#DCE9FB', shapeStyle) + drawShape(getEllipsePath(step === 1 || step === 4 ? -32 : 32, step < 3 ? -32 : 32, 22), '#B48BEF', shapeStyle),
  // Each staircase has one more stair.
  step => Array.from({ length: 4 }, (_, i) => i < step
    ? drawShape(getRectanglePath(-66 + i * 34, 58 - (i + 1) * 29, 28, (i + 1) * 29, 5), '#5CD0B3', { ...shapeStyle, shade: 5 })
    : fillPath(getRectanglePath(-66 + i * 34, 50, 28, 8, 3), '#B9D8D0')).join(''),
  // The moon gets fuller each time.
  step => fillPath(getEllipsePath(0, 0, 68), '#3D4E7A') + fillPath(step === 4 ? getEllipsePath(0, 0, 54) : `M0 -54A54 54 0 0 1 0 54A${[30, 0, 30][step - 1]} 54 0 0 ${step === 3 ? 1 : 0} 0 -54Z`, '#FFE9A0'),
  // Each flower has one more petal.
  step => drawRing(step + 1, 40, (x, y) => drawShape(getEllipsePath(x, y, 26), '#FF9DBB', shapeStyle)) + drawShape(getEllipsePath(0, 0, 22), '#FFD02E', shapeStyle),
  // Each tower has one more heart.
  step => Array.from({ length: step }, (_, i) => drawShape(getHeartPath(0, 62 - i * 29, 38), ['#FF5F5F', '#FFB52E', '#62C95A', '#4FB8F0', '#B48BEF'][i]!, { line: 3, shade: 4, light: 2 })).join(''),
]
/**
 * Names the pictures by the number of the pattern and a letter, from 1-a to 10-e. The order of the
 * patterns is thus part of the names, and a pattern inserted in the middle renames all later ones.
 * Index 9 is the last set and gets five letters, which makes 41 pictures in all. The patterns are
 * drawn around 0, 0, so they are moved to the centre of the 180 by 180 picture, and i + 1 is
 * passed because steps count from 1.
 */
const patternPictures = Object.fromEntries(patterns.flatMap((drawStep, patternIndex) => [...'abcde'].slice(0, patternIndex === 9 ? 5 : 4).map((letter, i) =>
  [`${patternIndex + 1}-${letter}`, createDrawing(180, 180, placeAt(90, 90, 1, drawStep(i + 1)))])))

/**
 * The balloons are passed in, so that one function can draw both the home picture with two
 * balloons and the game scene with none. They enter the list behind the land and in front of the
 * clouds.
 */
function drawEveningBackground(...balloons: string[]) {
  // The trees' scale and colour both follow i % 3: the tree at x 1760 has index 4 and gets y 700,
  // scale 1.8 and the second colour. Among the random items those with an index divisible by 3 are
  // flowers, and their colour alternates: item 0 is orange, item 3 white, item 6 orange again.
  return [
    drawSky('#FFC9A8', '#FFE3BE', '#FFF6DC', '#FFF6DC'),
    drawSun(1000, 420, 80, '#FFF1B8'),
    drawCloud(360, 200, 1.8),
    drawCloud(1500, 120, 1.3, 0.85),
    drawCloud(1850, 320, 1.5, 0.9),
    ...balloons,
    drawLand([[0, 690], [380, 610], [800, 700], [1300, 630], [1700, 600], [2048, 680]], 1152, '#F3CFA6', '#EFC79C'),
    ...[120, 230, 330, 1640, 1760, 1880, 1980].map((x, i) => placeAt(x, 700 - (i % 2) * 20, 1.5 + (i % 3) * 0.3, drawRoundTree(['#F2A65E', '#E98F5C', '#F5BE62'][i % 3]!))),
    drawLand([[0, 850], [500, 790], [1000, 850], [1500, 800], [2048, 860]], 1152, '#D9DE8C', '#BCD078'),
    placeAt(50, 1140, 3.6, drawBush('#A9C464')),
    placeAt(2000, 1140, 3.6, drawBush('#A9C464')),
    createRandomItems(14, 44, (random, i) => placeAt(random() * backgroundWidth, 900 + random() * 230, 1.2 + random(), i % 3 ? drawGrass('#A3BE5C') : drawFlower(['#FF9A5C', '#FFFFFF'][i % 2]!))).join(''),
  ].join('')
}

/**
 * The shadow comes first, so the shell covers its upper part. The shell is symmetric around x 125,
 * and the three dots follow that. The zigzag is not clipped, so its ends at x 52 and x 198 have to
 * stay inside the shell, which is narrower towards the top.
 */
const egg = createDrawing(250, 320, joinElements(
  fillPath(getEllipsePath(125, 296, 92, 16), '#8A6A3A', 0.25),
  drawShape('M125 14C190 14 232 116 232 184C232 252 186 298 125 298C64 298 18 252 18 184C18 116 60 14 125 14Z', '#FFF6E0', { line: 5, shade: 14, light: 7 }),
  strokePath('M52 104L78 78L109 106L141 78L172 106L198 82', '#FF9DBB', 13),
  fillPath(getEllipsePath(70, 256, 12) + getEllipsePath(125, 268, 12) + getEllipsePath(180, 256, 12), '#7CCBF2'),
))

/**
 * The two backgrounds are separate pictures, while everything else goes into one atlas, where the
 * keys are the names of its parts. Multiplied by the width, the factor 1920 / backgroundWidth
 * gives 1920. The tile for the shapes reuses the second pattern, steps 1 to 3, and so shows a
 * triangle, a square and a pentagon; it depends on that pattern's place in the list. The digits
 * stand at -78, 0 and 78 around the middle of their tile.
 */
export const findlaw = {
  'findlaw/img/home.jpg': createDrawing(backgroundWidth, backgroundHeight, drawEveningBackground(placeAt(330, 560, 2.4, drawHotAirBalloon(['#FF9C7A', '#FFE6B8'])), placeAt(1760, 500, 2, drawHotAirBalloon(['#6FC7E8', '#E2F6FB']))), 1920 / backgroundWidth),
  'findlaw/img/scene.jpg': createDrawing(backgroundWidth, backgroundHeight, drawEveningBackground(), 1920 / backgroundWidth),
  ...createTextureAtlas('findlaw/img/a0', {
    ...iconButtons,
    ...patternPictures,
    title: drawGameTitle('找规律', '#F2884A'),
    numbers: drawGameTile('数字', '#FFE08A', joinElements(...[1, 2, 3].map((value, i) => drawDigit(value, (i - 1) * 78, 0, 88, ['#FF7A5C', '#4FB8F0', '#62C95A'][i]!)))),
    graphics: drawGameTile('图形', '#A9DFF8', joinElements(placeAt(-70, 0, 0.62, patterns[1]!(1)), placeAt(8, 0, 0.62, patterns[1]!(2)), placeAt(86, 0, 0.62, patterns[1]!(3)))),
    image: drawGameTile('图案', '#C8EBA0', joinElements(placeAt(-78, 4, 0.5, animalHeads.cat), placeAt(0, 4, 0.5, animalHeads.frog), placeAt(78, 4, 0.5, animalHeads.cat))),
    egg,
    bubble: createDrawing(170, 170, joinElements(fillPath(getEllipsePath(85, 92, 74), palette.ink, 0.2), drawShape(getEllipsePath(85, 82, 74), '#FF8A4C', { line: 5, shade: 12, light: 7 }))),
    board: createDrawing(280, 300, joinElements(fillPath(getRectanglePath(12, 22, 256, 270, 36), palette.ink, 0.2), drawShape(getRectanglePath(12, 8, 256, 270, 36), '#D99A5B', { line: 5, shade: 12, light: 7 }), fillPath(getRectanglePath(32, 28, 216, 230, 22), '#FFFDF4'))),
    box: createDrawing(230, 240, joinElements(fillPath(getRectanglePath(10, 18, 210, 212, 34), palette.ink, 0.2), drawShape(getRectanglePath(10, 8, 210, 212, 34), '#FFFFFF', { line: 5, shade: 9, light: 0 }))),
    blank: createDrawing(375, 500, joinElements(
      `<path d="${getRectanglePath(14, 14, 347, 468, 44)}" fill="#FFFFFF" fill-opacity="0.75" stroke="#E98F5C" stroke-width="14" stroke-dasharray="42 26" stroke-linecap="round"/>`,
      drawOutlinedText('?', 187, 310, 190, '#F2884A'),
    )),
  }),
}
