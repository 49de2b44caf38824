/*
 * Checks the rules of a running drill: judging and formatting typed answers, adding up operands,
 * choosing the layout of an equation, offering a remainder and setting flags. Most tests are
 * tables whose rows hold the input first and the expected results last.
 */
import { expect, it } from 'vitest'
import { formatAnswer, formatWhole, sameValue } from './answers'
import { equationLayout, isProduct, remainderKey } from './equation'
import { flagNames, phaseFlags } from './flags'
import { operandText, runningTotals } from './operands'

// The two numbers of 20 digits differ only in the last one, which floating point would lose. A
// missing remainder counts as 0, so "12余0" equals "12", but "12" doesn't equal "12余3".
it.each([
  ['1.50', '1.5', true],
  ['12345678901234567890', '12345678901234567891', false],
  ['12余3', '12余3.0', true],
  ['12......3', '12......3', true],
  ['12......4', '12......3', false],
  ['13......3', '12......3', false],
  ['12余0', '12', true],
  ['12', '12余3', false],
])('judges %s against %s by value', (typed, key, right) => {
  expect(sameValue(typed, key)).toBe(right)
})

// The empty text must come back empty from both functions, because it can't be parsed as a number.
it.each([
  ['', '', ''],
  ['12345.60', '12,345.60', '12,346'],
  ['12.5', '12.5', '13'],
  ['12345678901234567890', '12,345,678,901,234,567,890', '12,345,678,901,234,567,890'],
])('shows the typed %s', (typed, shown, whole) => {
  expect([formatAnswer(typed), formatWhole(typed)]).toEqual([shown, whole])
})

it('shows a remainder as typed, and separates a quotient before points', () => {
  expect(formatAnswer('1234余5.5')).toBe('1234余5.5')
  // Only the digits at the start of the text get separators, so the remainder after the six points
  // is untouched.
  expect(formatAnswer('1234......5')).toBe('1,234......5')
})

// In these cases, a quotient keeps one decimal more than requested: 10 ÷ 3 gives 3.3 with 0
// decimals, and 1 ÷ 300 gives 0.003 with 2.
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

it.each([
  [['12', 'x3'], true, 'MultiRow', 'MultiCol'],
  [['12', '÷3'], true, 'DivisRow', 'DivisCol'],
  [['12', '-3'], false, 'MultiRow', 'MultiCol'],
  [['12', 'x3', '÷4'], false, 'DivisRow', 'DivisCol'],
])('writes %j as an equation', (question, product, row, column) => {
  expect([isProduct(question), equationLayout(question, true), equationLayout(question, false)]).toEqual([product, row, column])
})

it('offers a remainder where the division asks for one', () => {
  const divis = { mode: 'diy1', diy1: { visibleType: 'rem' } }
  expect(remainderKey({ calc: '除算', divis })).toEqual({ isShowRem: true, remType: 0 })
  // The remainder setting of the division is still present here, but it must have no effect on
  // another kind of calculation.
  expect(remainderKey({ calc: '乘算', divis })).toEqual({ isShowRem: false, remType: 0 })
  expect(remainderKey(undefined, { type: 'divis', isRemainderBtn: true } as never)).toEqual({ isShowRem: true, remType: 1 })
})

it('knows the marks of each drill', () => {
  // The order matters in this comparison: names appear in the order in which the moments first
  // mention them, without duplicates.
  expect(flagNames('marathon')).toEqual(['question_index', 'equation', 'write_questions'])
  expect(flagNames('drawbead')).toEqual([])
  expect(phaseFlags('lightningcal', 'next')).toEqual({ question_index: '', number_image: '1', write_questions: '1' })
})
