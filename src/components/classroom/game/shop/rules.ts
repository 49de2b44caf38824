/** 记忆超市: a child learns a list of goods by heart, and then takes them from a shelf. */
import { randomInt, sample } from '@/utils/random'

/** Named like their pictures. */
export const goods = {
  'orange': '橙子',
  'pear': '梨',
  'cron': '玉米',
  'cake': '蛋糕',
  'donut': '甜甜圈',
  'bread': '面包',
  'grape': '葡萄',
  'cherry': '樱桃',
  'chocolate': '巧克力',
  'apple': '苹果',
  'cutted-watermelon': '西瓜',
  'fried-chicken': '鸡腿',
  'hamburger': '汉堡',
  'milk-carton': '牛奶',
  'steak': '牛排',
  'strawberry': '草莓',
}
export type Good = keyof typeof goods

/** How many goods there are to learn, and in what time. */
export const levels = {
  primary: { count: 4, seconds: 20 },
  intermediate: { count: 6, seconds: 25 },
  advanced: { count: 8, seconds: 30 },
}
export type Level = keyof typeof levels

/** One purchase. What isn't in a map is wanted, or taken, no times. */
export class Purchase {
  readonly shelf = sample(Object.keys(goods) as Good[], 9)
  readonly wanted: ReadonlyMap<Good, number>
  readonly #basket = new Map<Good, number>()

  constructor(level: Level) {
    this.wanted = new Map(sample(this.shelf, levels[level].count).map(good => [good, randomInt(1, 9)]))
  }

  taken(good: Good) {
    return this.#basket.get(good) ?? 0
  }

  /** Takes one more, or puts one back. */
  take(good: Good, change: 1 | -1) {
    this.#basket.set(good, Math.min(10, Math.max(0, this.taken(good) + change)))
  }

  clear() {
    this.#basket.clear()
  }

  get isRight() {
    return this.shelf.every(good => this.taken(good) === (this.wanted.get(good) ?? 0))
  }
}
