/*
 * Checks how a question is scaled and broken to fit a box, and where an equation's text may be
 * split. `toMatchObject` compares only the fields that a case lists.
 */
import { expect, it } from 'vitest'
import { fitQuestionIntoBox } from './questionSize'
import { splitBeforeOperators } from './writtenEquation'

const numbers = (count: number, width: number) => Array.from({ length: count }, () => ({ width, height: 100 }))
const box = { width: 1000, height: 400 }

// In the case with widths 1140 and 1200, four lines need a length of 2400. Seven lines would need
// 2340, only 2.6 % better and below the required 8 %, so four stay.
it.each([
  ['stays on one line if it is readable', numbers(4, 400), 'lines', 0.5, { scale: 0.625, count: 1 }],
  ['is broken into two lines', numbers(6, 400), 'lines', 0.5, { scale: 1000 / 1200, count: 2, length: 1200 }],
  ['is broken into three lines', numbers(15, 400), 'lines', 0.5, { scale: 0.5, count: 3, length: 2000 }],
  ['is broken into two columns', numbers(10, 300), 'columns', 0.5, { scale: 0.8, count: 2, length: 500 }],
  ['gets the largest possible scale if it is never readable', numbers(50, 400), 'lines', 0.9, { scale: 1000 / 2400, count: 9 }],
  ['gets no further line if the text would be only a little larger', [{ width: 1140, height: 115 }, ...numbers(7, 1200)], 'lines', 0.9, { count: 4, length: 2400 }],
  ['is never enlarged', numbers(1, 10), 'columns', 0.5, { scale: 1, count: 1 }],
] as const)('a question %s', (_, parts, flow, readableScale, expected) => {
  expect(fitQuestionIntoBox(parts, box, flow, readableScale)).toMatchObject(expected)
})

it('leaves space between two columns, but not beside a single column', () => {
  // Two columns need a width of 600 + 50 + 600 = 1250, so 1000 / 1250 and the height 400 / 500
  // both give 0.8.
  expect(fitQuestionIntoBox(numbers(10, 600), box, 'columns', 0.5, 50)).toMatchObject({ scale: 0.8, count: 2 })
  expect(fitQuestionIntoBox(numbers(10, 600), box, 'columns', 0.5, 400)).toMatchObject({ scale: 1000 / 1600, count: 2 })
  expect(fitQuestionIntoBox(numbers(2, 2000), box, 'columns', 0.5, 400)).toMatchObject({ scale: 0.5, count: 1 })
})

it('never splits a number, and keeps the numbers in their order', () => {
  // Lines of 900, 500 and 800 need no shrinking, while two lines would need 1100.
  expect(fitQuestionIntoBox([900, 200, 300, 800].map(width => ({ width, height: 100 })), box, 'lines', 1)).toMatchObject({ count: 3, length: 900, scale: 1 })
})

it('breaks a line only before operators', () => {
  expect(splitBeforeOperators('1,234-5+6.5=')).toEqual(['1,234', '-5', '+6.5='])
  expect(splitBeforeOperators('( )×8=56')).toEqual(['( )', '×8', '=56'])
  expect(splitBeforeOperators('( )÷7=8......3')).toEqual(['( )', '÷7', '=8......3'])
  // The minus after `=` stays with its number, because a break needs a digit or closing bracket
  // before it.
  expect(splitBeforeOperators('3-8=-5')).toEqual(['3', '-8', '=-5'])
})
