import { expect, it } from 'vitest'
import { formatAbacusAnswer, getCorrectAbacusNumbers } from './correctAbacusNumbers'

it.each([
  [['12', '8', '-5'], '15', 2, [['12', '12'], ['+8', '20'], ['-5', '15']]],
  [['10', 'x3', '÷4'], '7.5', 5, [['10', '10'], ['x3', '30'], ['÷4', '7.5']]],
  [['1', '÷3'], '0.33', 4, [['1', '1'], ['÷3', '0.33']]],
  [['1', '÷300'], '0.003', 4, [['1', '1'], ['÷300', '0.003']]],
  [['2.50', '1234.5'], '1237', 7, [['2.5', '2.5'], ['+1,234.5', '1237']]],
  [['7'], '7', 1, [['7', '7']]],
])('shows %j with the right number for each abacus', (operands, expectedAnswer, rodCount, expectedRows) => {
  const expectedAbacuses = getCorrectAbacusNumbers(operands, expectedAnswer)
  expect([expectedAbacuses.columnNum, expectedAbacuses.abacuses.map(({ text, total }) => [text, total])]).toEqual([rodCount, expectedRows])
})

it('marks each number that the child has set as right or wrong', () => {
  expect(formatAbacusAnswer(['12', '20', '7'], ['12', '20', '15'])).toBe('t_12__t_20__f_7')
})
