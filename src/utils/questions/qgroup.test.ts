import type { QConfig } from '@/config/dataConfig/levels'
import type { LevelDrillParam } from '@/config/dataConfig/params'
import { beforeEach, expect, it } from 'vitest'
import { drawFrom, seeded } from '@/utils/random'
import { genQGroup, getStandard } from './qgroup'
import { reckon } from './qgroup.check'

beforeEach(() => drawFrom(seeded(7)))

const [y2020, expert, sazl] = ['珠心算等级鉴定(2020)', '新少儿能手鉴定', '世奥珠联']
const exam = (standard: string, level: number): LevelDrillParam => ({ standard, mode: '等级鉴定', level, spacial: [] })
const special = (standard: string, level: number, ...spacial: string[]): LevelDrillParam => ({ standard, mode: '级别专项', level, spacial })

const exams = [y2020, expert, sazl].flatMap(standard => getStandard(standard).map(({ level, qconfig }) => ({ standard, level, qconfig })))

/** The digits of a number as its section counts them. */
const digitsOf = (operand: string) => operand.replace(/\D/g, '').length

/** The subtracted rows of a mixed chain that does not say so itself. */
const subtractions = (rows: number) => Math.round(rows * 0.3)

function check({ mode, cfg }: QConfig, question: string[]) {
  if (mode === 'plmin') {
    const rows = Object.values(cfg.digits as Record<string, number>).reduce((total, count) => total + count)
    expect(question).toHaveLength(rows)
    expect(question.filter(row => row.startsWith('-'))).toHaveLength(cfg.mode === 'plus' ? 0 : cfg.minusStrokes ?? subtractions(rows))
    question.forEach((_, at) => expect(reckon(question.slice(0, at + 1))).not.toMatch(/^-/))
    return
  }
  expect(question[1]).toMatch(mode === 'multi' ? /^x.*[1-9]/ : /^÷.*[1-9]/)
  if (mode === 'divis' && cfg.diy1)
    expect(question.map(digitsOf)).toEqual([cfg.diy1.dividend.digits, cfg.diy1.divisor.digits])
  if (mode === 'divis' && cfg.diy2)
    expect(digitsOf(question[1]!)).toBe(cfg.diy2.divisor.digits)
}

it.each(exams)('$standard, level $level: every question is of its section and answered right', ({ standard, level, qconfig }) => {
  const { questions, answers } = genQGroup(exam(standard, level))
  const sections = qconfig.flatMap(section => Array.from<QConfig>({ length: section.area }).fill(section))
  expect(questions).toHaveLength(sections.length)
  questions.forEach((question, at) => {
    check(sections[at]!, question)
    expect(answers[at]).toBe(reckon(question))
  })
})

it('asks each of the few questions of an easy level before any comes again', () => {
  const { questions } = genQGroup(exam(sazl, 12))
  expect(new Set(questions.map(String)).size).toBeGreaterThan(13)
})

function kindOf(question: string[]) {
  const marks = question.join('')
  return marks.match(/[x÷]/)?.[0] ?? (marks.includes('-') ? '-' : '+')
}

it.each<[string, LevelDrillParam, count: number, kinds: string]>([
  ['in the order of the kinds, not of the ticks', special(y2020, 7, 'plmin', 'plus'), 15, '++++++++-------'],
  ['in equal shares until the count is reached', special(y2020, 1, 'plus', 'plmin', 'multi', 'divis'), 10, '+++---xxx÷'],
  ['fewer when the shares do not add up', special(y2020, 1, 'plus', 'multi', 'divis'), 10, '+++xxx÷÷÷'],
  ['one question for two kinds', special(y2020, 1, 'plmin', 'plus'), 1, '+'],
  ['nothing for a kind that the level has not', special(y2020, 6, 'divis'), 15, ''],
  ['no decimals in a standard of whole numbers', special(y2020, 1, 'frac-plus', 'frac-plmin', 'frac-multi', 'frac-divis'), 15, ''],
  ['divisions of the experts', special(expert, 3, 'divis'), 4, '÷÷÷÷'],
  ['nothing without a kind', special(y2020, 1), 15, ''],
])('drills kinds: %s', (_, param, count, kinds) => {
  expect(genQGroup(param, count).questions.map(kindOf).join('')).toBe(kinds)
})

it('lets the sections of a kind take turns', () => {
  const lengths = (param: LevelDrillParam, count: number) => genQGroup(param, count).questions.map(question => question.length)
  expect(lengths(special(expert, 1, 'plus'), 5)).toEqual([15, 20, 15, 20, 15])
  expect(lengths(special(y2020, 7, 'plus'), 15)).toEqual([6, 6, 6, 6, 5, 5, 6, 6, 6, 6, 5, 5, 6, 6, 6])
  expect(genQGroup(special(expert, 1, 'frac-divis'), 20).questions.every(([dividend]) => dividend!.includes('.'))).toBe(true)
})

it.each<[string, LevelDrillParam]>([
  ['未知训练标准', exam('新少儿等级鉴定', 1)],
  ['找不到该等级', exam(sazl, 13)],
  ['找不到该等级', { ...exam(y2020, 5), level: '5' as unknown as number }],
])('refuses with %s', (message, param) => {
  expect(() => genQGroup(param)).toThrow(message)
})
