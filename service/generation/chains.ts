/** Builds chains of whole numbers, row by row. No running total falls below 0. */
import { getStrokeMinusSetting } from '@/utils/questions/plmin'
import { ordered } from '@/utils/questions/rowOrder'
import { draw } from '@/utils/random'
import { refuse } from '../check'
import { pointed } from './numerals'

export type Signs = 'plus' | 'minus' | 'mixed'

/** 综合, 连加, 连减, 加减: the first takes additions and mixed chains in turn. */
export const signsOf = (type: number, at: number): Signs => (['plus', 'minus', 'mixed'] as const)[type - 2] ?? (at % 2 ? 'mixed' : 'plus')

interface ChainWish {
  /** The length of each row, in any order. */
  lengths: readonly number[]
  sort: number
  signs: Signs
  /** A number of the given length. */
  row: (length: number) => bigint
}

export const sum = (rows: readonly bigint[]) => rows.reduce((total, row) => total + row, 0n)
const largest = (rows: bigint[]) => rows.reduce((a, b) => a > b ? a : b, 0n)

/** Signed rows. A row that is longer than the total can only be added. */
export function chain(wish: ChainWish): bigint[] {
  if (wish.signs === 'minus')
    return subtractions(wish)
  return withSigns(wish.signs, () => draft(wish))
}

/** Some rows leave nothing to subtract; others will, or the same in another order. */
export function withSigns(signs: Signs, make: () => bigint[]): bigint[] {
  const most = signs === 'mixed' ? 50 : 0
  let rows = make()
  for (let tries = 0; tries < most && rows.every(row => row >= 0n); tries++)
    rows = make()
  return rows
}

function draft({ lengths, sort, signs, row }: ChainWish) {
  const rows = ordered(lengths, sort).map(row)
  if (sort === 2) {
    const at = rows.indexOf(largest(rows));
    [rows[0], rows[at]] = [rows[at]!, rows[0]!]
  }
  return signed(rows, signs)
}

/** All is taken from the first number, and something is left. */
function subtractions({ lengths, sort, row }: ChainWish): bigint[] {
  const longest = Math.max(...lengths)
  const inOrder = ordered(lengths, sort)
  const others = inOrder.filter((_, at) => at !== inOrder.indexOf(longest))
  // A few fit below a number that is no longer than they are; for more of them it needs further digits.
  const most = others.length < 5 ? 200 : 10
  for (let length = longest; length <= 60; length++) {
    for (let tries = 0; tries < most; tries++) {
      const rows = [row(length)]
      let left = rows[0]!
      while (left > 0n && rows.length < lengths.length) {
        const taken = row(others[rows.length - 1]!)
        left -= taken
        rows.push(-taken)
      }
      if (left > 0n)
        return rows
    }
  }
  return refuse('首笔无法覆盖减数，请减少笔数')
}

/** Takes some of the rows away instead of adding them, wherever the total is large enough. */
export function signed(rows: bigint[], signs: Signs): bigint[] {
  if (signs === 'plus')
    return rows
  let owed = getStrokeMinusSetting(rows.length)
  let total = 0n
  return rows.map((row, at) => {
    const minus = at > 0 && owed > 0 && row < total + (at === rows.length - 1 ? 0n : 1n) && draw() < owed / (rows.length - at)
    if (minus)
      owed--
    total += minus ? -row : row
    return minus ? -row : row
  })
}

/** How often the beads of one rod need the next: the digit sums tell it. */
function carries(rows: readonly bigint[]) {
  const digitSum = (number: bigint) => [...`${number}`].reduce((sum, digit) => sum + Number(digit), 0)
  let total = 0n
  return rows.reduce((count, row) => {
    const before = total
    total += row
    const [sum, part] = row < 0n ? [before, total] : [total, before]
    return count + (digitSum(part) + digitSum(row < 0n ? -row : row) - digitSum(sum)) / 9
  }, 0)
}

/** 基础 or 进阶: of a few drafts the one with the fewest or the most carries. */
export function graded(advanced: boolean, make: () => bigint[]): bigint[] {
  const drafts = Array.from({ length: 8 }, make).map(rows => ({ rows, carries: carries(rows), digits: rows.join('').replaceAll('-', '').length }))
  // One that needed more digits than were asked for gives way.
  const fewest = Math.min(...drafts.map(({ digits }) => digits))
  const fitting = drafts.filter(({ digits }) => digits === fewest).sort((a, b) => a.carries - b.carries)
  return fitting.at(advanced ? -1 : 0)!.rows
}

export const texts = (rows: readonly bigint[], places = 0) => rows.map(row => `${row < 0n ? '-' : ''}${pointed(row < 0n ? -row : row, places)}`)
