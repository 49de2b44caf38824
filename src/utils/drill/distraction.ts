/** What makes a flashed number hard to read: fields of random digits, and the places where the number hides. */
import { grouped, plain } from '../decimal'
import { parseOperand } from '../numbers'
import { pick, randomInt, sample } from '../random'
import { randomNumBoth } from '../randomNumbers'

/** A flashed operand with and without separators. */
export function flashTexts(operand: string) {
  const { sign: symbol, magnitude } = parseOperand(operand)
  const mark = symbol === '+' ? '' : symbol
  const txt = plain(magnitude)
  return { symbol, txt, qtxt: mark + grouped(txt), stxt: mark + txt }
}

interface DisturbCell {
  text: number
  color: string
  /** 0 to 2, from small to large. */
  fontSize: number
  opacity: number
}

/** In design pixels. Cells are counted a little lower than they are drawn. */
export const cellSize = { width: 74.34, height: 74, drawn: 75 }

/** The cells that can be seen whole: a number stands in no other. */
export function gridSize(width: number, height: number) {
  return {
    columns: Math.floor(width / cellSize.width),
    rows: Math.floor(height / cellSize.height),
  }
}

const colours = ['rgb(146,57,66)', 'rgb(142,82,54)', 'rgb(142,100,47)', 'rgb(93,120,87)', 'rgb(54,109,110)', 'rgb(63,84,103)']

const changeDigit = (cell: DisturbCell) => cell.text = randomNumBoth(0, 9)

const changes: ((cell: DisturbCell) => void)[] = [
  changeDigit,
  cell => cell.color = pick(colours),
  cell => cell.fontSize = randomNumBoth(0, 2),
  cell => cell.opacity = randomNumBoth(2, 10) / 10,
]

/** A barrier is even, so that only the digits in it change. */
export function makeCells(count: number, isBarrier: boolean): DisturbCell[] {
  return Array.from({ length: count }, () => isBarrier
    ? { text: randomNumBoth(0, 9), color: '#585151', fontSize: 2, opacity: 1 }
    : {
        text: randomNumBoth(0, 9),
        color: `#${randomInt(0, 0xFFFFFF).toString(16).padStart(6, '0')}`,
        fontSize: randomNumBoth(0, 2),
        opacity: randomNumBoth(0, 10) / 10,
      })
}

/** Changes every cell in one respect. */
export function flicker(cells: DisturbCell[], isBarrier: boolean) {
  for (const cell of cells) {
    const change = isBarrier ? changeDigit : pick(changes)
    change(cell)
  }
}

interface BarrierPlace { layout: 'row' | 'column', column: number, row: number }

/**
 * A random run of cells for so many characters: some cell, and from there up, down, left or right. What fits nowhere
 * begins in the corner.
 */
export function barrierPlace(length: number, columns: number, rows: number): BarrierPlace {
  const runs: BarrierPlace[][] = []
  for (let cell = 0; cell < columns * rows; cell++) {
    const [column, row] = [cell % columns, Math.floor(cell / columns)]
    const around: BarrierPlace[] = [
      { layout: 'column', column, row: row + 1 - length },
      { layout: 'column', column, row },
      { layout: 'row', column: column + 1 - length, row },
      { layout: 'row', column, row },
    ]
    const fitting = around.filter(run => run.row >= 0 && run.column >= 0 && (run.layout === 'row' ? run.column + length <= columns : run.row + length <= rows))
    if (fitting.length)
      runs.push(fitting)
  }
  return runs.length ? pick(pick(runs)) : { layout: 'row', column: 0, row: 0 }
}

/** How the digits that count are told from the others in rolling rows, and what a child is told about it. */
export const rollTips = {
  random: '蓝色与正方形为加法, 紫色与圆形为减法',
  color: '蓝色为加法, 紫色为减法',
  graph: '正方形为加法, 圆形为减法',
}
export type RollMode = keyof typeof rollTips

interface RollCell {
  text: string
  /** Of a character of the operand. */
  mark?: 'plus' | 'minus'
  by?: Exclude<RollMode, 'random'>
}

/** The characters of a rolling row: eleven, or as many as the longest operand has. */
export const rollWidth = (operands: readonly string[]) => Math.max(11, ...operands.map(operand => parseOperand(operand).magnitude.length))

/** A rolling row, in which an operand's own characters stand in their order, told apart by their marks. */
export function rollRow(operand: string, { width = rollWidth([operand]), isRepeat = false, showMode = 'random' as RollMode } = {}): RollCell[] {
  const { sign, magnitude } = parseOperand(operand)
  // There are no more than ten different ones.
  const digits = isRepeat || width > 11 ? Array.from({ length: width }, () => String(randomInt(0, 9))) : [...'0123456789']
  const row: RollCell[] = sample([...digits, '.'], width).map(text => ({ text }))
  const mark = sign === '+' ? 'plus' : 'minus'
  const by = showMode === 'random' ? pick(['color', 'graph'] as const) : showMode
  const places = sample([...row.keys()], magnitude.length).sort((a, b) => a - b)
  places.forEach((place, at) => row[place] = { text: magnitude[at]!, mark, by })
  return row
}

/** Seconds between two rolling rows. */
export const rollStep = 0.5

/** In seconds: before the rows come, in which they come in and go out, and that each rests. */
export interface RollTimes { delay: number, move: number, rest: number }

export const rollSeconds = (count: number, { delay, move, rest }: RollTimes) => delay + 2 * move + count * rest + (count - 1) * rollStep
