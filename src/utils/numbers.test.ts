/*
 * Compares the number helpers with literal texts, so a change in grouping, rounding or Chinese
 * digits shows up as a different string. Several helpers share one formatter and one operand
 * splitter, so a change to either can fail several tests. The tests share no state.
 */
import { expect, it } from 'vitest'
import { formatDecimal, levelFormat, numberFormatInfo, numberToChinese, numberToFormat, numMulti, numMulti1, parseDigitsFormas, parseNdecimals, setNumSymbol, textToFormat, thisBehindNumberFillZero, toPrecision } from './numbers'

// Texts aren't converted to a JavaScript number, so the 20 digits stay exact. A finite number such
// as 1e21 is first written without its exponent.
it.each([
  [1234567.891, '1,234,567.891'],
  ['-1234', '-1,234'],
  ['12345678901234567890.50', '12,345,678,901,234,567,890.50'],
  [1e21, '1,000,000,000,000,000,000,000'],
  ['12a', 'NaN'],
  ['', 'NaN'],
])('formats the number %j', (value, text) => {
  expect(numberToFormat(value)).toBe(text)
})

// Separators are removed before the text is grouped again, so 1,23,4 becomes 1,234. Other texts
// come back without their commas, but one with a remainder returns before that step.
it.each([
  ['-1234.50', '-1,234.50'],
  ['1,23,4', '1,234'],
  ['.5', '0.5'],
  ['-.5', '-0.5'],
  ['-0.5', '-0.5'],
  ['+15', '15'],
  ['05', '5'],
  ['0', '0'],
  ['.', '.'],
  ['', ''],
  ['abc,d', 'abcd'],
  ['1234余3', '1234余3'],
  ['1234......3', '1234......3'],
])('formats the answer %j', (text, shown) => {
  expect(textToFormat(text)).toBe(shown)
})

it('returns values unchanged that aren\'t texts', () => {
  expect([5, null, undefined].map(value => textToFormat(value as never))).toEqual([5, null, undefined])
})

it('splits an operand into its operator and its number', () => {
  expect(numberFormatInfo('x1234')).toEqual({ symbol: 'x', av: '1234', value: '1,234', text: 'x1,234' })
  expect(numberFormatInfo('12')).toEqual({ symbol: '', av: '12', value: '12', text: '12' })
  expect(numberFormatInfo('+5')).toEqual({ symbol: '', av: '+5', value: '5', text: '5' })
  expect(setNumSymbol('÷1234.5')).toEqual({ symbol: '÷', number: '1,234.5' })
  expect(setNumSymbol('1234')).toEqual({ symbol: '+', number: '1,234' })
  expect(setNumSymbol('1234余1')).toEqual({ symbol: '+', number: '1234余1' })
})

// 1.25 with 0 places keeps no decimals, which counts as all 0, so one is added and gives 1.3. In
// 3.00001, the first other digit is the fifth, beyond the limit of four, so the result is 3.
it.each([
  ['2.5', 0, '2.5'],
  ['1.25', 0, '1.3'],
  ['3.0012', 0, '3.001'],
  ['3.00001', 0, '3'],
  ['10.00', 0, '10'],
  ['0.000123', 2, '0.0001'],
  ['2.345', 2, '2.35'],
  ['3.00159', 2, '3.002'],
  ['0.5', 2, '0.50'],
  ['7', 2, '7'],
])('rounds %s to %i decimals, or to more if these would all be 0', (value, places, text) => {
  expect(parseNdecimals(value, places)).toBe(text)
})

it('truncates, rounds and multiplies', () => {
  expect([1.2399, 5, -1.239, 2].map(value => formatDecimal(value, 2))).toEqual(['1.23', '5.00', '-1.23', '2.00'])
  // In floating point, 1.005 * 100 is slightly below 100.5, so it rounds down to 100.
  expect([1.236, 1.5, 1.005, 2].map(value => toPrecision(value, 2))).toEqual(['1.24', '1.5', '1', '2'])
  expect(numMulti('0.1', '0.2')).toBe('0.02')
  expect(numMulti1('0.1', '0.2')).toBe(0.02)
  expect(numMulti('123456789012345678', '10')).toBe('1234567890123456780')
})

it('formats levels and counts of operands in Chinese', () => {
  expect([1, 10, 11, 0, '3'].map(levelFormat)).toEqual(['一', '十', '11', '0', '三'])
  expect(parseDigitsFormas({ d1: 2, d2: 0, d3: 1 })).toBe('2个1位数,1个3位数,')
  expect(parseDigitsFormas()).toBe('')
})

it('adds a zero before a text if all texts of the list begin with a zero and one is longer', () => {
  expect(thisBehindNumberFillZero(['012', '05'], '5')).toBe('05')
  expect(thisBehindNumberFillZero(['012', '15'], '5')).toBe('5')
  expect(thisBehindNumberFillZero(['05'], '12')).toBe('12')
})

// Index 9 is position 10: 一十零 loses its last 零 and then its leading 一. In position 10001, the
// three zeros shrink to one 零.
it.each([[0, '一'], [9, '十'], [10, '十一'], [19, '二十'], [100, '一百零一'], [109, '一百一十'], [10_000, '一万零一']])('converts the index %i to the Chinese position %s', (index, text) => {
  expect(numberToChinese(index)).toBe(text)
})
