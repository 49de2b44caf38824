import { afterEach, expect, it } from 'vitest'
import { drawFrom, pick, seeded } from '@/utils/random'
import { levels, Search } from './rules'

afterEach(() => drawFrom())

it('is won when the child has found all differences, and counts each difference once', () => {
  drawFrom(seeded(7))
  const allDifferences = Array.from({ length: 10 }, (_, index) => index)
  const useCounts = allDifferences.map(() => 0)
  for (let game = 0; game < 1000; game++) {
    const level = pick(Object.keys(levels) as (keyof typeof levels)[])
    const search = new Search(allDifferences, level)
    search.left.forEach(difference => useCounts[difference]!++)
    let foundCount = 0
    while (!search.isWon) {
      const difference = pick(allDifferences)
      const isRemaining = search.left.includes(difference)
      if (search.find(difference) !== isRemaining || search.find(difference))
        expect.fail(`difference ${difference} of ${search.left}`)
      foundCount += Number(isRemaining)
    }
    expect(foundCount).toBe(levels[level])
  }
  // Every difference is used often: about 530 times on average.
  expect(Math.min(...useCounts)).toBeGreaterThan(400)
})
