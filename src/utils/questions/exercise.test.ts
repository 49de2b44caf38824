import type { FormulasParams } from '@/config/dataConfig/generatorSettings'
import type { CalcCfg } from '@/config/exercise'
import { beforeEach, expect, it } from 'vitest'
import { calculateOnAbacus } from '@/testing/calculateOnAbacus'
import { calculateExactAnswer } from '@/testing/exactAnswer'
import { getAllRules, isMoveOfFormula } from '@/utils/formulas/formulaRule'
import { formulasOrder } from '@/utils/formulas/teachingOrders'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { connectUser } from '../userSettings'
import { getExerciseQa } from './exercise'
import { genFormulas, getFormulas, initFormulasParams } from './formulaQuestions'

beforeEach(() => setRandomSource(createSeededRandom(13)))

function createCfg(exerciseMode: CalcCfg['exerciseMode'], changes: object) {
  return { exerciseMode, calcType: 'watchheartcal', gameType: 'practice', numberOfQuestion: 12, options: {}, ...changes } as CalcCfg
}

function createSettopicParams(calc: string) {
  return {
    calc,
    plmin: { mode: 'plmin', digits: { digit2: 5 }, fdigits: 0 },
    multi: { mode: 'diy', diy: { multiplicand: { digits: 2, frac: '0' }, multiplier: { digits: 1, frac: '0' }, isMultiSwitch: true } },
    divis: { mode: 'diy1', diy1: { dividend: { digits: 3, frac: '0' }, divisor: { digits: 1, frac: '0' }, quotient: 'divisible', visibleType: 'frac' } },
  }
}
const formulaParams: FormulasParams = { ...initFormulasParams(), formulasGroup: '5的组合', formulasSelected: ['+4=+5-1'], params1: { digits: 1, strokes: 5 } }
const twoQuestionsAtOnce = { calcType: 'lightningcal', options: { twins: true } } as const

it.each<[string, CalcCfg]>([
  ...['加减算', '加减算2', '乘算', '除算'].map((calc): [string, CalcCfg] => [calc, createCfg('settopic', { params: createSettopicParams(calc), ...twoQuestionsAtOnce })]),
  ['formulas', createCfg('formulas', { params: formulaParams, ...twoQuestionsAtOnce })],
  ['leveldrill', createCfg('leveldrill', { params: { standard: '珠心算等级鉴定(2020)', mode: '级别专项', level: 5, spacial: ['plmin'] }, ...twoQuestionsAtOnce })],
  ['twins', createCfg('twins', { options: { min: 1, max: 3, strokes: 5, mode: '0' } })],
  ['twins with decimals', createCfg('twins', { options: { min: 2, max: 2, strokes: 4, mode: '2' } })],
])('generates two different lists of questions for a drill that asks two questions at once: %s', (_, settings) => {
  const { questions, answers, questions1, answers1, userAnswers, userAnswers1 } = getExerciseQa(settings)
  expect([questions.length, questions1.length]).toEqual([12, 12])
  expect(questions1).not.toEqual(questions)
  expect([answers, answers1]).toEqual([questions.map(calculateExactAnswer), questions1.map(calculateExactAnswer)])
  expect([userAnswers, userAnswers1]).toEqual([[], []])
})

it.each(['乘算', '除算'])('a question set contains no question twice if enough different questions exist: %s', (calc) => {
  const oneDigit = { digits: 1, frac: '0' }
  const params = { ...createSettopicParams(calc), multi: { mode: 'diy', diy: { multiplicand: oneDigit, multiplier: oneDigit } } }
  for (let attempt = 0; attempt < 30; attempt++) {
    const { questions } = getExerciseQa(createCfg('settopic', { numberOfQuestion: 10, params }))
    expect(new Set(questions.map(String)).size).toBe(10)
  }
})

it('both questions of a pair have operands with the same digit counts, and the smallest and largest count are half as frequent', () => {
  const getDigitCounts = (questions: string[][]) => questions[0]!.map(operand => operand.replace('-', '').length).sort()
  const counts = [0, 0, 0, 0]
  for (let attempt = 0; attempt < 400; attempt++) {
    const { questions, questions1 } = getExerciseQa(createCfg('twins', { numberOfQuestion: 1, options: { min: 1, max: 3, strokes: 4, mode: '0' } }))
    expect(getDigitCounts(questions)).toEqual(getDigitCounts(questions1))
    getDigitCounts(questions).forEach(digitCount => counts[digitCount]!++)
  }
  expect(counts[2]! / (counts[1]! + counts[3]!)).toBeCloseTo(1, 0)
})

it('a bead drawing drill has one list of questions, and the settings of the two factors are swapped before each question', () => {
  const params = createSettopicParams('乘算')
  const { questions, questions1 } = getExerciseQa(createCfg('drawbead', { numberOfQuestion: 3, params, calcType: 'drawbead' }))
  expect(questions1).toEqual([])
  expect(questions.map(([first]) => first!.length)).toEqual([1, 2, 1])
  expect(params.multi.diy.multiplicand.digits).toBe(1)
})

it.each<[string, CalcCfg]>([
  ['无效参数', createCfg('plminusV2', {})],
  ['无效参数', createCfg('settopic', { params: createSettopicParams('开方') })],
  ['找不到该等级', createCfg('leveldrill', { params: { standard: '世奥珠联', mode: '等级鉴定', level: 99, spacial: [] } })],
  ['没有符合要求的题目', createCfg('dbz', { options: { plminus: 'plus', nType: 'sbz', plus: { start: 5, end: 1 } } })],
  ['没有符合要求的题目', createCfg('settopic', { params: { calc: '加减算', plmin: { mode: 'plus', digits: {}, fdigits: 0 } } })],
  ['出题失败超过次数限制', createCfg('formulas', { params: { ...formulaParams, formulasGroup: '40进50', formulasSelected: ['10的组合'] } })],
  ['找不到口诀类型', createCfg('formulas', { params: { ...formulaParams, formulasGroup: '没有' } })],
  ['请选择子口诀', createCfg('formulas', { params: { ...formulaParams, formulasSelected: [] } })],
  ['请选择子口诀', createCfg('formulas', { params: { ...formulaParams, formulasSelected: ['加4下5去1'] } })],
  ['口诀分组不存在', createCfg('formulas', { params: { ...formulaParams, formulasGroup: '综合口诀', formulasSelected: ['满五加'] } })],
])('throws an error for invalid settings: %s (%#)', (text, settings) => {
  expect(() => getExerciseQa(settings)).toThrow(text)
})

it('uses the other formulas if a formula has no question of the requested size', () => {
  const questions = genFormulas({ ...formulaParams, formulasGroup: '综合口诀', formulasSelected: ['5的组合', '40进50', '50退40', '90进100', '100退90'] }, 100)
  expect(questions.map(({ q }) => q.length)).toEqual(questions.map(() => 5))
})

it('generates a question with only one operand for both ways to choose the number of digits', () => {
  const generateSingle = (params: Partial<FormulasParams>) => genFormulas({ ...formulaParams, ...params }, 1)[0]!
  expect(generateSingle({ params1: { digits: 3, strokes: 1 } })).toEqual({ q: [expect.stringMatching(/^\d{3}$/)], a: expect.any(String) })
  expect(generateSingle({ mode: 'param2', params2: { digit3: 1 } }).q).toEqual([expect.stringMatching(/^\d{3}$/)])
})

it('uses every selected formula once before a formula is repeated', () => {
  const formulasOf5 = getAllRules(formulasOrder[0]!).filter(({ cfg }) => cfg?.formulasType === 't5')
  const usedNames = new Set<string>()
  for (const { q } of genFormulas({ ...formulaParams, formulasSelected: formulasOf5.map(({ name }) => name) }, formulasOf5.length))
    calculateOnAbacus(q.map(Number), (...move) => formulasOf5.filter(formula => isMoveOfFormula(formula, ...move)).forEach(({ name }) => usedNames.add(name)))
  expect(usedNames.size).toBe(formulasOf5.length)
})

it('uses the first teaching order if the selected one does not exist', () => {
  expect(genFormulas({ ...formulaParams, order: 99 }, 1)).toHaveLength(1)
})

it('uses the teaching order of the user by default', () => {
  connectUser(() => ({ engine: '', serviceRoot: '', user: { action_order: 3 } }))
  const groups = getFormulas()
  expect(groups.at(-1)).toEqual({ name: '综合口诀', children: groups.slice(0, -1).map(({ name }) => name) })
  expect(initFormulasParams()).toMatchObject({ order: 2, formulasGroup: '直加直减', sameNum: 0 })
  const { order, ...storedParams } = formulaParams
  const questions = genFormulas({ ...storedParams, mode: 'param2', params2: { digit1: 3, digit7: 2 }, formulasGroup: '综合口诀', formulasSelected: ['满五加', '破五减'] }, 20)
  for (const { q, a } of questions) {
    expect(q.join(' ')).toMatch(/^\d( -?\d){2}$/)
    expect(a).toBe(calculateExactAnswer(q))
  }
  connectUser(() => ({ engine: '', serviceRoot: '' }))
})
