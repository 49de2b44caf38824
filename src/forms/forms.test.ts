/*
 * Drives the drill forms the way a user would and checks what comes out: the request for the
 * question service, the corrected record, the error message, or the training mode settings that
 * are offered. Most tests take a new record through `fillForm`, which sends each choice through
 * `changeValue`, and then hand the record to `params`, `questions`, `findError` or
 * `createDrillConfig`. The order of the choices is part of each case, because a later choice can
 * reset or limit an earlier one. Besides the tables with fixed expectations, one test sweeps
 * through both editions with extreme values and checks general rules after each choice. The random
 * source is the state that the tests share, and it is seeded again before each of them.
 */
import type { Field, FieldPath, FieldWithOptions, Option } from './fieldTypes'
import type { Form, MultiModeForm, Role } from './formTypes'
import type { LevelDrillParam } from '@/config/dataConfig/generatorSettings'
import type { LevelData, V2GenParams } from '@/config/dataConfig/serviceDrillParams'
import type { TrainingMode, TrainingModeSettings } from '@/config/trainingModes'
import { beforeEach, expect, it } from 'vitest'
import { isServiceMode } from '@/config/exercise'
import { createLocalModeSettings, createServiceModeSettings, createTaskModeSettings } from '@/config/trainingModes'
import { getExerciseQa } from '@/utils/questions/exercise'
import { getFormulaGroups, getFormulasOfGroup } from '@/utils/questions/selectableFormulas'
import { restoreFormChoices } from '@/utils/questions/v2/restoreFormChoices'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { addMissingDefaultValues } from './addMissingDefaultValues'
import { createDrillConfig, createTrainingModeConfig } from './drillConfig'
import { changeValue, getValueAt, getVisibleFields, resolveValue } from './form'
import * as forms from './index'
import { setupForms } from './setupForms'
import { createDefaultModeSettings, createTrainingModeForm, limitOperandsShownAsBeads } from './trainingModeForm'

// Runs before each test, and each row of a table counts as a test. So a row gets the same random
// numbers whether it runs alone or after others, and a failure can be reproduced.
beforeEach(() => setRandomSource(createSeededRandom(5)))

/**
 * The exports are functions that create a form, not forms. Tests call them again whenever they
 * need a form, so the role, the teaching order and the formula type can differ from case to case.
 */
const { plminusV2, multidrillV2, dividedrillV2, formulasV2, leveldrillV2, levelIdentify, levelSpecial, expertSpecial, formulas, leveldrill } = forms

/** Creates a new record and makes the choices one after the other, as a user does. */
function fillForm<R extends object>(form: Form<R>, ...choices: [path: FieldPath<R>, value: unknown][]) {
  // A new record for each call, so choices from one case can't leak into the next, even if both
  // use the same form object.
  const record = form.createRecord()
  // `changeValue` rather than `setValueAt`, so each choice also runs `adjustChoices` and the
  // clamping of visible numbers before the next one is made. Swapping two choices can therefore
  // give another record.
  for (const [path, value] of choices)
    changeValue(form, record, path, value)
  // Holds the corrected values, which can differ from the choices that were passed in.
  return record
}

/**
 * Asks for 10 questions, which is where the 10 in `number`, `totalCount` and `question_count` of
 * the expected requests comes from. Works for forms whose `apiParams` contain the record under
 * `params`.
 */
function getRequest<R extends object>(form: MultiModeForm<R>, record: R) {
  // Separates the record from the other parameters. Otherwise each expectation would be compared
  // with an object that also contains the raw form choices.
  const { apiName, apiParams: { params, ...sent } } = form.params(record, { ...createServiceModeSettings(), numberOfQuestion: 10 }) as any
  // `toBe` compares identity: the request must contain this very record, not a copy of it or a
  // part.
  expect(params).toBe(record)
  return { apiName, ...sent }
}

/**
 * The return type is needed because TypeScript would otherwise infer `string[]`, which doesn't fit
 * the pairs of path and value that the tables expect.
 */
const selectQuestionType = (name: string): ['calc', string] => ['calc', name]

// The expected objects are compared with `toMatchObject`, so they name just the parameters that a
// row is about, but arrays in them must have the same length. In the first rows the two numbers of
// digits stay at most 4 apart: a maximum of 9 raises the minimum to 5, and a minimum of 1 then
// lowers the maximum to 5. The number of operands follows: 5 to 9 gives 5 operands, one for each
// number of digits.
it.each<[Role, [string, unknown][], object]>([
  // The minimum and maximum numbers of digits correct each other, and the total number of operands follows them.
  ['student', [selectQuestionType('小数训练'), ['decimal.maxdigits', 9]], { num_min: 5, num_max: 9, num_total: 5 }],
  ['student', [selectQuestionType('小数训练'), ['decimal.maxdigits', 9], ['decimal.mindigits', 1]], { num_min: 1, num_max: 5 }],
  ['student', [selectQuestionType('小数训练'), ['decimal.maxdigits', 3], ['decimal.mindigits', 0]], { num_total: 3, digits_strokes: [1, 2, 3].map(few_digits => ({ few_digits, few_strokes: 1 })) }],
  ['teacher', [selectQuestionType('小数训练'), ['decimal.maxdigits', 3]], { num_total: 4, radix_point: 2, digits_strokes: [0, 1, 2, 3].map(few_digits => ({ few_digits, few_strokes: 1 })) }],
  ['student', [selectQuestionType('易错易混')], { question_type: 1, num_max: 3, num_total: 6, sort: 2 }],
  ['student', [selectQuestionType('易错易混'), ['fallibleMix.option', 2], ['fallibleMix.option', 3]], { num_min: 1, num_max: 2, num_total: 5, many_less_ten: 1 }],
  ['student', [selectQuestionType('易错易混'), ['fallibleMix.option', 3], ['fallibleMix.maxdigits', 5]], { num_min: 3, num_max: 5 }],
  ['teacher', [selectQuestionType('易错易混')], { num_total: 2, sort: 1 }],
  ['teacher', [selectQuestionType('易错易混'), ['fallibleMix.option', 2]], { num_max: 4, num_total: 3 }],
  ['teacher', [selectQuestionType('易错易混'), ['fallibleMix.maxdigits', 5], ['fallibleMix.option', 1]], { num_max: 3, num_total: 3 }],
  ['teacher', [selectQuestionType('易错易混'), ['fallibleMix.option', 2], ['fallibleMix.option', 3], ['fallibleMix.maxdigits', 4]], { digits_strokes: [[2, 2], [3, 1], [4, 1]].map(([few_digits, few_strokes]) => ({ few_digits, few_strokes })) }],
  ['student', [selectQuestionType('易错易混'), ['fallibleMix.option', 4], ['fallibleMix.group', [3, 1]]], { apiName: 'easyMixBeadsApi', number: 10, strokes_num: 2, type: 1, groups_and: [3, 1] }],
  ['student', [selectQuestionType('易错易混'), ['fallibleMix.option', 4], ['fallibleMix.group', [3]], ['fallibleMix.type', 2]], { groups_and: [] }],
  ['student', [selectQuestionType('易错易混'), ['fallibleMix.option', 4], ['fallibleMix.type', 2], ['fallibleMix.strokeCount', 3]], { groups_and: expect.arrayContaining([7, 8]) }],
  ['student', [selectQuestionType('扩位提速')], { add_number: 1, num_total: 5, identical: false, how_many: 2, questionForm: 1 }],
  ['student', [selectQuestionType('扩位提速'), ['extendDigit.option', 3]], { add_number: 0, num_min: 1 }],
  ['teacher', [selectQuestionType('扩位提速')], { num_max: 1, num_total: 5, questionForm: 3 }],
  ['teacher', [selectQuestionType('扩位提速'), ['extendDigit.addNum', 4], ['extendDigit.option', 1]], { add_number: 4 }],
  ['teacher', [selectQuestionType('扩位提速'), ['extendDigit.option', 3]], { add_number: 0, num_min: 2, num_max: 2 }],
  ['student', [selectQuestionType('扩位提速'), ['extendDigit.option', 4], ['extendDigit.array', ['3', '5', '8']]], { apiName: 'fixedLoopApi', num_array: '3,5,8', loop_count: 1, type: 1 }],
  ['student', [selectQuestionType('随机题型')], { uniform_random: 2 }],
  // Selecting a question type resets its choices.
  ['student', [['uniformity.mode', 3], selectQuestionType('均匀题型')], { number: 10, uniform_random: 1, question_type: 1, sort: 2, multiple_gear: [1], basic_advanced: false, several: [0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0] }],
])('requests the 加减综合 questions that a %s has chosen: %j', (role, choices, expected) => {
  // The role matters for the defaults too: for 易错易混 without further choices, a student's request
  // has 6 operands and a teacher's has 2.
  const form = plminusV2(role)
  expect(getRequest(form, fillForm(form, ...choices as any))).toMatchObject(expected)
})

// Two things are easy to miss here. Lowering `oneDigitMulti.multiplicand` from 4 to 3 also lowers
// the number of zeros, from 3 to 2. And in the last row, the decimals entered for the form's
// `multiplicand` arrive in `multiplierConfig`, while `multiplicandConfig` keeps 0: the form and
// the request use these two names the other way round.
it.each<[Role, [string, unknown][], object]>([
  ['student', [selectQuestionType('单积一口清')], { apiName: 'placeMultipliApi', totalCount: 10, formula: [2, 5], multiplierCount: 5, keepZero: 2, zeroCount: 2, placeType: 1 }],
  ['student', [selectQuestionType('单积一口清'), ['onetick.multiplicand.type', 3]], { zeroCount: 2 }],
  ['teacher', [selectQuestionType('单积一口清'), ['onetick.multiplicand.type', 3]], { formula: [2, 4], zeroCount: 1 }],
  ['student', [selectQuestionType('1位数乘'), ['oneDigitMulti.multiplicandType', 2], ['oneDigitMulti.multiplicand', 3]], { keepZero: 2, zeroCount: 1 }],
  ['student', [selectQuestionType('1位数乘'), ['oneDigitMulti.multiplicand', 4], ['oneDigitMulti.includeZeroNum', 3], ['oneDigitMulti.multiplicand', 3]], { zeroCount: 2 }],
  ['student', [selectQuestionType('1位数乘'), ['oneDigitMulti.multiplicandType', 3]], { zeroCount: 0 }],
  ['student', [selectQuestionType('2位数乘')], { placeType: 2, keepZero: 2, zeroCount: 1 }],
  ['student', [selectQuestionType('乘算综合'), ['multiSynthesis.multiplicand.frac', 1], ['multiSynthesis.alternate', true]], { multiplierConfig: { numberCount: 3, decimalCount: 1, keepZero: 2, zeroCount: 1 }, multiplicandConfig: { decimalCount: 0 }, isInterchange: true }],
])('requests the 乘算训练 questions that a %s has chosen: %j', (role, choices, expected) => {
  const form = multidrillV2(role)
  expect(getRequest(form, fillForm(form, ...choices as any))).toMatchObject(expected)
})

// Some rows revise an earlier choice to show which value gives way. With dividend 3 and divisor 3,
// a later dividend of 2 pulls the divisor down to 2. In the last row, `cbj` is selected first, and
// the divisor's decimal chosen afterwards moves the selection to `cj`.
it.each<[Role, [string, unknown][], object]>([
  ['student', [selectQuestionType('估商训练'), ['guessfisrtquotient.dividend', 3], ['guessfisrtquotient.divisor', 3], ['guessfisrtquotient.dividend', 2]], { apiName: 'appraiserApi', question_count: 10, bcs_count: 2, cs_count: 2 }],
  ['student', [selectQuestionType('估商训练'), ['guessfisrtquotient.type2', ['csgs1']]], { options: { csgs: 0, csgs_1: 1, csgs_2: 0 } }],
  ['student', [selectQuestionType('1位数除'), ['oneDigitDivide.mode', 2]], { model: 2, bcs_count: 3, quotient: 2, cs_list: [2, 3, 4, 5, 6, 7, 8, 9], options: { big: 1, small: 1, zero: 0, no_zero: 1, random: 0 } }],
  ['student', [selectQuestionType('有余除算')], { model: 2, options: { big: 1, small: 0 } }],
  ['student', [selectQuestionType('有余除算'), ['remainderDivide.diy2.divisor', 3], ['remainderDivide.diy2.quotient', 4]], { cs_count: 3, quotient_count: 4 }],
  ['teacher', [selectQuestionType('有余除算')], { model: 1, quotient_count: 1, options: { big: 1, small: 1 } }],
  ['student', [selectQuestionType('除算综合'), ['divideSynthesis.mode', 2]], { model: 2, bcs_count: 1, quotient_count: 2, dividend_decimal: 0, answer_decimal: 0, single_choice: { cj: 0, cbj: 0, zc: 1 } }],
  ['student', [selectQuestionType('除算综合'), ['divideSynthesis.mode', 2], ['divideSynthesis.diy2.divisorFrac', 1], ['divideSynthesis.diy2.quotientFrac', 2]], { divisor_decimal: 1, quotient_decimal: 2 }],
  ['student', [selectQuestionType('除算综合'), ['divideSynthesis.diy1.dividendFrac', 1], ['divideSynthesis.diy1.type', 'cbj'], ['divideSynthesis.diy1.divisorFrac', 1]], { single_choice: { cj: 1, cbj: 0, zc: 0 } }],
])('requests the 除算训练 questions that a %s has chosen: %j', (role, choices, expected) => {
  const form = dividedrillV2(role)
  expect(getRequest(form, fillForm(form, ...choices as any))).toMatchObject(expected)
})

/**
 * The first three groups in teaching order 0, each as its list of tags. These lists are read by
 * position below, so `directMoveTags![2]` is the third formula of the first group, and a changed
 * order of groups or formulas changes what the rows select.
 */
const [directMoveTags, fiveFormulaTags, tenFormulaTags] = getFormulaGroups(0, 'new').map(getFormulasOfGroup)
/**
 * The formulas of the last four groups in one flat list. The rows pick from it by index, so the
 * indexes count across the borders of the groups.
 */
const carryTags = getFormulaGroups(0, 'new').slice(-4).flatMap(getFormulasOfGroup)
/** Tags of whole groups: 6~9的组合 in the group 40进50, and 5的组合 and 100退90 in the group 综合口诀. */
const wholeGroupTags = [[-5, 1], [-1, 1], [-1, -1]].map(([group, formula]) => getFormulasOfGroup(getFormulaGroups(0, 'old').at(group!)!).at(formula!)!)

// The tags a user selects are distributed over several lists of the request by their kind, and
// keep the order of selection: the third and then the first formula of the group for ten give
// `['3', '1']`. With `index` 1, the request has counts per number of digits instead: 2, 0 and 1
// become `[2, 0, 1, 0, 0, 0]`. The title contains the row number, not the choices.
it.each<[Role, [string, unknown][], object]>([
  ['student', [], { apiName: 'formulasApi', straight: ['0-4'], twice_digit: [], type: 1, several: [], few_wei: 2, few_bi: 2, sort: 2, number: 10 }],
  ['teacher', [], { few_wei: 1, few_bi: 3 }],
  ['student', [['tags', [carryTags[1], carryTags[2]]]], { straight: [], full_break_five: [], advance_retreat: [], combination: [], twice_digit: ['50_40', '90_100'] }],
  ['student', [['tags', [directMoveTags![2], directMoveTags![1], fiveFormulaTags![2], tenFormulaTags![2], tenFormulaTags![0]]]], { straight: ['6', '1-5'], full_break_five: ['3'], advance_retreat: ['3', '1'] }],
  ['teacher', [['tags', wholeGroupTags]], { straight: [], full_break_five: ['1', '2', '3', '4'], advance_retreat: [], combination: ['6', '7', '8', '9'], twice_digit: ['40_50', '100_90'] }],
  ['student', [['index', 1], ['param2.digit1', 2], ['param2.digit2', 0], ['param2.digit3', 1]], { type: 2, several: [2, 0, 1, 0, 0, 0] }],
  ['student', [['advance', true], ['digits', 1]], { few_wei: 1, basic_advanced: true }],
])('requests the 口诀训练 questions that a %s has chosen: %#', (role, choices, expected) => {
  // `getRequest` isn't used here, so these rows don't demand that the record is stored in
  // `apiParams.params`. The parameters are flattened next to `apiName`, so that the expected
  // objects have the same shape as in the tables above.
  const form = formulasV2(role, 0)
  const { apiName, apiParams } = form.params(fillForm(form, ...choices as any), { ...createServiceModeSettings(), numberOfQuestion: 10 }) as V2GenParams
  expect({ apiName, ...apiParams }).toMatchObject(expected)
})

// The first half compares the titles: a `Set` drops duplicates, so its size equals the length of
// the list just if no two screens share a title. The second half checks that both arguments end up
// in the record, where the rest of the form can read them.
it('each set-up screen has its own form, and that of 口诀训练 uses the teaching order and the type of the formulas', () => {
  const titles = Object.values(setupForms).map(createForm => createForm(0, 'new').title)
  // If two keys of `setupForms` led to the same form, the set would be smaller than the list.
  expect(new Set(titles).size).toBe(titles.length)
  expect(setupForms.formulasV2(3, 'old').createRecord()).toMatchObject({ order: 3, formulaType: 'old' })
})

// Checks a round trip: choices, then the stored request, then choices again. The values differ
// from the defaults on purpose of the check: order 5, type "old", and counts of 2, 0 and 1, which
// are stored as the list `[1, 1, 3]`, two operands with one digit and one with three.
it('clears the formulas when another group is selected, and restores the form of a stored task (formula type "old")', () => {
  const form = formulasV2('student', 5, 'old')
  // `selectedGroup` comes last because selecting a group clears the formulas. The other choices
  // must survive it, as the stored request below shows.
  const record = fillForm(form, ['sameNum', true], ['index', 1], ['param2.digit1', 2], ['param2.digit2', 0], ['param2.digit3', 1], ['selectedGroup', '综合口诀'])
  // The error proves that the formulas are gone: with none selected, the form asks the user to
  // choose some.
  expect(form.findError!(record)).toBe('请选择口诀子项')
  const combinedGroup = getFormulaGroups(5, 'old').at(-1)!
  // `slice(1, 2)` instead of an index, because the field expects a list. It contains the second
  // formula of the group.
  changeValue(form, record, 'tags', getFormulasOfGroup(combinedGroup).slice(1, 2))
  const stored = form.params(record, { ...createServiceModeSettings(), numberOfQuestion: 10 }) as V2GenParams
  expect(stored).toMatchObject({ apiName: 'genQAFromFormulas', apiParams: { param2: [1, 1, 3], sameNum: 1, selectedGroup: combinedGroup, tags: [{ parentLabel: '0100b', label: '5p' }] } })
  // The form that supplies the missing defaults is created for another role and without order 5 or
  // type "old". So what the record knows about these must come from the stored request, and a
  // value lost on the way would show up as a difference.
  expect(addMissingDefaultValues(formulasV2('teacher'), restoreFormChoices(stored)!)).toEqual(record)
})

// A list of types is passed as a whole, as a field with several options does, so `['plus',
// 'plmin']` means that `plmin` was added to `plus`. If the two can't be combined, the newly added
// one stays and the older one is dropped.
it('deselects question types that can\'t be combined or that the level doesn\'t offer', () => {
  const standard = (name: string): ['standard', string] => ['standard', `中珠协${name}（2020年版）`]
  const levels = leveldrillV2('student')
  // Selects 级别专项 first, so that the choices that follow are made while the form is in practice
  // mode.
  const getSelectedTypes = (...choices: [FieldPath<LevelData>, unknown][]) => fillForm(levels, ['mode', '级别专项'], ...choices).spacial
  expect(getSelectedTypes(['spacial', ['plus']], ['spacial', ['plus', 'plmin']])).toEqual(['plmin'])
  // This row and the next differ only in the standard chosen at the end. Level 5 keeps `divis`
  // under one standard and loses it under the other, so the offer depends on both values, and
  // changing the standard must check the selection again.
  expect(getSelectedTypes(['level', '5'], ['spacial', ['divis']], standard('珠算鉴定·普通'))).toEqual([])
  expect(getSelectedTypes(['level', '5'], ['spacial', ['divis']], standard('珠算鉴定·能手'))).toEqual(['divis'])
  expect(getSelectedTypes(['spacial', ['plus']], ['level', '10'])).toEqual([])
  expect(levels.findError!(fillForm(levels, ['mode', '级别专项']))).toBe('需要选择附加项才能开始')

  // Not the same rules as above: here `plmin` and `plus` can be selected together, while adding
  // `plus` to `multi` and `divis` removes both. Changing the level from 1 to 2 clears the
  // selection.
  const selectTypes = (...choices: [FieldPath<LevelDrillParam>, unknown][]) => fillForm(levelSpecial(), ['level', 1], ...choices).spacial
  expect(selectTypes(['spacial', ['multi']], ['spacial', ['multi', 'divis']], ['spacial', ['multi', 'divis', 'plus']])).toEqual(['plus'])
  expect(selectTypes(['spacial', ['plmin']], ['spacial', ['plmin', 'plus']])).toEqual(['plmin', 'plus'])
  expect(selectTypes(['spacial', ['plmin']], ['level', 2])).toEqual([])
  // Gives one number per visible field: the number of options for a field of kind `several`, and 0
  // for another kind. So `[0, 3]` means that the second of two visible fields offers three types.
  // The record is filled twice with the same choice, once for the visible fields and once for the
  // options.
  const countOfferedTypesAtLevel6 = (form: Form<LevelDrillParam>) => getVisibleFields(form.fields, fillForm(form, ['level', 6])).map(field => field.kind === 'several' ? resolveValue(field.options, fillForm(form, ['level', 6])).length : 0)
  expect([countOfferedTypesAtLevel6(levelSpecial()), countOfferedTypesAtLevel6(expertSpecial())]).toEqual([[0, 3], [0, 4]])
})

// The same form can ask quite different questions, so its properties have to be computed from the
// record. An exam counts as `chain`, while practice takes its kind from the selected type.
it('chooses the training modes and layouts of level questions by their type', () => {
  const levels = leveldrillV2('student')
  const getQuestionProperties = (...choices: [FieldPath<LevelData>, unknown][]) => levels.questions(fillForm(levels, ...choices))
  expect(getQuestionProperties()).toMatchObject({ kind: 'chain', exam: true, strokes: 3, written: [] })
  expect(getQuestionProperties(['mode', '级别专项'], ['spacial', ['multi']])).toMatchObject({ kind: 'whole', exam: false, written: expect.arrayContaining(['听珠算']) })
  // Returns to the exam after `multi` was selected. The earlier selection must no longer affect
  // the properties, so the result is `chain` again, as for a new record.
  expect(getQuestionProperties(['mode', '级别专项'], ['spacial', ['multi']], ['mode', '等级鉴定'])).toMatchObject({ kind: 'chain', written: [] })
  // `Infinity` means that the questions set no upper limit for the number of operands shown as
  // beads.
  expect(getQuestionProperties(['standard', '中珠协珠心算鉴定·段位（2020年版）']).strokes).toBe(Infinity)

  expect(levelIdentify().questions(levelIdentify().createRecord())).toMatchObject({ exam: true, layouts: ['看心算'], modes: ['看心算', '听心算', '看珠算'] })
  // Practice without a selected type counts as `chain`, with up to 15 operands as beads. As soon
  // as `multi` is selected, the kind becomes `whole` and another training mode gets the choice of
  // layout.
  const getPracticeProperties = (spacial: string[]) => expertSpecial().questions(fillForm(expertSpecial(), ['spacial', spacial]))
  expect(getPracticeProperties([])).toMatchObject({ kind: 'chain', layouts: [], strokes: 15, written: ['看心算'] })
  expect(getPracticeProperties(['multi'])).toMatchObject({ kind: 'whole', layouts: ['看珠算'] })
})

const { dbz, dsjj, twins, basic, drawbead, plminCalc, multiDivisCalc, settopic } = forms

// The bead pictures have no visible text, so the label is what a screen reader has to say. Each
// one must consist entirely of Chinese characters: a digit, a Latin letter or a space would fail
// the pattern.
it('screen readers say a Chinese name for each bead picture of 基本功', () => {
  const record = fillForm(basic(), ['calc', 'kanzhuxieshu'])
  const pictureField = getVisibleFields(basic().fields, record).find(({ path }) => path === 'kanzhuxieshu.graph')
  const pictures = (pictureField as FieldWithOptions<typeof record>).options as readonly Option[]
  // Compares two lists of equal length, where the second contains a matcher for each label. A
  // failure then shows the offending label with its position, which a single true or false
  // wouldn't.
  expect(pictures.map(({ label }) => label)).toEqual(pictures.map(() => expect.stringMatching(/^\p{Script=Han}+$/u)))
})

// Many of these numbers can be recomputed. Five 1-digit and three 3-digit operands give an
// estimate of 3 + log10(3) + 1 = 4.48, rounded up to 5, although their largest sum, 3042, has 4
// digits. For 200 operands of 8 digits, both ways give 11. The base numbers are sums of the range:
// 10 to 14 gives 60, 1 to 9 gives 45 and 1 to 141 gives 10011. A corrected number grows when it
// has to, but doesn't shrink again while it is within its limits.
it.each<[string, Form<any>, [string, unknown][], object]>([
  // In 连减 the first operand must be long enough for all subtractions.
  ['连减 sets the number of digits of the first operand', plminCalc(), [['plmin.mode', 'minus']], { fdigits: 3 }],
  ['there is no additional first operand after 连减 is deselected', plminCalc(), [['plmin.mode', 'minus'], ['plmin.mode', 'plus']], { fdigits: 0 }],
  ['the first operand has 5 digits for 3-digit operands', plminCalc(), [['plmin.digits.digit2', 0], ['plmin.digits.digit1', 5], ['plmin.digits.digit3', 3], ['plmin.mode', 'minus']], { fdigits: 5 }],
  ['the first operand has 11 digits for 200 operands of 8 digits', plminCalc(), [['plmin.digits.digit2', 0], ['plmin.mode', 'minus'], ['plmin.digits.digit8', 200]], { fdigits: 11 }],
  ['the first operand stays long when other operands are removed', plminCalc(), [['plmin.mode', 'minus'], ['plmin.digits.digit5', 2], ['plmin.digits.digit5', 0]], { fdigits: 7 }],
  ['a child can choose a first operand that is too short', drawbead('student'), [['plmin.mode', 'minus']], { fdigits: 0 }],
  ['the first operand has 4 digits in a teacher\'s 画珠训练', drawbead('teacher'), [['plmin.mode', 'minus'], ['plmin.digits.digit1', 5], ['plmin.digits.digit2', 3]], { fdigits: 4 }],

  ['the maximum number of digits of a factor follows the minimum', multiDivisCalc(), [['multi.mode', 'repeat'], ['multi.repeat.mindigits', 5]], { maxdigits: 5, strokes: 3 }],
  ['selecting the same type again resets a child\'s form', multiDivisCalc(), [['multi.diy.multiplicand.digits', 5], ['multi.mode', 'diy']], { diy: { multiplicand: { digits: 1 } } }],
  ['selecting the same type again changes nothing for a teacher', settopic(), [['calc', '乘算'], ['multi.diy.multiplicand.digits', 5], ['multi.mode', 'diy']], { diy: { multiplicand: { digits: 5 } } }],
  ['the divisor gets the decimals of the dividend', multiDivisCalc(), [['calc', '除算'], ['divis.diy1.dividend.frac', '2']], { diy1: { divisor: { frac: '2' } } }],
  ['the dividend gets the decimals of the divisor for 除得尽', multiDivisCalc(), [['calc', '除算'], ['divis.diy1.quotient', 'indivisible'], ['divis.diy1.dividend.frac', '2'], ['divis.diy1.quotient', 'divisible']], { diy1: { dividend: { frac: '0' } } }],

  // The base number must be large enough for all subtractions.
  ['the end of the range and the base number follow its start', dbz('student'), [['plminus', 'minus'], ['minus.start', 10]], { minus: { basics: 60, start: 10, end: 14 } }],
  ['the base number stays when the range becomes smaller', dbz('student'), [['plminus', 'minus'], ['minus.end', 9], ['minus.end', 5]], { minus: { basics: 45, end: 5 } }],
  ['the base number exceeds its maximum for a large range', dbz('student'), [['plminus', 'minus'], ['minus.end', 141]], { minus: { basics: 10011 } }],
  ['the end of the range exceeds its maximum for the highest start', dbz('teacher'), [['plus.start', 999]], { plus: { end: 1003 }, speed: 'fast' }],
  ['an interval of 0 stays when 看打 is selected', dbz('student'), [['intervalDuration', 0], ['bType', 'kd']], { intervalDuration: 0 }],
  ['the start number is large enough for all subtractions', dsjj('teacher'), [['plminus', 'minus'], ['minus.destiny', 3], ['minus.count', 11], ['minus.count', 1]], { minus: { startNumber: 33 } }],
  ['the maximum number of digits of an operand follows the minimum', twins(), [['min', 4]], { max: 4 }],

  ['the maximum number of digits follows the minimum', basic(), [['timer.min', 5]], { timer: { max: 5 } }],
  ['the minimum number of digits follows the maximum', basic(), [['timer.max', 2]], { timer: { min: 2 } }],
  ['selecting another drill resets all settings', basic(), [['calc', 'tingshuxieshu'], ['tingshuxieshu.max', 7], ['calc', 'timer'], ['calc', 'tingshuxieshu']], { tingshuxieshu: { max: 1 } }],
  ['selecting the same drill again changes nothing', basic(), [['timer.max', 7], ['calc', 'timer']], { timer: { max: 7 } }],
])('corrects a record after a choice: %s (%#)', (_, form, choices, expected) => {
  // The rows use forms with unrelated records, so the record is untyped here and the next lines
  // look for the part that a row is about.
  const record = fillForm(form, ...choices)
  const { plmin, multi, divis } = record
  // The dot in `plmin.` is necessary: the path `plminus` of other forms starts with the same
  // letters, but those rows compare the whole record. `divis` is tested before `multi` because one
  // form has paths for both. For repeated factors, the expected values are one level deeper, in
  // `multi.repeat`. A record without `multi` is compared as a whole.
  const block = choices.some(([path]) => path.startsWith('plmin.')) ? plmin : choices.some(([path]) => path.startsWith('divis')) ? divis : record.multi?.mode === 'repeat' ? multi.repeat : multi ?? record
  expect(block).toMatchObject(expected)
})

// Shows the two steps between typing and storing. `clean` turns the full-width digits and the
// full-width comma into normal ones and drops the letter, which leaves two commas in a row. `read`
// then splits the text and skips the empty piece between them. The `|` inside a number stays for a
// student and is removed for a teacher.
it.each<[Role, string, string[]]>([
  ['student', '12|5,,8', ['12|5', '8']],
  ['teacher', '125,,8', ['125', '8']],
])('converts the text that a %s types to a list of numbers', (role, typed, array) => {
  const form = plminusV2(role)
  // The text field appears after option 4 of 扩位提速 is selected, so it has to be looked up among the
  // visible fields of a filled record. The cast gives access to `clean` and `read`.
  const field = getVisibleFields(form.fields, fillForm(form, ['calc', '扩位提速'], ['extendDigit.option', 4])).find(({ kind }) => kind === 'text') as Extract<Field<object>, { kind: 'text' }>
  expect(field.clean!('1２|5，a,８')).toBe(typed)
  expect(field.read(typed)).toEqual(array)
})

// `findError` receives a record that has already been corrected, so most cases here are
// combinations in which each single value is within its limits and the conflict lies between
// several of them.
it('returns an error message if no questions can be made from the choices', () => {
  const addSubtractForm = plminusV2('student')
  const multiplicationForm = multidrillV2('student')
  // Builds a record with the given values and returns the message for it. The remaining values are
  // the defaults of 乘算综合.
  const getDecimalMultiplicationError = (multiplicand: object, moreSettings: object = {}) => {
    const record = fillForm(multiplicationForm, ['calc', '乘算综合'])
    // Writes directly into the record and skips `changeValue`. Otherwise the form could correct
    // the values before `findError` sees them, and the message under test would never appear.
    Object.assign(record.multiSynthesis.multiplicand, multiplicand)
    Object.assign(record.multiSynthesis, moreSettings)
    return multiplicationForm.findError!(record)
  }
  expect(addSubtractForm.findError!(addSubtractForm.createRecord())).toBeUndefined()
  // The default has two operands with 2 digits and none of another length, so emptying this one
  // number leaves a question without operands.
  expect(addSubtractForm.findError!(fillForm(addSubtractForm, ['uniformity.digits.digit2', 0]))).toBe('不能生成零个n位数，请重新配置')
  expect(addSubtractForm.findError!(fillForm(addSubtractForm, ['calc', '扩位提速'], ['extendDigit.option', 4]))).toBe('数组不能为空')
  expect(plminusV2('teacher').findError!(fillForm(plminusV2('teacher'), ['calc', '易错易混'], ['fallibleMix.digits.digit1', 0], ['fallibleMix.digits.digit2', 0]))).toBe('不能生成零个n位数，请重新配置')
  expect(formulasV2('teacher').findError!(fillForm(formulasV2('teacher'), ['index', 1]))).toBe('不能生成零个n位数，请重新配置')
  expect(formulasV2('teacher').findError!(fillForm(formulasV2('teacher'), ['tags', carryTags]))).toMatch(/^“.+”没有合适的题目，请增加笔数或位数$/)
  // The position 1 must belong to the group that is selected by name in the next line, because
  // `tags` are the formulas of the selected group.
  const formulasOfFive = getFormulasOfGroup(getFormulaGroups(0, 'old')[1]!)
  expect(formulasV2('teacher', 0, 'old').findError!(fillForm(formulasV2('teacher', 0, 'old'), ['selectedGroup', '5的组合'], ['tags', formulasOfFive], ['strokes', 1]))).toContain('用1位出题至少要有2口')
  const allGroupTags = getFormulasOfGroup(getFormulaGroups(0, 'old').at(-1)!)
  // The same formulas with another number of digits: 1 digit has no question for 40进50, 2 digits
  // have. So the message depends on the digits, not on the selection of formulas.
  const getErrorForDigitCount = (digits: number) => formulasV2('teacher', 0, 'old').findError!(fillForm(formulasV2('teacher', 0, 'old'), ['selectedGroup', '综合口诀'], ['tags', allGroupTags], ['digits', digits]))
  expect(getErrorForDigitCount(1)).toBe('“40进50”没有合适的题目，请增加笔数或位数')
  expect(getErrorForDigitCount(2)).toBeUndefined()
  expect(forms.formulas().findError!(fillForm(forms.formulas(), ['formulasGroup', '40进50'], ['formulasSelected', ['10的组合']], ['params1.strokes', 4]))).toBe('“10的组合”没有合适的题目，请增加笔数或位数')
  // Two rules are broken here: 0 digits and 0 decimals, and 9 decimals to keep, although the
  // maximum is 4. The expected message belongs to the first, which fixes the order of the checks.
  expect(getDecimalMultiplicationError({ digits: 0, type: 1 }, { answerRetain: 9 })).toBe('乘算1和小数位数不能同时为0')
  expect(getDecimalMultiplicationError({ digits: 1, frac: 1, type: 1 })).toBe('乘算1和小数都为1时不能含0')
  expect(getDecimalMultiplicationError({ digits: 1, type: 1 })).toBe('含“0”必须要乘算1和小数总位数大于等于2')
  // 9 digits and 4 decimals make 13, one more than the 12 that are allowed.
  expect(getDecimalMultiplicationError({ digits: 9, frac: 4 })).toBe('乘算1和小数总位数小于等于12')
  expect(getDecimalMultiplicationError({}, { answerRetain: 5 })).toBe('答案保留最大4位')

  // For forms of different types, so the paths are plain strings and aren't checked by TypeScript.
  // A mistyped last key would create a new property instead of changing the intended one.
  const getErrorMessage = (form: Form<any>, ...choices: [string, unknown][]) => form.findError!(fillForm(form, ...choices))
  expect(getErrorMessage(settopic())).toBe('不能生成零个n位数，请重新配置')
  expect(getErrorMessage(plminCalc(), ['plmin.frac.mode', '2'], ['plmin.digits.digit12', 1], ['plmin.frac.mode', '0'], ['plmin.digits.digit2', 0])).toBeUndefined()
  // The five entries below `plmin.frac.digits` don't count as operands. Without an entry in
  // `plmin.digits`, there is still nothing to calculate.
  expect(getErrorMessage(drawbead('student'), ['plmin.digits.digit2', 0], ['plmin.frac.mode', '1'], ['plmin.frac.digits.digit1', 5])).toBe('不能生成零个n位数，请重新配置')
  // Kept as a list so that the second check can add one choice to the same start. That `cbj`
  // removes the error shows that the limit for decimals depends on the type of question.
  const choicesWithTooManyDecimals: [string, unknown][] = [['calc', '除算综合'], ['divideSynthesis.diy1.dividendFrac', 3], ['divideSynthesis.diy1.answerRetain', 1]]
  expect(getErrorMessage(dividedrillV2('teacher'), ...choicesWithTooManyDecimals)).toBe('被除数的小数太多，请让答案多保留几位小数')
  expect(getErrorMessage(dividedrillV2('teacher'), ...choicesWithTooManyDecimals, ['divideSynthesis.diy1.type', 'cbj'])).toBeUndefined()
  // A dividend with 1 digit can't be divided by a divisor with 2 digits without a remainder. If
  // the quotient may be `indivisible`, the same numbers are accepted.
  const choicesWithLongDivisor: [string, unknown][] = [['calc', '除算'], ['divis.diy1.dividend.digits', 1], ['divis.diy1.divisor.digits', 2]]
  expect(getErrorMessage(multiDivisCalc(), ...choicesWithLongDivisor)).toBe('除数大于被除数，不能生成出得尽的数')
  expect(getErrorMessage(multiDivisCalc(), ...choicesWithLongDivisor, ['divis.diy1.quotient', 'indivisible'])).toBeUndefined()
})

/**
 * Selects option 4 before it fills the list, so the list is entered while its field is shown.
 * `more` comes last and can therefore override the choices made here.
 */
const selectLoop = (array: string[], more: [string, unknown][] = []): [string, unknown][] => [selectQuestionType('扩位提速'), ['extendDigit.option', 4], ['extendDigit.array', array], ['extendDigit.mode', 3], ...more]

// The rows come in pairs that lie on both sides of a limit: 5 repeated twice has no question,
// three times has one. 1, 2, 4 fails in ascending order but not in random order. The number with
// 30 digits is far beyond what a JavaScript number can represent exactly, and must not lead to a
// message.
it.each<[string, Form<any>, [string, unknown][], string | undefined]>([
  ['one number that is repeated twice', plminusV2('student'), selectLoop(['5'], [['extendDigit.loop', 2]]), '这些数没有可减的，请换几个数或增加循环次数'],
  ['one number that is repeated three times', plminusV2('student'), selectLoop(['5'], [['extendDigit.loop', 3]]), undefined],
  ['numbers in ascending order', plminusV2('student'), selectLoop(['1', '2', '4'], [['extendDigit.type', 2]]), '这样排序没有可减的数，请换一种排序'],
  ['the same numbers in random order', plminusV2('student'), selectLoop(['1', '2', '4']), undefined],
  ['very long numbers', plminusV2('teacher'), selectLoop(['9'.repeat(30), '1'], [['extendDigit.loop', 1]]), undefined],
  ['a one-digit dividend that is smaller than the divisor', dividedrillV2('student'), [selectQuestionType('估商训练'), ['guessfisrtquotient.dividend', 1], ['guessfisrtquotient.type1', ['small']]], '位数相同时只有“被大”，请改选题型'],
  ['1000 times 9 without a zero', dividedrillV2('student'), [selectQuestionType('1位数除'), ['oneDigitDivide.mode', 2], ['oneDigitDivide.diy2.quotient', 4], ['oneDigitDivide.diy2.divisor', ['9']], ['oneDigitDivide.diy2.type1', ['big']]], '没有这样的题目，请增加位数或改选题型'],
])('returns an error message only if there are no questions: %s', (_, form, choices, expectedMessage) => {
  // `toBe` also covers the rows that expect `undefined`, so a message that appears without reason
  // fails just like one that is missing.
  expect(form.findError!(fillForm(form, ...choices))).toBe(expectedMessage)
})

// Checks both sides of each switch. The field for 12-digit operands is hidden without decimals and
// visible with them, and scrolling changes from optional at 10 operands to required at 11.
it('operands with decimals can have more digits, and more than 10 operands scroll', () => {
  const form = plminCalc()
  const canHave12Digits = (decimals: string) => getVisibleFields(form.fields, fillForm(form, ['plmin.frac.mode', decimals])).some(({ path }) => path === 'plmin.digits.digit12')
  expect([canHave12Digits('0'), canHave12Digits('2')]).toEqual([false, true])
  const getScrolling = (operandCount: number) => form.questions(fillForm(form, ['plmin.digits.digit2', operandCount])).scrolling
  expect([getScrolling(10), getScrolling(11)]).toEqual(['may', 'must'])
})

// Three 9-digit operands and one 10-digit operand add up to as much as 12,999,999,996, so the
// first operand needs 11 digits. The computed limits are 11 for both ends, because the usual
// maximum of 8 gives way to a larger minimum.
it.each([plminCalc(), drawbead('student'), drawbead('teacher')])('generates 连减 questions with a first operand that is long enough: $title', (form) => {
  const record = fillForm(form as Form<any>, ['plmin.digits.digit9', 3], ['plmin.digits.digit10', 1], ['plmin.mode', 'minus'], ['plmin.fdigits', 12])
  // The generator throws if it can't find a first operand that is large enough. Twenty questions
  // give the random numbers more chances to produce an unfavourable combination than one would.
  expect(() => getExerciseQa(createDrillConfig(form as Form<any>, record, { ...createLocalModeSettings(), numberOfQuestion: 20 }, 'practice'))).not.toThrow()
})

/**
 * Expects that questions can be generated from the record, or that an error message says what the user must change.
 * Skips questions from the question service.
 */
function expectQuestions(form: Form<any>, record: object) {
  // A message from `findError` is an accepted outcome, so generating is tried only if the form
  // claims that there are questions.
  if (isServiceMode(form.mode) || form.findError?.(record))
    return
  // Declared outside the `try` because the answers are checked after it. That check must not run
  // inside, or its own failure would be caught and compared with the messages below.
  let questionSet
  try {
    // One question is enough here, because this runs after each round of the sweep for all forms
    // that don't use the question service.
    questionSet = getExerciseQa(createDrillConfig(form, record, { ...createLocalModeSettings(), numberOfQuestion: 1 }, 'practice'))
  }
  catch (error) {
    // Some conflicts are noticed only while generating. Two kinds of message are accepted, because
    // both tell the user what to change: the first as a complete text, the second by its ending.
    // Another error, such as a `TypeError`, fails and prints the record.
    return expect((error as Error).message, JSON.stringify(record)).toMatch(/^首笔位数不够大，请把首笔调大$|，请调整笔数或位数$/)
  }
  // An empty answer would mean that a question was created but couldn't be solved. The record is
  // passed as the message, so that a failure of the sweep can be reproduced.
  expect(questionSet.answers, JSON.stringify(record)).not.toContain('')
}

/** All forms of the student edition and of the teacher edition. */
const editions: { role: Role, name: string, form: Form<any> }[] = [
  ...Object.entries({ ...setupForms, oldFormulas: () => setupForms.formulasV2(3, 'old') }).map(([name, form]) => ({ role: 'student' as const, name, form: form(0, 'new') })),
  ...Object.entries({ ...forms, oldFormulas: () => formulasV2('teacher', 3, 'old') }).map(([name, form]) => ({ role: 'teacher' as const, name, form: form('teacher') as Form<any> })),
]

// Has no expected values of its own. It relies on the limits and options that the fields declare
// for the current record, so a new field or form is covered without a change here.
it.each(editions)('keeps all values valid after every choice: $name ($role)', ({ form }) => {
  // One record for the whole sweep. Values from one question type and one round stay in place for
  // the next, which also tests choices made in a form that has been used before.
  const record = form.createRecord()
  const questionTypeField = getVisibleFields(form.fields, record).find(field => field.path === 'calc')
  // A form without question types gets the list `[undefined]`, so the body still runs once, and
  // the block that selects a type is skipped.
  for (const questionTypeOption of questionTypeField?.kind === 'choice' ? resolveValue(questionTypeField.options, record) : [undefined]) {
    if (questionTypeOption) {
      changeValue(form, record, 'calc', questionTypeOption.value)
      expect(record.calc).toBe(questionTypeOption.value)
    }
    // Each round sets every field to its lowest or highest value, including fields that appear during the round.
    for (let round = 0; round < 8; round++) {
      // `calc` counts as edited from the start. Otherwise a round would switch to another question
      // type and the outer loop would no longer control which one is tested.
      const editedPaths = new Set(['calc'])
      // Ends when no visible, unlocked field is left that this round hasn't edited. Each pass adds
      // one path to the set, so a field isn't edited twice in a round, even if it disappears and
      // comes back.
      for (;;) {
        // Searches again after each choice, because the choice can show, hide or lock other
        // fields. A list made once per round would miss those that appear later.
        const field = getVisibleFields(form.fields, record).find(({ path, locked }) => !editedPaths.has(path) && !locked?.(record))
        if (!field)
          break
        const { path } = field
        editedPaths.add(path)
        // `undefined` stands for an empty number field. It must become the lower limit.
        if (field.kind === 'number')
          changeValue(form, record, path, round % 4 === 3 ? undefined : resolveValue(round % 2 ? field.min : field.max, record))
        if (field.kind === 'choice' || field.kind === 'cycle')
          changeValue(form, record, path, resolveValue(field.options, record)[Math.floor(round / 2) % resolveValue(field.options, record).length]!.value)
        // Checks all visible fields, not just the edited one, because the usual mistake is a
        // choice that leaves another field with a value it no longer allows.
        for (const visibleField of getVisibleFields(form.fields, record)) {
          const value = getValueAt(record, visibleField.path)
          const message = `${path} → ${visibleField.path} = ${value}`
          // Locked numbers are skipped, as in `clampVisibleNumbers`, which doesn't correct them
          // either. If a lower limit exceeds the upper one, the lower one wins, so a base number
          // may be above its usual maximum when a large range requires it.
          if (visibleField.kind === 'number' && !visibleField.locked?.(record))
            expect(value as number >= resolveValue(visibleField.min, record) && value as number <= Math.max(resolveValue(visibleField.min, record), resolveValue(visibleField.max, record)), message).toBe(true)
          if (visibleField.kind === 'choice' || visibleField.kind === 'cycle')
            expect(resolveValue(visibleField.options, record).map(({ value }) => value), message).toContain(value)
          // Every selected value must still be on offer. The order doesn't matter, and an empty
          // selection passes, because whether something must be selected is for `findError` to
          // decide.
          if (visibleField.kind === 'several')
            expect(resolveValue(visibleField.options, record).map(({ value }) => value), message).toEqual(expect.arrayContaining(value as unknown[]))
        }
      }
      // After the whole round, not after each choice: in between, the record is a mixture of old
      // and new extremes.
      expectQuestions(form, record)
    }
  }
})

/**
 * Fixes the number of operands at three, so that the expected settings don't depend on the
 * default.
 */
const threeTwoDigitOperands: [string, unknown] = ['uniformity.digits.digit2', 3]
/**
 * Selects the mode before the type, in the order in which a user sees them.
 */
const selectLevelPractice = (name: string): [string, unknown][] => [['mode', '专项训练'], ['spacial', [name]]]

/** Returns the labels of the settings that are visible for the selected training mode. */
function getSettingLabels(form: Form<any>, choices: [string, unknown][], modeSettings: TrainingModeSettings, isTeacher = false) {
  // `questions` is missing in a form for a single drill, so this works just for forms with
  // training modes. The questions decide which settings exist, and `modeSettings` decides which of
  // them are visible.
  const { fields } = createTrainingModeForm(form.questions!(fillForm(form, ...choices)), isServiceMode(form.mode), isTeacher)
  // Labels can depend on the settings, so they are resolved before they are joined. If nothing is
  // visible, the result is an empty text.
  return getVisibleFields(fields, modeSettings).map(({ label }) => resolveValue(label, modeSettings)).join(' ')
}

// The complete text is compared, so a row fails if a setting is missing, added or moved. The rows
// show how the questions limit the settings: decimals remove 影像笔数 from 马拉松, questions repeated
// with more digits lose 显示题目 and 过程影像, and repeated factors in 看珠算 leave nothing to set.
it.each<[string, Form<any>, [string, unknown][], TrainingMode, string]>([
  ['add-subtract questions', plminusV2('teacher'), [threeTwoDigitOperands], '看心算', '算式类型 展示时长 影像笔数'],
  ['add-subtract questions', plminusV2('teacher'), [threeTwoDigitOperands], '听心算', '语速 显示题目 报数间隔 过程影像'],
  ['add-subtract questions', plminusV2('teacher'), [threeTwoDigitOperands], '闪电算', '展示时长 间隔时长 影像笔数 过程影像 干扰模式 一脑双算'],
  ['add-subtract questions', plminusV2('teacher'), [threeTwoDigitOperands], '马拉松', '算式类型 配速 影像笔数'],
  ['add-subtract questions with decimals', plminusV2('teacher'), [selectQuestionType('小数训练')], '马拉松', '算式类型 配速'],
  ['questions that are asked again with more digits', plminusV2('teacher'), [selectQuestionType('扩位提速')], '听珠算', '语速 报数间隔'],
  ['formulas', formulasV2('teacher'), [], '马拉松', '配速 影像笔数'],
  ['multiplications', multidrillV2('teacher'), [], '看心算', '算式类型 展示时长'],
  ['multiplications', multidrillV2('teacher'), [selectQuestionType('错位相加')], '听心算', '语速 显示题目 报数间隔'],
  ['staggered rows', dividedrillV2('teacher'), [selectQuestionType('错位相减')], '看心算', '展示时长'],
  ['exams', leveldrillV2('teacher'), [], '听心算', '语速 显示题目 报数间隔'],
  ['additions of a level', leveldrillV2('teacher'), selectLevelPractice('plus'), '看心算', '算式类型 展示时长 影像笔数'],
  ['multiplications of a level', leveldrillV2('teacher'), [['level', '1'], ...selectLevelPractice('multi')], '看心算', '算式类型 展示时长'],
  ['level practice without a selected question type', leveldrillV2('teacher'), [['mode', '专项训练']], '看心算', '算式类型 展示时长'],
  ['add-subtract questions from the device', settopic(), [['plmin.digits.digit2', 3]], '看心算', '滚动方向 停留时长 影像笔数'],
  ['add-subtract questions from the device', settopic(), [['plmin.digits.digit2', 3]], '闪电算', '展示时长 间隔时长 影像笔数 过程影像 干扰模式 一脑双算'],
  ['multiplications from the device', settopic(), [selectQuestionType('乘算')], '听心算', '语速 显示题目 停留时长 算式类型'],
  ['multiplications with many factors', settopic(), [selectQuestionType('乘算'), ['multi.mode', 'repeat']], '看珠算', ''],
  ['formulas from the device', formulas(), [], '看心算', '是否滚动 停留时长 影像笔数'],
  ['divisions of a level from the device', leveldrill(), [['mode', '级别专项'], ['level', 1], ['spacial', ['divis']]], '马拉松', '配速 算式类型'],
])('shows a teacher the training mode settings for %s: %#', (_, form, choices, mode, expected) => {
  // The mode comes after the spread, so it replaces the one from the default settings.
  expect(getSettingLabels(form, choices, { ...createTaskModeSettings(isServiceMode(form.mode)), mode }, true)).toBe(expected)
})

// Compare with the teacher's table: a child sees 是否滚动 where a teacher chooses 算式类型 for the same
// multiplications. Repeated numbers hide 显示题目 here too, but a child keeps 过程影像.
it.each<[string, Form<any>, [string, unknown][], TrainingMode, string]>([
  ['multiplications', multidrillV2('student'), [], '看心算', '是否滚动 展示时长'],
  ['multiplications', multidrillV2('student'), [], '听珠算', '语速 显示题目 停留时长 算式类型'],
  ['repeated numbers', plminusV2('student'), [selectQuestionType('扩位提速'), ['extendDigit.option', 4]], '听心算', '语速 报数间隔 过程影像'],
  ['add-subtract questions from the device', plminCalc(), [], '闪电算', '停留时长 间隔时长 影像笔数 过程影像 干扰模式 一脑双算'],
  ['add-subtract questions from the device', plminCalc(), [], '看珠算', '算式类型'],
  ['formulas from the device', formulas(), [], '看心算', '是否滚动 展示时长 影像笔数'],
])('shows a child the training mode settings for %s: %#', (_, form, choices, mode, expected) => {
  // The spread applies to the result of the whole conditional, so the settings come either from
  // the service defaults or from the local ones, never from a mixture.
  expect(getSettingLabels(form, choices, { ...isServiceMode(form.mode) ? createServiceModeSettings() : createLocalModeSettings(), mode })).toBe(expected)
})

// `default` is a value of its own and means that the question type decides: staggered rows need a
// column, an ordinary multiplication gets a row. An explicit choice takes precedence, as the last
// row shows.
it.each<[string, Form<any>, [string, unknown][], TrainingModeSettings['watchHeartCal']['rollupdirect'], string]>([
  ['as the question type requires', multidrillV2('student'), [selectQuestionType('错位相加')], 'default', 'column'],
  ['as the question type requires', dividedrillV2('student'), [selectQuestionType('错位相减')], 'default', 'column'],
  ['as the question type requires', multidrillV2('student'), [], 'default', 'row'],
  ['as the child has chosen', multidrillV2('student'), [], 'column', 'column'],
])('lays out a multiplication or division %s: %#', (_, form, choices, rollupdirect, columnRow) => {
  const record = fillForm(form, ...choices)
  const modeSettings = createDefaultModeSettings(form, record, 'student')
  // Set after the defaults have been created, so that the row decides the value that
  // `createDrillConfig` has to translate into `columnRow`.
  modeSettings.watchHeartCal.rollupdirect = rollupdirect
  expect(createDrillConfig(form, record, modeSettings, 'practice').options).toMatchObject({ columnRow })
})

// The conflicts are tested from both sides where both settings can be changed. Beads need a
// column, so choosing beads changes `row` to `column`, and choosing `row` sets the beads to 0. The
// more recent choice wins in each row.
it.each<[FieldPath<TrainingModeSettings>, unknown, FieldPath<TrainingModeSettings>, unknown, unknown]>([
  ['watchHeartCal.rollupdirect', 'row', 'watchHeartCal.imagestrokes', 2, 'column'],
  ['watchHeartCal.imagestrokes', 2, 'watchHeartCal.rollupdirect', 'row', 0],
  ['marathon.imagestrokes', 2, 'marathon.rollupdirect', 'row', 0],
  ['listenHeartCal.isHideQuestion', true, 'listenHeartCal.showImage', true, false],
  ['lightningCal.imagestrokes', 2, 'lightningCal.showImage', true, 0],
  ['lightningCal.disturb', 'roll', 'lightningCal.showImage', true, 'none'],
  ['lightningCal.showImage', true, 'lightningCal.disturb', 'roll', false],
])('resets a training mode setting that conflicts with a new choice: %s = %j, then %s = %j', (firstPath, firstValue, secondPath, secondValue, expectedFirstValue) => {
  // The form is created once from the default questions. They have enough operands for 2 to be an
  // allowed number of beads, otherwise the first choice would be limited straight away.
  const modeForm = createTrainingModeForm(plminCalc().questions(plminCalc().createRecord()), false)
  const modeSettings = createLocalModeSettings()
  changeValue(modeForm, modeSettings, firstPath, firstValue)
  // Makes sure that the first value was really stored. Without this, a value that was rejected at
  // once would look as if the second choice had reset it.
  expect(getValueAt(modeSettings, firstPath)).toBe(firstValue)
  changeValue(modeForm, modeSettings, secondPath, secondValue)
  expect(getValueAt(modeSettings, firstPath)).toBe(expectedFirstValue)
})

// Differs from the child's form, where choosing `row` sets the number to 0. Here the settings keep
// 2, and the 0 is produced only when the drill is created.
it('keeps the number of beads if a teacher changes the direction of 马拉松, but uses it only in a column', () => {
  const form = plminusV2('teacher')
  const record = fillForm(form, ['uniformity.digits.digit1', 5])
  const modeForm = createTrainingModeForm(form.questions(record), true, true)
  const modeSettings = { ...createTaskModeSettings(true), mode: '马拉松' as const }
  changeValue(modeForm, modeSettings, 'marathon.imagestrokes', 2)
  // `row` has to come first: the 2 expected afterwards for `column` shows that the number survived
  // the change of direction.
  for (const [rollupdirect, imagestrokes] of [['row', 0], ['column', 2]] as const) {
    changeValue(modeForm, modeSettings, 'marathon.rollupdirect', rollupdirect)
    expect(createDrillConfig(form, record, modeSettings, 'practice', 'teacher').options).toMatchObject({ rollupdirect, imagestrokes })
  }
})

// Runs through one sequence of choices on the same settings, so each step starts from the result
// of the previous one. Three 3-digit operands are added to the two of the default, which gives 5
// operands and therefore at most 5 shown as beads.
it('limits the training mode settings to what the questions allow, and resets conflicting settings', () => {
  const form = plminusV2('student')
  const questions = form.questions(fillForm(form, ['uniformity.digits.digit3', 3]))
  expect(questions).toMatchObject({ strokes: 5, twins: true })
  const modeSettings = { ...createServiceModeSettings(), mode: '闪电算' as const }
  const modeForm = createTrainingModeForm(questions, true)
  changeValue(modeForm, modeSettings, 'lightningCal.disturb', 'barrier')
  // Showing beads conflicts with the chosen `barrier`, which falls back to `number`, and with
  // `twins`, which is switched off and locked.
  changeValue(modeForm, modeSettings, 'lightningCal.imagestrokes', 5)
  expect(modeSettings.lightningCal).toMatchObject({ imagestrokes: 5, disturb: 'number', twins: false })
  expect(getVisibleFields(modeForm.fields, modeSettings).find(({ path }) => path === 'lightningCal.twins')!.locked!(modeSettings)).toBe(true)
  // Written directly, because 马拉松 isn't the selected mode and its field is hidden. The next step
  // must limit hidden settings too.
  modeSettings.marathon.imagestrokes = 5
  // The new questions have 2 operands, so both numbers of beads drop from 5 to 2. `changeValue`
  // can't do this, because the settings stay untouched when the questions change.
  limitOperandsShownAsBeads(modeSettings, form.questions(form.createRecord()))
  expect([modeSettings.lightningCal.imagestrokes, modeSettings.marathon.imagestrokes]).toEqual([2, 2])
  // `changeValue` doesn't look at `locked`; that is up to the screen. Here `twins` is the newer
  // choice, so the beads give way and become 0.
  changeValue(modeForm, modeSettings, 'lightningCal.twins', true)
  expect(modeSettings.lightningCal).toMatchObject({ imagestrokes: 0, twins: true })

  // The copy with another mode leaves `modeSettings` at 闪电算, which the checks with multiplications
  // below still use. For the same add-subtract questions, `isColumnRow` depends on the mode; for a
  // multiplication it is true in 闪电算 as well.
  expect(createTrainingModeConfig({ ...modeSettings, mode: '听珠算' }, questions)).toMatchObject({ calcType: 'listenheartcal', isListen: true, isColumnRow: false })
  expect(createTrainingModeConfig({ ...modeSettings, mode: '画珠训练' }, questions)).toMatchObject({ calcType: 'drawbead', isColumnRow: true })
  expect(createTrainingModeConfig(modeSettings, multidrillV2('student').questions(multidrillV2('student').createRecord()))).toMatchObject({ isColumnRow: true })
  const repeatedMultiplication = fillForm(settopic(), selectQuestionType('乘算'), ['multi.mode', 'repeat'])
  expect(createTrainingModeConfig(modeSettings, settopic().questions(repeatedMultiplication))).toMatchObject({ isRepeatMulti: true })
})
