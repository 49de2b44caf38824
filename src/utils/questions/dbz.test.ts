import { expect, it } from 'vitest'
import { genDbzQa } from './dbz'
import { genDsjjQa, speedList } from './dsjj'

const range = (start: number, end: number, basics = 0) => ({ start, end, basics })

it.each([
  [{ plminus: 'plus', plus: range(1, 6), nType: 'xqho' }, '+1 +3 +5 +2 +4 +6', '21'],
  [{ plminus: 'plus', plus: range(1, 6), nType: 'xohq' }, '+2 +4 +6 +1 +3 +5', '21'],
  [{ plminus: 'plus', plus: range(1, 3), nType: 'nbz' }, '+3 +2 +1', '6'],
  [{ plminus: 'minus', minus: range(1, 5, 15), nType: 'sbz' }, '15 -1 -2 -3 -4 -5', '0'],
  [{ plminus: 'minus', minus: range(1, 2), nType: 'sbz' }, '-1 -2', '-3'],
  [{ plminus: 'plus', plus: range(5, 1), nType: 'sbz' }, '', '0'],
  [{ plminus: 'plus', plus: range(5, 1, 7), nType: 'sbz' }, '7', '7'],
  [{ plminus: 'plus', nType: 'sbz' }, '', ''],
] as const)('打百子 adds or subtracts the numbers of a range: %j', (options, question, answer) => {
  expect(genDbzQa(options)).toEqual({ q: question.split(' ').filter(Boolean), a: answer })
})

it('定数加减 adds or subtracts the same number several times', () => {
  expect(genDsjjQa({ plminus: 'plus', plus: { destiny: 25, count: 4, startNumber: 0 } })).toEqual({ q: ['+25', '+25', '+25', '+25'], a: '100' })
  expect(genDsjjQa({ plminus: 'minus', minus: { destiny: 7, count: 3, startNumber: 50 } })).toEqual({ q: ['50', '-7', '-7', '-7'], a: '29' })
  expect(speedList.map(({ label }) => label)).toEqual(['0.8', '1.0', '1.5', '2.0'])
})
