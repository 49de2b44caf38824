/** Pictures of the game 钓鱼 (fishing): a pond, and fish in every combination of shape and colour. */
import type { Drawing } from './shared/drawing'
import type { Colour, Shape } from '@/components/classroom/game/fish/rules'
import { colourNames, shapeNames } from '@/components/classroom/game/fish/rules'
import { palette } from '@/config/palette'
import { cardColours } from './gameCards'
import { animalHeads } from './shared/animalHeads'
import { mediumStyle } from './shared/cards'
import { darkenColour, getOutlineColour } from './shared/colour'
import { createDrawing } from './shared/drawing'
import { drawGameTile, drawGameTitle, drawTextButton, iconButtons, lifeIcon } from './shared/gameControls'
import { backgroundHeight, backgroundWidth, createRandomItems, drawCloud, drawLand, drawSky, drawSun } from './shared/landscape'
import { drawGrass, drawRoundTree } from './shared/plants'
import { drawShape, fillPath, fillWithGradient, getEllipsePath, getPolygonPath, getRectanglePath, getStarPath, joinElements, placeAt, strokePath } from './shared/svg'
import { getTextPath } from './shared/textPath'
import { createTextureAtlas } from './shared/textureAtlas'

const fishColours: Record<Colour, string> = { ...cardColours, white: '#FFFFFF' }

function getRegularPolygonPath(cornerCount: number, radius: number, rotation = 0) {
  return getPolygonPath(Array.from({ length: cornerCount }, (_, i) => {
    const angle = (i / cornerCount) * 2 * Math.PI + rotation
    return [radius * Math.sin(angle), -radius * Math.cos(angle)]
  }))
}

/** Path of each fish body, and the vertical position of its face. A body is about 120 wide and centred on 0, 0. */
const fishShapes: Record<Shape, readonly [path: string, faceY: number]> = {
  hexagon: [getRegularPolygonPath(6, 62, Math.PI / 6), 0],
  circle: [getEllipsePath(0, 0, 58), 0],
  triangle: ['M0 -62L66 52H-66Z', 18],
  rhombus: ['M0 -66L62 0L0 66L-62 0Z', 0],
  circularsector: ['M0 62L-66 -22A84 84 0 0 1 66 -22Z', -12],
  square: [getRectanglePath(-53, -53, 106, 106), 0],
  semicircle: ['M-70 34A70 70 0 0 1 70 34Z', 4],
  trapezoid: ['M-36 -46H36L68 46H-68Z', 4],
  rectangle: [getRectanglePath(-72, -40, 144, 80), 0],
  pentagon: [getRegularPolygonPath(5, 64), 6],
}

/** Draws a fish that swims to the left. */
function drawGameFish(shape: Shape, colour: Colour) {
  const [path, faceY] = fishShapes[shape]
  const finColour = darkenColour(fishColours[colour], colour === 'white' ? 0.08 : 0.1)
  const isDark = ['green', 'purple', 'black'].includes(colour)
  const eyes = isDark ? fillPath(getEllipsePath(-14, faceY, 9, 10) + getEllipsePath(14, faceY, 9, 10), '#FFFFFF') : ''
  return joinElements(
    drawShape('M44 0Q74 -40 100 -38Q90 0 100 38Q74 40 44 0Z', finColour, mediumStyle),
    drawShape(path, fishColours[colour], { line: 4, shade: 9, light: 5 }),
    eyes,
    fillPath(getEllipsePath(-14, faceY, 5, 6) + getEllipsePath(14, faceY, 5, 6), palette.ink),
    strokePath(`M-8 ${faceY + 14}Q0 ${faceY + 21} 8 ${faceY + 14}`, isDark ? '#FFFFFF' : palette.ink, 4),
    fillPath(getEllipsePath(-27, faceY + 11, 7, 5) + getEllipsePath(27, faceY + 11, 7, 5), '#FF9C8F', 0.6),
  )
}

function drawPond() {
  const drawSeaweed = (x: number, y: number, plantHeight: number) => placeAt(x, y, 1, [-26, 0, 24].map((dx, i) =>
    strokePath(`M${dx} 0Q${dx - 22} ${-plantHeight * 0.3} ${dx} ${-plantHeight * 0.55}T${dx + 6} ${-plantHeight * (0.86 + i % 2 * 0.14)}`, ['#4DBB8B', '#5CCB98', '#3FA97C'][i]!, 17)).join(''))
  const boat = placeAt(1180, 352, 1, joinElements(
    strokePath('M40 -110L-148 -210', '#94654A', 11),
    placeAt(66, -116, 1, animalHeads.cat),
    drawShape('M-120 -44H230Q214 60 150 62H-40Q-100 60 -120 -44Z', '#E8694A', { line: 5, shade: 13, light: 7 }),
    strokePath('M-108 -14H220', '#FFE3C0', 10),
  ))
  return [
    drawSky('#8ED8F5', '#D3F1F8', '#D3F1F8', '#D3F1F8'),
    drawSun(1790, 120, 50),
    drawCloud(1480, 110, 1.3),
    drawCloud(160, 250, 1.2, 0.9),
    drawLand([[0, 330], [330, 290], [700, 330], [1500, 320], [1800, 285], [2048, 320]], 500, '#A9DB8E'),
    ...[60, 160, 270, 1650, 1760, 1960].map((x, i) => placeAt(x, 330, 1 + (i % 3) * 0.2, drawRoundTree(['#8CCB74', '#7CC087'][i % 2]!))),
    boat,
    fillWithGradient('M0 372Q64 352 128 372T256 372T384 372T512 372T640 372T768 372T896 372T1024 372T1152 372T1280 372T1408 372T1536 372T1664 372T1792 372T1920 372T2048 372V1152H0Z', ['#6FD0EE', '#46AEE0', '#3B93CF']),
    strokePath('M0 372Q64 352 128 372T256 372T384 372T512 372T640 372T768 372T896 372T1024 372T1152 372T1280 372T1408 372T1536 372T1664 372T1792 372T1920 372T2048 372', '#FFFFFF', 7, 0.7),
    drawLand([[0, 1060], [400, 1010], [900, 1070], [1500, 1030], [2048, 1080]], 1152, '#F5DDA0', '#EBC884'),
    drawSeaweed(90, 1090, 330),
    drawSeaweed(640, 1110, 190),
    drawSeaweed(1330, 1100, 210),
    drawSeaweed(1960, 1100, 360),
    createRandomItems(21, 40, (random) => {
      const [x, y, r] = [random() * backgroundWidth, 450 + random() * 560, 4 + random() * 11]
      return fillPath(getEllipsePath(x, y, r), '#FFFFFF', 0.18) + strokePath(getEllipsePath(x, y, r), '#FFFFFF', 2, 0.5)
    }).join(''),
    createRandomItems(22, 12, random => placeAt(random() * backgroundWidth, 1110 + random() * 30, 1.3, drawGrass('#D9B76A'))).join(''),
  ].join('')
}

/** Draws ten fish, each with the name of its colour or shape. Children learn the names from this picture. */
function drawFishWithNames(fishAndNames: (readonly [picture: string, name: string])[]) {
  return createDrawing(backgroundWidth, backgroundHeight, joinElements(
    fillWithGradient(getRectanglePath(0, 0, backgroundWidth, backgroundHeight), ['#7FD6EF', '#4BB2E2']),
    createRandomItems(23, 60, (random) => {
      const [x, y, r] = [random() * backgroundWidth, random() * backgroundHeight, 6 + random() * 20]
      return fillPath(getEllipsePath(x, y, r), '#FFFFFF', 0.14)
    }).join(''),
    ...fishAndNames.map(([picture, name], i) => placeAt(264 + i % 5 * 380, 350 + Math.floor(i / 5) * 470, 1, joinElements(
      fillPath(getRectanglePath(-160, -180, 320, 400, 44), '#1F5F8A', 0.25),
      fillPath(getRectanglePath(-160, -190, 320, 400, 44), '#FFFDF4'),
      placeAt(-14, -40, 1.35, picture),
      fillPath(getTextPath(name, 0, 162, name.length > 3 ? 62 : 70, 6), palette.ink),
    ))),
  ), 1920 / backgroundWidth)
}

const colourIds = Object.keys(colourNames) as Colour[]
const shapeIds = Object.keys(fishShapes) as Shape[]

export const fish: Record<string, Drawing | string> = {
  'fisherman/img/pond.jpg': createDrawing(backgroundWidth, backgroundHeight, drawPond(), 1920 / backgroundWidth),
  'fisherman/img/colours.jpg': drawFishWithNames(colourIds.map(colour => [drawGameFish('circle', colour), colourNames[colour]])),
  'fisherman/img/forms.jpg': drawFishWithNames(shapeIds.map((shape, i) => [drawGameFish(shape, colourIds[i]!), shapeNames[shape]])),
  ...Object.fromEntries(shapeIds.flatMap(shape => colourIds.map(colour =>
    [`fisherman/img/fish/${shape}_${colour}.png`, createDrawing(200, 150, placeAt(84, 75, 1, drawGameFish(shape, colour)))]))),
  ...createTextureAtlas('fisherman/img/a0', {
    ...iconButtons,
    title: drawGameTitle('钓鱼', '#3B93CF'),
    colours: drawGameTile('认识颜色', '#BDEBFA', joinElements(...['red', 'yellow', 'blue'].map((colour, i) => placeAt(-86 + i * 80, 0, 0.5, drawGameFish('circle', colour as Colour))))),
    forms: drawGameTile('认识图形', '#FFE9A8', joinElements(...['square', 'triangle', 'pentagon'].map((shape, i) => placeAt(-86 + i * 80, 0, 0.5, drawGameFish(shape as Shape, 'blue'))))),
    play: drawTextButton('开始', '#FF8A4C', 340),
    board: createDrawing(420, 170, joinElements(
      fillPath(getRectanglePath(12, 22, 396, 140, 34), palette.ink, 0.2),
      drawShape(getRectanglePath(12, 8, 396, 140, 34), '#D99A5B', { line: 5, shade: 12, light: 7 }),
      fillPath(getRectanglePath(30, 26, 360, 102, 22), '#FFFDF4'),
    )),
    // The words are white, because the game gives them a random colour.
    ...Object.fromEntries(Object.entries({ ...colourNames, ...shapeNames }).map(([word, name]) =>
      [`word_${word}`, createDrawing(320, 110, fillPath(getTextPath(name, 160, 84, 82, 6), '#FFFFFF'))])),
    heart: lifeIcon,
    hook: createDrawing(60, 84, strokePath('M30 6V48Q30 72 14 66Q4 60 8 46', getOutlineColour('#DCE2EC'), 13) + strokePath('M30 6V48Q30 72 14 66Q4 60 8 46', '#F1F4FA', 7)),
    spark: createDrawing(48, 48, fillPath(getStarPath(24, 25, 22), '#FFFFFF')),
  }),
}
