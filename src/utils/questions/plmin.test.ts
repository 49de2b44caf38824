import type { PlminCfg, Question } from '@/config/dataConfig/params'
import { beforeEach, expect, it } from 'vitest'
import { drawFrom, seeded } from '@/utils/random'
import { fractionChain } from './fractions'
import { plmin as eachPlmin, getStrokeMinusSetting } from './plmin'
import { alternating, plmin2 as eachPlmin2 } from './plmin2'
import { reckon } from './qgroup.check'

beforeEach(() => drawFrom(seeded(11)))

const plmin = (...how: Parameters<typeof eachPlmin>) => [...eachPlmin(...how)]
const plmin2 = (...how: Parameters<typeof eachPlmin2>) => [...eachPlmin2(...how)]

function cfg(mode: PlminCfg['mode'], digits: PlminCfg['digits'], more: Partial<PlminCfg> = {}): PlminCfg {
  return { mode, digits, fdigits: 0, frac: { mode: '0', digits: { digit1: 0, digit2: 0 } }, ...more }
}
const places = (mode: string) => ({ frac: { mode, digits: { digit1: 0, digit2: 0 } } })

const totals = ({ q }: Question) => q.map((_, at) => Number(reckon(q.slice(0, at + 1))))
const minuses = ({ q }: Question) => q.filter(row => row.startsWith('-')).length

/** True of every chain, whoever made it. */
function sound(made: Question[]) {
  for (const question of made) {
    expect(question.a).toBe(reckon(question.q))
    expect(question.q[0]).not.toMatch(/^-/)
    expect(Math.min(...totals(question)), question.q.join(' ')).toBeGreaterThanOrEqual(0)
  }
  return made
}

it('subtracts three strokes in ten', () => {
  expect([0, 2, 5, 9, 20, 21, 25, 30].map(getStrokeMinusSetting)).toEqual([0, 1, 2, 3, 6, 6, 8, 9])
})

it.each([
  ['three additions', cfg('plus', { digit2: 3 }), 3, 0],
  ['one subtraction', cfg('plmin', { digit1: 4 }, { minusStrokes: 1 }), 4, 1],
  ['lower beads alone', cfg('plmin', { digit1: 5 }, { formulasIndex: 1 }), 5, 2],
  ['lengths mixed', cfg('plmin', { digit1: 2, digit3: 3, digit7: 2 }), 7, 2],
  ['two decimals among the digits', cfg('plmin', { digit4: 4 }, places('2')), 4, 1],
  ['a number in front', cfg('plmin', { digit2: 5 }, { fdigits: 4 }), 6, 2],
  ['a long chain', cfg('plmin', { digit3: 60 }), 60, 18],
])('mixes additions and subtractions: %s', (_, settings, rows, subtracted) => {
  for (const question of sound(plmin(settings, 20))) {
    expect(question.q).toHaveLength(rows)
    expect(minuses(question)).toBe(subtracted)
  }
})

it.each([6, 40])('keeps the total of %i mixed numbers above 0 and their subtractions apart', (rows) => {
  for (const question of plmin(cfg('plmin', { digit1: rows }), 200)) {
    expect(Math.min(...totals(question))).toBeGreaterThan(0)
    expect(question.q.join(' ')).not.toMatch(/-\d+ -/)
  }
})

it('uses the digits 1 to 9 evenly over a set of additions', () => {
  const digits = plmin(cfg('plus', { digit2: 3 }), 3).flatMap(({ q }) => [...q.join('')]).sort().join('')
  expect(digits).toBe('112233445566778899')
})

it.each([['加减算', plmin], ['加减算2', plmin2]] as const)('%s takes both kinds in turn', (_, make) => {
  const made = make(cfg('com', { digit2: 6 }), 40)
  expect(made.filter((question, at) => at % 2 === 0 && minuses(question))).toEqual([])
  expect(made.some((question, at) => at % 2 === 1 && minuses(question))).toBe(true)
})

it.each([['0', 3, 2, 98], ['1', 4, 3, 999], ['2', 3, 2, 99]])('a start number covers everything that is taken from it, with %s decimals', (mode, rows, fdigits, most) => {
  for (const make of [plmin, plmin2]) {
    for (const { q, a } of sound(make(cfg('minus', { digit1: rows }, { fdigits, ...places(mode) }), 100))) {
      expect(Number(q[0])).toBeLessThanOrEqual(most)
      expect(Number(q[0]) % 1).toBe(0)
      expect(minuses({ q, a })).toBe(rows)
    }
  }
})

it('refuses a start number that is too small', () => {
  for (const make of [plmin, plmin2])
    expect(() => make(cfg('minus', { digit1: 9 }, { fdigits: 1 }), 1)).toThrow('首笔位数不够大，请把首笔调大')
})

it('ends a search that can find nothing', () => {
  expect(() => plmin(cfg('plmin', {}), 1)).toThrow('参数2错误')
  expect(() => plmin(cfg('plmin', { digit1: 2 }, { minusStrokes: 5 }), 1)).toThrow('出题失败超过次数限制')
  expect(() => plmin2(cfg('plus', { digit11: 2 }), 1)).toThrow('出题失败超过次数限制')
})

it('adds numbers of any length exactly', () => {
  sound(plmin(cfg('plus', { digit12: 200 }, places('2')), 5))
  sound(plmin(cfg('plmin', { digit12: 40 }), 5))
})

it.each([[{ digit1: 3, digit2: 2, digit3: 1 }, 6], [{ digit2: 5 }, 5], [{ digit1: 4, digit4: 4 }, 8]])('decimals behind the digits: %j', (digits, rows) => {
  for (const mode of ['1', '2']) {
    for (const question of sound(Array.from({ length: 300 }, () => fractionChain(cfg('plmin', digits, places(mode)))))) {
      expect(question.q).toHaveLength(rows)
      question.q.forEach(row => expect(row).toMatch(mode === '1' ? /^-?[1-9]\d*\.\d$/ : /^-?[1-9]\d*\.\d\d$/))
      expect(minuses(question)).toBeGreaterThan(0)
    }
  }
})

it('mixes numbers below one among the others, behind a long number', () => {
  const settings = cfg('plmin', { digit1: 2 }, { fdigits: 4, minusStrokes: 3, frac: { mode: '1', digits: { digit1: 1, digit2: 2 } } })
  for (const question of sound(Array.from({ length: 300 }, () => fractionChain(settings)))) {
    const sizes = question.q.map(row => row.replace('-', '').replace(/(?!^0)\d/g, '9'))
    expect([sizes[0], ...sizes.slice(1).sort()]).toEqual(['9999.9', '0.9', '0.99', '0.99', '9.9', '9.9'])
    expect(minuses(question)).toBe(3)
  }
})

it('alternates long and short rows', () => {
  expect(alternating([1, 1, 2, 2, 2, 3])).toEqual([3, 1, 2, 1, 2, 2])
})

it('keeps neighbouring rows apart digit by digit', () => {
  for (const { q } of sound(plmin2(cfg('plmin', { digit3: 6 }), 50))) {
    const rows = q.map(row => row.replace('-', ''))
    rows.slice(1).forEach((row, at) => {
      expect(new Set(row).size).toBe(3)
      expect([...row].filter((digit, place) => digit === rows[at]![place])).toEqual([])
    })
    expect(q.join(' ')).not.toMatch(/-\d+ -/)
  }
  for (const { q } of plmin2(cfg('plus', { digit1: 8 }), 50))
    q.forEach((row, at) => expect(q.slice(Math.max(0, at - 3), at)).not.toContain(row))
  for (const { q } of sound(plmin2(cfg('plus', { digit4: 5 }, places('2')), 50)))
    q.forEach(row => expect(row).toMatch(/^\d\d\.\d[1-9]$/))
})
