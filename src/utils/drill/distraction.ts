/** What makes a flashed number hard to read: fields of random digits, and the places where the number hides. */
import { cut, grouped } from '../decimal'
import { pick, randomInt, sample } from '../random'
import { randomNumBoth } from '../randomNumbers'
import { parseOperand } from './operands'

/** A flashed operand with and without separators; more than two decimals are too much for a glance. */
export function flashTexts(operand: string) {
  const { sign, magnitude } = parseOperand(operand)
  const mark = sign === '+' ? '' : sign
  const number = cut(magnitude, 2)
  return { qtxt: mark + grouped(number), stxt: mark + number }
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

/** A rolling row: eleven characters in which an operand's own stand in their order, told apart by their mark. */
export function rollRow(operand: string): { text: string, mark?: 'plus' | 'minus' }[] {
  const { sign, magnitude } = parseOperand(operand)
  const digits = Array.from({ length: 11 }, () => String(randomInt(0, 9)))
  const row: ReturnType<typeof rollRow> = sample([...digits, '.'], 11).map(text => ({ text }))
  const places = sample([...row.keys()], magnitude.length).sort((a, b) => a - b)
  places.forEach((place, at) => row[place] = { text: magnitude[at]!, mark: sign === '+' ? 'plus' : 'minus' })
  return row
}

/** Seconds between two rolling rows, and before the first. */
export const rollStep = 0.5

/** How long `count` rows roll: in, a rest for each, and out. */
export const rollSeconds = (count: number, move = 1, rest = 2) => rollStep + 2 * move + count * rest + (count - 1) * rollStep
