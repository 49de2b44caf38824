/*
 * Compares the exam tables with figures written out by hand. Totals for every level guard the
 * tables as a whole, while a handful of sections, one for each notation of interest, are compared
 * field by field. The tables are only read, so the tests share them and can run in any order.
 */
import type { QConfig } from './levels'
import { expect, it } from 'vitest'
import { craft } from './classroom/levelcraft'
import { level as y2020 } from './classroom/leveldrill'
import { level as sazl } from './sazl/leveldrill'

const modes = ['plmin', 'multi', 'divis'] as const
/**
 * Adds up `area`, not the number of sections; a kind that a level lacks gives 0, as in the last
 * two columns of most sazl levels.
 */
const questions = (sections: QConfig[]) => sections.reduce((total, { area }) => total + area, 0)

/** Sections, then questions of chains, multiplications and divisions, for every level from 1 on. */
it.each([
  ['2020', y2020, `
    12 20 20 20, 13 20 20 20, 13 20 20 20, 12 20 20 20, 11 20 20 20,
    10 20 40 0, 12 30 0 0, 12 30 0 0, 12 30 0 0, 12 30 0 0`],
  ['sazl', sazl, `
    9 10 10 10, 2 20 0 0, 2 20 0 0, 2 20 0 0, 4 20 0 0, 4 20 0 0,
    2 20 0 0, 3 20 0 0, 2 20 0 0, 2 20 0 0, 1 20 0 0, 1 20 0 0`],
  ['craft', craft, `
    32 10 16 21, 33 10 17 19, 32 10 15 20, 31 10 17 20, 28 10 19 17, 19 10 15 13, 15 10 15 15, 15 10 15 15`],
])('%s: every level has its sections and questions', (_, table, expected) => {
  // One string per level makes a failure readable. Level 5 of sazl has four sections with 6 + 6 +
  // 4 + 4 questions, hence "4 20 0 0".
  const found = table.map(({ qconfig }) => [
    qconfig.length,
    ...modes.map(mode => questions(qconfig.filter(section => section.mode === mode))),
  ].join(' '))
  expect(found).toEqual(expected.trim().split(/,\s+/))
  // Level numbers must run from 1 without gaps, in the order of the array.
  expect(table.map(({ level }) => level)).toEqual(table.map((_, at) => at + 1))
})

/**
 * The position of an argument is the operand length: `counts(0, 7, 3)` gives `digit2` 7 and
 * `digit3` 3. A ninth argument adds `digit9`.
 */
const counts = (...rows: number[]) => Object.fromEntries(rows.map((count, at) => [`digit${at + 1}`, count]))
const none = { digit1: 0, digit2: 0 }
/**
 * The default '0' matches what the parser stores for a number without a colon. `frac` stays text
 * because it can also hold stars.
 */
const of = (digits: number, frac = '0') => ({ digits, frac })

// The section may be undefined because an index can miss; the comparison then fails instead of the
// table failing to build.
it.each<[string, QConfig | undefined, QConfig]>([
  ['a mixed chain', y2020[1]!.qconfig[7], { area: 2, mode: 'plmin', cfg: { mode: 'plmin', digits: counts(0, 5, 5, 0, 0, 0, 0, 0), frac: { mode: '0', digits: none }, fdigits: 0, minusStrokes: 3 } }],
  ['divisor and quotient', y2020[2]!.qconfig[12], { area: 15, mode: 'divis', cfg: { mode: 'diy2', diy2: { divisor: of(1), quotient: of(3) } } }],
  ['an addition with decimals', sazl[1]!.qconfig[0], { area: 12, mode: 'plmin', cfg: { mode: 'plus', digits: counts(0, 7, 3, 0, 0, 0, 0, 0), frac: { mode: '2', digits: none }, fdigits: 0 } }],
  ['lower beads only', sazl[10]!.qconfig[0], { area: 20, mode: 'plmin', cfg: { mode: 'plmin', digits: counts(5, 0, 0, 0, 0, 0, 0, 0), frac: { mode: '0', digits: none }, fdigits: 0, formulasIndex: 1 } }],
  ['dividend and divisor', sazl[0]!.qconfig[7], { area: 3, mode: 'divis', cfg: { mode: 'diy1', diy1: { dividend: of(5), divisor: of(3), quotient: 'divisible' } } }],
  ['rows of nine digits', craft[1]!.qconfig[1], { area: 2, mode: 'plmin', cfg: { mode: 'plmin', digits: counts(0, 0, 0, 0, 0, 4, 4, 5, 2), frac: { mode: '0', digits: none }, fdigits: 0 } }],
  ['factors with decimals', craft[5]!.qconfig[6], { area: 1, mode: 'multi', cfg: { mode: 'diy', diy: { multiplicand: of(2, '1'), multiplier: of(2, '2') } } }],
  ['places counted by stars', craft[7]!.qconfig[9], { area: 1, mode: 'divis', cfg: { mode: 'nengshou', nengshou: { dividend: of(0, '****'), divisor: of(0, '2') } } }],
  ['the same places as a figure', craft[1]!.qconfig[20], { area: 1, mode: 'divis', cfg: { mode: 'nengshou', nengshou: { dividend: of(4, '4'), divisor: of(1, '2') } } }],
])('holds %s', (_, section, expected) => {
  expect(section).toEqual(expected)
})

it('keeps neighbouring sections with equal settings apart', () => {
  // Level 3 is at index 2. The filter keeps the table's order, and `toEqual` compares contents, so
  // two separate objects with the same settings match.
  const [one, two] = craft[2]!.qconfig.filter(({ mode, cfg }) => mode === 'divis' && cfg.nengshou?.dividend.digits === 7)
  expect(one).toEqual(two)
})
