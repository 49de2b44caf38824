/** 钓鱼 (fishing): a word names a colour or a shape, and the child catches the only fish that has it. */
import { pickRandom, randomFraction, shuffle } from '@/utils/random'

export const colourNames = {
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
export type Colour = keyof typeof colourNames

export const shapeNames = {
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
export type Shape = keyof typeof shapeNames

export interface Fish {
  shape: Shape
  colour: Colour
}

/** Returns ten fish. Each shape and each colour occurs once. */
export function createRandomFish(): Fish[] {
  const [allShapes, allColours] = [Object.keys(shapeNames) as Shape[], Object.keys(colourNames) as Colour[]]
  const shuffledColours = shuffle(allColours)
  return shuffle(allShapes).map((shape, index) => ({ shape, colour: shuffledColours[index]! }))
}

/** Returns the colour or shape that the child must look for next. Exactly one of the remaining fish has it. */
export function pickWantedTrait(remainingFish: readonly Fish[]): Shape | Colour {
  const { shape, colour } = pickRandom(remainingFish)
  return pickRandom([shape, colour])
}

export const hasTrait = ({ shape, colour }: Fish, wantedTrait: Shape | Colour): boolean => shape === wantedTrait || colour === wantedTrait

/** How much red, green and blue light each contribute to the brightness of a colour. */
const brightnessFactors = [0.2126, 0.7152, 0.0722]

/** Red, green and blue, each from 0 to 1. */
type RgbColour = number[]

/**
 * Returns a random text colour that is dark enough for a light background. The colour is random because it must not
 * help the child: the word "红色" (red) can be blue.
 */
export function createRandomTextColour(): RgbColour {
  const light = brightnessFactors.map(() => randomFraction())
  const brightness = light.reduce((sum, part, channel) => sum + part * brightnessFactors[channel]!, 0)
  return light.map(part => (part * Math.min(1, 0.16 / brightness)) ** (1 / 2.2))
}
