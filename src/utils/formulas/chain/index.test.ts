/*
 * Runs `NewFormulas` end to end on seeded random draws. The constructor alone fixes the taught
 * rules, the stroke plan and the display target, so tests of those skip `getQA`. Tests of finished
 * chains call it first and then read the results. The central test doesn't rely on the engine's
 * own bookkeeping: it replays the numbers, checks each move against the taught rules and recounts
 * the uses of the practised one.
 */
import type { StrokeRequest } from './strokes'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { replay } from '@/testing/replay'
import { drawFrom, seeded } from '@/utils/random'
import { appears } from '../rules'
import { formulasOrder } from '../teachingOrders'
import { NewFormulas } from './index'

// Seeded once for the whole file, so adding, removing or reordering tests changes the chains that
// later tests get.
beforeAll(() => drawFrom(seeded(7)))
afterAll(() => drawFrom())

/**
 * Without `Math.abs`, the minus sign of a subtracted operand would become NaN: -305 gives [3, 0,
 * 5].
 */
const digitsOf = (value: number) => Array.from(String(Math.abs(value)), Number)
const requests: [string, StrokeRequest][] = [
  ['5 × 2', { type: 1, strokes: 5, digits: 2 }],
  ['12 × 1', { type: 1, strokes: 12, digits: 1 }],
  ['10 × 3', { type: 1, strokes: 10, digits: 3 }],
  ['50 × 4', { type: 1, strokes: 50, digits: 4 }],
  ['mixed', { type: 3, param2: [1, 1, 2, 2, 3, 4] }],
]

describe.each(formulasOrder.map((_, order) => order))('teaching order %i', (order) => {
  it.each(requests)('practises every formula with those taught before it: %s', (name, request) => {
    for (let index = 1; index <= 45; index++) {
      // Twelve one-digit strokes don't reach a second crossing of 40, or of 90 with its own carries.
      if (name === '12 × 1' && index > 37)
        continue
      const engine = new NewFormulas(order, index, request)
      engine.getQA()
      // Read only after `getQA`, which replaces `strokeResult` instead of filling the old array.
      const { mainFormulas: main, availableFormulasSequence: taught, strokeResult } = engine
      const chain = strokeResult.map(stroke => stroke.num)
      const label = `${main.name}: ${chain.join(' ')}`
      // Also catches a leading 0: an operand planned with two digits but drawn as 07 has only one
      // digit here.
      expect(chain.map(num => digitsOf(num).length), label).toEqual(engine.strokeSettings.map(setting => setting.digitsQuantity))
      expect(chain[0], label).toBeGreaterThan(0)
      let shown = 0
      const total = replay(chain, (value, d, left) => {
        const offered = taught.some(rule => rule.inputF.some(entry => entry.d === d && [...entry.p, ...entry.n].includes(value)))
        expect(offered, `${label}: ${value} on ${d}`).toBe(true)
        expect(main.excludedFormulas?.some(rule => appears(rule, value, d, left)) ?? false, label).toBe(false)
        shown += Number(appears(main, value, d, left))
      })
      expect(total, label).toBe(engine.result)
      expect(total, label).toBeGreaterThan(0)
      // Strictly more: target 0 asks for one use, target 1 for two. The search settles for one use
      // after 120 rejected drafts, and such a chain would fail here if the target is 1.
      expect(shown, label).toBeGreaterThan(engine.displayCountTarget)
    }
  })
})

it.each([
  [38, 10],
  [40, 8],
  [42, 13],
  [44, 15],
])('climbs to where the carry of rule %i can show: %i strokes of one digit', (index, strokes) => {
  for (let i = 0; i < 10; i++) {
    // A new engine each time, because a failed search keeps the previous `strokeResult` and would
    // go unnoticed.
    const engine = new NewFormulas(0, index, { type: 1, strokes, digits: 1 })
    engine.getQA()
    expect(engine.strokeResult).toHaveLength(strokes)
    expect(engine.displayCount).toBeGreaterThan(0)
  }
})

it('practises a carry with nothing but the rules taught before its family', () => {
  const names = new NewFormulas(0, 38, requests[0]![1]).availableFormulasSequence.map(rule => rule.name)
  expect(names).toEqual(['0-4下珠', '1-5上下珠', '6-9上下珠混合', '+1=+5-4', '+2=+5-3', '+3=+5-2', '+4=+5-1', '10的组合'])
})

// Below 8 one-digit strokes, or 16 digits in all, the target is 0: 5 × 3 = 15 gives 0, 6 × 3 = 18
// gives 1. Rule 38 falls back to 0 at 17 strokes because its `twiceUpTo` is 16.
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
])('rule %i with %i strokes of %i digits appears more than %i times', (index, strokes, digits, target) => {
  expect(new NewFormulas(0, index, { type: 1, strokes, digits }).displayCountTarget).toBe(target)
})

it('never puts the longest of mixed strokes last', () => {
  for (let i = 0; i < 50; i++)
    expect(new NewFormulas(0, 45, { type: 3, param2: [1, 3, 1, 2] }).strokeSettings.at(-1)!.digitsQuantity).toBeLessThan(3)
})

it('makes plain chains with the wanted number of subtractions, none after another', () => {
  for (let i = 0; i < 100; i++) {
    const engine = new NewFormulas(0, 45, { type: 2, param2: [3, 5, 2] }, false, -1, 4)
    engine.getQA()
    const signs = engine.strokeResult.map(stroke => stroke.symb)
    expect(signs.filter(sign => sign < 0)).toHaveLength(4)
    // Joined with spaces, two neighbouring subtractions read "-1 -1", while "-1 1 -1" doesn't
    // match.
    expect(signs.join(' ')).not.toContain('-1 -1')
  }
})

it('keeps every rod at 4 or below when only the lower beads are known', () => {
  for (let i = 0; i < 100; i++) {
    // Two-digit strokes often meet a total like 33, which leaves only 11 to add.
    const engine = new NewFormulas(0, 1, { type: 2, param2: [3, 4] }, false, -1, 2)
    engine.getQA()
    expect(engine.strokeResult).toHaveLength(7)
    expect(Math.max(...engine.strokeResult.flatMap(stroke => digitsOf(stroke.result)))).toBeLessThan(5)
  }
})

// In the second case, the first stroke is added and no two subtractions are adjacent, so 50
// strokes hold at most 25 of the 40.
it.each<[string, StrokeRequest, boolean, number]>([
  ['a borrow in one digit', { type: 1, strokes: 2, digits: 1 }, true, -1],
  ['more subtractions than fit', { type: 2, param2: [0, 0, 0, 0, 0, 50] }, false, 40],
])('ends without a chain where there is none: %s', (_, request, practise, minus) => {
  const engine = new NewFormulas(0, 25, request, practise, -1, minus)
  engine.getQA()
  expect(engine.strokeResult).toEqual([])
})

it.each<[StrokeRequest, string]>([
  [{ type: 1, strokes: 0, digits: 2 }, '没有指定参数'],
  [{ type: 3, param2: [] }, '没有指定参数'],
  [{ type: 2, param2: [0, 0, 0] }, '参数2错误'],
])('refuses %j', (request, message) => {
  expect(() => new NewFormulas(0, 4, request)).toThrow(message)
})

it('refuses a rule that the order does not have', () => {
  expect(() => new NewFormulas(0, 46, requests[0]![1])).toThrow('口诀下标只能是1到45')
})
