/*
 * Runs the engine on random questions and checks the results against rules such as operand
 * lengths, allowed moves and number of subtractions. The main test replays the operands on an
 * abacus and inspects the moves, instead of relying on the engine's own statistics. The random
 * source is seeded once for the whole file, so adding or reordering tests changes the questions
 * that later tests get.
 */
import type { AddSubtractRequest } from './operandSettings'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { calculateOnAbacus } from '@/testing/calculateOnAbacus'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { isMoveOfFormula } from '../formulaRule'
import { formulasOrder } from '../teachingOrders'
import { NewFormulas } from './index'

beforeAll(() => setRandomSource(createSeededRandom(7)))
afterAll(() => setRandomSource())

/**
 * The sign is dropped first, because it would become NaN: -35 gives [3, 5].
 */
const getDigits = (value: number) => Array.from(String(Math.abs(value)), Number)
const requests: [string, AddSubtractRequest][] = [
  ['5 × 2', { type: 1, strokes: 5, digits: 2 }],
  ['12 × 1', { type: 1, strokes: 12, digits: 1 }],
  ['10 × 3', { type: 1, strokes: 10, digits: 3 }],
  ['50 × 4', { type: 1, strokes: 50, digits: 4 }],
  ['mixed', { type: 3, param2: [1, 1, 2, 2, 3, 4] }],
]

describe.each(formulasOrder.map((_, order) => order))('teaching order %i', (order) => {
  it.each(requests)('uses each practised formula, and otherwise only formulas taught before it: %s', (requestName, request) => {
    for (let ruleIndex = 1; ruleIndex <= 45; ruleIndex++) {
      // Not all carry formulas are possible with 12 operands of one digit: 38 and 39 can't be used twice, and 44 and 45
      // not even once.
      if (requestName === '12 × 1' && ruleIndex > 37)
        continue
      const engine = new NewFormulas(order, ruleIndex, request)
      engine.getQA()
      const { mainFormulas: practisedFormula, availableFormulasSequence: allowedFormulas, strokeResult } = engine
      const operands = strokeResult.map(stroke => stroke.num)
      const label = `${practisedFormula.name}: ${operands.join(' ')}`
      // Compares with the engine's settings, not with the request, because the constructor
      // shuffles the lengths of a type 3 request. This also fails if no question was found, since
      // `strokeResult` is then empty.
      expect(operands.map(num => getDigits(num).length), label).toEqual(engine.strokeSettings.map(setting => setting.digitsQuantity))
      expect(operands[0], label).toBeGreaterThan(0)
      let uses = 0
      const total = calculateOnAbacus(operands, (value, rodDigit, leftDigit) => {
        const isAllowed = allowedFormulas.some(rule => rule.inputF.some(entry => entry.d === rodDigit && [...entry.p, ...entry.n].includes(value)))
        expect(isAllowed, `${label}: ${value} on ${rodDigit}`).toBe(true)
        expect(practisedFormula.excludedFormulas?.some(rule => isMoveOfFormula(rule, value, rodDigit, leftDigit)) ?? false, label).toBe(false)
        uses += Number(isMoveOfFormula(practisedFormula, value, rodDigit, leftDigit))
      })
      expect(total, label).toBe(engine.result)
      expect(total, label).toBeGreaterThan(0)
      // The target is exceeded, not just reached: 0 asks for at least one use, and 1 for at least
      // two.
      expect(uses, label).toBeGreaterThan(engine.displayCountTarget)
    }
  })
})

it.each([
  [38, 10],
  [40, 8],
  [42, 13],
  [44, 15],
])('finds a question for carry formula %i, which needs a large total, with %i operands of one digit', (ruleIndex, strokes) => {
  for (let i = 0; i < 10; i++) {
    const engine = new NewFormulas(0, ruleIndex, { type: 1, strokes, digits: 1 })
    engine.getQA()
    // If the search fails, `strokeResult` stays empty while `displayCount` describes a rejected
    // attempt, so the length must be checked too.
    expect(engine.strokeResult).toHaveLength(strokes)
    expect(engine.displayCount).toBeGreaterThan(0)
  }
})

it('allows only the formulas taught before its own formula type when a carry formula is practised', () => {
  const names = new NewFormulas(0, 38, requests[0]![1]).availableFormulasSequence.map(rule => rule.name)
  expect(names).toEqual(['0-4下珠', '1-5上下珠', '6-9上下珠混合', '+1=+5-4', '+2=+5-3', '+3=+5-2', '+4=+5-1', '10的组合'])
})

// The rows lie on both sides of the limits. One-digit questions need 8 operands before two uses
// are required. Longer operands need 16 digits in total: 5 × 3 = 15 is too short, 6 × 3 = 18 is
// enough. Formula 38 drops back to one use above 16 operands, while 37 doesn't.
it.each([
  [12, 7, 1, 0],
  [12, 8, 1, 1],
  [41, 16, 1, 0],
  [12, 8, 2, 1],
  [12, 5, 3, 0],
  [12, 6, 3, 1],
  [38, 16, 1, 1],
  [38, 17, 1, 0],
  [37, 17, 1, 1],
])('requires formula %i, in %i operands with %i digits, to be used more than %i times', (ruleIndex, strokes, digits, expected) => {
  expect(new NewFormulas(0, ruleIndex, { type: 1, strokes, digits }).displayCountTarget).toBe(expected)
})

// The 3 is inserted before one of the other three operands, so one of them stays last.
it('never puts the operand with the most digits last', () => {
  for (let i = 0; i < 50; i++)
    expect(new NewFormulas(0, 45, { type: 3, param2: [1, 3, 1, 2] }).strokeSettings.at(-1)!.digitsQuantity).toBeLessThan(3)
})

it('generates questions with the requested number of subtractions, never two in a row, if no formula is practised', () => {
  for (let i = 0; i < 100; i++) {
    const engine = new NewFormulas(0, 45, { type: 2, param2: [3, 5, 2] }, false, -1, 4)
    engine.getQA()
    const signs = engine.strokeResult.map(stroke => stroke.symb)
    expect(signs.filter(sign => sign < 0)).toHaveLength(4)
    // The joined text shows neighbours: 1, -1, -1 contains '-1 -1', but -1, 1, -1 doesn't.
    expect(signs.join(' ')).not.toContain('-1 -1')
  }
})

it('never shows a digit above 4 on the abacus if only moves of earth beads were taught', () => {
  for (let i = 0; i < 100; i++) {
    // With operands of two digits, the total is often a number such as 33, to which only 11 can be added.
    const engine = new NewFormulas(0, 1, { type: 2, param2: [3, 4] }, false, -1, 2)
    engine.getQA()
    // Without this check, an empty result would pass the next one, because the maximum of no
    // digits is -Infinity.
    expect(engine.strokeResult).toHaveLength(7)
    expect(Math.max(...engine.strokeResult.flatMap(stroke => getDigits(stroke.result)))).toBeLessThan(5)
  }
})

// After a single one-digit operand the total is at most 9, so there is no left rod to borrow from.
// Among 50 operands, at most 25 can be subtracted without two in a row, so 40 is impossible.
it.each<[string, AddSubtractRequest, boolean, number]>([
  ['a borrow with two operands of one digit', { type: 1, strokes: 2, digits: 1 }, true, -1],
  ['more subtractions than possible', { type: 2, param2: [0, 0, 0, 0, 0, 50] }, false, 40],
])('stops and returns no operands if no question exists: %s', (_, request, isPractice, subtractions) => {
  const engine = new NewFormulas(0, 25, request, isPractice, -1, subtractions)
  engine.getQA()
  expect(engine.strokeResult).toEqual([])
})

// The list of zeros isn't empty, so it passes the first check and fails only when no longest
// operand is found. That is why its message differs.
it.each<[AddSubtractRequest, string]>([
  [{ type: 1, strokes: 0, digits: 2 }, '没有指定参数'],
  [{ type: 3, param2: [] }, '没有指定参数'],
  [{ type: 2, param2: [0, 0, 0] }, '参数2错误'],
])('throws an error if the request contains no operands: %j', (request, message) => {
  expect(() => new NewFormulas(0, 4, request)).toThrow(message)
})

it('throws an error if the teaching order has no formula at the given position', () => {
  expect(() => new NewFormulas(0, 46, requests[0]![1])).toThrow('口诀下标只能是1到45')
})
