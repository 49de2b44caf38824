import type { Form, OpenForm, Path, Side } from './form'
import { beforeEach, expect, it } from 'vitest'
import { serviceModes } from '@/config/trainingModes'
import { drawFrom, seeded } from '@/utils/random'
import { askingForm, drillFor, holdStrokes } from './asking'
import { edit, read, shown, valueAt } from './form'
import { dividedrillV2, multidrillV2, plminusV2 } from './index'

beforeEach(() => drawFrom(seeded(5)))

const forms = { plminusV2, multidrillV2, dividedrillV2 }

/** What a person does to a fresh record, one choice after the other. */
function choose<R extends object>(form: Form<R>, ...choices: [at: Path<R>, value: unknown][]) {
  const record = form.initial()
  for (const [at, value] of choices)
    edit(form, record, at, value)
  return record
}

function body<R extends object>(form: OpenForm<R>, record: R) {
  const { apiName, apiParams: { params, ...sent } } = form.params(record, 10) as any
  expect(params).toBe(record)
  return { apiName, ...sent }
}

const calc = (name: string): ['calc', string] => ['calc', name]

it.each<[Side, [string, unknown][], object]>([
  // The lengths follow each other, and their total follows them.
  ['student', [calc('小数训练'), ['decimal.maxdigits', 9]], { num_min: 5, num_max: 9, num_total: 5 }],
  ['student', [calc('小数训练'), ['decimal.maxdigits', 9], ['decimal.mindigits', 1]], { num_min: 1, num_max: 5 }],
  ['student', [calc('小数训练'), ['decimal.maxdigits', 3], ['decimal.mindigits', 0]], { num_total: 3, digits_strokes: [1, 2, 3].map(few_digits => ({ few_digits, few_strokes: 1 })) }],
  ['teacher', [calc('小数训练'), ['decimal.maxdigits', 3]], { num_total: 4, radix_point: 2, digits_strokes: [0, 1, 2, 3].map(few_digits => ({ few_digits, few_strokes: 1 })) }],
  ['student', [calc('易错易混')], { question_type: 1, num_max: 3, num_total: 6, sort: 2 }],
  ['student', [calc('易错易混'), ['fallibleMix.option', 2], ['fallibleMix.option', 3]], { num_min: 1, num_max: 2, num_total: 5, many_less_ten: 1 }],
  ['student', [calc('易错易混'), ['fallibleMix.option', 3], ['fallibleMix.maxdigits', 5]], { num_min: 3, num_max: 5 }],
  ['teacher', [calc('易错易混')], { num_total: 2, sort: 1 }],
  ['teacher', [calc('易错易混'), ['fallibleMix.option', 2]], { num_max: 4, num_total: 3 }],
  ['teacher', [calc('易错易混'), ['fallibleMix.maxdigits', 5], ['fallibleMix.option', 1]], { num_max: 3, num_total: 3 }],
  ['teacher', [calc('易错易混'), ['fallibleMix.option', 2], ['fallibleMix.option', 3], ['fallibleMix.maxdigits', 4]], { digits_strokes: [[2, 2], [3, 1], [4, 1]].map(([few_digits, few_strokes]) => ({ few_digits, few_strokes })) }],
  ['student', [calc('易错易混'), ['fallibleMix.option', 4], ['fallibleMix.group', [3, 1]]], { apiName: 'easyMixBeadsApi', number: 10, strokes_num: 2, type: 1, groups_and: [3, 1] }],
  ['student', [calc('易错易混'), ['fallibleMix.option', 4], ['fallibleMix.group', [3]], ['fallibleMix.type', 2]], { groups_and: [] }],
  ['student', [calc('易错易混'), ['fallibleMix.option', 4], ['fallibleMix.type', 2], ['fallibleMix.strokeCount', 3]], { groups_and: expect.arrayContaining([7, 8]) }],
  ['student', [calc('扩位提速')], { add_number: 1, num_total: 5, identical: false, how_many: 2, questionForm: 1 }],
  ['student', [calc('扩位提速'), ['extendDigit.option', 3]], { add_number: 0, num_min: 1 }],
  ['teacher', [calc('扩位提速')], { num_max: 1, num_total: 5, questionForm: 3 }],
  ['teacher', [calc('扩位提速'), ['extendDigit.addNum', 4], ['extendDigit.option', 1]], { add_number: 4 }],
  ['teacher', [calc('扩位提速'), ['extendDigit.option', 3]], { add_number: 0, num_min: 2, num_max: 2 }],
  ['student', [calc('扩位提速'), ['extendDigit.option', 4], ['extendDigit.array', ['3', '5', '8']]], { apiName: 'fixedLoopApi', num_array: '3,5,8', loop_count: 1, type: 1 }],
  // Every family begins afresh.
  ['student', [['uniformity.mode', 3], calc('均匀题型')], { number: 10, uniform_random: 1, question_type: 1, sort: 2, multiple_gear: [1], basic_advanced: false, several: [0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0] }],
])('加减综合 of a %s: %j', (side, choices, expected) => {
  const form = plminusV2(side)
  expect(body(form, choose(form, ...choices as any))).toMatchObject(expected)
})

it.each<[Side, [string, unknown][], object]>([
  ['student', [calc('单积一口清')], { apiName: 'placeMultipliApi', totalCount: 10, formula: [2, 5], multiplierCount: 5, keepZero: 2, zeroCount: 2, placeType: 1 }],
  ['student', [calc('单积一口清'), ['onetick.multiplicand.type', 3]], { zeroCount: 2 }],
  ['teacher', [calc('单积一口清'), ['onetick.multiplicand.type', 3]], { formula: [2, 4], zeroCount: 1 }],
  ['student', [calc('1位数乘'), ['oneDigitMulti.multiplicandType', 2], ['oneDigitMulti.multiplicand', 3]], { keepZero: 2, zeroCount: 1 }],
  ['student', [calc('1位数乘'), ['oneDigitMulti.multiplicand', 4], ['oneDigitMulti.includeZeroNum', 3], ['oneDigitMulti.multiplicand', 3]], { zeroCount: 2 }],
  ['student', [calc('1位数乘'), ['oneDigitMulti.multiplicandType', 3]], { zeroCount: 0 }],
  ['student', [calc('2位数乘')], { placeType: 2, keepZero: 2, zeroCount: 1 }],
  ['student', [calc('乘算综合'), ['multiSynthesis.multiplicand.frac', 1], ['multiSynthesis.alternate', true]], { multiplierConfig: { numberCount: 3, decimalCount: 1, keepZero: 2, zeroCount: 1 }, multiplicandConfig: { decimalCount: 0 }, isInterchange: true }],
])('乘算训练 of a %s: %j', (side, choices, expected) => {
  const form = multidrillV2(side)
  expect(body(form, choose(form, ...choices as any))).toMatchObject(expected)
})

it.each<[Side, [string, unknown][], object]>([
  ['student', [calc('估商训练'), ['guessfisrtquotient.dividend', 3], ['guessfisrtquotient.divisor', 3], ['guessfisrtquotient.dividend', 2]], { apiName: 'appraiserApi', question_count: 10, bcs_count: 2, cs_count: 2 }],
  ['student', [calc('1位数除'), ['oneDigitDivide.mode', 2]], { model: 2, bcs_count: 3, quotient: 2, cs_list: [2, 3, 4, 5, 6, 7, 8, 9], options: { big: 1, small: 1, zero: 0, no_zero: 1, random: 0 } }],
  ['student', [calc('有余除算')], { model: 2, options: { big: 1, small: 0 } }],
  ['teacher', [calc('有余除算')], { model: 1, quotient_count: 1, options: { big: 1, small: 1 } }],
  ['student', [calc('除算综合'), ['divideSynthesis.mode', 2]], { model: 2, bcs_count: 1, quotient_count: 2, dividend_decimal: 0, answer_decimal: 0, single_choice: { cj: 0, cbj: 0, zc: 1 } }],
  ['student', [calc('除算综合'), ['divideSynthesis.diy1.dividendFrac', 1], ['divideSynthesis.diy1.type', 'cbj'], ['divideSynthesis.diy1.divisorFrac', 1]], { single_choice: { cj: 1, cbj: 0, zc: 0 } }],
])('除算训练 of a %s: %j', (side, choices, expected) => {
  const form = dividedrillV2(side)
  expect(body(form, choose(form, ...choices as any))).toMatchObject(expected)
})

it('says why a record cannot be asked for', () => {
  const chains = plminusV2('student')
  const products = multidrillV2('student')
  const synthesis = (multiplicand: object, more: object = {}) => {
    const record = choose(products, ['calc', '乘算综合'])
    Object.assign(record.multiSynthesis.multiplicand, multiplicand)
    Object.assign(record.multiSynthesis, more)
    return products.refusal!(record)
  }
  expect(chains.refusal!(chains.initial())).toBeUndefined()
  expect(chains.refusal!(choose(chains, ['uniformity.digits.digit2', 0]))).toBe('不能生成零个n位数，请重新配置')
  expect(chains.refusal!(choose(chains, ['calc', '扩位提速'], ['extendDigit.option', 4]))).toBe('数组不能为空')
  expect(synthesis({ digits: 0, type: 1 }, { answerRetain: 9 })).toBe('乘算1和小数位数不能同时为0')
  expect(synthesis({ digits: 1, frac: 1, type: 1 })).toBe('乘算1和小数都为1时不能含0')
  expect(synthesis({ digits: 1, type: 1 })).toBe('含“0”必须要乘算1和小数总位数大于等于2')
  expect(synthesis({ digits: 9, frac: 4 })).toBe('乘算1和小数总位数小于等于12')
  expect(synthesis({}, { answerRetain: 5 })).toBe('答案保留最大4位')
})

const sides: Side[] = ['student', 'teacher']

it.each(sides.flatMap(side => Object.entries(forms).map(([name, form]) => ({ side, name, form: form(side) as Form<any> }))))('$name of a $side stays within its bounds, whatever is chosen', ({ form }) => {
  const record = form.initial()
  for (const { options } of shown(form.fields, record).flatMap(field => field.at === 'calc' && field.kind === 'choice' ? [field] : [])) {
    for (const { value } of read(options, record)) {
      edit(form, record, 'calc', value)
      expect(record.calc).toBe(value)
      // Every field is pushed to both of its ends, in every state that this leads to.
      for (let round = 0; round < 3; round++) {
        for (const { at } of shown(form.fields, record).slice(1)) {
          const field = shown(form.fields, record).find(field => field.at === at)
          if (!field || field.locked?.(record))
            continue
          if (field.kind === 'number')
            edit(form, record, at, read(round % 2 ? field.min : field.max, record))
          if (field.kind === 'choice' || field.kind === 'cycle')
            edit(form, record, at, read(field.options, record)[round % 2]!.value)
          for (const now of shown(form.fields, record)) {
            const value = valueAt(record, now.at)
            const told = `${at} → ${now.at} = ${value}`
            if (now.kind === 'number' && !now.locked?.(record))
              expect(value as number >= read(now.min, record) && value as number <= Math.max(read(now.min, record), read(now.max, record)), told).toBe(true)
            if (now.kind === 'choice' || now.kind === 'cycle')
              expect(read(now.options, record).map(({ value }) => value), told).toContain(value)
          }
        }
      }
    }
  }
})

it('fits the way of asking to the questions', () => {
  const form = plminusV2('student')
  const questions = form.questions(choose(form, ['uniformity.digits.digit3', 3]))
  expect(questions).toMatchObject({ strokes: 5, twins: true })
  const asking = { ...serviceModes(), mode: '闪电算' as const }
  const ways = askingForm(questions, true)
  edit(ways, asking, 'lightningCal.disturb', 'barrier')
  edit(ways, asking, 'lightningCal.imagestrokes', 5)
  expect(asking.lightningCal).toMatchObject({ imagestrokes: 5, disturb: 'number', twins: false })
  holdStrokes(asking, form.questions(form.initial()))
  expect(asking.lightningCal.imagestrokes).toBe(2)
  edit(ways, asking, 'lightningCal.twins', true)
  expect(asking.lightningCal).toMatchObject({ imagestrokes: 0, twins: true })

  expect(drillFor({ ...asking, mode: '听珠算' }, questions)).toMatchObject({ calcType: 'listenheartcal', isListen: true, isColumnRow: false })
  expect(drillFor({ ...asking, mode: '画珠训练' }, questions)).toMatchObject({ calcType: 'drawbead', isColumnRow: true })
  expect(drillFor(asking, multidrillV2('student').questions(multidrillV2('student').initial()))).toMatchObject({ isColumnRow: true })
})
