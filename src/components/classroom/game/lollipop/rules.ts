/** 贝壳找珍珠 (find the pearl): shells change places, and the child must remember which shell contains the pearl. */
import type { GridLayout } from '../shared/grid'
import { pickRandom } from '@/utils/random'
import { randomNumBoth } from '@/utils/randomNumbers'

export interface Level extends GridLayout {
  rows: number
  /** Duration of one step, in which some shells change places. */
  stepSeconds: number
}

/** Creates one level for each step duration. All these levels have the same grid. */
const createLevels = (perRow: number, rows: number, left: number, top: number, ...stepDurations: number[]) => stepDurations.map((stepSeconds): Level => ({ perRow, rows, left, top, stepSeconds }))

/** The levels by difficulty. `difficulties` is the hardest one. */
export const levels = {
  simple: [
    ...createLevels(3, 1, 280, 300, 1),
    ...createLevels(3, 1, 280, 350, 0.8),
    ...createLevels(4, 1, 280, 350, 0.8),
  ],
  medium: [
    ...createLevels(3, 1, 280, 300, 0.8),
    ...createLevels(3, 1, 280, 350, 0.6),
    ...createLevels(4, 1, 280, 350, 0.6),
    ...createLevels(5, 1, 280, 350, 0.6),
  ],
  difficulties: [
    ...createLevels(3, 1, 280, 300, 0.6),
    ...createLevels(3, 1, 280, 350, 0.55),
    ...createLevels(4, 1, 280, 350, 0.55),
    ...createLevels(5, 1, 280, 350, 0.55, 0.5),
    ...createLevels(3, 2, 450, 200, 0.5, 0.45, 0.4),
    ...createLevels(3, 3, 550, 180, 0.4, 0.35, 0.3, 0.25),
    ...createLevels(4, 3, 480, 200, 0.25, 0.2, 0.18, 0.16),
    ...createLevels(4, 4, 520, 140, 0.16, 0.14, 0.12, 0.1),
    ...createLevels(5, 4, 510, 180, 0.16, 0.14, 0.12, 0.1),
  ],
}
export type Difficulty = keyof typeof levels

/** Returns the indexes of all cells of the grid. Each cell contains one shell. */
export const getCellIndexes = ({ perRow, rows }: Pick<Level, 'perRow' | 'rows'>): number[] => Array.from({ length: perRow * rows }, (_, index) => index)

type CellPair = readonly [lowerIndex: number, higherIndex: number]

/** Returns all pairs of neighbouring cells, including diagonal neighbours. */
export function findNeighbourPairs({ perRow, rows }: Pick<Level, 'perRow' | 'rows'>): CellPair[] {
  const cells = getCellIndexes({ perRow, rows })
  const getDistance = (one: number, other: number) => Math.max(Math.abs(one % perRow - other % perRow), Math.abs(Math.floor(one / perRow) - Math.floor(other / perRow)))
  return cells.flatMap(one => cells.filter(other => other > one && getDistance(one, other) === 1).map(other => [one, other] as const))
}

/** Selects pairs that have no cell in common, so that no shell moves twice in one step. Always keeps the first pair. */
function selectSeparatePairs(pairs: readonly CellPair[]) {
  const usedCells = new Set<number>()
  return pairs.filter((pair) => {
    const isFree = !pair.some(cell => usedCells.has(cell))
    if (isFree)
      pair.forEach(cell => usedCells.add(cell))
    return isFree
  })
}

/**
 * Plans one step, in which random shells change places with neighbours. The shell with the pearl always takes part.
 * Returns for each cell the index of the cell from which its new shell comes: [1, 0, 2] swaps the first two shells.
 */
export function planRandomShellSwaps(level: Pick<Level, 'perRow' | 'rows'>, pearlIndex: number, randomCellCount: number): number[] {
  const previousIndexes = getCellIndexes(level)
  const allPairs = findNeighbourPairs(level)
  const randomCells = Array.from({ length: randomCellCount }, () => randomNumBoth(0, previousIndexes.length - 1))
  const pickPairWith = (cell: number) => pickRandom(allPairs.filter(pair => pair.includes(cell)))
  // With several rows, a shell moves only once per step. In a single row, a shell can move several times.
  const swaps = level.rows > 1 ? selectSeparatePairs([...new Set([pearlIndex, ...randomCells])].map(pickPairWith)) : [...new Set([...randomCells, pearlIndex])].map(pickPairWith)
  for (const [lower, higher] of swaps) {
    // In a single row, the same pair can occur twice. The second swap must not undo the first swap.
    if (previousIndexes[lower]! < higher)
      [previousIndexes[lower], previousIndexes[higher]] = [previousIndexes[higher]!, previousIndexes[lower]!]
  }
  return previousIndexes
}

/** Returns the number of steps in a game. The same number of random cells is chosen in each step. */
export const pickRandomStepCount = (): number => randomNumBoth(10, 16)
