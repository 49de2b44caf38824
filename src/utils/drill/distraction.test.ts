import { afterEach, expect, it } from 'vitest'
import { drawFrom, seeded } from '../random'
import { barrierPlace, flashTexts, flicker, gridSize, makeCells, rollRow, rollSeconds } from './distraction'

afterEach(() => drawFrom())

it('changes every cell in exactly one respect, and in a barrier only the digit', () => {
  drawFrom(seeded(1))
  const cells = makeCells(300, false)
  const before = structuredClone(cells)
  flicker(cells, false)
  const changed = cells.map((cell, at) => (Object.keys(cell) as (keyof typeof cell)[]).filter(key => cell[key] !== before[at]![key]))
  expect(changed.every(keys => keys.length <= 1)).toBe(true)
  expect(new Set(changed.flat())).toEqual(new Set(['text', 'color', 'fontSize', 'opacity']))

  const barrier = makeCells(50, true)
  flicker(barrier, true)
  expect(barrier.every(({ color, fontSize, opacity }) => color === '#585151' && fontSize === 2 && opacity === 1)).toBe(true)
})

it('hides a run of characters wholly inside the grid, across and down', () => {
  drawFrom(seeded(2))
  const layouts = new Set<string>()
  for (let time = 0; time < 500; time++) {
    const { layout, column, row } = barrierPlace(4, 11, 5)
    layouts.add(layout)
    expect(Math.min(column, row)).toBeGreaterThanOrEqual(0)
    expect(layout === 'row' ? column + 4 : column + 1).toBeLessThanOrEqual(11)
    expect(layout === 'row' ? row + 1 : row + 4).toBeLessThanOrEqual(5)
  }
  expect(layouts.size).toBe(2)
  expect(barrierPlace(6, 11, 5).layout).toBe('row')
})

it.each([[12, 11, 5], [1, 0, 0]])('puts what has no place into the corner: %i characters in %i × %i', (length, columns, rows) => {
  expect(barrierPlace(length, columns, rows)).toEqual({ layout: 'row', column: 0, row: 0 })
})

it.each([
  ['1234', 'plus', '1234'],
  ['-12.5', 'minus', '12.5'],
  ['x7', 'minus', '7'],
  ['123456789012.345', 'plus', '123456789012.345'],
])('lets %s stand in its order among other digits', (operand, mark, text) => {
  for (let time = 0; time < 50; time++) {
    const row = rollRow(operand, { isRepeat: time % 2 > 0 })
    expect(row).toHaveLength(Math.max(11, text.length))
    const [own, others] = [row.filter(cell => cell.mark === mark), row.filter(cell => !cell.mark)].map(cells => cells.map(cell => cell.text)) as [string[], string[]]
    expect(own.join('')).toBe(text)
    if (time % 2 === 0 && row.length === 11)
      expect(new Set(others).size).toBe(others.length)
  }
})

it.each([['-1234.567', '-1,234.567', '-1234.567'], ['x12', 'x12', 'x12'], ['12.30', '12.3', '12.3']])('flashes %s as %s', (operand, qtxt, stxt) => {
  expect(flashTexts(operand)).toMatchObject({ qtxt, stxt })
})

it('measures the grid and the roll', () => {
  expect(gridSize(1710, 850)).toEqual({ columns: 23, rows: 11 })
  expect(rollSeconds(3, { delay: 0.5, move: 1, rest: 2 })).toBe(9.5)
})
