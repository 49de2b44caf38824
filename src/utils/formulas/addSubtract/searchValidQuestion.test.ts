/*
 * Checks the random question generator against a complete search, which decides for which operand
 * counts a question exists at all. Each check builds a new engine, lets it generate once and
 * compares the number of operands in its result with the number requested. The checks draw from
 * one seeded random sequence, so a change to an earlier check can change the draws of the later
 * ones.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { findOperandCountsThatUseFormula } from '@/testing/completeFormulaSearch'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { formulasOrder } from '../teachingOrders'
import { NewFormulas } from './index'

beforeAll(() => setRandomSource(createSeededRandom(3)))
afterAll(() => setRandomSource())

function findsQuestion(order: number, ruleIndex: number, digits: number, strokes: number) {
  const engine = new NewFormulas(order, ruleIndex, { type: 1, strokes, digits })
  engine.getQA()
  return engine.strokeResult.length === strokes
}

it.each(formulasOrder.map((_, order) => order))('teaching order %i: finds a question with 2 to 4 operands exactly for those formulas for which a complete search finds one', (order) => {
  for (const digits of [1, 2]) {
    for (let ruleIndex = 1; ruleIndex <= 45; ruleIndex++) {
      const operandCounts = [2, 3, 4]
      const foundCounts = operandCounts.filter(count => findsQuestion(order, ruleIndex, digits, count))
      // The complete search may also report a single operand, which the generator isn't asked for
      // here. For example, [1, 3, 4] becomes [3, 4], and then a generated question with two
      // operands fails the test too.
      expect(foundCounts, `rule ${ruleIndex}, ${digits} digits`).toEqual(findOperandCountsThatUseFormula(order, ruleIndex, digits, 4).filter(count => count > 1))
    }
  }
}, 60_000)

it('finds a question with two operands of three digits for every carry formula', () => {
  for (let ruleIndex = 38; ruleIndex <= 45; ruleIndex++) {
    // Shows first that a question exists, so that a failure of the next check points to the
    // generator.
    expect(findOperandCountsThatUseFormula(0, ruleIndex, 3, 2), `rule ${ruleIndex}`).toContain(2)
    expect(findsQuestion(0, ruleIndex, 3, 2), `rule ${ruleIndex}`).toBe(true)
  }
})

it('always finds one of the few questions with 12 one-digit operands that carry from 90 to 100', () => {
  // One success could be luck, so 20 new engines continue the random sequence, each with different
  // draws.
  for (let attempt = 0; attempt < 20; attempt++)
    expect(findsQuestion(0, 42, 1, 12)).toBe(true)
})
