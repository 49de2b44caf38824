import { expect, it } from 'vitest'
import { addKeyToExpression, isExpressionComplete } from './expressionEntry'

/** Presses keys one after another. A key that isn't allowed changes nothing. */
const pressKeys = (keys: string) => keys.split(' ').reduce((typed, key) => addKeyToExpression(typed, key) ?? typed, '')

it.each([
  ['1 2 + 3 . 5 - 4', '12+3.5-4'],
  ['1 2 + -', '12-'],
  ['1 2 - + 3', '12+3'],
  ['1 2 x +', '12x'],
  ['1 2 x 3 ÷', '12x3'],
  ['1 + 2 x 3', '1+23'],
  ['0 5', '5'],
  ['00', '0'],
  ['1 2 3 4 5 6 7 8', '1234567'],
  ['1 2 3 4 5 6 00', '1234560'],
  ['1 . 2 5 9', '1.25'],
  ['1 . 2 00', '1.20'],
  ['1 . 5 .', '1.5'],
  ['1 ÷ 0 . 5', '1÷0.5'],
])('typing %s results in %s', (keys, expression) => expect(pressKeys(keys)).toBe(expression))

it.each([['', '+'], ['', '.'], ['1.', '-'], ['1.', '.'], ['1+', '.'], ['12x', '+'], ['1+2', '÷']])('after "%s" the key %s isn\'t allowed', (typed, key) => {
  expect(addKeyToExpression(typed, key)).toBeUndefined()
})

it('ignores a second decimal point in a number, but reports no error', () => expect(addKeyToExpression('1.5', '.')).toBe('1.5'))

it('an expression is complete when it ends with a digit', () => {
  expect(['', '1.', '12+', '12x', '12', '12+3.5'].map(isExpressionComplete)).toEqual([false, false, false, false, true, true])
})
