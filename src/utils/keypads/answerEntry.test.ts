import { expect, it } from 'vitest'
import { addKeyToAnswer, canSubmitAnswer, formatAnswerEntry } from './answerEntry'

const longNumber = '1234567890123456789012345'

/** Presses keys one after another. "←" deletes the last character. */
const pressKeys = (keys: string) => [...keys].reduce((entry, key) => key === '←' ? entry.slice(0, -1) : addKeyToAnswer(entry, key), '')

it.each([
  ['1234567', '1234567', '1,234,567'],
  ['1234.50', '1234.50', '1,234.50'],
  ['07', '7', '7'],
  ['00', '0', '0'],
  ['0.5', '0.5', '0.5'],
  ['.5', '0.5', '0.5'],
  ['1.2.3', '1.23', '1.23'],
  ['1000←', '100', '100'],
  ['1000余1000', '1000余1000', '1,000余1,000'],
  ['12余←4', '124', '124'],
  ['12余余3', '12余3', '12余3'],
  ['12余.5', '12余0.5', '12余0.5'],
  ['余3', '余3', '余3'],
  // At most 25 digits. With a decimal point at most 24 characters, except if the point is the 25th.
  [`${longNumber}6`, longNumber, '1,234,567,890,123,456,789,012,345'],
  [`1.${longNumber}`, `1.${longNumber.slice(0, 22)}`, `1.${longNumber.slice(0, 22)}`],
  [`${longNumber.slice(0, 24)}.5`, `${longNumber.slice(0, 24)}.`, '123,456,789,012,345,678,901,234.'],
  [`${longNumber}余${longNumber}6`, `${longNumber}余${longNumber}`, '1,234,567,890,123,456,789,012,345余1,234,567,890,123,456,789,012,345'],
])('typing %s results in the entry %s, shown as %s', (keys, entry, shown) => {
  expect(pressKeys(keys)).toBe(entry)
  expect(formatAnswerEntry(entry)).toBe(shown)
})

it('accepts more characters if the expected answer is longer than the limit', () => {
  const product = longNumber.repeat(4)
  const typeWholeAnswer = (answer: string) => [...answer].reduce((entry, key) => addKeyToAnswer(entry, key, answer.length), '')
  expect([product, `${product}.25`, `${longNumber.slice(0, 22)}.25`].map(typeWholeAnswer)).toEqual([product, `${product}.25`, `${longNumber.slice(0, 22)}.25`])
})

it('allows submitting an empty or complete entry, but not an incomplete number', () => {
  expect(['', '12', '12.5', '12余3', '12余0.5'].filter(entry => !canSubmitAnswer(entry))).toEqual([])
  expect(['.', '12.', '12余', '12.余3', '12余.'].filter(canSubmitAnswer)).toEqual([])
})
