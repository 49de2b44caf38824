import { afterEach, expect, it } from 'vitest'
import { drawFrom, pick, seeded } from '@/utils/random'
import { levels, Search } from './rules'

afterEach(() => drawFrom())

it('is won once every difference has been found, each counted once, a thousand times', () => {
  drawFrom(seeded(7))
  const places = Array.from({ length: 10 }, (_, i) => i)
  const drawn = places.map(() => 0)
  for (let game = 0; game < 1000; game++) {
    const level = pick(Object.keys(levels) as (keyof typeof levels)[])
    const search = new Search(places, level)
    search.left.forEach(place => drawn[place]!++)
    let found = 0
    while (!search.isWon) {
      const place = pick(places)
      const isLeft = search.left.includes(place)
      if (search.find(place) !== isLeft || search.find(place))
        expect.fail(`place ${place} of ${search.left}`)
      found += Number(isLeft)
    }
    expect(found).toBe(levels[level])
  }
  // None is hardly ever seen.
  expect(Math.min(...drawn)).toBeGreaterThan(400)
})
