/*
 * Generates seeded random examples and expects `refusal` to return nothing for them, for each
 * formula group and for each kind of question of a level.
 */
import { beforeEach, expect, it } from 'vitest'
import { drawFrom, seeded } from '../random'
import { refusal } from './chain'
import { exampleLevels, formulaExample, formulaExamples, kindsOf, levelExample } from './examples'

beforeEach(() => drawFrom(seeded(3)))

it.each(formulaExamples)('generates examples for $name that the abacus can demonstrate', (option) => {
  for (let count = 0; count < 20; count++) {
    const expression = formulaExample(option)
    expect(refusal(expression), expression).toBeUndefined()
    // Two strokes of 3 digits must give the lengths [3, 3]; a decimal point would count as a
    // character and fail.
    expect(expression.split(/[+-]/).map(number => number.length)).toEqual(Array.from({ length: option.strokes }).fill(option.digits))
  }
})

it('generates an example for every level and question family, except for divisions of level 6', () => {
  const missing = exampleLevels.flatMap(level => kindsOf(level).flatMap(({ label, value }) => {
    try {
      // A refusal text would land in the list too, so the list below rules out both refused and
      // failed examples.
      return refusal(levelExample(level, value)) ?? []
    }
    catch {
      return `${level}级${label}`
    }
  }))
  expect(missing).toEqual(['6级除法'])
  expect(levelExample(1, 'divis')).toMatch(/^\d+÷\d+$/)
})
