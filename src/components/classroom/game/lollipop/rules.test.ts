import { afterEach, expect, it } from 'vitest'
import { drawFrom, pick, seeded } from '@/utils/random'
import { levelRooms } from './rooms'
import { drawSteps, levels, mix, neighbours, places } from './rules'

afterEach(() => drawFrom())

it('offers the levels of each difficulty, and locks the other places', () => {
  const offered = Object.values(levelRooms).map(({ things }) => Object.values(things).filter(({ label }) => label?.startsWith('第')).length)
  const locked = Object.values(levelRooms).map(({ things }) => Object.values(things).filter(({ picture }) => picture === 'locked').length)
  expect([offered, locked]).toEqual([[3, 4, 24], [21, 20, 0]])
})

it('changes shells with those beside them', () => {
  const counts = [[3, 1], [5, 1], [3, 2], [3, 3], [4, 3], [4, 4], [5, 4]].map(([perRow, rows]) => neighbours({ perRow: perRow!, rows: rows! }).length)
  expect(counts).toEqual([2, 4, 11, 20, 29, 42, 55])
})

it('never loses a shell and never stands still, in a thousand games', () => {
  drawFrom(seeded(3))
  for (let game = 0; game < 1000; game++) {
    const level = pick(Object.values(levels).flat())
    const steps = drawSteps()
    let pearl = pick(places(level))
    for (let step = 0; step < steps; step++) {
      const from = mix(level, pearl, steps)
      const isWhole = places(level).every(place => from.includes(place))
      const moves = level.rows > 1 ? from[pearl] !== pearl : from.some((before, place) => before !== place)
      if (!isWhole || !moves)
        expect.fail(`${from} from ${pearl}`)
      pearl = from.indexOf(pearl)
    }
  }
})
