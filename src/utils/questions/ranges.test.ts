/** The ends of what the set-up forms allow: a set comes, or a message says what to change. */
import type { CalcCfg } from '@/config/exercise'
import { beforeEach, expect, it } from 'vitest'
import { drawFrom, seeded } from '@/utils/random'
import { getExerciseQa } from './exercise'
import { getFormulas, initFormulasParams } from './exerciseFormulas'
import { reckon } from './qgroup.check'

beforeEach(() => drawFrom(seeded(5)))

const all = <A, B>(first: readonly A[], second: readonly B[]) => first.flatMap(a => second.map(b => [a, b] as const))
const places = ['0', '1', '2']
const lengths = [1, 2, 9, 10]
const operands = all(lengths, places).map(([digits, frac]) => ({ digits, frac }))
const everyLength = (longest: number, count: number) => Object.fromEntries(Array.from({ length: longest }, (_, i) => [`digit${i + 1}`, count]))

type Drill = Pick<CalcCfg, 'exerciseMode'> & { params?: object, options?: object }
const free = (params: object): Drill => ({ exerciseMode: 'settopic', params })
const chain = (mode: string, frac: string, digits: object, fdigits = 0) => free({ calc: '加减算', plmin: { mode, digits, fdigits, frac: { mode: frac } } })

const counts = [{ digit1: 1 }, { digit1: 2 }, { digit12: 1 }, { digit1: 1, digit12: 1 }, { digit1: 200, digit12: 1 }, { digit10: 500 }, everyLength(12, 1), everyLength(12, 200)]

const drills: Record<string, Drill[]> = {
  chains: all(['plus', 'plmin', 'com'], all(places, counts)).map(([mode, [frac, digits]]) => chain(mode, frac, digits)),
  subtractions: all(places, all([{ digit1: 1 }, { digit2: 2 }, { digit8: 200 }, { digit12: 1 }], [0, 1, 3, 8, 11])).map(([frac, [digits, first]]) => chain('minus', frac, digits, first)),
  products: [
    ...all(operands, operands).map(([multiplicand, multiplier]) => free({ calc: '乘算', multi: { mode: 'diy', diy: { multiplicand, multiplier, isMultiSwitch: true } } })),
    ...all(operands, [3, 10]).map(([{ digits, frac }, strokes]) => free({ calc: '乘算', multi: { mode: 'repeat', repeat: { mindigits: digits, maxdigits: 10, strokes, frac } } })),
  ],
  quotients: all(operands, operands).flatMap(([dividend, divisor]) => [
    ...all(['divisible', 'indivisible'], ['frac', 'rem']).map(([quotient, visibleType]) => free({ calc: '除算', divis: { mode: 'diy1', diy1: { dividend, divisor, quotient, visibleType } } })),
    free({ calc: '除算', divis: { mode: 'diy2', diy2: { divisor, quotient: dividend } } }),
  ]),
  streams: all([[1, 1], [1, 10], [10, 10]] as const, all(places, [1, 2, 3, 29, 30, 9999])).map(([[min, max], [mode, strokes]]) => ({ exerciseMode: 'twins', options: { min, max, mode, strokes } })),
  formulas: getFormulas(0).flatMap(({ name, children }) => all([1, 2, 10], [1, 2, 3, 10, 50]).map(([digits, strokes]) =>
    ({ exerciseMode: 'formulas', params: { ...initFormulasParams(), order: 0, formulasGroup: name, formulasSelected: children, params1: { digits, strokes } } }))),
  experts: all([1, 2, 3, 4, 5, 6, 7, 8], ['plus', 'plmin', 'multi', 'divis']).filter(([level, kind]) => level < 7 || !['multi', 'divis'].includes(kind)).map(([level, kind]) =>
    ({ exerciseMode: 'expertdrill', params: { standard: '新少儿能手鉴定', mode: '能手专项', level, spacial: [kind] } })),
}

const advice = /^(首笔位数不够大，请把首笔调大|除数大于被除数，不能生成出得尽的数|预检程序提示：.+|.+，请调整笔数或位数)$/

it.each(Object.entries(drills))('%s', (_, cases) => {
  for (const drill of cases) {
    const label = JSON.stringify(drill)
    let made
    try {
      made = getExerciseQa({ calcType: 'watchheartcal', gameType: 'practice', numberOfQuestion: 4, options: {}, ...drill } as CalcCfg)
    }
    catch (error) {
      expect((error as Error).message, label).toMatch(advice)
      continue
    }
    const [questions, answers] = [[...made.questions, ...made.questions1], [...made.answers, ...made.answers1]]
    expect(questions, label).toHaveLength(drill.exerciseMode === 'twins' ? 8 : 4)
    questions.forEach((question, at) => {
      expect(question.length, label).toBeGreaterThan(0)
      expect(answers[at], label).toMatch(/^\d+(\.\d+)?(余\d+(\.\d+)?)?$/)
      if (!answers[at]!.includes('余'))
        expect(answers[at], label).toBe(reckon(question))
    })
  }
}, 60_000)
