/** Pictures of the game 钓鱼 (fishing): a pond, and fish in every combination of shape and colour. */
import type { Drawing } from './kit/drawing'
import type { Colour, Form } from '@/components/classroom/game/fish/rules'
import { colours as colourNames, forms as shapeNames } from '@/components/classroom/game/fish/rules'
import { palette } from '@/config/palette'
import { animals } from './kit/animals'
import { atlas } from './kit/atlas'
import { firm } from './kit/cards'
import { darker, outline } from './kit/colour'
import { drawing } from './kit/drawing'
import { choice, life, signs, tile, title } from './kit/game'
import { cloud, height, land, scatter, sky, sun, width } from './kit/nature'
import { grass, roundTree } from './kit/plants'
import { at, blend, box, ellipse, flat, group, polygon, solid, star, stroke } from './kit/shape'
import { lettering } from './kit/text'

const fishColours: Record<Colour, string> = {
  red: '#FF5247',
  orange: '#FF9A3C',
  yellow: '#FFD02E',
  green: '#4FC45A',
  cyan: '#35C9D8',
  blue: '#4A7DF0',
  purple: '#A574E8',
  pink: '#FF9DBB',
  white: '#FFFFFF',
  black: '#4A4A5C',
}

function getRegularPolygonPath(cornerCount: number, radius: number, rotation = 0) {
  return polygon(Array.from({ length: cornerCount }, (_, i) => {
    const angle = (i / cornerCount) * 2 * Math.PI + rotation
    return [radius * Math.sin(angle), -radius * Math.cos(angle)]
  }))
}

/** Path of each fish body, and the vertical position of its face. A body is about 120 wide and centred on 0, 0. */
const fishShapes: Record<Form, readonly [path: string, faceY: number]> = {
  hexagon: [getRegularPolygonPath(6, 62, Math.PI / 6), 0],
  circle: [ellipse(0, 0, 58), 0],
  triangle: ['M0 -62L66 52H-66Z', 18],
  rhombus: ['M0 -66L62 0L0 66L-62 0Z', 0],
  circularsector: ['M0 62L-66 -22A84 84 0 0 1 66 -22Z', -12],
  square: [box(-53, -53, 106, 106), 0],
  semicircle: ['M-70 34A70 70 0 0 1 70 34Z', 4],
  trapezoid: ['M-36 -46H36L68 46H-68Z', 4],
  rectangle: [box(-72, -40, 144, 80), 0],
  pentagon: [getRegularPolygonPath(5, 64), 6],
}

/** Draws a fish that swims to the left. */
function drawGameFish(shape: Form, colour: Colour) {
  const [path, faceY] = fishShapes[shape]
  const finColour = darker(fishColours[colour], colour === 'white' ? 0.08 : 0.1)
  const eyes = colour === 'black' ? flat(ellipse(-14, faceY, 9, 10) + ellipse(14, faceY, 9, 10), '#FFFFFF') : ''
  return group(
    solid('M44 0Q74 -40 100 -38Q90 0 100 38Q74 40 44 0Z', finColour, firm),
    solid(path, fishColours[colour], { line: 4, shade: 9, light: 5 }),
    eyes,
    flat(ellipse(-14, faceY, 5, 6) + ellipse(14, faceY, 5, 6), palette.ink),
    stroke(`M-8 ${faceY + 14}Q0 ${faceY + 21} 8 ${faceY + 14}`, colour === 'black' ? '#FFFFFF' : palette.ink, 4),
    flat(ellipse(-27, faceY + 11, 7, 5) + ellipse(27, faceY + 11, 7, 5), '#FF9C8F', 0.6),
  )
}

function drawPond() {
  const drawSeaweed = (x: number, y: number, plantHeight: number) => at(x, y, 1, [-26, 0, 24].map((dx, i) =>
    stroke(`M${dx} 0Q${dx - 22} ${-plantHeight * 0.3} ${dx} ${-plantHeight * 0.55}T${dx + 6} ${-plantHeight * (0.86 + i % 2 * 0.14)}`, ['#4DBB8B', '#5CCB98', '#3FA97C'][i]!, 17)).join(''))
  const boat = at(1180, 352, 1, group(
    stroke('M40 -110L-148 -210', '#94654A', 11),
    at(66, -116, 1, animals.cat),
    solid('M-120 -44H230Q214 60 150 62H-40Q-100 60 -120 -44Z', '#E8694A', { line: 5, shade: 13, light: 7 }),
    stroke('M-108 -14H220', '#FFE3C0', 10),
  ))
  return [
    sky('#8ED8F5', '#D3F1F8', '#D3F1F8', '#D3F1F8'),
    sun(1790, 120, 50),
    cloud(1480, 110, 1.3),
    cloud(160, 250, 1.2, 0.9),
    land([[0, 330], [330, 290], [700, 330], [1500, 320], [1800, 285], [2048, 320]], 500, '#A9DB8E'),
    ...[60, 160, 270, 1650, 1760, 1960].map((x, i) => at(x, 330, 1 + (i % 3) * 0.2, roundTree(['#8CCB74', '#7CC087'][i % 2]!))),
    boat,
    blend('M0 372Q64 352 128 372T256 372T384 372T512 372T640 372T768 372T896 372T1024 372T1152 372T1280 372T1408 372T1536 372T1664 372T1792 372T1920 372T2048 372V1152H0Z', ['#6FD0EE', '#46AEE0', '#3B93CF']),
    stroke('M0 372Q64 352 128 372T256 372T384 372T512 372T640 372T768 372T896 372T1024 372T1152 372T1280 372T1408 372T1536 372T1664 372T1792 372T1920 372T2048 372', '#FFFFFF', 7, 0.7),
    land([[0, 1060], [400, 1010], [900, 1070], [1500, 1030], [2048, 1080]], 1152, '#F5DDA0', '#EBC884'),
    drawSeaweed(90, 1090, 330),
    drawSeaweed(640, 1110, 190),
    drawSeaweed(1330, 1100, 210),
    drawSeaweed(1960, 1100, 360),
    scatter(21, 40, (random) => {
      const [x, y, r] = [random() * width, 450 + random() * 560, 4 + random() * 11]
      return flat(ellipse(x, y, r), '#FFFFFF', 0.18) + stroke(ellipse(x, y, r), '#FFFFFF', 2, 0.5)
    }).join(''),
    scatter(22, 12, random => at(random() * width, 1110 + random() * 30, 1.3, grass('#D9B76A'))).join(''),
  ].join('')
}

/** Draws ten fish, each with the name of its colour or shape. Children learn the names from this picture. */
function drawFishWithNames(fishAndNames: (readonly [picture: string, name: string])[]) {
  return drawing(width, height, group(
    blend(box(0, 0, width, height), ['#7FD6EF', '#4BB2E2']),
    scatter(23, 60, (random) => {
      const [x, y, r] = [random() * width, random() * height, 6 + random() * 20]
      return flat(ellipse(x, y, r), '#FFFFFF', 0.14)
    }).join(''),
    ...fishAndNames.map(([picture, name], i) => at(264 + i % 5 * 380, 350 + Math.floor(i / 5) * 470, 1, group(
      flat(box(-160, -180, 320, 400, 44), '#1F5F8A', 0.25),
      flat(box(-160, -190, 320, 400, 44), '#FFFDF4'),
      at(-14, -40, 1.35, picture),
      flat(lettering(name, 0, 162, name.length > 3 ? 62 : 70, 6), palette.ink),
    ))),
  ), 1920 / width)
}

const colourIds = Object.keys(fishColours) as Colour[]
const shapeIds = Object.keys(fishShapes) as Form[]

export const fish: Record<string, Drawing | string> = {
  'fisherman/img/pond.jpg': drawing(width, height, drawPond(), 1920 / width),
  'fisherman/img/colours.jpg': drawFishWithNames(colourIds.map(colour => [drawGameFish('circle', colour), colourNames[colour]])),
  'fisherman/img/forms.jpg': drawFishWithNames(shapeIds.map((shape, i) => [drawGameFish(shape, colourIds[i]!), shapeNames[shape]])),
  ...Object.fromEntries(shapeIds.flatMap(shape => colourIds.map(colour =>
    [`fisherman/img/fish/${shape}_${colour}.png`, drawing(200, 150, at(84, 75, 1, drawGameFish(shape, colour)))]))),
  ...atlas('fisherman/img/a0', {
    ...signs,
    title: title('钓鱼', '#3B93CF'),
    colours: tile('认识颜色', '#BDEBFA', group(...['red', 'yellow', 'blue'].map((colour, i) => at(-86 + i * 80, 0, 0.5, drawGameFish('circle', colour as Colour))))),
    forms: tile('认识图形', '#FFE9A8', group(...['square', 'triangle', 'pentagon'].map((shape, i) => at(-86 + i * 80, 0, 0.5, drawGameFish(shape as Form, 'green'))))),
    play: choice('开始', '#FF8A4C', 340),
    board: drawing(420, 170, group(
      flat(box(12, 22, 396, 140, 34), palette.ink, 0.2),
      solid(box(12, 8, 396, 140, 34), '#D99A5B', { line: 5, shade: 12, light: 7 }),
      flat(box(30, 26, 360, 102, 22), '#FFFDF4'),
    )),
    // The text is white, because the game tints it with a random colour.
    ...Object.fromEntries(Object.entries({ ...colourNames, ...shapeNames }).map(([word, name]) =>
      [`word_${word}`, drawing(320, 110, flat(lettering(name, 160, 84, 82, 6), '#FFFFFF'))])),
    heart: life,
    hook: drawing(60, 84, stroke('M30 6V48Q30 72 14 66Q4 60 8 46', outline('#DCE2EC'), 13) + stroke('M30 6V48Q30 72 14 66Q4 60 8 46', '#F1F4FA', 7)),
    spark: drawing(48, 48, flat(star(24, 25, 22), '#FFFFFF')),
  }),
}
