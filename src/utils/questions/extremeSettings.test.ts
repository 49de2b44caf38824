/** Tests the smallest and largest settings that the forms allow, because generators fail there most easily. */
import type { CalcCfg } from '@/config/exercise'
import { beforeEach, expect, it } from 'vitest'
import { calculateExactAnswer } from '@/testing/exactAnswer'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { getExerciseQa } from './exercise'
import { getFormulas, initFormulasParams } from './formulaQuestions'

beforeEach(() => setRandomSource(createSeededRandom(5)))

const combine = <A, B>(first: readonly A[], second: readonly B[]) => first.flatMap(a => second.map(b => [a, b] as const))
const decimalModes = ['0', '1', '2']
const operandDigits = [1, 2, 9, 10]
const operands = combine(operandDigits, decimalModes).map(([digits, frac]) => ({ digits, frac }))
const createEqualCounts = (maxLength: number, count: number) => Object.fromEntries(Array.from({ length: maxLength }, (_, i) => [`digit${i + 1}`, count]))

type Drill = Pick<CalcCfg, 'exerciseMode'> & { params?: object, options?: object }
const createDrill = (params: object): Drill => ({ exerciseMode: 'settopic', params })
const createAddSubtractDrill = (mode: string, frac: string, digits: object, fdigits = 0) => createDrill({ calc: '加减算', plmin: { mode, digits, fdigits, frac: { mode: frac } } })

const digitCounts = [{ digit1: 1 }, { digit1: 2 }, { digit12: 1 }, { digit1: 1, digit12: 1 }, { digit1: 200, digit12: 1 }, { digit10: 500 }, createEqualCounts(12, 1), createEqualCounts(12, 200)]

const drills: Record<string, Drill[]> = {
  'add-subtract questions': combine(['plus', 'plmin', 'com'], combine(decimalModes, digitCounts)).map(([mode, [frac, digits]]) => createAddSubtractDrill(mode, frac, digits)),
  'questions with only subtractions': combine(decimalModes, combine([{ digit1: 1 }, { digit2: 2 }, { digit8: 200 }, { digit12: 1 }], [0, 1, 3, 8, 11])).map(([frac, [digits, firstDigits]]) => createAddSubtractDrill('minus', frac, digits, firstDigits)),
  'multiplications': [
    ...combine(operands, operands).map(([multiplicand, multiplier]) => createDrill({ calc: '乘算', multi: { mode: 'diy', diy: { multiplicand, multiplier, isMultiSwitch: true } } })),
    ...combine(operands, [3, 10]).map(([{ digits, frac }, strokes]) => createDrill({ calc: '乘算', multi: { mode: 'repeat', repeat: { mindigits: digits, maxdigits: 10, strokes, frac } } })),
  ],
  'divisions': combine(operands, operands).flatMap(([dividend, divisor]) => [
    ...combine(['divisible', 'indivisible'], ['frac', 'rem']).map(([quotient, visibleType]) => createDrill({ calc: '除算', divis: { mode: 'diy1', diy1: { dividend, divisor, quotient, visibleType } } })),
    createDrill({ calc: '除算', divis: { mode: 'diy2', diy2: { divisor, quotient: dividend } } }),
  ]),
  'two questions at the same time': combine([[1, 1], [1, 10], [10, 10]] as const, combine(decimalModes, [1, 2, 3, 29, 30, 9999])).map(([[min, max], [mode, strokes]]) => ({ exerciseMode: 'twins', options: { min, max, mode, strokes } })),
  'formulas': getFormulas(0).flatMap(({ name, children }) => combine([1, 2, 10], [1, 2, 3, 10, 50]).map(([digits, strokes]) =>
    ({ exerciseMode: 'formulas', params: { ...initFormulasParams(), order: 0, formulasGroup: name, formulasSelected: children, params1: { digits, strokes } } }))),
  'special drills of the junior expert exam': combine([1, 2, 3, 4, 5, 6, 7, 8], ['plus', 'plmin', 'multi', 'divis']).filter(([level, questionType]) => level < 7 || !['multi', 'divis'].includes(questionType)).map(([level, questionType]) =>
    ({ exerciseMode: 'expertdrill', params: { standard: '新少儿能手鉴定', mode: '能手专项', level, spacial: [questionType] } })),
}

const helpfulMessage = /^(首笔位数不够大，请把首笔调大|除数大于被除数，不能生成出得尽的数|预检程序提示：.+|.+，请调整笔数或位数)$/

it.each(Object.entries(drills))('generates questions for extreme settings, or throws an error that says what to change: %s', (_, cases) => {
  for (const drill of cases) {
    const label = JSON.stringify(drill)
    let qa
    try {
      qa = getExerciseQa({ calcType: 'watchheartcal', gameType: 'practice', numberOfQuestion: 4, options: {}, ...drill } as CalcCfg)
    }
    catch (error) {
      expect((error as Error).message, label).toMatch(helpfulMessage)
      continue
    }
    const [questions, answers] = [[...qa.questions, ...qa.questions1], [...qa.answers, ...qa.answers1]]
    expect(questions, label).toHaveLength(drill.exerciseMode === 'twins' ? 8 : 4)
    questions.forEach((question, index) => {
      expect(question.length, label).toBeGreaterThan(0)
      expect(answers[index], label).toMatch(/^\d+(\.\d+)?(余\d+(\.\d+)?)?$/)
      if (!answers[index]!.includes('余'))
        expect(answers[index], label).toBe(calculateExactAnswer(question))
    })
  }
}, 60_000)
