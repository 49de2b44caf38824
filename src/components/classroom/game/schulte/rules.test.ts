import { afterEach, expect, it } from 'vitest'
import { drawFrom, pick, seeded } from '@/utils/random'
import { sizes, Table } from './rules'

afterEach(() => drawFrom())

it('lets whoever keeps tapping find all numbers in their order, a thousand times', () => {
  drawFrom(seeded(5))
  for (let game = 0; game < 1000; game++) {
    const table = new Table(pick(sizes))
    const found: number[] = []
    for (let taps = 0; !table.isWon && taps < 10_000; taps++) {
      const number = pick(table.numbers)
      if (table.find(number))
        found.push(number)
    }
    expect(found).toEqual([...table.numbers].sort((one, other) => one - other))
  }
})
