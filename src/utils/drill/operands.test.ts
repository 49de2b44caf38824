/*
 * Checks the running totals and display texts of operands that are texts with an optional leading
 * operator.
 */
import { expect, it } from 'vitest'
import { calculateRunningTotals, formatOperandForDisplay } from './operands'

// 99999999999999999999 exceeds what a JavaScript number holds exactly, so a detour through numbers
// would fail the last row.
it.each([
  [['12', '-5', '3'], ['12', '7', '10']],
  [['9.1252', '4.3768'], ['9.1252', '13.502']],
  [['10', '÷3'], ['10', '3.33']],
  [['10', 'x3', '÷4'], ['10', '30', '7.5']],
  [['1', '÷300'], ['1', '0.003']],
  [['+1', '+2'], ['1', '3']],
  [['99999999999999999999', '1'], ['99999999999999999999', '100000000000000000000']],
])('calculates the running totals of %j', (operands, totals) => {
  expect(calculateRunningTotals(operands)).toEqual(totals)
})

it.each([['-1234', '-1,234'], ['x56.70', 'x56.7'], ['+15', '15'], ['1234', '1,234']])('formats the operand %s as %s', (operand, text) => {
  expect(formatOperandForDisplay(operand)).toBe(text)
})
