/*
 * Checks the written form of plain, fill-in and staggered questions on one line, in rows and as a
 * long division. The helpers build just the `QaInfo` fields that a case needs, and
 * `describeEquation` flattens a result into one text, so a table row can hold the whole
 * expectation. The last table checks `kind`, which that text leaves out.
 */
import type { QaInfo } from '@/config/exercise'
import { expect, it } from 'vitest'
import { createWrittenEquation, formatQuestionOnOneLine, splitOperatorsFromNumbers } from './writtenEquation'

/**
 * With 25 digits, a conversion to a JavaScript number anywhere would change the expected text.
 */
const longNumber = '1234567890123456789012345'

/**
 * The cast hides missing fields from the type checker, so a case must supply each field that its
 * path reads.
 */
const createInfo = (info: Partial<QaInfo>) => info as QaInfo
/**
 * `fillCol` holds the complete numbers, such as 7, 8 and 56. `key` names the one that gives way to
 * `fs`, except that a missing `tt` becomes empty.
 */
function createFillInInfo(key: 'o' | 't' | 'tt', [o, t, tt, f]: string[], format = '') {
  return createInfo({ isFill: true, format, fillCol: { o: o!, t: t!, tt: tt!, f: f!, key, fs: '( )' } })
}

it('formats the operands of a question, and writes the question on one line', () => {
  // Operands without a sign come back with `+` as their symbol, and 1234.50 keeps its last zero.
  expect(splitOperatorsFromNumbers([12345, '-0.25', 'x1000', '1234.50']).map(({ symbol, number }) => symbol + number)).toEqual(['+12,345', '-0.25', 'x1,000', '+1,234.50'])
  expect(formatQuestionOnOneLine(['12345', '-3', '5'])).toBe('12,345-3+5')
})

// On one line, 08 loses its leading zero and 1.50 its last one, unlike in rows, where both stay.
it.each([
  [['1234', 'x56'], '1,234×56='],
  [['12', '-5', '30'], '12-5+30='],
  [['2', 'x3', 'x4'], '2×3×4='],
  [['08', 'x1.50'], '8×1.5='],
  [[856, '÷8.00'], '856÷8='],
  [[longNumber, 'x100'], '1,234,567,890,123,456,789,012,345×100='],
  [[], '='],
])('writes %j on one line as %s', (question, text) => expect(createWrittenEquation('MultiRow', question)).toEqual({ form: 'line', text }))

// The text comes from `format` with `x` replaced; the operands and `fillCol` have no influence on
// this path.
it('writes a fill-in question on one line with the blank from the service', () => {
  expect(createWrittenEquation('MultiRow', ['7', 'x8'], createFillInInfo('t', ['7', '8', '56', ''], '7x( )=56'))).toEqual({ form: 'line', text: '7×( )=56' })
  expect(createWrittenEquation('DivisRow', ['59', '÷7'], createFillInInfo('o', ['59', '7', '8', '3'], '( )÷7=8......3'))).toEqual({ form: 'line', text: '( )÷7=8......3' })
})

/**
 * Writes an equation as one text. A row such as "1—36" is moved to the right by 1 digit and has a minus sign. The
 * number after "=" is below the horizontal line.
 */
function describeEquation(...args: Parameters<typeof createWrittenEquation>) {
  const written = createWrittenEquation(...args)
  if (written.form === 'line')
    return written.text
  if (written.form === 'division')
    return `${written.quotient}^ ${written.divisor})${written.dividend} _${written.remainder}`
  // A missing sign, column or result leaves no trace, but column 0 is printed: `012` is the number
  // 12 in column 0.
  return `${written.rows.map(({ text, sign = '', column = '' }) => column + sign + text).join(' ')} = ${written.result ?? ''}`
}

// In the staggered subtraction, `14096` is 4096 in column 1: its column is raised from 0 to 1, the
// same as that of `1—36`.
it.each<[string, string, ...Parameters<typeof createWrittenEquation>]>([
  ['a multiplication', '1234 ×56 = ', 'MultiCol', ['1234', 'x56']],
  ['numbers with all their zeros', '08 ×1.50 = ', 'MultiCol', ['08', 'x1.50']],
  ['an add-subtract question without plus signs', '12 -5 30 = ', 'MultiCol', ['12', '-5', '30']],
  ['long numbers', `${longNumber} ×${longNumber} = `, 'MultiCol', [longNumber, `x${longNumber}`]],
  ['a missing factor', '7 ×( ) = 56', 'MultiCol', ['7', 'x8'], createFillInInfo('t', ['7', '8', '56', ''])],
  ['a missing product', '7 ×8 = ', 'MultiCol', ['7', 'x8'], createFillInInfo('tt', ['7', '8', '56', ''])],
  ['a staggered addition', '012 135 208 = ', 'MultiCol', ['3', 'x4'], createInfo({ isDislocation: true, disCol: ['12', '35', '08'] })],
  ['a division', '^ 8)856 _', 'DivisCol', ['856', '÷8']],
  ['a missing dividend', '8^ 7)( ) _3', 'DivisCol', ['59', '÷7'], createFillInInfo('o', ['59', '7', '8', '3'])],
  ['a missing quotient', '^ 7)56 _', 'DivisCol', ['56', '÷7'], createFillInInfo('tt', ['56', '7', '8', ''])],
  ['a staggered subtraction', '14096 1—36 2—49 = ', 'DivisCol', ['4096', '÷9'], createInfo({ isDislocation: true, disCol: ['4096', '-36', '-49'] })],
  ['a question that is both fill-in and staggered as a fill-in question', '7 ×( ) = 56', 'MultiCol', ['7', 'x8'], { ...createFillInInfo('t', ['7', '8', '56', '']), isDislocation: true }],
])('writes %s', (_, expected, ...args) => expect(describeEquation(...args)).toBe(expected))

// Without `info`, the last operand decides: `x56` makes a product, and `30` makes a sum.
it.each<[string, ...Parameters<typeof createWrittenEquation>]>([
  ['sum', 'MultiCol', ['12', '-5', '30']],
  ['product', 'MultiCol', ['1234', 'x56']],
  ['product', 'MultiCol', ['7', 'x8'], createFillInInfo('tt', ['7', '8', '56', ''])],
  ['staggered', 'MultiCol', ['3', 'x4'], createInfo({ isDislocation: true, disCol: ['12', '35', '08'] })],
  ['staggered', 'DivisCol', ['4096', '÷9'], createInfo({ isDislocation: true, disCol: ['4096', '-36', '-49'] })],
])('returns the kind of question for numbers in rows: %s', (kind, ...args) => expect(createWrittenEquation(...args)).toMatchObject({ form: 'rows', kind }))
