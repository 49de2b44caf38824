/** 图形编码: a child learns which picture stands for which, and then finds the pairs from memory. */
import { sample, shuffle } from '@/utils/random'

/** Named like its file. */
export interface Picture {
  name: string
  label: string
}

/** What stands for what. */
export interface Pair {
  graphic: Picture
  code: Picture
}

const colours = { black: '黑色', blue: '蓝色', cyan: '青色', green: '绿色', orange: '橙色', pink: '粉色', purple: '紫色', red: '红色', yellow: '黄色' }
const forms = { circular: '圆形', hexagona: '六边形', pentagon: '五边形', rectangle: '长方形', rhombus: '菱形', shape: '爱心', square: '正方形', trapezoid: '梯形', triangle: '三角形' }
const digits = { one: '1', two: '2', three: '3', four: '4', five: '5', six: '6', seven: '7', eight: '8', nine: '9' }
const animals = { dog: '狗', duck: '鸭子', frog: '青蛙', monkey: '猴子', mouse: '老鼠', pig: '猪', rabbit: '兔子', snake: '蛇', tortoise: '乌龟' }
const fruits = { apple: '苹果', banana: '香蕉', cherry: '樱桃', corn: '玉米', eggplant: '茄子', grape: '葡萄', pear: '梨', strawberry: '草莓', watermelon: '西瓜' }

/** Two files are called otherwise. */
const spelt: Record<string, string> = { hexagona_red: 'hexagonal_red', pentagon_red: 'pentagonl_red' }

function pictures(labels: Record<string, string>, prefix = ''): Picture[] {
  return Object.entries(labels).map(([name, label]) => ({ name: `${prefix}${name}`, label }))
}

function coloured(form: keyof typeof forms): Picture[] {
  return pictures(colours, `${form}_`).map(({ name, label }) => ({ name: spelt[name] ?? name, label: label + forms[form] }))
}

interface Level {
  graphics: Picture[]
  codes: Picture[]
  /** The codes keep their order. */
  inOrder?: true
}

export const levels = {
  primary: { graphics: coloured('circular'), codes: pictures(digits), inOrder: true },
  intermediate: { graphics: (Object.keys(forms) as (keyof typeof forms)[]).flatMap(coloured), codes: pictures(digits) },
  advanced: { graphics: pictures(animals, 'card_'), codes: pictures(fruits, 'fruits_') },
} satisfies Record<string, Level>
export type LevelName = keyof typeof levels

const pairs = 5

export function drawTable(name: LevelName): Pair[] {
  const { graphics, codes, inOrder }: Level = levels[name]
  const chosen = inOrder ? codes : sample(codes, pairs)
  return sample(graphics, pairs).map((graphic, i) => ({ graphic, code: chosen[i]! }))
}

/** All pictures of a table in disorder, of which two at a time are taken. */
export class Board {
  readonly pictures: readonly Picture[]
  readonly #table: readonly Pair[]
  readonly #found = new Set<Picture>()
  /** The first of two. */
  chosen?: Picture

  constructor(table: readonly Pair[]) {
    this.#table = table
    this.pictures = shuffle(table.flatMap(({ graphic, code }) => [graphic, code]))
  }

  /** Takes a picture; true when it makes a pair with the chosen one. */
  take(picture: Picture) {
    const both = [this.chosen, picture]
    this.chosen = this.chosen ? undefined : picture
    const isPair = this.#table.some(({ graphic, code }) => both.includes(graphic) && both.includes(code))
    if (isPair)
      both.forEach(one => this.#found.add(one!))
    return isPair
  }

  get isWon() {
    return this.#found.size === this.pictures.length
  }
}
