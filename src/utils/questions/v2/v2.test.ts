/*
 * Checks `generateV2` from the drill configuration to the finished questions, with a fake `post`
 * function in place of the training service. Most tests feed in a prepared reply and compare the
 * question texts, answers and display data that come out. Others look at the request itself, at
 * formula drills that are generated without a request, and at the errors for invalid input. The
 * random source is shared by the whole application, so it is seeded again before each test to keep
 * the generated questions repeatable.
 */
import type { CalcCfg, ServiceDrillCfg } from '@/config/exercise'
import type { GenerationCallName, V2Mode } from '@/config/service/generationCalls'
import { beforeEach, expect, it, vi } from 'vitest'
import { generationCalls } from '@/config/service/generationCalls'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { getFormulaGroups } from '../selectableFormulas'
import { generateV2 } from './index'

beforeEach(() => setRandomSource(createSeededRandom(5)))

/**
 * `changes` is spread last, so a test can replace any default, such as `calcType` or
 * `numberOfQuestion`. The cast is needed because `params` is only a plain object here.
 */
function createCfg(exerciseMode: V2Mode, params: object, changes: object = {}) {
  return { exerciseMode, calcType: 'watchheartcal', gameType: 'practice', numberOfQuestion: 10, options: {}, params, ...changes } as ServiceDrillCfg
}

/** Converts a service reply that contains only `item`. Returns the text, answer and display data of each question. */
async function convertItem(mode: V2Mode, calsName: string, apiName: GenerationCallName, item: object, cfgChanges: object = {}, apiParams: object = {}) {
  // Each service call has its list under a different key of the reply, so the key is looked up in
  // `generationCalls`. The configuration asks for 10 questions, but the single returned item must
  // be enough.
  const qa = await generateV2(createCfg(mode, { calsName, apiName, apiParams: { ...apiParams } }, cfgChanges), async () => ({ [generationCalls[apiName].reply]: [item] }))
  // Puts the parallel lists `questions`, `answers` and `qaInfo` together by index, so that one
  // expected object can describe a whole question.
  return qa.questions.map((question, index) => ({ question: question.join(' '), answer: qa.answers[index], ...qa.qaInfo![index]! }))
}

// The items contain no answer, so it must be calculated. In the last row, plain floating-point
// addition would give 0.30000000000000004 instead of 0.3.
it.each([
  [{ list: [12, -5, 7] }, { question: '12 -5 7', answer: '14', format: '12-5+7=', type: 'plminus', symbol: '+-' }],
  [{ list: [1.5, -0.25] }, { question: '1.5 -0.25', answer: '1.25', format: '1.5-0.25=' }],
  [{ list: [0.1, 0.2] }, { answer: '0.3' }],
])('calculates the answer and the equation of an add-subtract question from the service: %#', async (item, expected) => {
  expect(await convertItem('plminusV2', '均匀题型', 'comprehensiveApi', item)).toMatchObject([expected])
})

it('a question and its version with more digits become two questions, or one question that contains both', async () => {
  // The short version is 5+7=12 and the long one 15+17=32.
  const item = { list: [5, 7], difficult: [15, 17] }
  const convertFor = (calcType: CalcCfg['calcType']) => convertItem('plminusV2', '扩位提速', 'increaseSpeedApi', item, { calcType })
  // Here both versions are asked, the short one first. For `listenheartcal`, only the long one is
  // asked, and the short one is attached as `contrast` with its own answer and equation.
  expect(await convertFor('watchheartcal')).toMatchObject([{ question: '5 7', contrast: {} }, { question: '15 17', answer: '32', contrast: {} }])
  expect(await convertFor('listenheartcal')).toMatchObject([{ question: '15 17', answer: '32', contrast: { question: ['5', '7'], answer: '12', format: '5+7=' } }])
})

// In the first row the missing multiplier is the answer 8, so the equation is ( )x7=56 and `key`
// is 'o'. A missing product gets no brackets: 7x8=. Thousands separators appear only in `format`,
// so 1234 stays unchanged in the question text. The last two rows show that `ansCol` is filled
// only if both partial numbers are present.
it.each<[string, GenerationCallName, object, boolean, object]>([
  ['九九口诀', 'jiujiuFormulaApi', { multiplier: '', multiplicand: 7, product: 56, answer: 8 }, true, { question: '8 x7', answer: '8', format: '( )x7=56', isFill: true, fillCol: { o: '8', t: '7', tt: '56', f: '', key: 'o', fs: '( )' } }],
  ['九九口诀', 'jiujiuFormulaApi', { multiplier: 7, multiplicand: 8, product: '', answer: 56 }, true, { question: '7 x8', format: '7x8=', fillCol: { o: '7', t: '8', tt: '56', f: '', key: 'tt', fs: '' } }],
  ['九九口诀', 'jiujiuFormulaApi', { multiplier: '', multiplicand: 7, product: 56, answer: 8 }, false, { isFill: false }],
  ['1位数乘', 'placeMultipliApi', { multiplier: 9, multiplicand: 1234, product: 11106, answer: 11106 }, false, { question: '9 x1234', answer: '11106', format: '9x1,234=' }],
  ['错位相加', 'dislocationAddApi', { multiplier: 43, multiplicand: 3, product: 129, answer: 129, topic: ['12', '09'] }, false, { isDislocation: true, disCol: ['12', '09'] }],
  ['本个后进', 'behindMultipliApi', { multiplier: 25, multiplicand: 4, product: 100, answer: 100, thisNumber: '080', behindNumber: '120' }, false, { isAnsCol: true, ansCol: ['080', '120'] }],
  ['本个后进', 'behindMultipliApi', { multiplier: 25, multiplicand: 4, product: 100, answer: 100, thisNumber: '080' }, false, { isAnsCol: false, ansCol: [] }],
])('converts a multiplication from the service: %s %#', async (calsName, apiName, item, isFill, expected) => {
  // `isFill` is a setting of the stored service call, not a part of the returned item, so it is
  // passed in `apiParams`.
  expect(await convertItem('multidrillV2', calsName, apiName, item, {}, { isFill })).toMatchObject([expected])
})

// `type` selects the number to fill in: for 56÷8=7, 'bcs' asks for 56, 'cs' for 8 and 's' for 7. A
// remainder is added to the answer as 6......1, and without one the answer is just 6. The answer
// of 错位相减 is the remainder 0, not the quotient 6. In the last row `answer_str` takes precedence
// over the exact quotient 1543.125.
it.each<[string, GenerationCallName, object, object]>([
  ['有余填空', 'fillInRemainderApi', { dividend: 25, divisor: 4, quotient: 6, remainder: 1, type: 's' }, { question: '25 ÷4', answer: '6', format: '25÷4=( )......1', fillCol: { o: '25', t: '4', tt: '6', f: '1', key: 'tt', fs: '( )' } }],
  ['九九填空', 'jiujiuFillGapApi', { dividend: 56, divisor: 8, quotient: 7, type: 'cs' }, { question: '56 ÷8', answer: '8', format: '56÷( )=7' }],
  ['九九填空', 'jiujiuFillGapApi', { dividend: 56, divisor: 8, quotient: 7, remainder: 0, type: 'bcs' }, { answer: '56', format: '( )÷8=7', fillCol: { f: '0', key: 'o' } }],
  ['九九填空', 'jiujiuFillGapApi', { dividend: 56, divisor: 8, quotient: 7, type: 's' }, { answer: '7', format: '56÷8=', fillCol: { key: 'tt', fs: '' } }],
  ['有余除算', 'remainderDivisionApi', { dividend: 25, divisor: 4, quotient: 6, remainder: 1 }, { answer: '6......1', isRemainderBtn: true, format: '25÷4=' }],
  ['有余除算', 'remainderDivisionApi', { dividend: 24, divisor: 4, quotient: 6 }, { answer: '6', isRemainderBtn: false }],
  ['错位相减', 'dislocationMinusApi', { dividend: 24, divisor: 4, quotient: 6, remainder: 0, lines: ['24', '-24'] }, { answer: '0', isDislocation: true, disCol: ['24', '-24'] }],
  ['除算综合', 'divisionQuestionsApi', { dividend: 12345, divisor: 8, quotient: 1543.125, answer_str: '1543.13' }, { question: '12345 ÷8', answer: '1543.13', format: '12,345÷8=' }],
])('converts a division from the service: %s %#', async (calsName, apiName, item, expected) => {
  expect(await convertItem('dividedrillV2', calsName, apiName, item)).toMatchObject([expected])
})

// The standard determines the path, and the mode determines `identify_train`. The level 段位 has no
// number, so `grade` is null. The first row shows that `spacial` has no effect on `train_type` in
// the mode 等级鉴定.
it.each([
  ['中珠协珠心算鉴定·段位（2020年版）', '等级鉴定', '段位', ['multi'], 'addSubtract/rankDan', { grade: null, identify_train: 1, train_type: 0 }],
  ['中珠协珠心算鉴定·等级（2020年版）', '级别专项', '5', ['multi'], 'addSubtract/rankLevel', { grade: 5, identify_train: 2, train_type: 2 }],
  ['中珠协珠算鉴定·普通（2020年版）', '专项训练', '5', ['divis'], 'addSubtract/beadOrdinary', { train_type: 3 }],
  ['中珠协珠算鉴定·能手（2020年版）', '等级鉴定', '2', [], 'addSubtract/beadExpert', { grade: 2 }],
])('requests and converts the questions of a grading standard: %s, %s %s', async (standard, mode, level, spacial, path, expected) => {
  const apiParams = { data: { standard, mode, level, spacial } }
  // The add-subtract questions are nested one list deeper than the others. The question 1+2, which
  // has no `quality` field, must not appear in the result.
  const post = vi.fn(async () => ({ process: {
    addition_subtraction: [[{ list: [12, -5, 7], answer: 14, quality: true }], [{ list: [1, 2], answer: 3 }]],
    multiplication: [{ list: [23, 4], answer: 92, quality: true }],
    division: [{ list: [92, 4], answer: 23, quality: true }],
  } }))
  const qa = await generateV2(createCfg('leveldrillV2', { calsName: mode, apiName: 'levelIssueSetApi', apiParams }, { numberOfQuestion: 25 }), post)
  // Comparing the complete list of calls also proves that exactly one request was sent. Its
  // `number` is the 25 from the configuration.
  expect(post.mock.calls).toMatchObject([[path, { is_statistics: false, number: 25, ...expected }]])
  expect(qa.questions).toEqual([['12', '-5', '7'], ['23', 'x4'], ['92', '÷4']])
  // Unlike the equations of the other drills, these include the answer.
  expect(qa.qaInfo!.map(({ format }) => format)).toEqual(['12-5+7=14', '23x4=92', '92÷4=23'])
})

const createTag = (parentLabel: string, label: string, name = '') => ({ parentName: '', parentLabel, label, name })

it('generates questions of the formula type "old" on the device, and throws an error for an invalid selection', async () => {
  const post = vi.fn()
  const groups = getFormulaGroups(0, 'old')
  // Skips the first group. The second one contains the formula +1=+5-4 of the default tag.
  const [, groupOf5] = groups
  const allGroups = { selectedGroup: groups.at(-1) }
  // With `index` 1, `p2` determines the operands: two with 2 digits and one with 3. It takes
  // precedence over `digits` and `strokes`.
  const mixedLengths = { index: 1, p2: { digit2: 2, digit3: 1 } }
  const generate = (changes: object, cfgChanges: object = {}) => generateV2(createCfg('formulasV2', {
    calsName: '口诀训练',
    apiName: 'genQAFromFormulas',
    apiParams: { formulaType: 'old', order: 0, index: 0, digits: 1, strokes: 4, sameNum: 0, p2: {}, tags: [createTag('5p', '+1', '+1=+5-4')], selectedGroup: groupOf5, ...changes },
  }, cfgChanges), post)
  const twins = await generate({}, { calcType: 'lightningcal', options: { twins: true } })
  expect([twins.questions.length, twins.questions1.length]).toEqual([10, 10])
  const equalDigits = await generate({ digits: 3, sameNum: 1 })
  // Lists the operands that aren't one digit repeated three times, such as 331. 333 and -333 are
  // accepted.
  expect(equalDigits.questions.flat().filter(operand => !/^-?(\d)\1\1$/.test(operand))).toEqual([])
  // In the last group, a tag stands for a whole group, here the one with the label 5p.
  const fromAllGroups = await generate({ ...allGroups, ...mixedLengths, tags: [createTag('0100b', '5p')] })
  const fromOneGroup = await generate({ digits: 3, sameNum: 1, ...mixedLengths })
  for (const question of [...fromAllGroups.questions, ...fromOneGroup.questions])
    expect(question.map(operand => operand.replace('-', '').length).sort()).toEqual([2, 2, 3])
  // The three errors have different causes: a group label that doesn't exist, a formula name that
  // isn't in the group, and no selected group.
  await expect(generate({ ...allGroups, tags: [createTag('0100b', '没有')] })).rejects.toThrow('口诀分组不存在')
  await expect(generate({ tags: [createTag('5p', '+1', '没有')] })).rejects.toThrow('找不到DeepOrder')
  await expect(generate({ selectedGroup: undefined })).rejects.toThrow('请选择口诀子项')
  expect(post).not.toHaveBeenCalled()
})

it('requests twice as many questions for a drill that asks two at once, except for multiplications', async () => {
  // Returns as many items as requested, so the number of questions in the result reveals the
  // requested number.
  const post = vi.fn(async (_: string, { number, totalCount }: any) => ({
    process: Array.from({ length: number }, () => ({ list: [1, 2] })),
    list: Array.from({ length: totalCount }, () => ({ multiplier: 1, multiplicand: 2, product: 2, answer: 2 })),
    statistics: [7],
  }))
  const twoQuestionsAtOnce = { calcType: 'lightningcal', options: { twins: true } } as const
  const addSubtractDrill = createCfg('plminusV2', { calsName: '均匀题型', apiName: 'comprehensiveApi', apiParams: { number: 10 } }, twoQuestionsAtOnce)
  // The same configuration is used twice. If doubling changed the stored `number` in place, the
  // second run would request 40 questions instead of 20.
  for (let attempt = 0; attempt < 2; attempt++) {
    const { questions, questions1, qaInfo1, statistics } = await generateV2(addSubtractDrill, post)
    expect([questions.length, questions1.length, qaInfo1!.length, statistics]).toEqual([10, 10, 10, undefined])
  }
  // Multiplications keep the requested 10, so the second list stays empty. Their `statistics` are
  // passed on, whereas the add-subtract drill above leaves them out.
  const products = await generateV2(createCfg('multidrillV2', { calsName: '1位数乘', apiName: 'placeMultipliApi', apiParams: { totalCount: 10 } }, twoQuestionsAtOnce), post)
  expect(products).toMatchObject({ questions: { length: 10 }, questions1: [], statistics: [7] })
})

it('throws an error for an invalid service call and for an empty reply', async () => {
  // The call exists, but it belongs to add-subtract drills, so a division drill must reject it.
  const invalidCall = createCfg('dividedrillV2', { calsName: '九九填空', apiName: 'comprehensiveApi', apiParams: {} })
  await expect(generateV2(invalidCall, vi.fn())).rejects.toThrow('【除算训练】系统内部数据传递错误')
  const validCall = createCfg('plminusV2', { calsName: '均匀题型', apiName: 'comprehensiveApi', apiParams: { number: 10 } })
  await expect(generateV2(validCall, async () => ({ process: [] }))).rejects.toThrow('没有符合要求的题目')
})
