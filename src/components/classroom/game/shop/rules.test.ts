import type { Level } from './rules'
import { afterEach, expect, it } from 'vitest'
import { drawFrom, pick, seeded } from '@/utils/random'
import { levels, Purchase } from './rules'

afterEach(() => drawFrom())

it('is won by whoever remembers everything, and by nobody else, a thousand times', () => {
  drawFrom(seeded(6))
  for (let game = 0; game < 1000; game++) {
    const level = pick(Object.keys(levels) as Level[])
    const purchase = new Purchase(level)
    const verdicts = [purchase.isRight]
    for (const [good, count] of purchase.wanted) {
      for (let i = 0; i < count; i++)
        purchase.take(good, 1)
    }
    verdicts.push(purchase.isRight)
    const other = pick(purchase.shelf)
    purchase.take(other, 1)
    verdicts.push(purchase.isRight)
    purchase.take(other, -1)
    verdicts.push(purchase.isRight)
    if (purchase.wanted.size !== levels[level].count || verdicts.join() !== 'false,true,false,true')
      expect.fail(`${verdicts} for ${[...purchase.wanted]}`)
  }
})

it('holds none to ten of each', () => {
  const purchase = new Purchase('primary')
  const good = purchase.shelf[0]!
  purchase.take(good, -1)
  expect(purchase.taken(good)).toBe(0)
  for (let i = 0; i < 12; i++)
    purchase.take(good, 1)
  expect(purchase.taken(good)).toBe(10)
  purchase.clear()
  expect(purchase.taken(good)).toBe(0)
})
