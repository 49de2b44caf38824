import { expect, it } from 'vitest'
import { isFinished, shownAnswer, typeAnswer } from './answer'

const long = '1234567890123456789012345'

/** Presses keys one after another; ← deletes. */
const type = (keys: string) => [...keys].reduce((entry, key) => key === '←' ? entry.slice(0, -1) : typeAnswer(entry, key), '')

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
  // 25 digits, no more; 24 characters with a point, unless the point is the 25th.
  [`${long}6`, long, '1,234,567,890,123,456,789,012,345'],
  [`1.${long}`, `1.${long.slice(0, 22)}`, `1.${long.slice(0, 22)}`],
  [`${long.slice(0, 24)}.5`, `${long.slice(0, 24)}.`, '123,456,789,012,345,678,901,234.'],
  [`${long}余${long}6`, `${long}余${long}`, '1,234,567,890,123,456,789,012,345余1,234,567,890,123,456,789,012,345'],
])('typing %s gives %s and shows %s', (keys, entry, shown) => {
  expect(type(keys)).toBe(entry)
  expect(shownAnswer(entry)).toBe(shown)
})

it('takes every character of a longer answer', () => {
  const product = long.repeat(4)
  const typed = (answer: string) => [...answer].reduce((entry, key) => typeAnswer(entry, key, answer.length), '')
  expect([product, `${product}.25`, `${long.slice(0, 22)}.25`].map(typed)).toEqual([product, `${product}.25`, `${long.slice(0, 22)}.25`])
})

it('takes whole numbers with or without a remainder, and nothing left half typed', () => {
  expect(['', '12', '12.5', '12余3', '12余0.5'].filter(entry => !isFinished(entry))).toEqual([])
  expect(['.', '12.', '12余', '12.余3', '12余.'].filter(isFinished)).toEqual([])
})
