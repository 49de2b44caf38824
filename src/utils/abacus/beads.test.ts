/*
 * Checks taps and drags on single rods, and the reading, marking and display of whole numbers.
 * Most cases write rods as digits and convert them to beads before a call, or back to digits after
 * it. The first test therefore matters to the others: it proves that this conversion loses nothing
 * for the digits 0 to 9.
 */
import { expect, it } from 'vitest'
import { findUnitPointRods, markRightAndWrongBeads, readNumberFromRods, readPossibleNumbers } from './abacusAnswer'
import { convertNumberToRods } from './abacusDisplay'
import { convertBeadsToDigit, convertDigitToBeads, findBeadsMovedByDrag, getBeadsAfterTap } from './beads'

const rods = (digits: string) => Array.from(digits, digit => convertDigitToBeads(+digit))

it('converts every digit to beads and back, and rejects impossible bead positions', () => {
  const digits = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9]
  expect(digits.map(digit => convertBeadsToDigit(convertDigitToBeads(digit)))).toEqual(digits)
  expect(convertDigitToBeads(7)).toEqual([1, 1, 1, 0, 0])
  // The bead values add up to 1, but digit 1 needs the first earth bead, so the positions don't
  // match.
  expect(convertBeadsToDigit([0, 0, 1, 0, 0])).toBeUndefined()
})

// A tap on an earth bead keeps the heaven bead: on 8, bead 4 gives 5+4=9. Bead 0 adds or removes
// 5, so 9 becomes 4.
it.each([
  [0, 3, 3],
  [3, 3, 0],
  [3, 1, 1],
  [3, 0, 8],
  [8, 4, 9],
  [9, 0, 4],
])('on a rod that shows %i, a tap on bead %i changes the digit to %i', (digit, bead, next) => expect(convertBeadsToDigit(getBeadsAfterTap(convertDigitToBeads(digit), bead))).toBe(next))

it.each([
  [0, 3, [1, 2, 3]],
  [4, 2, [2, 3, 4]],
  [7, 1, [1, 2]],
  [8, 4, [4]],
  [2, 0, [0]],
])('on a rod that shows %i, dragging bead %i moves the beads %j', (digit, bead, moved) => expect(findBeadsMovedByDrag(digit, bead)).toEqual(moved))

it('finds the rods with a unit point', () => {
  // Without the flag two rods are kept for decimals: of nine rods, rod 6 is the units rod, and
  // every third rod to its left is marked. Two rods leave no room for units.
  expect(findUnitPointRods(9)).toEqual([0, 3, 6])
  expect(findUnitPointRods(9, true)).toEqual([2, 5, 8])
  expect(findUnitPointRods(2)).toEqual([])
  expect(findUnitPointRods(13, true)).toEqual([0, 3, 6, 9, 12])
  expect(findUnitPointRods(14, true)).toEqual([1, 4, 7, 10, 13])
})

// Values are listed without duplicates, by units rod from the left. Final zeros go before the
// point is dropped, so 000012300 first gives 0.000123 and 123. The full number 12300 comes last.
it.each([
  ['000000123', true, ['0.000123', '123', '0.123']],
  ['000012300', false, ['0.000123', '123', '0.123', '12300']],
  ['000012345', false, ['0.00012345', '12345', '0.12345', '123.45']],
  ['0000000000123', false, ['0.00000000123', '123', '0.00000123', '0.00123', '1.23']],
  ['000000000', false, ['0']],
  ['12', false, ['12']],
])('returns all numbers that the rods %s can mean (unit point on the last rod: %s)', (digits, hasPointOnLastRod, values) => expect(readPossibleNumbers(rods(digits), hasPointOnLastRod)).toEqual(values))

it('reads the number with the given number of decimal rods', () => {
  expect(['000123400', '000001234', '000000050', '000000000'].map(digits => readNumberFromRods(rods(digits), 2))).toEqual(['1234', '12.34', '0.5', '0'])
  expect(readNumberFromRods(rods('0000001234567'), 0)).toBe('1234567')
  expect(readNumberFromRods(rods('12650'), 3)).toBe('12.65')
})

it('marks correct, missing and extra beads', () => {
  const clearRod = ['clear', 'clear', 'clear', 'clear', 'clear']
  expect(markRightAndWrongBeads(12, rods('0013'))).toEqual([clearRod, clearRod, ['clear', 'right', 'clear', 'clear', 'clear'], ['clear', 'right', 'right', 'extra', 'clear']])
  // Three decimal rods turn 1.5 into 1500, padded to 01500.
  expect(markRightAndWrongBeads('1.5', rods('01500'), true).flat()).not.toContain('missing')
  expect(markRightAndWrongBeads('15', rods('15000'), true).flat()).not.toContain('missing')
  expect(markRightAndWrongBeads('5', rods('0'))).toEqual([['missing', 'clear', 'clear', 'clear', 'clear']])
  expect(markRightAndWrongBeads('12345', rods('000'))).toEqual([])
})

// Points follow the units rod and every third rod to its left, so 1000 has two of them. A decimal
// part fills at least two rods, but 3.00 gets none.
it.each([
  [0, {}, '', 0],
  ['', {}, '', 0],
  [7, {}, '7.', 7],
  [1000, {}, '1.000.', 1000],
  ['1,234', {}, '1.234.', 1234],
  [7.9, {}, '7.', 7],
  [12.346, { isDecimals: true }, '12.346', 12.346],
  [12.346, { isDecimals: true, precision: 2 }, '12.34', 12.34],
  [12.29, { isDecimals: true }, '12.29', 12.29],
  [12.346, { isDecimals: true, isDecimalsRound: true, precision: 2 }, '12.35', 12.35],
  [12.36, { isDecimals: true, isDecimalsRound: true, precision: 1 }, '12.40', 12.4],
  [12.5, { isDecimals: true }, '12.50', 12.5],
  [0.05, { isDecimals: true }, '0.05', 0.05],
  ['0.50', { isDecimals: true }, '0.50', 0.5],
  ['3.00', { isDecimals: true }, '3.', 3],
  ['1234567890123', {}, '1.234.567.890.123.', 1234567890123],
])('displays %j with the options %j as the rods %s', (value, options, rods, shown) => {
  const display = convertNumberToRods(value, options)!
  expect(display.rods.map(rod => convertBeadsToDigit(rod.beads) + (rod.isPoint ? '.' : '')).join('')).toBe(rods)
  expect(display.shownNumber).toBe(shown)
})

it('returns undefined for a text that isn\'t a number', () => expect(convertNumberToRods('12a')).toBeUndefined())
