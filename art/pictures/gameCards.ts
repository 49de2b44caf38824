/** Pictures of animals, food, shapes and digits for several games. */
import { animalNames } from '@/components/classroom/game/flop/rules'
import { palette } from '@/config/palette'
import { animalHeads } from './shared/animalHeads'
import { drawCardBackground } from './shared/cards'
import { darkenColour } from './shared/colour'
import { drawDigit } from './shared/digits'
import { createDrawing } from './shared/drawing'
import { drawFace } from './shared/face'
import * as food from './shared/food'
import { drawShape, fillPath, getEllipsePath, getHeartPath, getPolygonPath, getRectanglePath, joinElements, placeAt, strokePath } from './shared/svg'
import { getTextPath } from './shared/textPath'

type Animal = keyof typeof animalHeads

/** Draws a picture for each entry of a table. `getPath` returns the file path of the picture. */
function drawEach<T>(table: Record<string, T>, draw: (value: T, name: string) => ReturnType<typeof createDrawing>, getPath: (name: string) => string) {
  return Object.fromEntries(Object.entries(table).map(([name, value]) => [getPath(name), draw(value, name)]))
}

// Similar colours differ in brightness, so that children who are red-green colour-blind can tell them apart.
export const cardColours = {
  black: '#4A4A5C',
  blue: '#4A8DF0',
  cyan: '#4FE0EE',
  green: '#10551A',
  orange: '#FF9A3C',
  pink: '#FF9DBB',
  purple: '#7B3FBF',
  red: '#FF5247',
  yellow: '#FFD02E',
}

/** Draws one side of a card for 翻翻乐 (pairs game): an animal, its written name, a loudspeaker, or the back. */
const drawFlipCard = (colour: string, elements: string) => createDrawing(375, 500, joinElements(drawCardBackground(375, 500, colour), elements))
const getFlipCardPath = (name: string) => `flop/img/flop/card${name}.png`
const flipCards = {
  ...drawEach(animalNames, (_, name) => drawFlipCard('#A9DFF8', placeAt(187, 250, 1.75, animalHeads[name as Animal])), name => getFlipCardPath(`_${name}`)),
  ...drawEach(animalNames, text => drawFlipCard('#FFE08A', fillPath(getTextPath(text, 187, text.length > 1 ? 305 : 320, text.length > 1 ? 140 : 190), palette.ink)), name => getFlipCardPath(`_${name}_words`)),
  [getFlipCardPath('_sound')]: drawFlipCard('#F7C0D4', placeAt(180, 250, 1, joinElements(
    drawShape('M-100 -34H-56L0 -84V84L-56 34H-100Z', '#FFFFFF', { line: 6, shade: 14, light: 0 }),
    strokePath('M36 -40Q66 0 36 40M70 -72Q122 0 70 72', darkenColour('#F08AAE', 0.2), 28),
    strokePath('M36 -40Q66 0 36 40M70 -72Q122 0 70 72', '#FFFFFF', 17),
  ))),
  [getFlipCardPath('')]: drawFlipCard('#FF9F6B', joinElements(
    ...[0, 1, 2, 3, 4, 5, 6, 7].map(i => placeAt(187, 245, 1, drawShape('M0 -60Q-30 -105 0 -150Q30 -105 0 -60Z', i % 2 ? '#FFD76A' : '#FFF3C9', { line: 4, shade: 8, light: 0 }), i * 45)),
    drawShape(getEllipsePath(187, 245, 62), '#FFD02E', { line: 5, shade: 12, light: 6 }),
    drawFace(187, 238, 1.9),
  )),
}

const ferrisWheelAnimals: Animal[] = ['cattle', 'dinosaur', 'duck', 'frog', 'monkey', 'mouse', 'pig', 'sheep', 'snake']
const ferrisWheelCards = Object.fromEntries(ferrisWheelAnimals.map((name, i) => [
  `videogame/img/ferriswheel/card_${name}.png`,
  createDrawing(350, 420, joinElements(drawCardBackground(350, 420, ['#A9DFF8', '#FFE08A', '#C8EBA0'][i % 3]!), placeAt(175, 205, 1.6, animalHeads[name]))),
]))

// In the game 图形编码 (picture code), a coloured shape and a digit are a pair, or an animal and a fruit.
const shapePaths = {
  circular: getEllipsePath(50, 50, 42),
  hexagona: getPolygonPath([[50, 6], [90, 28], [90, 72], [50, 94], [10, 72], [10, 28]]),
  pentagon: getPolygonPath([[50, 7], [94, 41], [77, 92], [23, 92], [6, 41]]),
  rectangle: getRectanglePath(5, 24, 90, 52, 6),
  rhombus: getPolygonPath([[50, 4], [88, 50], [50, 96], [12, 50]]),
  shape: getHeartPath(50, 53, 88),
  square: getRectanglePath(10, 10, 80, 80, 7),
  trapezoid: getPolygonPath([[28, 18], [72, 18], [96, 82], [4, 82]]),
  triangle: getPolygonPath([[50, 8], [95, 88], [5, 88]]),
}
const digitNames = ['one', 'two', 'three', 'four', 'five', 'six', 'seven', 'eight', 'nine']
const fruits = {
  apple: food.apple,
  banana: food.banana,
  cherry: food.cherry,
  corn: food.corn,
  eggplant: food.eggplant,
  grape: food.grape,
  pear: food.pear,
  strawberry: food.strawberry,
  watermelon: food.watermelon,
}
// The game requests these two files with a different spelling.
const fileNameExceptions: Record<string, string> = { hexagona_red: 'hexagonal_red', pentagon_red: 'pentagonl_red' }
const getCodeCardPath = (name: string) => `graphicscode/img/graphicscode/${fileNameExceptions[name] ?? name}.png`
const codeCards = {
  ...Object.fromEntries(Object.entries(shapePaths).flatMap(([shape, path]) => Object.entries(cardColours).map(([colour, fill]) =>
    [getCodeCardPath(`${shape}_${colour}`), createDrawing(100, 100, drawShape(path, fill, { line: 3, shade: 7, light: 3.5 }), 1.6)]))),
  ...Object.fromEntries(digitNames.map((name, i) => [getCodeCardPath(name), createDrawing(100, 100, joinElements(
    drawShape(getRectanglePath(8, 8, 84, 84, 20), '#FFF3C9', { line: 3, shade: 6, light: 0 }),
    drawDigit(i + 1, 49, 49, 58, palette.ink),
  ), 1.6)])),
  ...Object.fromEntries((['dog', 'duck', 'frog', 'monkey', 'mouse', 'pig', 'rabbit', 'snake', 'tortoise'] as const).map(name =>
    [getCodeCardPath(`card_${name}`), createDrawing(200, 200, placeAt(100, 104, 0.98, animalHeads[name]), 0.9)])),
  ...drawEach(fruits, elements => createDrawing(100, 100, elements, 1.6), name => getCodeCardPath(`fruits_${name}`)),
}

const shopGoods = {
  'apple': food.apple,
  'bread': food.bread,
  'cake': food.cake,
  'cherry': food.cherry,
  'chocolate': food.chocolate,
  'cron': food.corn,
  'cutted-watermelon': food.watermelon,
  'donut': food.donut,
  'fried-chicken': food.drumstick,
  'grape': food.grape,
  'hamburger': food.hamburger,
  'milk-carton': food.milk,
  'orange': food.orange,
  'pear': food.pear,
  'steak': food.steak,
  'strawberry': food.strawberry,
}

export const gameCards = {
  ...flipCards,
  ...ferrisWheelCards,
  ...codeCards,
  ...drawEach(shopGoods, elements => createDrawing(100, 100, elements, 1.8), name => `shop/${name}.png`),
}
