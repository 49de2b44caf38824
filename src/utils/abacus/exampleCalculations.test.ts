/*
 * Generates random examples and hands them to the check for what the abacus can demonstrate. The
 * random source is seeded again before each test, so no test depends on the draws of another.
 */
import { beforeEach, expect, it } from 'vitest'
import { createSeededRandom, setRandomSource } from '../random'
import { getDemonstrationErrorMessage } from './abacusOperands'
import { exampleLevels, formulaExampleOptions, generateFormulaExample, generateLevelExample, getExampleQuestionTypes } from './exampleCalculations'

beforeEach(() => setRandomSource(createSeededRandom(3)))

it.each(formulaExampleOptions)('generates examples for $name that the abacus can demonstrate', (option) => {
  for (let count = 0; count < 20; count++) {
    const expression = generateFormulaExample(option)
    expect(getDemonstrationErrorMessage(expression), expression).toBeUndefined()
    // Splitting at the signs leaves the operands: 3 strokes of 1 digit must give the lengths [1,
    // 1, 1]. A leading sign would add an empty operand and fail.
    expect(expression.split(/[+-]/).map(number => number.length)).toEqual(Array.from({ length: option.strokes }).fill(option.digits))
  }
})

it('generates an example for every level and question type, except for divisions of level 6', () => {
  const missing = exampleLevels.flatMap(level => getExampleQuestionTypes(level).flatMap(({ label, value }) => {
    try {
      // An example without an error message adds nothing to the list.
      return getDemonstrationErrorMessage(generateLevelExample(level, value)) ?? []
    }
    catch {
      return `${level}级${label}`
    }
  }))
  expect(missing).toEqual(['6级除法'])
  expect(generateLevelExample(1, 'divis')).toMatch(/^\d+÷\d+$/)
})
