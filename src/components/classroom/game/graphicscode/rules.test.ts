import { afterEach, expect, it } from 'vitest'
import { drawFrom, pick, seeded } from '@/utils/random'
import { Board, drawTable, levels } from './rules'

afterEach(() => drawFrom())

it('lets whoever keeps trying find all pairs, a thousand times', () => {
  drawFrom(seeded(2))
  for (let game = 0; game < 1000; game++) {
    const board = new Board(drawTable(pick(Object.keys(levels) as (keyof typeof levels)[])))
    let left = [...board.pictures]
    let taps = 0
    for (; !board.isWon && taps < 5000; taps++) {
      const { chosen } = board
      const picture = pick(left)
      if (board.take(picture))
        left = left.filter(one => one !== picture && one !== chosen)
    }
    expect([board.isWon, left.length], `after ${taps} taps`).toEqual([true, 0])
  }
})

it('takes back a picture that is tapped twice', () => {
  const board = new Board(drawTable('primary'))
  const picture = board.pictures[0]!
  expect([board.take(picture), board.chosen]).toEqual([false, picture])
  expect([board.take(picture), board.chosen]).toEqual([false, undefined])
})

it('counts from one at the first level', () => {
  expect(drawTable('primary').map(({ code }) => code.label)).toEqual(['1', '2', '3', '4', '5'])
})
