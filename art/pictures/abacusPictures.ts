/** Pictures of beads, unit points (定位点) and abacus frames. */
import type { Drawing } from './shared/drawing'
import type { AbacusGeometry } from '@/utils/abacus/canvasGeometry'
import { palette } from '@/config/palette'
import { decimalRodCount, hasUnitPoint } from '@/utils/abacus/beads'
import { abacusGeometries } from '@/utils/abacus/canvasGeometry'
import { drawAbacusFrame, drawBead } from './shared/abacus'
import { darkenColour, lightenColour } from './shared/colour'
import { createDrawing } from './shared/drawing'
import { cherry, foodStyle, grape, peach, pineapple, strawberry } from './shared/food'
import { clipToPath, drawShape, fillPath, getEllipsePath, getPolygonPath, getRectanglePath, getStarPath, joinElements, placeAt, strokePath } from './shared/svg'

const beadColours = { cyan: '#35C3DC', green: '#52C95A', purple: '#A97BEB', yellow: '#FFC93C', red: '#FF5A47' }

const basketball = joinElements(
  drawShape(getEllipsePath(50, 50, 43), '#F58A3C', foodStyle),
  strokePath('M50 7V93M7 50H93M19 18Q42 50 19 82M81 18Q58 50 81 82', '#8A4520', 4.5),
)

const pentagonAngles = [0, 1, 2, 3, 4].map(i => i * 1.2566)
const getPentagonPath = (x: number, y: number, radius: number, rotation: number) => getPolygonPath(pentagonAngles.map(angle => [x + radius * Math.sin(rotation + angle), y - radius * Math.cos(rotation + angle)] as const))

const football = joinElements(
  drawShape(getEllipsePath(50, 50, 43), '#FFFFFF', { ...foodStyle, light: 0 }),
  clipToPath(getEllipsePath(50, 50, 43), joinElements(
    ...pentagonAngles.map(angle => placeAt(50, 50, 1, strokePath('M0 -15V-40', '#4A5578', 3.6), angle * 180 / Math.PI)),
    fillPath(getPentagonPath(50, 50, 16, 0), '#4A5578'),
    ...pentagonAngles.map(angle => fillPath(getPentagonPath(50 + 43 * Math.sin(angle), 50 - 43 * Math.cos(angle), 15, angle + Math.PI), '#4A5578')),
  )),
)

const dinosaur = joinElements(
  drawShape('M30 40L24 28L36 32L36 18L46 28Z', '#FFB03C', { line: 3, shade: 3, light: 0 }),
  drawShape('M12 94Q2 74 20 66Q24 34 44 22Q60 8 80 16Q96 26 92 42Q88 54 70 52Q68 60 72 70Q76 86 70 94H56L54 86H42L40 94Z', '#63C95A', foodStyle),
  fillPath('M60 56Q64 76 54 84H46Q54 70 52 54Z', '#DDF5B5'),
  fillPath(getEllipsePath(70, 29, 5, 6), palette.ink),
  fillPath(getEllipsePath(68, 27, 1.8), '#FFFFFF'),
  strokePath('M72 42Q80 45 87 39', palette.ink, 3.6),
  fillPath(getEllipsePath(63, 40, 5, 3.4), '#FF9C8F', 0.8),
)

const drawFruitBead = (elements: string) => createDrawing(100, 100, elements, 1.4)

// These beads differ in shape, not only in colour.
const beadStyles = {
  'basic_set_ic_bead': drawBead(50, 27, 94, 48, '#FF8A4C', { line: 3 }),
  'basic_set_ic_bead-2': joinElements(
    drawShape(getEllipsePath(50, 27, 46, 23), beadColours.cyan, { line: 3, shade: 8, light: 3 }),
    strokePath('M14 30Q50 44 86 30', '#FFFFFF', 5, 0.85),
    fillPath(getEllipsePath(34, 15, 9, 3.6), '#FFFFFF', 0.85),
  ),
  'basic_set_ic_bead-3': joinElements(
    drawShape(getRectanglePath(4, 4, 92, 46, 18), '#62CB5E', { line: 3, shade: 8, light: 3 }),
    fillPath(getRectanglePath(28, 4, 11, 46) + getRectanglePath(61, 4, 11, 46), '#D9F5B0', 0.9),
  ),
  'basic_set_ic_bead-4': joinElements(drawBead(50, 27, 94, 48, '#A97BEB', { line: 3 }), fillPath(getStarPath(50, 28, 15), '#FFE98A')),
}

/** Draws a bead of the abacus on which a child answers. After the check, `mark` shows whether the bead is right. */
const drawAnswerBead = (colour: string, mark = '') => createDrawing(100, 46, joinElements(drawBead(50, 23, 96, 42, colour, { line: 2 }), mark), 1.6)

const tick = strokePath('M36 23L46 33L66 12', darkenColour(palette.right, 0.2), 13) + strokePath('M36 23L46 33L66 12', '#FFFFFF', 7)
const cross = strokePath('M38 11L62 35M62 11L38 35', darkenColour(palette.wrong, 0.25), 13) + strokePath('M38 11L62 35M62 11L38 35', '#FFFFFF', 7)
const missingBead = `<path d="M30 3H70C80 3 87 12 97 23C87 34 80 43 70 43H30C20 43 13 34 3 23C13 12 20 3 30 3Z" fill="${lightenColour(palette.right, 0.8)}" fill-opacity="0.75" stroke="#27B547" stroke-width="4.5" stroke-dasharray="9 6"/>`

function drawUnitPoint(colour: string) {
  return createDrawing(100, 100, joinElements(
    drawShape(getEllipsePath(50, 50, 42), colour, { line: 6, shade: 13, light: 5 }),
    fillPath(getEllipsePath(36, 34, 10, 7), '#FFFFFF', 0.8),
  ))
}

const demonstrationPath = 'classroom/zhifayanshi_skill/zhifayanshi'

/** Draws a bead for an abacus on a canvas. There, the earth beads are 30 apart, so a bead is 30 high. */
const drawCanvasBead = (colour: string) => createDrawing(80, 30, drawBead(40, 15, 78, 28.6, colour, { line: 0.9, shade: 4, light: 1.3 }), 2)

function drawBeadStack(colour: string) {
  return createDrawing(160, 110, joinElements(
    strokePath('M80 4V106', '#B98455', 11),
    strokePath('M80 4V106', '#E5C79B', 7),
    ...[24, 55, 86].map(y => drawBead(80, y, 112, 31, colour, { line: 1.6 })),
  ), 1.5)
}

/** Returns the size, the rods and the unit points (定位点) that a frame needs for an abacus. */
function getFrameLayout({ width, height, rodCount, firstRod, pitch }: AbacusGeometry) {
  const rods = Array.from({ length: rodCount }, (_, rodIndex) => firstRod + pitch * rodIndex)
  return { width, top: 0, bottom: height, rods, points: rods.filter((_, rodIndex) => hasUnitPoint(rodIndex, rodCount, decimalRodCount)) }
}

const elevenFrame = { ...getFrameLayout(abacusGeometries.elevenColumn), field: [97, 562], beam: [217, 264], side: 72 } as const
const nineFrame = { ...getFrameLayout(abacusGeometries.nineColumn), field: [117, 674], beam: [258, 315], side: 88 } as const
const lightColours = { wood: '#E39A52', ground: '#FFF9E8' }
const darkColours = { wood: '#6C7FC0', ground: '#E6ECFA' }

function drawEach<T>(table: Record<string, T>, getPath: (name: string) => string, draw: (value: T) => Drawing) {
  return Object.fromEntries(Object.entries(table).map(([name, value]) => [getPath(name), draw(value)]))
}

export const abacusPictures: Record<string, Drawing> = {
  ...drawEach({
    ananas: pineapple,
    ananas_1: pineapple,
    strawberry,
    dinosaur,
    basketball,
    grape,
    peach,
    cherry,
    football,
  }, name => `classroom/zhuzi/${name}.png`, drawFruitBead),
  ...drawEach(beadStyles, name => `classroom/zhuzi/${name}.png`, elements => createDrawing(100, 54, elements, 1.4)),
  // The icon of the browser tab has its own file. If a bead had the same file, the browser would display the bead late,
  // because it reloads the icon.
  'icon.png': createDrawing(100, 100, placeAt(0, 23, 1, beadStyles.basic_set_ic_bead), 0.64),

  'classroom/zhuzi/zhuzi_ic_nor.png': createDrawing(100, 46, `<g opacity="0.8">${drawBead(50, 23, 96, 42, '#E3E6EE', { line: 2 })}</g>`, 1.6),
  'classroom/zhuzi/zhuzi_ic_sel_cyan.png': drawAnswerBead(beadColours.cyan),
  'classroom/zhuzi/zhuzi_ic_sel_red.png': drawAnswerBead(beadColours.red),
  'classroom/zhuzi/bule_answer_true.png': drawAnswerBead(beadColours.cyan, tick),
  'classroom/zhuzi/red_answer_true.png': drawAnswerBead(beadColours.red, tick),
  'classroom/zhuzi/bule_answer_false.png': drawAnswerBead(beadColours.cyan, cross),
  'classroom/zhuzi/red_answer_false.png': drawAnswerBead(beadColours.red, cross),
  'classroom/zhuzi/border_answer_true.png': createDrawing(100, 46, missingBead, 1.6),
  'classroom/zizhuchuti_skill/zizhuchuti_tingxinsuan_ic_cyanBead.png': drawAnswerBead(beadColours.cyan),
  'classroom/zizhuchuti_skill/zizhuchuti_tingxinsuan_ic_redBead.png': drawAnswerBead(beadColours.red),

  'classroom/point/pink_point.png': drawUnitPoint('#FF8FB0'),
  'classroom/point/red_point.png': drawUnitPoint(beadColours.red),
  'classroom/point/red_point_1.png': drawUnitPoint('#F0463A'),

  ...drawEach(beadColours, name => `${demonstrationPath}_ic_bead_${name}.png`, drawCanvasBead),
  ...drawEach({ cyan: beadColours.cyan, green: beadColours.green, purple: beadColours.purple, yellow: beadColours.yellow }, name => `${demonstrationPath}_ic_beadsCombination_${name}.png`, drawBeadStack),

  // This abacus has brown digits above its frame, so the frame begins 34 below the top of the picture. The other
  // abacuses have white digits on the frame.
  [`${demonstrationPath}_bg_abacus.png`]: createDrawing(1037, 421, drawAbacusFrame({ ...getFrameLayout(abacusGeometries.demonstration), top: 34, bottom: 386, field: [61, 359], beam: [138, 167], side: 50, ...lightColours }), 1.8),
  [`${demonstrationPath}_bg_eleven_abacus_light.png`]: createDrawing(1626, 660, drawAbacusFrame({ ...elevenFrame, ...lightColours })),
  [`${demonstrationPath}_bg_eleven_abacus.png`]: createDrawing(1626, 660, drawAbacusFrame({ ...elevenFrame, ...darkColours })),
  [`${demonstrationPath}_bg_nine_abacus_light.png`]: createDrawing(1633, 789, drawAbacusFrame({ ...nineFrame, ...lightColours })),
  [`${demonstrationPath}_bg_nine_abacus.png`]: createDrawing(1633, 789, drawAbacusFrame({ ...nineFrame, ...darkColours })),
}
