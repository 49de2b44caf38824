/*
 * Checks the random digits around a flashed number: how they change, where the number can stand,
 * and how its text, grid and timing are calculated. Two tests install a seeded random source, and
 * the source is reset after each test. The scrolling rows are drawn without a seed, so their test
 * repeats 50 times and checks only what must hold for every draw.
 */
import { afterEach, expect, it } from 'vitest'
import { createSeededRandom, setRandomSource } from '../random'
import { changeDigitsRandomly, createRandomDigits, formatFlashedOperand, getDigitGridSize, getScrollingAnimationSeconds, hideOperandInRandomDigits, pickHiddenNumberPosition } from './distraction'

afterEach(() => setRandomSource())

it('changes at most one property of each random digit, and never the style if all digits look the same', () => {
  setRandomSource(createSeededRandom(1))
  const cells = createRandomDigits(300, false)
  // The digits are changed in place, so the comparison needs a deep copy taken beforehand.
  const before = structuredClone(cells)
  changeDigitsRandomly(cells, false)
  const changed = cells.map((cell, index) => (Object.keys(cell) as (keyof typeof cell)[]).filter(key => cell[key] !== before[index]![key]))
  // A digit can also stay unchanged, because the random pick may return its old value, such as 7
  // for 7.
  expect(changed.every(keys => keys.length <= 1)).toBe(true)
  expect(new Set(changed.flat())).toEqual(new Set(['text', 'color', 'fontSize', 'opacity']))

  const barrier = createRandomDigits(50, true)
  changeDigitsRandomly(barrier, true)
  expect(barrier.every(({ color, fontSize, opacity }) => color === '#585151' && fontSize === 2 && opacity === 1)).toBe(true)
})

it('places a hidden number completely inside the field, horizontally or vertically', () => {
  setRandomSource(createSeededRandom(2))
  const layouts = new Set<string>()
  for (let round = 0; round < 500; round++) {
    const { layout, column, row } = pickHiddenNumberPosition(4, 11, 5)
    layouts.add(layout)
    expect(Math.min(column, row)).toBeGreaterThanOrEqual(0)
    // In 11 columns, a horizontal number of 4 characters can start at column 7 at the latest,
    // because 7 + 4 = 11. A vertical one takes a single column.
    expect(layout === 'row' ? column + 4 : column + 1).toBeLessThanOrEqual(11)
    expect(layout === 'row' ? row + 1 : row + 4).toBeLessThanOrEqual(5)
  }
  expect(layouts.size).toBe(2)
  // Six characters don't fit into 5 rows, so only horizontal positions remain.
  expect(pickHiddenNumberPosition(6, 11, 5).layout).toBe('row')
})

it.each([[12, 11, 5], [1, 0, 0]])('a number that is too long for the field starts in its corner: %i characters in %i columns and %i rows', (characterCount, columns, rows) => {
  expect(pickHiddenNumberPosition(characterCount, columns, rows)).toEqual({ layout: 'row', column: 0, row: 0 })
})

it.each([
  ['1234', 'plus', '1234'],
  ['-12.5', 'minus', '12.5'],
  ['x7', 'minus', '7'],
  ['123456789012.345', 'plus', '123456789012.345'],
])('creates a row of random digits in which the characters of %s are marked "%s" and keep their order', (operand, mark, text) => {
  for (let round = 0; round < 50; round++) {
    const row = hideOperandInRandomDigits(operand, { isRepeat: round % 2 > 0 })
    expect(row).toHaveLength(Math.max(11, text.length))
    const [operandCharacters, randomCharacters] = [row.filter(cell => cell.mark === mark), row.filter(cell => !cell.mark)].map(cells => cells.map(cell => cell.text)) as [string[], string[]]
    expect(operandCharacters.join('')).toBe(text)
    // Without repetition, a row of 11 uses each digit and the decimal point once. Longer rows must
    // repeat digits, so they are skipped.
    if (round % 2 === 0 && row.length === 11)
      expect(new Set(randomCharacters).size).toBe(randomCharacters.length)
  }
})

it.each([['-1234.567', '-1,234.567', '-1234.567'], ['x12', 'x12', 'x12'], ['12.30', '12.3', '12.3']])('formats the flashed operand %s as %s, or as %s without separators', (operand, qtxt, stxt) => {
  expect(formatFlashedOperand(operand)).toMatchObject({ qtxt, stxt })
})

it('calculates how many random digits fit into a field, and how long the rows scroll', () => {
  // 1710 / 74.34 is just above 23, and 850 / 74 is about 11.5. Both are rounded down.
  expect(getDigitGridSize(1710, 850)).toEqual({ columns: 23, rows: 11 })
  // 0.5 delay + 2 × 1 for moving in and out + 3 × 2 for the stops + 2 × 0.5 for the row changes =
  // 9.5.
  expect(getScrollingAnimationSeconds(3, { delay: 0.5, duration: 1, stayDuration: 2 })).toBe(9.5)
})
