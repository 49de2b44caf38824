import { expect, it } from 'vitest'
import { operandText, runningTotals } from './operands'

it.each([
  [['12', '-5', '3'], 0, ['12', '7', '10']],
  [['10', '÷3'], 0, ['10', '3.3']],
  [['10', 'x3', '÷4'], 2, ['10', '30', '7.5']],
  [['1', '÷300'], 2, ['1', '0.003']],
  [['+1', '+2'], 0, ['1', '3']],
  [['99999999999999999999', '1'], 0, ['99999999999999999999', '100000000000000000000']],
])('adds up %j with %i decimals', (operands, places, totals) => {
  expect(runningTotals(operands, places)).toEqual(totals)
})

it.each([['-1234', '-1,234'], ['x56.70', 'x56.7'], ['+15', '15'], ['1234', '1,234']])('shows the operand %s as %s', (operand, text) => {
  expect(operandText(operand)).toBe(text)
})
