/*
 * Checks the comparison of typed with expected answers, remainders included, and the two ways of
 * formatting a typed answer.
 */
import { expect, it } from 'vitest'
import { formatAnswer, formatAsWholeNumber, hasSameValue } from './typedAnswers'

// The 20-digit pair differs only in its last digit, which a comparison as JavaScript numbers would
// miss. A plain 12 counts as remainder 0, so it differs from 12余3.
it.each([
  ['1.50', '1.5', true],
  ['12345678901234567890', '12345678901234567891', false],
  ['12余3', '12余3.0', true],
  ['12......3', '12......3', true],
  ['12......4', '12......3', false],
  ['13......3', '12......3', false],
  ['12余0', '12', true],
  ['12', '12余3', false],
])('the typed answer %s has the same value as the expected answer %s: %s', (typedAnswer, expectedAnswer, isSame) => {
  expect(hasSameValue(typedAnswer, expectedAnswer)).toBe(isSame)
})

// An empty answer must stay empty in both formats instead of becoming 0.
it.each([
  ['', '', ''],
  ['12345.60', '12,345.60', '12,346'],
  ['12.5', '12.5', '13'],
  ['12345678901234567890', '12,345,678,901,234,567,890', '12,345,678,901,234,567,890'],
])('formats the answer "%s" as "%s", or as the whole number "%s"', (typedAnswer, formatted, rounded) => {
  expect([formatAnswer(typedAnswer), formatAsWholeNumber(typedAnswer)]).toEqual([formatted, rounded])
})

it('adds separators to a quotient before the remainder sign "......", but not before 余', () => {
  expect(formatAnswer('1234余5.5')).toBe('1234余5.5')
  expect(formatAnswer('1234......5')).toBe('1,234......5')
})
