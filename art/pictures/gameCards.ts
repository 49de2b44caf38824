/** Animals, food, shapes and digits as the card, code and shop games show them. */
import { animals as names } from '@/components/classroom/game/flop/rules'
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

/** The same drawing rule for every entry of a table; the rule also names the file. */
function each<T>(table: Record<string, T>, draw: (value: T, name: string) => ReturnType<typeof drawing>, path: (name: string) => string) {
  return Object.fromEntries(Object.entries(table).map(([name, value]) => [path(name), draw(value, name)]))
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

// Card flip: an animal as picture, as written name, or as sound.
const flipCard = (colour: string, parts: string) => drawing(375, 500, group(ground(375, 500, colour), parts))
const flop = (name: string) => `flop/img/flop/card${name}.png`
const flipCards = {
  ...each(names, (_, name) => flipCard('#A9DFF8', at(187, 250, 1.75, animals[name as Animal])), name => flop(`_${name}`)),
  ...each(names, text => flipCard('#FFE08A', flat(lettering(text, 187, text.length > 1 ? 305 : 320, text.length > 1 ? 140 : 190), palette.ink)), name => flop(`_${name}_words`)),
  [flop('_sound')]: flipCard('#F7C0D4', at(180, 250, 1, group(
    solid('M-100 -34H-56L0 -84V84L-56 34H-100Z', '#FFFFFF', { line: 6, shade: 14, light: 0 }),
    stroke('M36 -40Q66 0 36 40M70 -72Q122 0 70 72', darker('#F08AAE', 0.2), 28),
    stroke('M36 -40Q66 0 36 40M70 -72Q122 0 70 72', '#FFFFFF', 17),
  ))),
  [flop('')]: flipCard('#FF9F6B', group(
    ...[0, 1, 2, 3, 4, 5, 6, 7].map(i => at(187, 245, 1, solid('M0 -60Q-30 -105 0 -150Q30 -105 0 -60Z', i % 2 ? '#FFD76A' : '#FFF3C9', { line: 4, shade: 8, light: 0 }), i * 45)),
    solid(ellipse(187, 245, 62), '#FFD02E', { line: 5, shade: 12, light: 6 }),
    face(187, 238, 1.9),
  )),
}

// Ferris wheel.
const riders: Animal[] = ['cattle', 'dinosaur', 'duck', 'frog', 'monkey', 'mouse', 'pig', 'sheep', 'snake']
const wheelCards = Object.fromEntries(riders.map((name, i) => [
  `videogame/img/ferriswheel/card_${name}.png`,
  drawing(350, 420, group(ground(350, 420, ['#A9DFF8', '#FFE08A', '#C8EBA0'][i % 3]!), at(175, 205, 1.6, animals[name]))),
]))

// Graphic code: forms in nine colours stand for digits, animals for fruit.
const forms = {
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
const digits = ['one', 'two', 'three', 'four', 'five', 'six', 'seven', 'eight', 'nine']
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
// Two files are asked for under names of their own.
const spelt: Record<string, string> = { hexagona_red: 'hexagonal_red', pentagon_red: 'pentagonl_red' }
const code = (name: string) => `graphicscode/img/graphicscode/${spelt[name] ?? name}.png`
const codeCards = {
  ...Object.fromEntries(Object.entries(forms).flatMap(([form, path]) => Object.entries(colours).map(([colour, fill]) =>
    [code(`${form}_${colour}`), drawing(100, 100, solid(path, fill, { line: 3, shade: 7, light: 3.5 }), 1.6)]))),
  ...Object.fromEntries(digits.map((name, i) => [code(name), drawing(100, 100, group(
    solid(box(8, 8, 84, 84, 20), '#FFF3C9', { line: 3, shade: 6, light: 0 }),
    digit(i + 1, 49, 49, 58, palette.ink),
  ), 1.6)])),
  ...Object.fromEntries((['dog', 'duck', 'frog', 'monkey', 'mouse', 'pig', 'rabbit', 'snake', 'tortoise'] as const).map(name =>
    [code(`card_${name}`), drawing(200, 200, at(100, 104, 0.98, animals[name]), 0.9)])),
  ...each(fruits, parts => drawing(100, 100, parts, 1.6), name => code(`fruits_${name}`)),
}

const goods = {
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
  ...wheelCards,
  ...codeCards,
  ...each(goods, parts => drawing(100, 100, parts, 1.8), name => `shop/${name}.png`),
}
