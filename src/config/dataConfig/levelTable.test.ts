/*
 * Checks the imported level tables in two passes. The first reduces each whole table to counts, so
 * a lost or surplus section shows at its level. The second picks single sections by index and
 * compares them with complete settings objects, which the small helpers build in the shape the
 * parser returns.
 */
import type { QConfig } from './levelTable'
import { expect, it } from 'vitest'
import { craft } from './classroom/levelcraft'
import { level as y2020 } from './classroom/leveldrill'
import { level as sazl } from './sazl/leveldrill'

/**
 * This order gives the second to fourth number of each expected entry, so it must match the text
 * below.
 */
const modes = ['plmin', 'multi', 'divis'] as const
const countQuestions = (sections: QConfig[]) => sections.reduce((total, { area }) => total + area, 0)

/** Expected numbers for each level, from level 1: sections, add-subtract questions, multiplications, divisions. */
it.each([
  ['2020', y2020, `
    12 20 20 20, 13 20 20 20, 13 20 20 20, 12 20 20 20, 11 20 20 20,
    10 20 40 0, 12 30 0 0, 12 30 0 0, 12 30 0 0, 12 30 0 0`],
  ['sazl', sazl, `
    9 10 10 10, 2 20 0 0, 2 20 0 0, 2 20 0 0, 4 20 0 0, 4 20 0 0,
    2 20 0 0, 3 20 0 0, 2 20 0 0, 2 20 0 0, 1 20 0 0, 1 20 0 0`],
  ['craft', craft, `
    32 10 16 21, 33 10 17 19, 32 10 15 20, 31 10 17 20, 28 10 19 17, 19 10 15 13, 15 10 15 15, 15 10 15 15`],
])('every level of the exam %s has the expected number of sections and questions', (_, table, expected) => {
  // Level 1 of sazl has nine sections: 6 + 4 additions and subtractions, 5 + 3 + 2 multiplications
  // and 2 + 3 + 3 + 2 divisions give "9 10 10 10".
  const counted = table.map(({ qconfig }) => [
    qconfig.length,
    ...modes.map(mode => countQuestions(qconfig.filter(section => section.mode === mode))),
  ].join(' '))
  // `\s+` also swallows the line break after a comma. Comparing whole arrays catches a missing
  // level too.
  expect(counted).toEqual(expected.trim().split(/,\s+/))
  expect(table.map(({ level }) => level)).toEqual(table.map((_, index) => index + 1))
})

/**
 * Trailing zeros must be written out: the parser fills at least eight keys, and `toEqual` tells a
 * 0 from an absent key.
 */
const digitCounts = (...counts: number[]) => Object.fromEntries(counts.map((count, index) => [`digit${index + 1}`, count]))
const noSmallOperands = { digit1: 0, digit2: 0 }
const operand = (digits: number, frac = '0') => ({ digits, frac })

// Indexes count from 0, so `sazl[10]` is level 11, where `±20 5 #1` becomes area 20, `digit1` 5
// and `formulasIndex` 1.
it.each<[string, QConfig | undefined, QConfig]>([
  ['additions and subtractions', y2020[1]!.qconfig[7], { area: 2, mode: 'plmin', cfg: { mode: 'plmin', digits: digitCounts(0, 5, 5, 0, 0, 0, 0, 0), frac: { mode: '0', digits: noSmallOperands }, fdigits: 0, minusStrokes: 3 } }],
  ['divisor and quotient', y2020[2]!.qconfig[12], { area: 15, mode: 'divis', cfg: { mode: 'diy2', diy2: { divisor: operand(1), quotient: operand(3) } } }],
  ['additions with decimals', sazl[1]!.qconfig[0], { area: 12, mode: 'plmin', cfg: { mode: 'plus', digits: digitCounts(0, 7, 3, 0, 0, 0, 0, 0), frac: { mode: '2', digits: noSmallOperands }, fdigits: 0 } }],
  ['questions that move only earth beads', sazl[10]!.qconfig[0], { area: 20, mode: 'plmin', cfg: { mode: 'plmin', digits: digitCounts(5, 0, 0, 0, 0, 0, 0, 0), frac: { mode: '0', digits: noSmallOperands }, fdigits: 0, formulasIndex: 1 } }],
  ['dividend and divisor', sazl[0]!.qconfig[7], { area: 3, mode: 'divis', cfg: { mode: 'diy1', diy1: { dividend: operand(5), divisor: operand(3), quotient: 'divisible' } } }],
  ['operands with nine digits', craft[1]!.qconfig[1], { area: 2, mode: 'plmin', cfg: { mode: 'plmin', digits: digitCounts(0, 0, 0, 0, 0, 4, 4, 5, 2), frac: { mode: '0', digits: noSmallOperands }, fdigits: 0 } }],
  ['factors with decimals', craft[5]!.qconfig[6], { area: 1, mode: 'multi', cfg: { mode: 'diy', diy: { multiplicand: operand(2, '1'), multiplier: operand(2, '2') } } }],
  ['decimals written as stars', craft[7]!.qconfig[9], { area: 1, mode: 'divis', cfg: { mode: 'nengshou', nengshou: { dividend: operand(0, '****'), divisor: operand(0, '2') } } }],
  ['decimals written as a number', craft[1]!.qconfig[20], { area: 1, mode: 'divis', cfg: { mode: 'nengshou', nengshou: { dividend: operand(4, '4'), divisor: operand(1, '2') } } }],
])('parses %s', (_, section, expected) => {
  expect(section).toEqual(expected)
})

it('keeps two equal sections in a row as two sections', () => {
  // Only the division mode `nengshou` fills this record, hence the optional access. With a single
  // match, `second` is undefined and the comparison fails.
  const [first, second] = craft[2]!.qconfig.filter(({ mode, cfg }) => mode === 'divis' && cfg.nengshou?.dividend.digits === 7)
  expect(first).toEqual(second)
})
