import type { LevelDrillParam } from '@/config/dataConfig/generatorSettings'
import type { QConfig } from '@/config/dataConfig/levelTable'
import { beforeEach, expect, it } from 'vitest'
import { calculateExactAnswer } from '@/testing/exactAnswer'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { genQGroup, getStandard } from './qgroup'

beforeEach(() => setRandomSource(createSeededRandom(7)))

const [mentalStandard, expertStandard, sazlStandard] = ['珠心算等级鉴定(2020)', '新少儿能手鉴定', '世奥珠联']
const exam = (standard: string, level: number): LevelDrillParam => ({ standard, mode: '等级鉴定', level, spacial: [] })
const specialDrill = (standard: string, level: number, ...spacial: string[]): LevelDrillParam => ({ standard, mode: '级别专项', level, spacial })

const exams = [mentalStandard, expertStandard, sazlStandard].flatMap(standard => getStandard(standard).map(({ level, qconfig }) => ({ standard, level, qconfig })))

/** Counts the digits, including decimals. */
const countDigits = (operand: string) => operand.replace(/\D/g, '').length

/** Default number of subtracted operands in a question with additions and subtractions. */
const getDefaultSubtractionCount = (operandCount: number) => Math.round(operandCount * 0.3)

function expectMatchesSection({ mode, cfg }: QConfig, question: string[]) {
  if (mode === 'plmin') {
    const operandCount = Object.values(cfg.digits as Record<string, number>).reduce((total, count) => total + count)
    expect(question).toHaveLength(operandCount)
    expect(question.filter(operand => operand.startsWith('-'))).toHaveLength(cfg.mode === 'plus' ? 0 : cfg.minusStrokes ?? getDefaultSubtractionCount(operandCount))
    question.forEach((_, index) => expect(calculateExactAnswer(question.slice(0, index + 1))).not.toMatch(/^-/))
    return
  }
  expect(question[1]).toMatch(mode === 'multi' ? /^x.*[1-9]/ : /^÷.*[1-9]/)
  if (mode === 'divis' && cfg.diy1)
    expect(question.map(countDigits)).toEqual([cfg.diy1.dividend.digits, cfg.diy1.divisor.digits])
  if (mode === 'divis' && cfg.diy2)
    expect(countDigits(question[1]!)).toBe(cfg.diy2.divisor.digits)
}

it.each(exams)('$standard, level $level: each question of the exam matches its section and has the right answer', ({ standard, level, qconfig }) => {
  const { questions, answers } = genQGroup(exam(standard, level))
  const sections = qconfig.flatMap(section => Array.from<QConfig>({ length: section.area }).fill(section))
  expect(questions).toHaveLength(sections.length)
  questions.forEach((question, index) => {
    expectMatchesSection(sections[index]!, question)
    expect(answers[index]).toBe(calculateExactAnswer(question))
  })
})

it('repeats questions of an easy level only when hardly any other question is left', () => {
  const { questions } = genQGroup(exam(sazlStandard, 12))
  expect(new Set(questions.map(String)).size).toBeGreaterThan(13)
})

function getOperator(question: string[]) {
  const text = question.join('')
  return text.match(/[x÷]/)?.[0] ?? (text.includes('-') ? '-' : '+')
}

it.each<[string, LevelDrillParam, count: number, operators: string]>([
  ['in a fixed order, not in the order of selection', specialDrill(mentalStandard, 7, 'plmin', 'plus'), 15, '++++++++-------'],
  ['the same number for each question type, until the requested number is reached', specialDrill(mentalStandard, 1, 'plus', 'plmin', 'multi', 'divis'), 10, '+++---xxx÷'],
  ['fewer than requested, if the number can\'t be divided equally', specialDrill(mentalStandard, 1, 'plus', 'multi', 'divis'), 10, '+++xxx÷÷÷'],
  ['only one if one is requested for two question types', specialDrill(mentalStandard, 1, 'plmin', 'plus'), 1, '+'],
  ['none if the level doesn\'t have the question type', specialDrill(mentalStandard, 6, 'divis'), 15, ''],
  ['none with decimals if the standard has only whole numbers', specialDrill(mentalStandard, 1, 'frac-plus', 'frac-plmin', 'frac-multi', 'frac-divis'), 15, ''],
  ['divisions of the junior expert exam', specialDrill(expertStandard, 3, 'divis'), 4, '÷÷÷÷'],
  ['none if no question type is selected', specialDrill(mentalStandard, 1), 15, ''],
])('questions of a special drill: %s', (_, param, count, operators) => {
  expect(genQGroup(param, count).questions.map(getOperator).join('')).toBe(operators)
})

it('uses all exam sections of a question type in turn', () => {
  const getOperandCounts = (param: LevelDrillParam, count: number) => genQGroup(param, count).questions.map(question => question.length)
  expect(getOperandCounts(specialDrill(expertStandard, 1, 'plus'), 5)).toEqual([15, 20, 15, 20, 15])
  expect(getOperandCounts(specialDrill(mentalStandard, 7, 'plus'), 15)).toEqual([6, 6, 6, 6, 5, 5, 6, 6, 6, 6, 5, 5, 6, 6, 6])
  expect(genQGroup(specialDrill(expertStandard, 1, 'frac-divis'), 20).questions.every(([dividend]) => dividend!.includes('.'))).toBe(true)
})

it.each<[string, LevelDrillParam]>([
  ['未知训练标准', exam('新少儿等级鉴定', 1)],
  ['找不到该等级', exam(sazlStandard, 13)],
  ['找不到该等级', { ...exam(mentalStandard, 5), level: '5' as unknown as number }],
])('throws "%s" for an unknown standard or level', (message, param) => {
  expect(() => genQGroup(param)).toThrow(message)
})
