import type { FormulaRule } from './rules'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { replay } from '@/testing/replay'
import { drawFrom, seeded } from '@/utils/random'
import { attempt, complaint } from '../questions/attempt'
import { FormulasQAGenerator } from './index'
import { everyRule } from './planned/rules'
import { planSigns } from './planned/signs'
import { appears, flatten } from './rules'
import { formulasOrder } from './teachingOrders'

beforeAll(() => drawFrom(seeded(11)))
afterAll(() => drawFrom())

const [rules, inPairs] = formulasOrder.map(flatten) as [FormulaRule[], FormulaRule[]]
function generator(index: number, digits: number, strokes: number, param2?: number[], sameNum: 0 | 1 = 0) {
  return new FormulasQAGenerator(index, digits, strokes, rules.slice(0, index), param2, sameNum)
}
/** Nothing where five plans led nowhere. */
function planned(index: number) {
  let questions: number[] = []
  complaint(() => ({ questions } = new FormulasQAGenerator(index, 2, 4).genQA()))
  return questions
}
const lengths = (values: number[]) => values.map(value => String(Math.abs(value)).length)
const total = (values: number[]) => values.reduce((sum, value) => sum + value, 0)

it('makes chains of equal and of mixed strokes', () => {
  const equal = generator(12, 2, 5).genQA(0)
  expect(lengths(equal.questions)).toEqual([2, 2, 2, 2, 2])
  expect(equal.sum).toBe(total(equal.questions))
  expect(lengths(generator(12, 0, 0, [1, 2, 2]).genQA(0).questions).sort()).toEqual([1, 2, 2])
})

describe('strokes of one repeated digit', () => {
  it('repeat what a one-digit chain asks', () => {
    const { questions, sum } = generator(7, 3, 6, undefined, 1).genQA(0)
    expect(questions).toHaveLength(6)
    for (const value of questions)
      expect(String(Math.abs(value))).toMatch(/^([1-9])\1\1$/)
    expect(sum).toBe(total(questions))
  })

  it('work the formula that was chosen', () => {
    for (let index = 4; index <= 29; index++) {
      const { questions } = generator(index, 3, 4, undefined, 1).genQA(0)
      let shown = false
      replay(questions, (value, d, left) => shown ||= appears(rules[index - 1]!, value, d, left))
      expect(shown, `${rules[index - 1]!.name}: ${questions.join(' ')}`).toBe(true)
    }
  })

  it('stop at the last formula that such numbers are taught with', () => {
    expect(generator(29, 3, 6, undefined, 1).mainFms.name).toBe('-5=-10+5')
    for (const index of [30, 37, 45])
      expect(generator(index, 3, 6, undefined, 1).mainFms.name).toBe('-4=-10+6')
    expect(generator(31, 3, 6).mainFms.name).toBe('-7=-10+3')
  })

  it('keep mixed strokes, which name no repetition, as they are', () => {
    expect(lengths(generator(7, 0, 0, [1, 1, 2], 1).genQA(0).questions).sort()).toEqual([1, 1, 2])
  })
})

it.each<[string, number, number, 0 | 1, RegExp]>([
  ['of the first lesson', 1, 3, 0, /^[2-4][2-4][1-4]$/],
  ['of a formula', 4, 2, 0, /^[2-8][1-9]$/],
  ['of one that borrows', 30, 3, 0, /^[2-8][1-9][1-7]$/],
  ['of one repeated digit', 30, 3, 1, /^(\d)\1\1$/],
  ['of a carry, with one digit', 38, 1, 0, /^[1-9]$/],
])('makes a question of one number: %s', (_, index, digits, sameNum, expected) => {
  for (let i = 0; i < 50; i++) {
    const { questions, sum } = generator(index, digits, 1, undefined, sameNum).genQA(0)
    expect(questions).toEqual([sum])
    expect(String(sum)).toMatch(expected)
  }
})

it('returns no operands where there is no such chain', () => {
  expect(generator(25, 1, 2).genQA(0).questions).toEqual([])
})

it.each([
  ['口数不能为0', () => generator(4, 2, 0).genQA(0)],
  ['在参数1 或者使用同位下，用1位出题至少要有2口', () => generator(4, 1, 1).genQA(0)],
  ['在参数1 或者使用同位下，用1位出题至少要有2口', () => generator(4, 3, 1, undefined, 1).genQA(0)],
  ['在参数1下，不能用1位出题', () => new FormulasQAGenerator(38, 1, 5).genQA()],
  ['参数2下至少有1口2位数', () => new FormulasQAGenerator(38, 0, 0, everyRule, [1, 1, 1]).genQA()],
])('refuses: %s', (message, make) => {
  expect(make).toThrow(`预检程序提示：${message}`)
})

it('practises every formula in numbers that it plans, for who names no teaching order', () => {
  const made = everyRule.flatMap((_, at) => Array.from({ length: 20 }, () => {
    const questions = attempt(() => planned(at + 1), questions => questions.length > 0)
    let shows = false
    // The rules of the second teaching order stand in the same places.
    replay(questions, (value, d, left) => shows ||= appears(inPairs[at]!, value, d, left))
    return shows && inPairs[at]!.name
  }))
  expect([...new Set(made.filter(name => name))]).toEqual(everyRule.map(({ name }) => name))
  // A sign that had to turn may lose the one number that was to show it.
  expect(made.filter(name => name).length).toBeGreaterThan(0.9 * made.length)
})

it('plans signs in groups of four that begin with an addition', () => {
  const [, , , five, , , , takesOne] = everyRule
  for (let i = 0; i < 20; i++) {
    const signs = planSigns(takesOne!.cfg, [1, 2, 1, 2, 1, 1]).map(stroke => stroke.symb)
    expect(signs).toEqual([1, 1, -1, -1, 1, -1])
    expect(planSigns(five!.cfg, [1, 3, 2]).map(stroke => stroke.digits).sort()).toEqual([1, 2, 3])
  }
})
