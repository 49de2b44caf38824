import { afterEach, expect, it } from 'vitest'
import { drawFrom, pick, seeded } from '@/utils/random'
import { Board, drawTable, levels } from './rules'

afterEach(() => drawFrom())

it('can always be won by tapping random pictures', () => {
  drawFrom(seeded(2))
  for (let game = 0; game < 1000; game++) {
    const board = new Board(drawTable(pick(Object.keys(levels) as (keyof typeof levels)[])))
    let remainingPictures = [...board.pictures]
    let tapCount = 0
    for (; !board.isWon && tapCount < 5000; tapCount++) {
      const { chosen: firstPicture } = board
      const picture = pick(remainingPictures)
      if (board.take(picture))
        remainingPictures = remainingPictures.filter(other => other !== picture && other !== firstPicture)
    }
    expect([board.isWon, remainingPictures.length], `after ${tapCount} taps`).toEqual([true, 0])
  }
})

it('deselects a picture when it is tapped again', () => {
  const board = new Board(drawTable('primary'))
  const picture = board.pictures[0]!
  expect([board.take(picture), board.chosen]).toEqual([false, picture])
  expect([board.take(picture), board.chosen]).toEqual([false, undefined])
})

it('uses the numbers 1 to 5 in ascending order on the easiest level', () => {
  expect(drawTable('primary').map(({ code }) => code.label)).toEqual(['1', '2', '3', '4', '5'])
})
