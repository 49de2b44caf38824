import { beforeEach, expect, it } from 'vitest'
import { drawFrom, seeded } from '../random'
import { refusal } from './chain'
import { exampleLevels, formulaExample, formulaExamples, kindsOf, levelExample } from './examples'

beforeEach(() => drawFrom(seeded(3)))

it.each(formulaExamples)('has an example of $name that the abacus can show', (choice) => {
  for (let made = 0; made < 20; made++) {
    const expression = formulaExample(choice)
    expect(refusal(expression), expression).toBeUndefined()
    expect(expression.split(/[+-]/).map(number => number.length)).toEqual(Array.from({ length: choice.strokes }).fill(choice.digits))
  }
})

it('has examples of every level and kind, but for quotients of the sixth', () => {
  const missing = exampleLevels.flatMap(level => kindsOf(level).flatMap(({ label, value }) => {
    try {
      return refusal(levelExample(level, value)) ?? []
    }
    catch {
      return `${level}级${label}`
    }
  }))
  expect(missing).toEqual(['6级除法'])
  expect(levelExample(1, 'divis')).toMatch(/^\d+÷\d+$/)
})
