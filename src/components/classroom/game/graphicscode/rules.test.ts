/*
 * Checks the pair search with a thousand seeded games of random taps, and then two rules on their
 * own: a second tap on a picture deselects it, and the easiest level keeps its codes in order.
 */
import { afterEach, expect, it } from 'vitest'
import { createSeededRandom, pickRandom, setRandomSource } from '@/utils/random'
import { levels, PairSearch, pickRandomPairs } from './rules'

afterEach(() => setRandomSource())

it('can always be won by tapping random pictures', () => {
  setRandomSource(createSeededRandom(2))
  for (let game = 0; game < 1000; game++) {
    const board = new PairSearch(pickRandomPairs(pickRandom(Object.keys(levels) as (keyof typeof levels)[])))
    let remainingPictures = [...board.pictures]
    let tapCount = 0
    for (; !board.areAllPairsFound && tapCount < 5000; tapCount++) {
      // Must be read before the tap, because `selectPicture` clears the selection when it compares
      // two pictures.
      const { selectedPicture: firstPicture } = board
      // The selected picture is still in the list, so it can be drawn again, which only deselects
      // it.
      const picture = pickRandom(remainingPictures)
      if (board.selectPicture(picture).isPair)
        remainingPictures = remainingPictures.filter(other => other !== picture && other !== firstPicture)
    }
    expect([board.areAllPairsFound, remainingPictures.length], `after ${tapCount} taps`).toEqual([true, 0])
  }
})

it('deselects a picture when it is tapped again', () => {
  const board = new PairSearch(pickRandomPairs('primary'))
  const picture = board.pictures[0]!
  expect([board.selectPicture(picture).isPair, board.selectedPicture]).toEqual([false, picture])
  // Here the picture is compared with itself, and no pair has it as both graphic and code.
  expect([board.selectPicture(picture).isPair, board.selectedPicture]).toEqual([false, undefined])
})

it('uses the numbers 1 to 5 in ascending order on the easiest level', () => {
  // Only the graphics are drawn at random on this level, so the result doesn't depend on a seed.
  expect(pickRandomPairs('primary').map(({ code }) => code.label)).toEqual(['1', '2', '3', '4', '5'])
})
