import type { Level } from './rules'
import { afterEach, expect, it } from 'vitest'
import { drawFrom, pick, seeded } from '@/utils/random'
import { levels, Purchase } from './rules'

afterEach(() => drawFrom())

it('accepts the basket only if it contains exactly what is on the shopping list', () => {
  drawFrom(seeded(6))
  for (let game = 0; game < 1000; game++) {
    const level = pick(Object.keys(levels) as Level[])
    const purchase = new Purchase(level)
    const results = [purchase.isRight]
    for (const [product, count] of purchase.wanted) {
      for (let piece = 0; piece < count; piece++)
        purchase.take(product, 1)
    }
    results.push(purchase.isRight)
    const extraProduct = pick(purchase.shelf)
    purchase.take(extraProduct, 1)
    results.push(purchase.isRight)
    purchase.take(extraProduct, -1)
    results.push(purchase.isRight)
    if (purchase.wanted.size !== levels[level].count || results.join() !== 'false,true,false,true')
      expect.fail(`${results} for ${[...purchase.wanted]}`)
  }
})

it('keeps between 0 and 10 pieces of a product in the basket', () => {
  const purchase = new Purchase('primary')
  const product = purchase.shelf[0]!
  purchase.take(product, -1)
  expect(purchase.taken(product)).toBe(0)
  for (let tap = 0; tap < 12; tap++)
    purchase.take(product, 1)
  expect(purchase.taken(product)).toBe(10)
  purchase.clear()
  expect(purchase.taken(product)).toBe(0)
})
