import { afterEach, expect, it } from 'vitest'
import { drawFrom, seeded } from '@/utils/random'
import { drawFish, drawWish, fits } from './rules'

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
