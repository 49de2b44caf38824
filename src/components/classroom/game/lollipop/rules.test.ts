import { afterEach, expect, it } from 'vitest'
import { createSeededRandom, pickRandom, setRandomSource } from '@/utils/random'
import { levelRooms } from './rooms'
import { findNeighbourPairs, getCellIndexes, levels, pickRandomStepCount, planRandomShellSwaps } from './rules'

afterEach(() => setRandomSource())

it('shows a button for each level, and locks the other buttons', () => {
  const levelCounts = Object.values(levelRooms).map(({ items }) => Object.values(items).filter(({ label }) => label?.startsWith('第')).length)
  const lockCounts = Object.values(levelRooms).map(({ items }) => Object.values(items).filter(({ picture }) => picture === 'locked').length)
  expect([levelCounts, lockCounts]).toEqual([[3, 4, 24], [21, 20, 0]])
})

it('finds all pairs of neighbouring shells, including diagonal neighbours', () => {
  const pairCounts = [[3, 1], [5, 1], [3, 2], [3, 3], [4, 3], [4, 4], [5, 4]].map(([perRow, rows]) => findNeighbourPairs({ perRow: perRow!, rows: rows! }).length)
  expect(pairCounts).toEqual([2, 4, 11, 20, 29, 42, 55])
})

it('moves shells in every step, and never loses a shell', () => {
  setRandomSource(createSeededRandom(3))
  for (let game = 0; game < 1000; game++) {
    const level = pickRandom(Object.values(levels).flat())
    const stepCount = pickRandomStepCount()
    let pearlIndex = pickRandom(getCellIndexes(level))
    for (let step = 0; step < stepCount; step++) {
      const previousIndexes = planRandomShellSwaps(level, pearlIndex, stepCount)
      const hasAllShells = getCellIndexes(level).every(index => previousIndexes.includes(index))
      const hasMoved = level.rows > 1 ? previousIndexes[pearlIndex] !== pearlIndex : previousIndexes.some((previousIndex, index) => previousIndex !== index)
      if (!hasAllShells || !hasMoved)
        expect.fail(`${previousIndexes} from ${pearlIndex}`)
      pearlIndex = previousIndexes.indexOf(pearlIndex)
    }
  }
})
