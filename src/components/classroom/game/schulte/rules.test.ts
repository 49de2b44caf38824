import { afterEach, expect, it } from 'vitest'
import { drawFrom, pick, seeded } from '@/utils/random'
import { sizes, Table } from './rules'

afterEach(() => drawFrom())

it('accepts random taps only in the order of the numbers, until all numbers are found', () => {
  drawFrom(seeded(5))
  for (let game = 0; game < 1000; game++) {
    const table = new Table(pick(sizes))
    const acceptedNumbers: number[] = []
    for (let taps = 0; !table.isWon && taps < 10_000; taps++) {
      const number = pick(table.numbers)
      if (table.find(number))
        acceptedNumbers.push(number)
    }
    expect(acceptedNumbers).toEqual([...table.numbers].sort((one, other) => one - other))
  }
})
