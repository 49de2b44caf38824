/*
 * Plans a question with `FormulasBase`, generates its only group on top of an earlier total, and
 * checks the operand lengths and the new total.
 */
import { sum } from 'es-toolkit'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { FormulasBase } from './index'

// `genStrokes` makes a single attempt and throws on a dead end, so the outcome depends on this
// seed.
beforeAll(() => setRandomSource(createSeededRandom(3)))
afterAll(() => setRandomSource())

it('generates single groups of operands for other editions, and adds them to the current total', () => {
  const generator = new FormulasBase(4, 2, 4)
  const { questions, currentSum } = generator.genStrokes(generator.buildStrokeSetting(), 100)
  // Without `Math.abs`, the minus sign of a subtracted operand would count as a digit: -25 has
  // three characters.
  expect(questions.map(value => `${Math.abs(value)}`.length)).toEqual([2, 2, 2, 2])
  expect(currentSum).toBe(100 + sum(questions))
})
