/** 记忆超市 (memory supermarket): the child learns a shopping list by heart, and then takes the products from a shelf. */
import { pickRandomItems, randomInt } from '@/utils/random'

/** The Chinese names of the products. The keys are the names of the picture files, some of which are misspelt. */
export const productNames = {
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
export type Product = keyof typeof productNames

/** The number of products on the shopping list, and the seconds for which the child sees the list. */
export const levels = {
  primary: { count: 4, seconds: 20 },
  intermediate: { count: 6, seconds: 25 },
  advanced: { count: 8, seconds: 30 },
}
export type Level = keyof typeof levels

/** The shelf, the shopping list and the basket of one game. */
export class Purchase {
  readonly shelf = pickRandomItems(Object.keys(productNames) as Product[], 9)
  /** The shopping list: each product that the child must buy, and how many pieces. */
  readonly shoppingList: ReadonlyMap<Product, number>
  readonly #basket = new Map<Product, number>()

  constructor(level: Level) {
    this.shoppingList = new Map(pickRandomItems(this.shelf, levels[level].count).map(product => [product, randomInt(1, 9)]))
  }

  /** Returns how many pieces of a product are in the basket. */
  getBasketCount(product: Product): number {
    return this.#basket.get(product) ?? 0
  }

  /** Adds one piece of a product to the basket, or removes one. The basket holds at most 10 pieces of each product. */
  changeBasketCount(product: Product, change: 1 | -1): void {
    this.#basket.set(product, Math.min(10, Math.max(0, this.getBasketCount(product) + change)))
  }

  emptyBasket(): void {
    this.#basket.clear()
  }

  /** Whether the basket contains exactly what is on the shopping list. */
  get isBasketRight(): boolean {
    return this.shelf.every(product => this.getBasketCount(product) === (this.shoppingList.get(product) ?? 0))
  }
}
