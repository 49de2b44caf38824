import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { replay } from '@/testing/replay'
import { drawFrom, seeded } from '@/utils/random'
import { FormulasQAGenerator } from './index'
import { appears, flatten } from './rules'
import { formulasOrder } from './teachingOrders'

beforeAll(() => drawFrom(seeded(11)))
afterAll(() => drawFrom())

const rules = flatten(formulasOrder[0]!)
function generator(index: number, digits: number, strokes: number, param2?: number[], sameNum: 0 | 1 = 0) {
  return new FormulasQAGenerator(index, digits, strokes, rules.slice(0, index), param2, sameNum)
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

  it('work the formula that was chosen, whichever it is', () => {
    for (let index = 4; index <= 37; index++) {
      const { questions } = generator(index, 3, 4, undefined, 1).genQA(0)
      let shown = false
      replay(questions, (value, d, left) => shown ||= appears(rules[index - 1]!, value, d, left))
      expect(shown, `${rules[index - 1]!.name}: ${questions.join(' ')}`).toBe(true)
    }
  })

  it('keep mixed strokes, which name no repetition, as they are', () => {
    expect(lengths(generator(7, 0, 0, [1, 1, 2], 1).genQA(0).questions).sort()).toEqual([1, 1, 2])
  })
})

it('makes a question of one number', () => {
  for (let i = 0; i < 50; i++) {
    const { questions, sum } = generator(1, 3, 1).genQA(0)
    expect(questions).toEqual([sum])
    expect(String(sum)).toMatch(/^[1-4]{3}$/)
    expect(String(generator(2, 3, 1).genQA(0).sum)).toMatch(/^[1-4]*5[1-5]*$/)
  }
})

it('returns no operands where there is no such chain', () => {
  expect(generator(25, 1, 2).genQA(0).questions).toEqual([])
})

it.each([
  ['至少要有1笔', () => generator(1, 2, 0).genQA(0)],
  ['至少要有2笔', () => generator(4, 2, 1).genQA(0)],
])('refuses: %s', (message, make) => {
  expect(make).toThrow(`预检程序提示：${message}`)
})
