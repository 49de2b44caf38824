/*
 * Plays many random purchases to check when the basket counts as right, and then checks the limits
 * of the count of a single product.
 */
import type { Level } from './rules'
import { afterEach, expect, it } from 'vitest'
import { createSeededRandom, pickRandom, setRandomSource } from '@/utils/random'
import { levels, Purchase } from './rules'

// The random source is shared by the whole module, so the seeded one must not stay in use after
// its test.
afterEach(() => setRandomSource())

it('accepts the basket only if it contains exactly what is on the shopping list', () => {
  // A fixed seed makes a failure repeatable.
  setRandomSource(createSeededRandom(6))
  for (let game = 0; game < 1000; game++) {
    const level = pickRandom(Object.keys(levels) as Level[])
    const purchase = new Purchase(level)
    // The basket is still empty here. That is wrong, because each product on the list is needed at
    // least once.
    const results = [purchase.isBasketRight]
    for (const [product, count] of purchase.shoppingList) {
      for (let piece = 0; piece < count; piece++)
        purchase.changeBasketCount(product, 1)
    }
    results.push(purchase.isBasketRight)
    // This product may be on the list or not. The extra piece counts in both cases: a list asks
    // for at most 9 pieces, so the limit of 10 doesn't swallow it.
    const extraProduct = pickRandom(purchase.shelf)
    purchase.changeBasketCount(extraProduct, 1)
    results.push(purchase.isBasketRight)
    purchase.changeBasketCount(extraProduct, -1)
    results.push(purchase.isBasketRight)
    if (purchase.shoppingList.size !== levels[level].count || results.join() !== 'false,true,false,true')
      expect.fail(`${results} for ${[...purchase.shoppingList]}`)
  }
})

it('keeps between 0 and 10 pieces of a product in the basket', () => {
  const purchase = new Purchase('primary')
  const product = purchase.shelf[0]!
  purchase.changeBasketCount(product, -1)
  expect(purchase.getBasketCount(product)).toBe(0)
  // Two taps more than the limit, so that the last ones must have no effect.
  for (let tap = 0; tap < 12; tap++)
    purchase.changeBasketCount(product, 1)
  expect(purchase.getBasketCount(product)).toBe(10)
  purchase.emptyBasket()
  expect(purchase.getBasketCount(product)).toBe(0)
})
