/** 贝壳找珍珠 (find the pearl): shells change places, and the child must remember which shell contains the pearl. */
import type { GridLayout } from '../shared/grid'
import { range } from 'es-toolkit'
import { pickRandom } from '@/utils/random'
import { randomNumBoth } from '@/utils/randomNumbers'

export interface Level extends GridLayout {
  rows: number
  /** Duration of one step, in which some shells change places. */
  stepSeconds: number
}

type GridSize = Pick<Level, 'perRow' | 'rows'>

/** Creates one level for each step duration. All these levels have the same grid. */
function createLevels(perRow: number, rows: number, left: number, top: number, ...stepDurations: number[]): Level[] {
  return stepDurations.map(stepSeconds => ({ perRow, rows, left, top, stepSeconds }))
}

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
export const getCellIndexes = ({ perRow, rows }: GridSize): number[] => range(perRow * rows)

type CellPair = readonly [lowerIndex: number, higherIndex: number]

/** Returns all pairs of neighbouring cells, including diagonal neighbours. */
export function findNeighbourPairs({ perRow, rows }: GridSize): CellPair[] {
  const cells = getCellIndexes({ perRow, rows })
  function areNeighbours(one: number, other: number) {
    const columnDistance = Math.abs(one % perRow - other % perRow)
    const rowDistance = Math.abs(Math.floor(one / perRow) - Math.floor(other / perRow))
    return Math.max(columnDistance, rowDistance) === 1
  }
  return cells.flatMap((lower) => {
    const higherNeighbours = cells.filter(higher => higher > lower && areNeighbours(lower, higher))
    return higherNeighbours.map(higher => [lower, higher] as const)
  })
}

/** Returns one random pair of neighbouring cells for each cell in `cells`. Ignores repeated cells. */
function pickNeighbourPairs(grid: GridSize, cells: readonly number[]): CellPair[] {
  const allPairs = findNeighbourPairs(grid)
  const differentCells = [...new Set(cells)]
  return differentCells.map(cell => pickRandom(allPairs.filter(pair => pair.includes(cell))))
}

/**
 * Plans a step in a single row. The pairs exchange their shells one after the other, so a shell can move over several
 * cells. Returns the same list as `planRandomShellSwaps`.
 */
function planSwapsInSingleRow(grid: GridSize, cells: readonly number[]): number[] {
  const previousIndexes = getCellIndexes(grid)
  for (const [left, right] of pickNeighbourPairs(grid, cells)) {
    // The same pair can occur twice. The second swap must not undo the first one.
    const hasMovedLeft = previousIndexes[left]! > left
    if (!hasMovedLeft)
      [previousIndexes[left], previousIndexes[right]] = [previousIndexes[right]!, previousIndexes[left]!]
  }
  return previousIndexes
}

/**
 * Plans a step in a grid with several rows. Each shell moves only once, so a pair is skipped if one of its shells has
 * already moved. Returns the same list as `planRandomShellSwaps`.
 */
function planSwapsInSeveralRows(grid: GridSize, cells: readonly number[]): number[] {
  const previousIndexes = getCellIndexes(grid)
  for (const [lower, higher] of pickNeighbourPairs(grid, cells)) {
    const hasOneMoved = previousIndexes[lower] !== lower || previousIndexes[higher] !== higher
    if (!hasOneMoved)
      [previousIndexes[lower], previousIndexes[higher]] = [higher, lower]
  }
  return previousIndexes
}

/**
 * Plans one step, in which random shells change places with neighbours. The shell with the pearl always takes part.
 * Returns for each cell the index of the cell from which its new shell comes: [1, 0, 2] swaps the first two shells.
 */
export function planRandomShellSwaps(grid: GridSize, pearlIndex: number, randomCellCount: number): number[] {
  const lastIndex = grid.perRow * grid.rows - 1
  const randomCells = Array.from({ length: randomCellCount }, () => randomNumBoth(0, lastIndex))
  if (grid.rows === 1)
    return planSwapsInSingleRow(grid, [...randomCells, pearlIndex])
  // The pearl comes first, because only the shell in the first cell is sure to move.
  return planSwapsInSeveralRows(grid, [pearlIndex, ...randomCells])
}

/** Returns the number of steps in a game. The same number of random cells is chosen in each step. */
export const pickRandomStepCount = (): number => randomNumBoth(10, 16)
