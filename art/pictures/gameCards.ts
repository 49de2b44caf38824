/** Pictures of animals, food, shapes and digits for several games. */
import { animals as animalNames } from '@/components/classroom/game/flop/rules'
import { palette } from '@/config/palette'
import { animals } from './kit/animals'
import { ground } from './kit/cards'
import { darker } from './kit/colour'
import { digit } from './kit/digits'
import { drawing } from './kit/drawing'
import { face } from './kit/face'
import * as food from './kit/food'
import { at, box, ellipse, flat, group, heart, polygon, solid, stroke } from './kit/shape'
import { lettering } from './kit/text'

type Animal = keyof typeof animals

/** Draws a picture for each entry of a table. `getPath` returns the file path of the picture. */
function drawEach<T>(table: Record<string, T>, draw: (value: T, name: string) => ReturnType<typeof drawing>, getPath: (name: string) => string) {
  return Object.fromEntries(Object.entries(table).map(([name, value]) => [getPath(name), draw(value, name)]))
}

const colours = {
  black: '#4A4A5C',
  blue: '#4A8DF0',
  cyan: '#35C9D8',
  green: '#4FC45A',
  orange: '#FF9A3C',
  pink: '#FF9DBB',
  purple: '#A574E8',
  red: '#FF5247',
  yellow: '#FFD02E',
}

/** Draws a card of the game 翻翻乐. It shows an animal, the animal's written name, or a loudspeaker. */
const drawFlipCard = (colour: string, elements: string) => drawing(375, 500, group(ground(375, 500, colour), elements))
const getFlipCardPath = (name: string) => `flop/img/flop/card${name}.png`
const flipCards = {
  ...drawEach(animalNames, (_, name) => drawFlipCard('#A9DFF8', at(187, 250, 1.75, animals[name as Animal])), name => getFlipCardPath(`_${name}`)),
  ...drawEach(animalNames, text => drawFlipCard('#FFE08A', flat(lettering(text, 187, text.length > 1 ? 305 : 320, text.length > 1 ? 140 : 190), palette.ink)), name => getFlipCardPath(`_${name}_words`)),
  [getFlipCardPath('_sound')]: drawFlipCard('#F7C0D4', at(180, 250, 1, group(
    solid('M-100 -34H-56L0 -84V84L-56 34H-100Z', '#FFFFFF', { line: 6, shade: 14, light: 0 }),
    stroke('M36 -40Q66 0 36 40M70 -72Q122 0 70 72', darker('#F08AAE', 0.2), 28),
    stroke('M36 -40Q66 0 36 40M70 -72Q122 0 70 72', '#FFFFFF', 17),
  ))),
  [getFlipCardPath('')]: drawFlipCard('#FF9F6B', group(
    ...[0, 1, 2, 3, 4, 5, 6, 7].map(i => at(187, 245, 1, solid('M0 -60Q-30 -105 0 -150Q30 -105 0 -60Z', i % 2 ? '#FFD76A' : '#FFF3C9', { line: 4, shade: 8, light: 0 }), i * 45)),
    solid(ellipse(187, 245, 62), '#FFD02E', { line: 5, shade: 12, light: 6 }),
    face(187, 238, 1.9),
  )),
}

const ferrisWheelAnimals: Animal[] = ['cattle', 'dinosaur', 'duck', 'frog', 'monkey', 'mouse', 'pig', 'sheep', 'snake']
const ferrisWheelCards = Object.fromEntries(ferrisWheelAnimals.map((name, i) => [
  `videogame/img/ferriswheel/card_${name}.png`,
  drawing(350, 420, group(ground(350, 420, ['#A9DFF8', '#FFE08A', '#C8EBA0'][i % 3]!), at(175, 205, 1.6, animals[name]))),
]))

// In the game 图形编码 (graphic code), a coloured shape stands for a digit, and an animal stands for a fruit.
const shapePaths = {
  circular: ellipse(50, 50, 42),
  hexagona: polygon([[50, 6], [90, 28], [90, 72], [50, 94], [10, 72], [10, 28]]),
  pentagon: polygon([[50, 7], [94, 41], [77, 92], [23, 92], [6, 41]]),
  rectangle: box(5, 24, 90, 52, 6),
  rhombus: polygon([[50, 4], [88, 50], [50, 96], [12, 50]]),
  shape: heart(50, 53, 88),
  square: box(10, 10, 80, 80, 7),
  trapezoid: polygon([[28, 18], [72, 18], [96, 82], [4, 82]]),
  triangle: polygon([[50, 8], [95, 88], [5, 88]]),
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
  ...Object.fromEntries(Object.entries(shapePaths).flatMap(([shape, path]) => Object.entries(colours).map(([colour, fill]) =>
    [getCodeCardPath(`${shape}_${colour}`), drawing(100, 100, solid(path, fill, { line: 3, shade: 7, light: 3.5 }), 1.6)]))),
  ...Object.fromEntries(digitNames.map((name, i) => [getCodeCardPath(name), drawing(100, 100, group(
    solid(box(8, 8, 84, 84, 20), '#FFF3C9', { line: 3, shade: 6, light: 0 }),
    digit(i + 1, 49, 49, 58, palette.ink),
  ), 1.6)])),
  ...Object.fromEntries((['dog', 'duck', 'frog', 'monkey', 'mouse', 'pig', 'rabbit', 'snake', 'tortoise'] as const).map(name =>
    [getCodeCardPath(`card_${name}`), drawing(200, 200, at(100, 104, 0.98, animals[name]), 0.9)])),
  ...drawEach(fruits, elements => drawing(100, 100, elements, 1.6), name => getCodeCardPath(`fruits_${name}`)),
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
  ...drawEach(shopGoods, elements => drawing(100, 100, elements, 1.8), name => `shop/${name}.png`),
}
