import { afterEach, expect, it } from 'vitest'
import { createSeededRandom, pickRandom, setRandomSource } from '@/utils/random'
import { NumberTable, tableSizes } from './rules'

afterEach(() => setRandomSource())

it('accepts a tap only on the next number in ascending order, until all numbers are found', () => {
  setRandomSource(createSeededRandom(5))
  for (let game = 0; game < 1000; game++) {
    const table = new NumberTable(pickRandom(tableSizes))
    const acceptedNumbers: number[] = []
    for (let taps = 0; !table.areAllNumbersFound && taps < 10_000; taps++) {
      const number = pickRandom(table.numbers)
      if (table.markAsFound(number))
        acceptedNumbers.push(number)
    }
    expect(acceptedNumbers).toEqual([...table.numbers].sort((one, other) => one - other))
  }
})
