import { afterEach, expect, it } from 'vitest'
import { drawFrom, pick, seeded } from '@/utils/random'
import { drawSteps, levels, mix, neighbours, places } from './rules'

afterEach(() => drawFrom())

it('has 24 levels, and shells change places with those beside them', () => {
  expect(levels).toHaveLength(24)
  const counts = [[3, 1], [5, 1], [3, 2], [3, 3], [4, 3], [4, 4], [5, 4]].map(([perRow, rows]) => neighbours({ perRow: perRow!, rows: rows! }).length)
  expect(counts).toEqual([2, 4, 11, 20, 29, 42, 55])
})

it('never loses a shell and never stands still, in a thousand games', () => {
  drawFrom(seeded(3))
  for (let game = 0; game < 1000; game++) {
    const level = pick(levels)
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
