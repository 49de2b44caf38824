import type { PlminCfg, Question } from '@/config/dataConfig/generatorSettings'
import { beforeEach, expect, it } from 'vitest'
import { calculateExactAnswer } from '@/testing/exactAnswer'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { generateBalancedDigitQuestions as generateBalancedOneByOne } from './balancedDigitQuestions'
import { generateDecimalAddSubtractQuestion } from './decimalAddSubtractQuestions'
import { alternateLargestAndSmallest } from './operandOrder'
import { plmin as generateOneByOne, getStrokeMinusSetting } from './plmin'

beforeEach(() => setRandomSource(createSeededRandom(11)))

const generateQuestions = (...args: Parameters<typeof generateOneByOne>) => [...generateOneByOne(...args)]
const generateBalancedQuestions = (...args: Parameters<typeof generateBalancedOneByOne>) => [...generateBalancedOneByOne(...args)]

function createCfg(mode: PlminCfg['mode'], digits: PlminCfg['digits'], changes: Partial<PlminCfg> = {}): PlminCfg {
  return { mode, digits, fdigits: 0, frac: { mode: '0', digits: { digit1: 0, digit2: 0 } }, ...changes }
}
const withDecimals = (mode: string) => ({ frac: { mode, digits: { digit1: 0, digit2: 0 } } })

const getRunningTotals = ({ q }: Question) => q.map((_, index) => Number(calculateExactAnswer(q.slice(0, index + 1))))
const countSubtractions = ({ q }: Question) => q.filter(operand => operand.startsWith('-')).length

/** Checks the answers, the first operands and the running totals, and returns the questions. */
function expectValid(questions: Question[]) {
  for (const question of questions) {
    expect(question.a).toBe(calculateExactAnswer(question.q))
    expect(question.q[0]).not.toMatch(/^-/)
    expect(Math.min(...getRunningTotals(question)), question.q.join(' ')).toBeGreaterThanOrEqual(0)
  }
  return questions
}

it('subtracts 30 % of the operands by default', () => {
  expect([0, 2, 5, 9, 20, 21, 25, 30].map(getStrokeMinusSetting)).toEqual([0, 1, 2, 3, 6, 6, 8, 9])
})

it.each([
  ['three additions', createCfg('plus', { digit2: 3 }), 3, 0],
  ['no additional first operand if a stored drill lacks its number of digits', createCfg('plus', { digit2: 3 }, { fdigits: undefined }), 3, 0],
  ['one subtraction', createCfg('plmin', { digit1: 4 }, { minusStrokes: 1 }), 4, 1],
  ['only moves of earth beads', createCfg('plmin', { digit1: 5 }, { formulasIndex: 1 }), 5, 2],
  ['operands with different digit counts', createCfg('plmin', { digit1: 2, digit3: 3, digit7: 2 }), 7, 2],
  ['two decimals that are included in the number of digits', createCfg('plmin', { digit4: 4 }, withDecimals('2')), 4, 1],
  ['an additional first operand', createCfg('plmin', { digit2: 5 }, { fdigits: 4 }), 6, 2],
  ['60 operands', createCfg('plmin', { digit3: 60 }), 60, 18],
])('generates questions with %s', (_, settings, operandCount, subtractionCount) => {
  for (const question of expectValid(generateQuestions(settings, 20))) {
    expect(question.q).toHaveLength(operandCount)
    expect(countSubtractions(question)).toBe(subtractionCount)
  }
})

it.each([6, 40])('never reaches 0 and never subtracts twice in a row in a question with %i added or subtracted operands', (operandCount) => {
  for (const question of generateQuestions(createCfg('plmin', { digit1: operandCount }), 200)) {
    expect(Math.min(...getRunningTotals(question))).toBeGreaterThan(0)
    expect(question.q.join(' ')).not.toMatch(/-\d+ -/)
  }
})

it('uses the digits 1 to 9 equally often in a set of additions', () => {
  const digits = generateQuestions(createCfg('plus', { digit2: 3 }), 3).flatMap(({ q }) => [...q.join('')]).sort().join('')
  expect(digits).toBe('112233445566778899')
})

it.each([['加减算', generateQuestions], ['加减算2', generateBalancedQuestions]] as const)('%s alternates between only additions and both operations in mode "com"', (_, generate) => {
  const questions = generate(createCfg('com', { digit2: 6 }), 40)
  expect(questions.filter((question, index) => index % 2 === 0 && countSubtractions(question))).toEqual([])
  expect(questions.some((question, index) => index % 2 === 1 && countSubtractions(question))).toBe(true)
})

it.each([['0', 3, 2, 98], ['1', 4, 3, 999], ['2', 3, 2, 99]])('starts with a whole number from which all operands can be subtracted, if they have %s decimals', (decimalMode, operandCount, fdigits, maxStartNumber) => {
  for (const generate of [generateQuestions, generateBalancedQuestions]) {
    for (const { q, a } of expectValid(generate(createCfg('minus', { digit1: operandCount }, { fdigits, ...withDecimals(decimalMode) }), 100))) {
      expect(Number(q[0])).toBeLessThanOrEqual(maxStartNumber)
      expect(Number(q[0]) % 1).toBe(0)
      expect(countSubtractions({ q, a })).toBe(operandCount)
    }
  }
})

it('throws an error if the start number would need more digits than the user allows', () => {
  for (const generate of [generateQuestions, generateBalancedQuestions])
    expect(() => generate(createCfg('minus', { digit1: 9 }, { fdigits: 1 }), 1)).toThrow('首笔位数不够大，请把首笔调大')
})

it('throws an error instead of searching forever if no question is possible', () => {
  expect(() => generateQuestions(createCfg('plmin', {}), 1)).toThrow('参数2错误')
  expect(() => generateQuestions(createCfg('plmin', { digit1: 2 }, { minusStrokes: 5 }), 1)).toThrow('出题失败超过次数限制')
  expect(() => generateBalancedQuestions(createCfg('plus', { digit11: 2 }), 1)).toThrow('出题失败超过次数限制')
})

it('calculates exact answers for long numbers', () => {
  expectValid(generateQuestions(createCfg('plus', { digit12: 200 }, withDecimals('2')), 5))
  expectValid(generateQuestions(createCfg('plmin', { digit12: 40 }), 5))
})

it.each([[{ digit1: 3, digit2: 2, digit3: 1 }, 6], [{ digit2: 5 }, 5], [{ digit1: 4, digit4: 4 }, 8]])('adds one or two decimals after the digits of the operands: %j', (digits, operandCount) => {
  for (const mode of ['1', '2']) {
    for (const question of expectValid(Array.from({ length: 300 }, () => generateDecimalAddSubtractQuestion(createCfg('plmin', digits, withDecimals(mode)))))) {
      expect(question.q).toHaveLength(operandCount)
      question.q.forEach(operand => expect(operand).toMatch(mode === '1' ? /^-?[1-9]\d*\.\d$/ : /^-?[1-9]\d*\.\d\d$/))
      expect(countSubtractions(question)).toBeGreaterThan(0)
    }
  }
})

it('generates a long first operand, and mixes operands below 1 with the others', () => {
  const settings = createCfg('plmin', { digit1: 2 }, { fdigits: 4, minusStrokes: 3, frac: { mode: '1', digits: { digit1: 1, digit2: 2 } } })
  for (const question of expectValid(Array.from({ length: 300 }, () => generateDecimalAddSubtractQuestion(settings)))) {
    const formats = question.q.map(operand => operand.replace('-', '').replace(/(?!^0)\d/g, '9'))
    expect([formats[0], ...formats.slice(1).sort()]).toEqual(['9999.9', '0.9', '0.99', '0.99', '9.9', '9.9'])
    expect(countSubtractions(question)).toBe(3)
  }
})

it('alternates between long and short operands', () => {
  expect(alternateLargestAndSmallest([1, 1, 2, 2, 2, 3])).toEqual([3, 1, 2, 1, 2, 2])
})

it('加减算2 changes every digit from one operand to the next', () => {
  for (const { q } of expectValid(generateBalancedQuestions(createCfg('plmin', { digit3: 6 }), 50))) {
    const operands = q.map(operand => operand.replace('-', ''))
    operands.slice(1).forEach((operand, previousIndex) => {
      expect(new Set(operand).size).toBe(3)
      expect([...operand].filter((digit, position) => digit === operands[previousIndex]![position])).toEqual([])
    })
    expect(q.join(' ')).not.toMatch(/-\d+ -/)
  }
  for (const { q } of generateBalancedQuestions(createCfg('plus', { digit1: 8 }), 50))
    q.forEach((operand, index) => expect(q.slice(Math.max(0, index - 3), index)).not.toContain(operand))
  for (const { q } of expectValid(generateBalancedQuestions(createCfg('plus', { digit4: 5 }, withDecimals('2')), 50)))
    q.forEach(operand => expect(operand).toMatch(/^\d\d\.\d[1-9]$/))
})
