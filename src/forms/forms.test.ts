import type { Field, Form, OpenForm, Path, Side } from './form'
import type { LevelDrillParam } from '@/config/dataConfig/params'
import type { LevelData, V2GenParams } from '@/config/dataConfig/served'
import type { ModeCfgParams, TrainingMode } from '@/config/trainingModes'
import { beforeEach, expect, it } from 'vitest'
import { isV2 } from '@/config/exercise'
import { localModes, serviceModes, teacherModes } from '@/config/trainingModes'
import { getExerciseQa } from '@/utils/questions/exercise'
import { formulaGroups, tagsOf } from '@/utils/questions/formulaGroups'
import { recordOf } from '@/utils/questions/v2/record'
import { drawFrom, seeded } from '@/utils/random'
import { askingForm, drillFor, freshAsking, holdStrokes } from './asking'
import { configure } from './configure'
import { edit, read, shown, valueAt } from './form'
import * as all from './index'
import { setups } from './setups'
import { filled } from './stored'

beforeEach(() => drawFrom(seeded(5)))

const { plminusV2, multidrillV2, dividedrillV2, formulasV2, leveldrillV2, levelIdentify, levelSpecial, expertSpecial, formulas, leveldrill } = all

/** What a person does to a fresh record, one choice after the other. */
function choose<R extends object>(form: Form<R>, ...choices: [at: Path<R>, value: unknown][]) {
  const record = form.initial()
  for (const [at, value] of choices)
    edit(form, record, at, value)
  return record
}

function body<R extends object>(form: OpenForm<R>, record: R) {
  const { apiName, apiParams: { params, ...sent } } = form.params(record, { ...serviceModes(), numberOfQuestion: 10 }) as any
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

const [direct, five, ten] = formulaGroups(0, 'new').map(tagsOf)
const carries = formulaGroups(0, 'new').slice(-4).flatMap(tagsOf)
/** 6~9的组合 within 40进50; 5的组合 and 100退90 within 综合口诀. */
const wholeGroups = [[-5, 1], [-1, 1], [-1, -1]].map(([group, at]) => tagsOf(formulaGroups(0, 'old').at(group!)!).at(at!)!)

it.each<[Side, [string, unknown][], object]>([
  ['student', [], { apiName: 'formulasApi', straight: ['0-4'], twice_digit: [], type: 1, several: [], few_wei: 2, few_bi: 2, sort: 2, number: 10 }],
  ['teacher', [], { few_wei: 1, few_bi: 3 }],
  ['student', [['tags', [carries[1], carries[2]]]], { straight: [], full_break_five: [], advance_retreat: [], combination: [], twice_digit: ['50_40', '90_100'] }],
  ['student', [['tags', [direct![2], direct![1], five![2], ten![2], ten![0]]]], { straight: ['6', '1-5'], full_break_five: ['3'], advance_retreat: ['3', '1'] }],
  ['teacher', [['tags', wholeGroups]], { straight: [], full_break_five: ['1', '2', '3', '4'], advance_retreat: [], combination: ['6', '7', '8', '9'], twice_digit: ['40_50', '100_90'] }],
  ['student', [['index', 1], ['param2.digit1', 2], ['param2.digit2', 0], ['param2.digit3', 1]], { type: 2, several: [2, 0, 1, 0, 0, 0] }],
  ['student', [['advance', true], ['digits', 1]], { few_wei: 1, basic_advanced: true }],
])('口诀训练 of a %s: %#', (side, choices, expected) => {
  const form = formulasV2(side, 0)
  const { apiName, apiParams } = form.params(choose(form, ...choices as any), { ...serviceModes(), numberOfQuestion: 10 }) as V2GenParams
  expect({ apiName, ...apiParams }).toMatchObject(expected)
})

it('offers one group of formulas at a time under the old type, and finds a stored task again', () => {
  const form = formulasV2('student', 5, 'old')
  const record = choose(form, ['sameNum', true], ['index', 1], ['param2.digit1', 2], ['param2.digit2', 0], ['param2.digit3', 1], ['selectedGroup', '综合口诀'])
  expect(form.refusal!(record)).toBe('请选择口诀子项')
  const all = formulaGroups(5, 'old').at(-1)!
  edit(form, record, 'tags', tagsOf(all).slice(1, 2))
  const stored = form.params(record, { ...serviceModes(), numberOfQuestion: 10 }) as V2GenParams
  expect(stored).toMatchObject({ apiName: 'genQAFromFormulas', apiParams: { param2: [1, 1, 3], sameNum: 1, selectedGroup: all, tags: [{ parentLabel: '0100b', label: '5p' }] } })
  expect(filled(formulasV2('teacher'), recordOf(stored)!)).toEqual(record)
})

it('keeps only those kinds of questions that go together and that the level offers', () => {
  const standard = (name: string): ['standard', string] => ['standard', `中珠协${name}（2020年版）`]
  const levels = leveldrillV2('student')
  const kinds = (...choices: [Path<LevelData>, unknown][]) => choose(levels, ['mode', '级别专项'], ...choices).spacial
  expect(kinds(['spacial', ['plus']], ['spacial', ['plus', 'plmin']])).toEqual(['plmin'])
  expect(kinds(['level', '5'], ['spacial', ['divis']], standard('珠算鉴定·普通'))).toEqual([])
  expect(kinds(['level', '5'], ['spacial', ['divis']], standard('珠算鉴定·能手'))).toEqual(['divis'])
  expect(kinds(['spacial', ['plus']], ['level', '10'])).toEqual([])
  expect(levels.refusal!(choose(levels, ['mode', '级别专项']))).toBe('需要选择附加项才能开始')

  const tick = (...choices: [Path<LevelDrillParam>, unknown][]) => choose(levelSpecial(), ['level', 1], ...choices).spacial
  expect(tick(['spacial', ['multi']], ['spacial', ['multi', 'divis']], ['spacial', ['multi', 'divis', 'plus']])).toEqual(['plus'])
  expect(tick(['spacial', ['plmin']], ['spacial', ['plmin', 'plus']])).toEqual(['plmin', 'plus'])
  const at6 = (form: Form<LevelDrillParam>) => shown(form.fields, choose(form, ['level', 6])).map(field => field.kind === 'several' ? read(field.options, choose(form, ['level', 6])).length : 0)
  expect([at6(levelSpecial()), at6(expertSpecial())]).toEqual([[0, 3], [0, 4]])
})

it('asks level questions as their kind needs it', () => {
  const levels = leveldrillV2('student')
  const asked = (...choices: [Path<LevelData>, unknown][]) => levels.questions(choose(levels, ...choices))
  expect(asked()).toMatchObject({ kind: 'chain', exam: true, strokes: 3, written: [] })
  expect(asked(['mode', '级别专项'], ['spacial', ['multi']])).toMatchObject({ kind: 'whole', exam: false, written: expect.arrayContaining(['听珠算']) })
  expect(asked(['mode', '级别专项'], ['spacial', ['multi']], ['mode', '等级鉴定'])).toMatchObject({ kind: 'chain', written: [] })
  expect(asked(['standard', '中珠协珠心算鉴定·段位（2020年版）']).strokes).toBe(Infinity)

  expect(levelIdentify().questions(levelIdentify().initial())).toMatchObject({ exam: true, layouts: ['看心算'], modes: ['看心算', '听心算', '看珠算'] })
  const special = (spacial: string[]) => expertSpecial().questions(choose(expertSpecial(), ['spacial', spacial]))
  expect(special([])).toMatchObject({ kind: 'chain', layouts: [], strokes: 15, written: ['看心算'] })
  expect(special(['multi'])).toMatchObject({ kind: 'whole', layouts: ['看珠算'] })
})

const { dbz, dsjj, twins, basic, drawbead, plminCalc, multiDivisCalc, settopic } = all

it.each<[string, Form<any>, [string, unknown][], object]>([
  // The first number grows with those that are taken from it.
  ['three digits', plminCalc(), [['plmin.mode', 'minus']], { fdigits: 3 }],
  ['none again', plminCalc(), [['plmin.mode', 'minus'], ['plmin.mode', 'plus']], { fdigits: 0 }],
  ['five digits', plminCalc(), [['plmin.digits.digit2', 0], ['plmin.digits.digit1', 5], ['plmin.digits.digit3', 3], ['plmin.mode', 'minus']], { fdigits: 5 }],
  ['eleven digits', plminCalc(), [['plmin.digits.digit2', 0], ['plmin.mode', 'minus'], ['plmin.digits.digit8', 200]], { fdigits: 11 }],
  ['as many as before', plminCalc(), [['plmin.mode', 'minus'], ['plmin.digits.digit5', 2], ['plmin.digits.digit5', 0]], { fdigits: 7 }],
  ['a free choice', drawbead('student'), [['plmin.mode', 'minus']], { fdigits: 0 }],
  ['four digits for a teacher', drawbead('teacher'), [['plmin.mode', 'minus'], ['plmin.digits.digit1', 5], ['plmin.digits.digit2', 3]], { fdigits: 4 }],

  ['a longer factor', multiDivisCalc(), [['multi.mode', 'repeat'], ['multi.repeat.mindigits', 5]], { maxdigits: 5, strokes: 3 }],
  ['a fresh type', multiDivisCalc(), [['multi.diy.multiplicand.digits', 5], ['multi.mode', 'diy']], { diy: { multiplicand: { digits: 1 } } }],
  ['a teacher\'s type as it is', settopic(), [['calc', '乘算'], ['multi.diy.multiplicand.digits', 5], ['multi.mode', 'diy']], { diy: { multiplicand: { digits: 5 } } }],
  ['equal places', multiDivisCalc(), [['calc', '除算'], ['divis.diy1.dividend.frac', '2']], { diy1: { divisor: { frac: '2' } } }],
  ['places of the divisor', multiDivisCalc(), [['calc', '除算'], ['divis.diy1.quotient', 'indivisible'], ['divis.diy1.dividend.frac', '2'], ['divis.diy1.quotient', 'divisible']], { diy1: { dividend: { frac: '0' } } }],

  // The base number covers the whole run.
  ['14 and 60', dbz('student'), [['plminus', 'minus'], ['minus.start', 10]], { minus: { basics: 60, start: 10, end: 14 } }],
  ['a base that stays', dbz('student'), [['plminus', 'minus'], ['minus.end', 9], ['minus.end', 5]], { minus: { basics: 45, end: 5 } }],
  ['more than is offered', dbz('student'), [['plminus', 'minus'], ['minus.end', 141]], { minus: { basics: 10011 } }],
  ['the last run', dbz('teacher'), [['plus.start', 999]], { plus: { end: 1003 }, speed: 'fast' }],
  ['no pause', dbz('student'), [['intervalDuration', 0], ['bType', 'kd']], { intervalDuration: 0 }],
  ['a start that covers all', dsjj('teacher'), [['plminus', 'minus'], ['minus.destiny', 3], ['minus.count', 11], ['minus.count', 1]], { minus: { startNumber: 33 } }],
  ['longer chains', twins(), [['min', 4]], { max: 4 }],

  ['more digits', basic(), [['timer.min', 5]], { timer: { max: 5 } }],
  ['fewer digits', basic(), [['timer.max', 2]], { timer: { min: 2 } }],
  ['a fresh kind', basic(), [['calc', 'tingshuxieshu'], ['tingshuxieshu.max', 7], ['calc', 'timer'], ['calc', 'tingshuxieshu']], { tingshuxieshu: { max: 1 } }],
  ['the same kind', basic(), [['timer.max', 7], ['calc', 'timer']], { timer: { max: 7 } }],
])('%s: %#', (_, form, choices, expected) => {
  const record = choose(form, ...choices)
  const { plmin, multi, divis } = record
  const block = choices.some(([at]) => at.startsWith('plmin.')) ? plmin : choices.some(([at]) => at.startsWith('divis')) ? divis : record.multi?.mode === 'repeat' ? multi.repeat : multi ?? record
  expect(block).toMatchObject(expected)
})

it.each<[Side, string, string[]]>([
  ['student', '12|5,,8', ['12|5', '8']],
  ['teacher', '125,,8', ['125', '8']],
])('reads the numbers that a %s types', (side, typed, array) => {
  const form = plminusV2(side)
  const field = shown(form.fields, choose(form, ['calc', '扩位提速'], ['extendDigit.option', 4])).find(({ kind }) => kind === 'text') as Extract<Field<object>, { kind: 'text' }>
  expect(field.clean!('1２|5，a,８')).toBe(typed)
  expect(field.read(typed)).toEqual(array)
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
  expect(plminusV2('teacher').refusal!(choose(plminusV2('teacher'), ['calc', '易错易混'], ['fallibleMix.digits.digit1', 0], ['fallibleMix.digits.digit2', 0]))).toBe('不能生成零个n位数，请重新配置')
  expect(formulasV2('teacher').refusal!(choose(formulasV2('teacher'), ['index', 1]))).toBe('不能生成零个n位数，请重新配置')
  expect(formulasV2('teacher').refusal!(choose(formulasV2('teacher'), ['tags', carries]))).toMatch(/^“.+”没有合适的题目，请增加笔数或位数$/)
  const fives = tagsOf(formulaGroups(0, 'old')[1]!)
  expect(formulasV2('teacher', 0, 'old').refusal!(choose(formulasV2('teacher', 0, 'old'), ['selectedGroup', '5的组合'], ['tags', fives], ['strokes', 1]))).toContain('用1位出题至少要有2口')
  const everyGroup = tagsOf(formulaGroups(0, 'old').at(-1)!)
  const mixed = (digits: number) => formulasV2('teacher', 0, 'old').refusal!(choose(formulasV2('teacher', 0, 'old'), ['selectedGroup', '综合口诀'], ['tags', everyGroup], ['digits', digits]))
  expect(mixed(1)).toBe('“40进50”没有合适的题目，请增加笔数或位数')
  expect(mixed(2)).toBeUndefined()
  expect(all.formulas().refusal!(choose(all.formulas(), ['formulasGroup', '40进50'], ['formulasSelected', ['10的组合']], ['params1.strokes', 4]))).toBe('“10的组合”没有合适的题目，请增加笔数或位数')
  expect(synthesis({ digits: 0, type: 1 }, { answerRetain: 9 })).toBe('乘算1和小数位数不能同时为0')
  expect(synthesis({ digits: 1, frac: 1, type: 1 })).toBe('乘算1和小数都为1时不能含0')
  expect(synthesis({ digits: 1, type: 1 })).toBe('含“0”必须要乘算1和小数总位数大于等于2')
  expect(synthesis({ digits: 9, frac: 4 })).toBe('乘算1和小数总位数小于等于12')
  expect(synthesis({}, { answerRetain: 5 })).toBe('答案保留最大4位')

  const refused = (form: Form<any>, ...choices: [string, unknown][]) => form.refusal!(choose(form, ...choices))
  expect(refused(settopic())).toBe('不能生成零个n位数，请重新配置')
  expect(refused(plminCalc(), ['plmin.frac.mode', '2'], ['plmin.digits.digit12', 1], ['plmin.frac.mode', '0'], ['plmin.digits.digit2', 0])).toBeUndefined()
  expect(refused(drawbead('student'), ['plmin.digits.digit2', 0], ['plmin.frac.mode', '1'], ['plmin.frac.digits.digit1', 5])).toBe('不能生成零个n位数，请重新配置')
  const precise: [string, unknown][] = [['calc', '除算综合'], ['divideSynthesis.diy1.dividendFrac', 3], ['divideSynthesis.diy1.answerRetain', 1]]
  expect(refused(dividedrillV2('teacher'), ...precise)).toBe('被除数的小数太多，请让答案多保留几位小数')
  expect(refused(dividedrillV2('teacher'), ...precise, ['divideSynthesis.diy1.type', 'cbj'])).toBeUndefined()
  const short: [string, unknown][] = [['calc', '除算'], ['divis.diy1.dividend.digits', 1], ['divis.diy1.divisor.digits', 2]]
  expect(refused(multiDivisCalc(), ...short)).toBe('除数大于被除数，不能生成出得尽的数')
  expect(refused(multiDivisCalc(), ...short, ['divis.diy1.quotient', 'indivisible'])).toBeUndefined()
})

const loop = (array: string[], more: [string, unknown][] = []): [string, unknown][] => [calc('扩位提速'), ['extendDigit.option', 4], ['extendDigit.array', array], ['extendDigit.mode', 3], ...more]

it.each<[string, Form<any>, [string, unknown][], string | undefined]>([
  ['one number twice', plminusV2('student'), loop(['5'], [['extendDigit.loop', 2]]), '这些数没有可减的，请换几个数或增加循环次数'],
  ['one number three times', plminusV2('student'), loop(['5'], [['extendDigit.loop', 3]]), undefined],
  ['numbers that only grow', plminusV2('student'), loop(['1', '2', '4'], [['extendDigit.type', 2]]), '这样排序没有可减的数，请换一种排序'],
  ['the same in any order', plminusV2('student'), loop(['1', '2', '4']), undefined],
  ['very long numbers', plminusV2('teacher'), loop(['9'.repeat(30), '1'], [['extendDigit.loop', 1]]), undefined],
  ['a digit that is smaller than its divisor', dividedrillV2('student'), [calc('估商训练'), ['guessfisrtquotient.dividend', 1], ['guessfisrtquotient.type1', ['small']]], '位数相同时只有“被大”，请改选题型'],
  ['1000 times 9 without a zero', dividedrillV2('student'), [calc('1位数除'), ['oneDigitDivide.mode', 2], ['oneDigitDivide.diy2.quotient', 4], ['oneDigitDivide.diy2.divisor', ['9']], ['oneDigitDivide.diy2.type1', ['big']]], '没有这样的题目，请增加位数或改选题型'],
])('asks only for what there is: %s', (_, form, choices, refusal) => {
  expect(form.refusal!(choose(form, ...choices))).toBe(refusal)
})

it.each([plminCalc(), drawbead('student'), drawbead('teacher')])('lets the first number be as long as those that are taken from it need it: $title', (form) => {
  const record = choose(form as Form<any>, ['plmin.digits.digit9', 3], ['plmin.digits.digit10', 1], ['plmin.mode', 'minus'], ['plmin.fdigits', 12])
  expect(() => getExerciseQa(configure(form as Form<any>, record, { ...localModes(), numberOfQuestion: 20 }, 'practice'))).not.toThrow()
})

/** Whatever can be chosen can be practised, or a message says what to change. */
function expectQuestions(form: Form<any>, record: object) {
  if (isV2(form.mode) || form.refusal?.(record))
    return
  let made
  try {
    made = getExerciseQa(configure(form, record, { ...localModes(), numberOfQuestion: 1 }, 'practice'))
  }
  catch (error) {
    return expect((error as Error).message, JSON.stringify(record)).toMatch(/^首笔位数不够大，请把首笔调大$|，请调整笔数或位数$/)
  }
  expect(made.answers, JSON.stringify(record)).not.toContain('')
}

/** A child has a screen for each form of `setups`. */
const editions: { side: Side, name: string, form: Form<any> }[] = [
  ...Object.entries({ ...setups, oldFormulas: () => setups.formulasV2(3, 'old') }).map(([name, form]) => ({ side: 'student' as const, name, form: form(0, 'new') })),
  ...Object.entries({ ...all, oldFormulas: () => formulasV2('teacher', 3, 'old') }).map(([name, form]) => ({ side: 'teacher' as const, name, form: form('teacher') as Form<any> })),
]

it.each(editions)('$name of a $side stays within its bounds, whatever is chosen', ({ form }) => {
  const record = form.initial()
  const families = shown(form.fields, record).find(field => field.at === 'calc')
  for (const family of families?.kind === 'choice' ? read(families.options, record) : [undefined]) {
    if (family) {
      edit(form, record, 'calc', family.value)
      expect(record.calc).toBe(family.value)
    }
    // Every field is pushed to both ends in every state that the options lead to, also those that come up meanwhile.
    for (let round = 0; round < 8; round++) {
      const pushed = new Set(['calc'])
      for (;;) {
        const field = shown(form.fields, record).find(({ at, locked }) => !pushed.has(at) && !locked?.(record))
        if (!field)
          break
        const { at } = field
        pushed.add(at)
        // An emptied number is at its lower end.
        if (field.kind === 'number')
          edit(form, record, at, round % 4 === 3 ? undefined : read(round % 2 ? field.min : field.max, record))
        if (field.kind === 'choice' || field.kind === 'cycle')
          edit(form, record, at, read(field.options, record)[Math.floor(round / 2) % read(field.options, record).length]!.value)
        for (const now of shown(form.fields, record)) {
          const value = valueAt(record, now.at)
          const told = `${at} → ${now.at} = ${value}`
          if (now.kind === 'number' && !now.locked?.(record))
            expect(value as number >= read(now.min, record) && value as number <= Math.max(read(now.min, record), read(now.max, record)), told).toBe(true)
          if (now.kind === 'choice' || now.kind === 'cycle')
            expect(read(now.options, record).map(({ value }) => value), told).toContain(value)
          if (now.kind === 'several')
            expect(read(now.options, record).map(({ value }) => value), told).toEqual(expect.arrayContaining(value as unknown[]))
        }
      }
      expectQuestions(form, record)
    }
  }
})

const chained: [string, unknown] = ['uniformity.digits.digit2', 3]
const kind = (name: string): [string, unknown][] => [['mode', '专项训练'], ['spacial', [name]]]

/** The words before all that can be chosen about a way of asking. */
function settings(form: Form<any>, choices: [string, unknown][], asking: ModeCfgParams, teacher = false) {
  const { fields } = askingForm(form.questions!(choose(form, ...choices)), isV2(form.mode), teacher)
  return shown(fields, asking).map(({ label }) => read(label, asking)).join(' ')
}

it.each<[string, Form<any>, [string, unknown][], TrainingMode, string]>([
  ['chains', plminusV2('teacher'), [chained], '看心算', '算式类型 展示时长 影像笔数'],
  ['chains', plminusV2('teacher'), [chained], '听心算', '语速 显示题目 报数间隔 过程影像'],
  ['chains', plminusV2('teacher'), [chained], '闪电算', '展示时长 间隔时长 影像笔数 过程影像 干扰模式 一脑双算'],
  ['chains', plminusV2('teacher'), [chained], '马拉松', '算式类型 配速 影像笔数'],
  ['decimals', plminusV2('teacher'), [calc('小数训练')], '马拉松', '算式类型 配速'],
  ['pairs', plminusV2('teacher'), [calc('扩位提速')], '听珠算', '语速 报数间隔'],
  ['formulas', formulasV2('teacher'), [], '马拉松', '配速 影像笔数'],
  ['products', multidrillV2('teacher'), [], '看心算', '算式类型 展示时长'],
  ['products', multidrillV2('teacher'), [calc('错位相加')], '听心算', '语速 显示题目 报数间隔'],
  ['staggered rows', dividedrillV2('teacher'), [calc('错位相减')], '看心算', '展示时长'],
  ['an exam', leveldrillV2('teacher'), [], '听心算', '语速 显示题目 报数间隔'],
  ['sums of a level', leveldrillV2('teacher'), kind('plus'), '看心算', '算式类型 展示时长 影像笔数'],
  ['products of a level', leveldrillV2('teacher'), [['level', '1'], ...kind('multi')], '看心算', '算式类型 展示时长'],
  ['a kind yet to be chosen', leveldrillV2('teacher'), [['mode', '专项训练']], '看心算', '算式类型 展示时长'],
  ['chains of the device', settopic(), [['plmin.digits.digit2', 3]], '看心算', '滚动方向 停留时长 影像笔数'],
  ['chains of the device', settopic(), [['plmin.digits.digit2', 3]], '闪电算', '展示时长 间隔时长 影像笔数 过程影像 干扰模式 一脑双算'],
  ['products of the device', settopic(), [calc('乘算')], '听心算', '语速 显示题目 停留时长 算式类型'],
  ['many factors', settopic(), [calc('乘算'), ['multi.mode', 'repeat']], '看珠算', ''],
  ['formulas of the device', formulas(), [], '看心算', '是否滚动 停留时长 影像笔数'],
  ['quotients of a level of the device', leveldrill(), [['mode', '级别专项'], ['level', 1], ['spacial', ['divis']]], '马拉松', '配速 算式类型'],
])('asks a teacher how %s are put: %#', (_, form, choices, mode, expected) => {
  expect(settings(form, choices, { ...teacherModes(isV2(form.mode)), mode }, true)).toBe(expected)
})

it.each<[string, Form<any>, [string, unknown][], TrainingMode, string]>([
  ['products', multidrillV2('student'), [], '看心算', '是否滚动 展示时长'],
  ['products', multidrillV2('student'), [], '听珠算', '语速 显示题目 停留时长 算式类型'],
  ['a loop of numbers', plminusV2('student'), [calc('扩位提速'), ['extendDigit.option', 4]], '听心算', '语速 报数间隔 过程影像'],
  ['chains of the device', plminCalc(), [], '闪电算', '停留时长 间隔时长 影像笔数 过程影像 干扰模式 一脑双算'],
  ['chains of the device', plminCalc(), [], '看珠算', '算式类型'],
  ['formulas of the device', formulas(), [], '看心算', '是否滚动 展示时长 影像笔数'],
])('asks a child how %s are put: %#', (_, form, choices, mode, expected) => {
  expect(settings(form, choices, { ...isV2(form.mode) ? serviceModes() : localModes(), mode })).toBe(expected)
})

it.each<[string, Form<any>, [string, unknown][], ModeCfgParams['watchHeartCal']['rollupdirect'], string]>([
  ['as its family stands', multidrillV2('student'), [calc('错位相加')], 'default', 'column'],
  ['as its family stands', dividedrillV2('student'), [calc('错位相减')], 'default', 'column'],
  ['as its family stands', multidrillV2('student'), [], 'default', 'row'],
  ['as a child has chosen', multidrillV2('student'), [], 'column', 'column'],
])('writes a product %s: %#', (_, form, choices, rollupdirect, columnRow) => {
  const record = choose(form, ...choices)
  const asking = freshAsking(form, record, 'student')
  asking.watchHeartCal.rollupdirect = rollupdirect
  expect(configure(form, record, asking, 'practice').options).toMatchObject({ columnRow })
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
