import { expect, it } from 'vitest'
import { calcTextRatio, getSubStr, replaceStr, rtrim } from './texts'
import { connectUser } from './userSettings'

it('replaces one character, and removes spaces at both ends', () => {
  expect(replaceStr('1234', 1, '')).toBe('134')
  expect(replaceStr('1234', 9, '5')).toBe('12345')
  expect(rtrim('　 1 2 ')).toBe('1 2')
})

it.each([
  ['12+34+56+78+90+11', '12+34+···+90+11'],
  ['12345678901×98765432109', '12345678···65432109'],
  ['1,234,567+12+34+7,654,321', '1,234,567+···+7,654,321'],
])('shortens %s', (text, short) => {
  expect(getSubStr(text, 8, 8)).toBe(short)
})

it('scales an equation to the width of its box, or shortens it', () => {
  const longEquation = Array.from({ length: 40 }).fill('12').join('+')
  expect(calcTextRatio(1296, '12+34=', 48)).toEqual({ scaleRatio: 4.5, val: '12+34=' })
  expect(calcTextRatio(1296, longEquation, 48)).toEqual({ scaleRatio: 1, val: '12+12+···+12+12=' })
  expect(calcTextRatio(null, '12+34', 48)).toEqual({ scaleRatio: 0.3, val: '12+34=' })
  expect(calcTextRatio(null, longEquation, 48).val).toBe('12+12+···+12+12=')
  expect(calcTextRatio(1296, '=', 48).val).toBe('')
  connectUser(() => ({ engine: '', serviceRoot: '', scale: 0.5 }))
  expect(calcTextRatio(1296, '12+34=', 48).scaleRatio).toBe(9)
})
