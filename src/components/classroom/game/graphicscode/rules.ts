/** 图形编码 (picture code): the child learns pairs of pictures by heart, and then finds the two pictures of each pair. */
import { pickRandomItems, shuffle } from '@/utils/random'

export interface LabelledPicture {
  /** The name of the picture file without ".png". */
  name: string
  label: string
}

/** Two pictures that belong together, such as a red circle and the number 1. */
export interface PicturePair {
  graphic: LabelledPicture
  code: LabelledPicture
}

const colours = { black: '黑色', blue: '蓝色', cyan: '青色', green: '绿色', orange: '橙色', pink: '粉色', purple: '紫色', red: '红色', yellow: '黄色' }
const shapes = { circular: '圆形', hexagona: '六边形', pentagon: '五边形', rectangle: '长方形', rhombus: '菱形', shape: '爱心', square: '正方形', trapezoid: '梯形', triangle: '三角形' }
const digits = { one: '1', two: '2', three: '3', four: '4', five: '5', six: '6', seven: '7', eight: '8', nine: '9' }
const animals = { dog: '狗', duck: '鸭子', frog: '青蛙', monkey: '猴子', mouse: '老鼠', pig: '猪', rabbit: '兔子', snake: '蛇', tortoise: '乌龟' }
const fruits = { apple: '苹果', banana: '香蕉', cherry: '樱桃', corn: '玉米', eggplant: '茄子', grape: '葡萄', pear: '梨', strawberry: '草莓', watermelon: '西瓜' }

/** The names of two picture files are misspelt. */
const irregularFileNames: Record<string, string> = { hexagona_red: 'hexagonal_red', pentagon_red: 'pentagonl_red' }

function createPictures(labels: Record<string, string>, prefix = ''): LabelledPicture[] {
  return Object.entries(labels).map(([name, label]) => ({ name: `${prefix}${name}`, label }))
}

/** Returns a shape in all colours. */
function createColouredShapes(shape: keyof typeof shapes): LabelledPicture[] {
  return createPictures(colours, `${shape}_`).map(({ name, label }) => ({ name: irregularFileNames[name] ?? name, label: label + shapes[shape] }))
}

interface Level {
  graphics: LabelledPicture[]
  codes: LabelledPicture[]
  /** Uses the first codes of the list in their order, instead of random codes. */
  inOrder?: true
}

export const levels = {
  primary: { graphics: createColouredShapes('circular'), codes: createPictures(digits), inOrder: true },
  intermediate: { graphics: (Object.keys(shapes) as (keyof typeof shapes)[]).flatMap(createColouredShapes), codes: createPictures(digits) },
  advanced: { graphics: createPictures(animals, 'card_'), codes: createPictures(fruits, 'fruits_') },
} satisfies Record<string, Level>
export type LevelName = keyof typeof levels

export const pairCount = 5

/** Returns five random pairs for the child to learn. */
export function pickRandomPairs(level: LevelName): PicturePair[] {
  const { graphics, codes, inOrder }: Level = levels[level]
  const selectedCodes = inOrder ? codes : pickRandomItems(codes, pairCount)
  return pickRandomItems(graphics, pairCount).map((graphic, index) => ({ graphic, code: selectedCodes[index]! }))
}

interface SelectionResult {
  /** The tapped picture and, if there was one, the picture that was selected before. */
  tappedPictures: readonly LabelledPicture[]
  isPair: boolean
}

/** The pictures of all pairs in random order. The child selects two pictures at a time to find a pair. */
export class PairSearch {
  readonly pictures: readonly LabelledPicture[]
  readonly #pairs: readonly PicturePair[]
  readonly #foundPictures = new Set<LabelledPicture>()
  /** The first picture of a pair, until the child selects the second one. */
  selectedPicture?: LabelledPicture

  constructor(pairs: readonly PicturePair[]) {
    this.#pairs = pairs
    this.pictures = shuffle(pairs.flatMap(({ graphic, code }) => [graphic, code]))
  }

  /**
   * Selects a picture. If another picture is already selected, compares both and deselects them. If this picture is
   * already selected, only deselects it.
   */
  selectPicture(picture: LabelledPicture): SelectionResult {
    const firstPicture = this.selectedPicture
    if (!firstPicture) {
      this.selectedPicture = picture
      return { tappedPictures: [picture], isPair: false }
    }

    this.selectedPicture = undefined
    const bothPictures = [picture, firstPicture]
    const isPair = this.#pairs.some(({ graphic, code }) => bothPictures.includes(graphic) && bothPictures.includes(code))
    if (isPair)
      bothPictures.forEach(found => this.#foundPictures.add(found))
    return { tappedPictures: bothPictures, isPair }
  }

  get areAllPairsFound(): boolean {
    return this.#foundPictures.size === this.pictures.length
  }
}
