/** 钓鱼: a word names a colour or a form, and exactly one of ten fish has it. */
import { draw, pick, shuffle } from '@/utils/random'

export const colours = {
  red: '红色',
  orange: '橙色',
  yellow: '黄色',
  green: '绿色',
  cyan: '青色',
  blue: '蓝色',
  purple: '紫色',
  pink: '粉红色',
  white: '白色',
  black: '黑色',
}
export type Colour = keyof typeof colours

export const forms = {
  hexagon: '六边形',
  circle: '圆形',
  triangle: '三角形',
  rhombus: '菱形',
  circularsector: '扇形',
  square: '正方形',
  semicircle: '半圆形',
  trapezoid: '梯形',
  rectangle: '长方形',
  pentagon: '五角形',
}
export type Form = keyof typeof forms

export interface Fish {
  form: Form
  colour: Colour
}

/** Every form and every colour once. */
export function drawFish(): Fish[] {
  const [allForms, allColours] = [Object.keys(forms) as Form[], Object.keys(colours) as Colour[]]
  const mixed = shuffle(allColours)
  return shuffle(allForms).map((form, i) => ({ form, colour: mixed[i]! }))
}

/** What is asked for: the form or the colour of one of the fish that are left. */
export function drawWish(left: readonly Fish[]): Form | Colour {
  const { form, colour } = pick(left)
  return pick([form, colour])
}

export const fits = ({ form, colour }: Fish, wish: Form | Colour) => form === wish || colour === wish

/** How bright red, green and blue light look. */
const brightness = [0.2126, 0.7152, 0.0722]

/** For a word, any colour that can be read on a light board: what colour a word has says nothing. Red, green and blue from 0 to 1. */
export function drawInk(): number[] {
  const light = brightness.map(() => draw())
  const whole = light.reduce((sum, part, at) => sum + part * brightness[at]!, 0)
  return light.map(part => (part * Math.min(1, 0.16 / whole)) ** (1 / 2.2))
}
