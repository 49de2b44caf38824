import { afterEach, expect, it } from 'vitest'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { createRandomFish, createRandomTextColour, hasTrait, pickWantedTrait } from './rules'

afterEach(() => setRandomSource())

it('always asks for a colour or a shape that exactly one of the remaining fish has', () => {
  setRandomSource(createSeededRandom(4))
  for (let game = 0; game < 1000; game++) {
    let remainingFish = createRandomFish()
    for (let caughtCount = 0; caughtCount < 10; caughtCount++) {
      const wantedTrait = pickWantedTrait(remainingFish)
      const otherFish = remainingFish.filter(fish => !hasTrait(fish, wantedTrait))
      if (otherFish.length !== remainingFish.length - 1)
        expect.fail(`${wantedTrait} among ${JSON.stringify(remainingFish)}`)
      remainingFish = otherFish
    }
    expect(remainingFish).toEqual([])
  }
})

it('writes words in many different colours that are all dark enough to read', () => {
  setRandomSource(createSeededRandom(8))
  const toLinearLight = (part: number) => part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  const textColours = Array.from({ length: 1000 }, createRandomTextColour)
  const contrasts = textColours.map(([red, green, blue]) => 1.03 / (0.2126 * toLinearLight(red!) + 0.7152 * toLinearLight(green!) + 0.0722 * toLinearLight(blue!) + 0.05))
  expect(Math.min(...contrasts)).toBeGreaterThan(4.5)
  expect(new Set(textColours.map(String)).size).toBe(1000)
})
