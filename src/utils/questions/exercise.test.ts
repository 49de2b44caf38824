import type { FormulasParams } from '@/config/dataConfig/params'
import type { CalcCfg } from '@/config/exercise'
import { beforeEach, expect, it } from 'vitest'
import { replay } from '@/testing/replay'
import { appears, flatten } from '@/utils/formulas/rules'
import { formulasOrder } from '@/utils/formulas/teachingOrders'
import { drawFrom, seeded } from '@/utils/random'
import { connectUser } from '../userSettings'
import { getExerciseQa } from './exercise'
import { genFormulas, getFormulas, initFormulasParams } from './exerciseFormulas'
import { reckon } from './qgroup.check'

beforeEach(() => drawFrom(seeded(13)))

function cfg(exerciseMode: CalcCfg['exerciseMode'], more: object) {
  return { exerciseMode, calcType: 'watchheartcal', gameType: 'practice', numberOfQuestion: 12, options: {}, ...more } as CalcCfg
}

function free(calc: string) {
  return {
    calc,
    plmin: { mode: 'plmin', digits: { digit2: 5 }, fdigits: 0 },
    multi: { mode: 'diy', diy: { multiplicand: { digits: 2, frac: '0' }, multiplier: { digits: 1, frac: '0' }, isMultiSwitch: true } },
    divis: { mode: 'diy1', diy1: { dividend: { digits: 3, frac: '0' }, divisor: { digits: 1, frac: '0' }, quotient: 'divisible', visibleType: 'frac' } },
  }
}
const formulas: FormulasParams = { ...initFormulasParams(), formulasGroup: '5的组合', formulasSelected: ['+4=+5-1'], params1: { digits: 1, strokes: 5 } }
const lightning = { calcType: 'lightningcal', options: { twins: true } } as const

it.each<[string, CalcCfg]>([
  ...['加减算', '加减算2', '乘算', '除算'].map((calc): [string, CalcCfg] => [calc, cfg('settopic', { params: free(calc), ...lightning })]),
  ['formulas', cfg('formulas', { params: formulas, ...lightning })],
  ['a level', cfg('leveldrill', { params: { standard: '珠心算等级鉴定(2020)', mode: '级别专项', level: 5, spacial: ['plmin'] }, ...lightning })],
  ['a drill of two chains', cfg('twins', { options: { min: 1, max: 3, strokes: 5, mode: '0' } })],
  ['a drill of two chains with decimals', cfg('twins', { options: { min: 2, max: 2, strokes: 4, mode: '2' } })],
])('two streams, made apart and answered right: %s', (_, settings) => {
  const { questions, answers, questions1, answers1, userAnswers, userAnswers1 } = getExerciseQa(settings)
  expect([questions.length, questions1.length]).toEqual([12, 12])
  expect(questions1).not.toEqual(questions)
  expect([answers, answers1]).toEqual([questions.map(reckon), questions1.map(reckon)])
  expect([userAnswers, userAnswers1]).toEqual([[], []])
})

it.each(['乘算', '除算'])('asks nothing twice in a fresh set while there are others: %s', (calc) => {
  const one = { digits: 1, frac: '0' }
  const params = { ...free(calc), multi: { mode: 'diy', diy: { multiplicand: one, multiplier: one } } }
  for (let set = 0; set < 30; set++) {
    const { questions } = getExerciseQa(cfg('settopic', { numberOfQuestion: 10, params }))
    expect(new Set(questions.map(String)).size).toBe(10)
  }
})

it('gives both chains of a pair the same lengths, the outer ones half as often', () => {
  const lengths = (questions: string[][]) => questions[0]!.map(row => row.replace('-', '').length).sort()
  const counts = [0, 0, 0, 0]
  for (let run = 0; run < 400; run++) {
    const { questions, questions1 } = getExerciseQa(cfg('twins', { numberOfQuestion: 1, options: { min: 1, max: 3, strokes: 4, mode: '0' } }))
    expect(lengths(questions)).toEqual(lengths(questions1))
    lengths(questions).forEach(length => counts[length]!++)
  }
  expect(counts[2]! / (counts[1]! + counts[3]!)).toBeCloseTo(1, 0)
})

it('asks a bead drawing drill once and hands its record on, so that the factors go on changing sides', () => {
  const params = free('乘算')
  const { questions, questions1 } = getExerciseQa(cfg('drawbead', { numberOfQuestion: 3, params, calcType: 'drawbead' }))
  expect(questions1).toEqual([])
  expect(questions.map(([first]) => first!.length)).toEqual([1, 2, 1])
  expect(params.multi.diy.multiplicand.digits).toBe(1)
})

it.each<[string, CalcCfg]>([
  ['无效参数', cfg('plminusV2', {})],
  ['无效参数', cfg('settopic', { params: free('开方') })],
  ['找不到该等级', cfg('leveldrill', { params: { standard: '世奥珠联', mode: '等级鉴定', level: 99, spacial: [] } })],
  ['没有符合要求的题目', cfg('dbz', { options: { plminus: 'plus', nType: 'sbz', plus: { start: 5, end: 1 } } })],
  ['没有符合要求的题目', cfg('settopic', { params: { calc: '加减算', plmin: { mode: 'plus', digits: {}, fdigits: 0 } } })],
  ['出题失败超过次数限制', cfg('formulas', { params: { ...formulas, formulasGroup: '40进50', formulasSelected: ['10的组合'] } })],
  ['找不到口诀类型', cfg('formulas', { params: { ...formulas, formulasGroup: '没有' } })],
  ['请选择子口诀', cfg('formulas', { params: { ...formulas, formulasSelected: [] } })],
  ['请选择子口诀', cfg('formulas', { params: { ...formulas, formulasSelected: ['加4下5去1'] } })],
  ['口诀分组不存在', cfg('formulas', { params: { ...formulas, formulasGroup: '综合口诀', formulasSelected: ['满五加'] } })],
])('says what is wrong: %s (%#)', (text, settings) => {
  expect(() => getExerciseQa(settings)).toThrow(text)
})

it('lets a formula without a chain of the wanted size give way to the others', () => {
  const made = genFormulas({ ...formulas, formulasGroup: '综合口诀', formulasSelected: ['5的组合', '40进50', '50退40', '90进100', '100退90'] }, 100)
  expect(made.map(({ q }) => q.length)).toEqual(made.map(() => 5))
})

it('asks a single number, however its length was chosen', () => {
  const single = (params: Partial<FormulasParams>) => genFormulas({ ...formulas, ...params }, 1)[0]!
  expect(single({ params1: { digits: 3, strokes: 1 } })).toEqual({ q: [expect.stringMatching(/^\d{3}$/)], a: expect.any(String) })
  expect(single({ mode: 'param2', params2: { digit3: 1 } }).q).toEqual([expect.stringMatching(/^\d{3}$/)])
})

it('takes the chosen formulas in turn', () => {
  const fives = flatten(formulasOrder[0]!).filter(({ cfg }) => cfg?.formulasType === 't5')
  const worked = new Set<string>()
  for (const { q } of genFormulas({ ...formulas, formulasSelected: fives.map(({ name }) => name) }, fives.length))
    replay(q.map(Number), (...move) => fives.filter(formula => appears(formula, ...move)).forEach(({ name }) => worked.add(name)))
  expect(worked.size).toBe(fives.length)
})

it('takes the first teaching order in place of one that does not exist', () => {
  expect(genFormulas({ ...formulas, order: 99 }, 1)).toHaveLength(1)
})

it('practises formulas of the user\'s own teaching order', () => {
  connectUser(() => ({ engine: '', serviceRoot: '', user: { action_order: 3 } }))
  const groups = getFormulas()
  expect(groups.at(-1)).toEqual({ name: '综合口诀', children: groups.slice(0, -1).map(({ name }) => name) })
  expect(initFormulasParams()).toMatchObject({ order: 2, formulasGroup: '直加直减', sameNum: 0 })
  const { order, ...stored } = formulas
  const made = genFormulas({ ...stored, mode: 'param2', params2: { digit1: 3, digit7: 2 }, formulasGroup: '综合口诀', formulasSelected: ['满五加', '破五减'] }, 20)
  for (const { q, a } of made) {
    expect(q.join(' ')).toMatch(/^\d( -?\d){2}$/)
    expect(a).toBe(reckon(q))
  }
  connectUser(() => ({ engine: '', serviceRoot: '' }))
})
