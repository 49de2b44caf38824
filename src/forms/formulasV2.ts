/**
 * Form of 口诀训练: addition and subtraction that practises selected bead formulas (口诀).
 *
 * The names of some fields in the stored record don't say what they contain:
 *
 *     index      the selected tab: 0 for 参数1 (all operands have the same number of digits), 1 for 参数2
 *     sameNum    old formulas, 参数1: 多档同数 (all digits of an operand are equal, such as 444)
 *     advance    new formulas, 参数1: 多档同数 too
 *                new formulas, 参数2: 进阶 (the questions also use other formulas)
 */
import type { Fields } from './fieldTypes'
import type { MultiModeForm, Role } from './formTypes'
import type { FormulasV2Params, FormulaType, SelectableFormulaGroup } from '@/config/dataConfig/serviceDrillParams'
import type { OperandSettings } from '@/utils/questions/formulaOperands'
import { sum } from 'es-toolkit'
import { convertDigitCountsToList, getDigitCountOfEachOperand } from '@/utils/questions/digitCounts'
import { createFormulaOperandsGenerator } from '@/utils/questions/formulaOperands'
import { allGroupsName, getErrorIfFormulaHasNoQuestions } from '@/utils/questions/formulaQuestions'
import { catchErrorMessage } from '@/utils/questions/limitedAttempts'
import { getFormulaGroups, getFormulasOfGroup } from '@/utils/questions/selectableFormulas'
import { generateFormulaQuestionsOnDevice } from '@/utils/questions/v2/formulas'
import { createStoredFormulaDrill } from '@/utils/questions/v2/storedFormulaDrill'
import { createFormulaOperandCountFields } from './addSubtractFields'
import { allTrainingModes, noOperandsMessage } from './modesAndMessages'
import { createOptions, createOptionsFromLabels, sortOrderOptions } from './options'

function createRecord(isTeacher: boolean, order: number, formulaType: FormulaType): FormulasV2Params {
  const [firstGroup] = getFormulaGroups(order, formulaType)
  return {
    formulaType,
    order,
    selectedGroup: firstGroup!.name,
    tags: getFormulasOfGroup(firstGroup!).slice(0, 1),
    index: 0,
    digits: isTeacher ? 1 : 2,
    strokes: isTeacher ? 3 : 2,
    param2: { digit1: 0, digit2: isTeacher ? 0 : 2, digit3: 0, digit4: 0, digit5: 0, digit6: 0 },
    sameNum: false,
    advance: false,
    contrast: false,
    multiSort: 2,
  }
}

/** The device generates the questions of old formulas, and the question service those of new formulas. */
const hasOldFormulas = ({ formulaType }: FormulasV2Params) => formulaType === 'old'
const hasNewFormulas = ({ formulaType }: FormulasV2Params) => formulaType === 'new'

/** Returns whether 参数2 is selected. With 参数1, all operands have the same number of digits. */
const hasDifferentDigitCounts = ({ index }: FormulasV2Params) => index === 1

function countOperands(record: FormulasV2Params): number {
  return hasDifferentDigitCounts(record) ? sum(convertDigitCountsToList(record.param2)) : record.strokes
}

const getGroups = ({ order, formulaType }: FormulasV2Params) => getFormulaGroups(order, formulaType)

/** Returns the groups whose formulas the user can select. With old formulas, this is only the selected group. */
function getOfferedGroups(record: FormulasV2Params): SelectableFormulaGroup[] {
  const groups = getGroups(record)
  return hasOldFormulas(record) ? groups.filter(({ name }) => name === record.selectedGroup) : groups
}

function createFields(isTeacher: boolean): Fields<FormulasV2Params> {
  return [
    {
      path: 'selectedGroup',
      kind: 'choice',
      look: 'cards',
      options: record => createOptionsFromLabels(...getGroups(record).map(({ name }) => name)),
      when: hasOldFormulas,
    },
    { path: 'tags', kind: 'formulas', groups: getOfferedGroups },
    { path: 'index', kind: 'choice', options: createOptions([0, '参数1'], [1, '参数2']), apart: true },
    { when: record => !hasDifferentDigitCounts(record), fields: createEqualDigitCountFields(isTeacher) },
    { when: hasDifferentDigitCounts, fields: createDifferentDigitCountFields(isTeacher) },
  ]
}

/** Creates the fields of 参数1. 多档同数 is `sameNum` for old formulas, and `advance` for new formulas. */
function createEqualDigitCountFields(isTeacher: boolean): Fields<FormulasV2Params> {
  const hasSeveralDigits = ({ digits }: FormulasV2Params) => digits > 1
  // `sameNum` has no effect on 综合口诀 (the formulas of all groups). Only the teacher edition hides it there.
  const canChooseSameNum = (record: FormulasV2Params) =>
    hasOldFormulas(record) && hasSeveralDigits(record) && !(isTeacher && record.selectedGroup === allGroupsName)
  return [
    { path: 'digits', row: '', after: '位', kind: 'number', min: 1, max: 10 },
    { path: 'strokes', after: '笔', kind: 'number', min: 1, max: 50 },
    { path: 'sameNum', label: '多档同数', kind: 'switch', when: canChooseSameNum },
    { when: hasNewFormulas, fields: [
      { path: 'advance', label: '多档同数', kind: 'switch', when: hasSeveralDigits },
      { path: 'contrast', label: '同题对比', kind: 'switch', when: record => isTeacher || hasSeveralDigits(record) },
    ] },
  ]
}

/** Creates the fields of 参数2, in which the user sets how many operands have 1, 2, 3 … digits. */
function createDifferentDigitCountFields(isTeacher: boolean): Fields<FormulasV2Params> {
  return [
    ...createFormulaOperandCountFields('param2'),
    { when: hasNewFormulas, fields: [
      { path: 'multiSort', label: '多笔排序', kind: 'cycle', options: sortOrderOptions, picked: true },
      { path: 'advance', kind: 'switch', off: '基础', on: '进阶', when: !isTeacher },
      { path: 'contrast', label: '同题对比', kind: 'switch' },
    ] },
  ]
}

/**
 * Returns an error message if no question can be generated for one of the selected formulas. Without this check, a
 * teacher could publish a task that has no questions.
 */
function findFormulaError(record: FormulasV2Params): string | undefined {
  if (!record.tags.length)
    return '请选择口诀子项'
  if (hasDifferentDigitCounts(record) && !countOperands(record))
    return noOperandsMessage
  return hasOldFormulas(record) ? findOldFormulaError(record) : findNewFormulaError(record)
}

function findOldFormulaError(record: FormulasV2Params): string | undefined {
  const formulaNames = record.tags.map(({ name }) => name)
  return getErrorIfFormulaHasNoQuestions(formulaNames, (formulaName) => {
    const tags = record.tags.filter(({ name }) => name === formulaName)
    return generateFormulaQuestionsOnDevice({ ...record, tags }, 1)
  })
}

function findNewFormulaError(record: FormulasV2Params): string | undefined {
  const { order, tags } = record
  const generateOperands = createFormulaOperandsGenerator(order, tags, getOperandSettings(record))
  // Each call practises another selected formula, so this tries all of them.
  return catchErrorMessage(() => tags.forEach(() => generateOperands()))
}

/** Returns the settings for new formulas. `advance` is 多档同数 with 参数1, and 进阶 with 参数2. */
function getOperandSettings(record: FormulasV2Params): OperandSettings {
  const { digits, strokes, param2, multiSort, advance } = record
  if (!hasDifferentDigitCounts(record))
    return { digits, strokes, hasEqualDigits: advance && digits > 1 }
  const operandCounts = convertDigitCountsToList(param2, 6)
  return { lengths: getDigitCountOfEachOperand(operandCounts), sortOrder: multiSort, usesOtherFormulas: advance }
}

/**
 * The teaching order (the order in which a school teaches the formulas) and the formula type are only used for new
 * records. A stored record contains its own.
 */
export function formulasV2(
  role: Role,
  teachingOrderIndex = 0,
  formulaType: FormulaType = 'new',
): MultiModeForm<FormulasV2Params> {
  const isTeacher = role === 'teacher'
  return {
    mode: 'formulasV2',
    title: '口诀训练',
    createRecord: () => createRecord(isTeacher, teachingOrderIndex, formulaType),
    fields: createFields(isTeacher),
    adjustChoices: (record, changed) => {
      if (changed === 'selectedGroup')
        record.tags = []
    },
    questions: record => ({
      kind: 'chain',
      modes: allTrainingModes,
      written: ['看心算', '看珠算', '画珠训练'],
      strokes: countOperands(record),
      twins: true,
    }),
    findError: findFormulaError,
    params: (record, { numberOfQuestion }) => createStoredFormulaDrill(record, numberOfQuestion),
  }
}
