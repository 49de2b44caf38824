import { afterEach, expect, it } from 'vitest'
import { drawFrom, seeded } from '@/utils/random'
import { drawFish, drawInk, drawWish, fits } from './rules'

afterEach(() => drawFrom())

it('asks for exactly one of the fish that are left, until the pond is empty, a thousand times', () => {
  drawFrom(seeded(4))
  for (let game = 0; game < 1000; game++) {
    let left = drawFish()
    for (let caught = 0; caught < 10; caught++) {
      const wish = drawWish(left)
      const others = left.filter(fish => !fits(fish, wish))
      if (others.length !== left.length - 1)
        expect.fail(`${wish} among ${JSON.stringify(left)}`)
      left = others
    }
    expect(left).toEqual([])
  }
})

it('writes its words in a thousand colours, all of which can be read', () => {
  drawFrom(seeded(8))
  const linear = (part: number) => part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  const inks = Array.from({ length: 1000 }, drawInk)
  const contrasts = inks.map(([red, green, blue]) => 1.03 / (0.2126 * linear(red!) + 0.7152 * linear(green!) + 0.0722 * linear(blue!) + 0.05))
  expect(Math.min(...contrasts)).toBeGreaterThan(4.5)
  expect(new Set(inks.map(String)).size).toBe(1000)
})
