/*
 * Checks the stroke counts for which the engine finds a chain against those that `strokesThatShow`
 * gives. A new engine is built for each attempt, but the seeded draws run on through the tests, so
 * their order affects which chains are tried.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { strokesThatShow } from '@/testing/plainSearch'
import { drawFrom, seeded } from '@/utils/random'
import { formulasOrder } from '../teachingOrders'
import { NewFormulas } from './index'

beforeAll(() => drawFrom(seeded(3)))
afterAll(() => drawFrom())

function finds(order: number, index: number, digits: number, strokes: number) {
  const engine = new NewFormulas(order, index, { type: 1, strokes, digits })
  engine.getQA()
  return engine.strokeResult.length === strokes
}

it.each(formulasOrder.map((_, order) => order))('order %i: finds a short chain for every formula that has one, and none for the others', (order) => {
  for (const digits of [1, 2]) {
    for (let index = 1; index <= 45; index++) {
      const strokes = [2, 3, 4]
      const found = strokes.filter(count => finds(order, index, digits, count))
      // One stroke is dropped from the expected counts because the engine is only asked for 2 to
      // 4.
      expect(found, `rule ${index}, ${digits} digits`).toEqual(strokesThatShow(order, index, digits, 4).filter(count => count > 1))
    }
  }
}, 60_000)

it('finds what only two long numbers can show', () => {
  for (let index = 38; index <= 45; index++) {
    expect(strokesThatShow(0, index, 3, 2), `rule ${index}`).toContain(2)
    expect(finds(0, index, 3, 2), `rule ${index}`).toBe(true)
  }
})

it('finds each time what only just fits: twelve digits that carry over 100', () => {
  // Eleven digits total at most 99, so only the twelfth stroke can carry over 100.
  for (let again = 0; again < 20; again++)
    expect(finds(0, 42, 1, 12)).toBe(true)
})
