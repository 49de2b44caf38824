import { afterEach, expect, it } from 'vitest'
import { createSeededRandom, pickRandom, setRandomSource } from '@/utils/random'
import { differenceCounts, DifferenceSearch } from './rules'

afterEach(() => setRandomSource())

it('is won when the child has found all differences, and counts each difference once', () => {
  setRandomSource(createSeededRandom(7))
  const allDifferences = Array.from({ length: 10 }, (_, index) => index)
  const useCounts = allDifferences.map(() => 0)
  for (let game = 0; game < 1000; game++) {
    const level = pickRandom(Object.keys(differenceCounts) as (keyof typeof differenceCounts)[])
    const search = new DifferenceSearch(allDifferences, level)
    search.remainingDifferences.forEach(difference => useCounts[difference]!++)
    let foundCount = 0
    while (!search.areAllDifferencesFound) {
      const difference = pickRandom(allDifferences)
      const isRemaining = search.remainingDifferences.includes(difference)
      if (search.markAsFound(difference) !== isRemaining || search.markAsFound(difference))
        expect.fail(`difference ${difference} of ${search.remainingDifferences}`)
      foundCount += Number(isRemaining)
    }
    expect(foundCount).toBe(differenceCounts[level])
  }
  // Every difference is used often: about 530 times on average.
  expect(Math.min(...useCounts)).toBeGreaterThan(400)
})
