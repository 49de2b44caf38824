/** Form of 口诀训练: addition and subtraction that practises selected bead formulas (口诀). */
import type { Fields } from './fieldTypes'
import type { MultiModeForm, Role } from './formTypes'
import type { FormulasV2Params, FormulaType } from '@/config/dataConfig/serviceDrillParams'
import { sum } from 'es-toolkit'
import { convertDigitCountsToList, getDigitCountOfEachOperand } from '@/utils/questions/digitCounts'
import { createFormulaOperandsGenerator } from '@/utils/questions/formulaOperands'
import { allGroupsName, getErrorIfFormulaHasNoQuestions } from '@/utils/questions/formulaQuestions'
import { catchErrorMessage } from '@/utils/questions/limitedAttempts'
import { getFormulaGroups, getFormulasOfGroup } from '@/utils/questions/selectableFormulas'
import { generateFormulaQuestionsOnDevice } from '@/utils/questions/v2/formulas'
import { createStoredFormulaDrill } from '@/utils/questions/v2/storedFormulaDrill'
import { allTrainingModes, noOperandsMessage } from './modesAndMessages'
import { createOptions, createOptionsFromLabels, sortOrderOptions } from './options'

/** An operand can have 1 to 6 digits. */
const digitCounts = [1, 2, 3, 4, 5, 6]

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
    param2: { ...Object.fromEntries(digitCounts.map(digitCount => [`digit${digitCount}`, 0])), ...!isTeacher && { digit2: 2 } },
    sameNum: false,
    advance: false,
    contrast: false,
    multiSort: 2,
  }
}

const getGroups = ({ order, formulaType }: FormulasV2Params) => getFormulaGroups(order, formulaType)
const isOld = ({ formulaType }: FormulasV2Params) => formulaType === 'old'
const isNew = ({ formulaType }: FormulasV2Params) => formulaType === 'new'

function createFields(isTeacher: boolean): Fields<FormulasV2Params> {
  return [
    { at: 'selectedGroup', kind: 'choice', look: 'cards', options: record => createOptionsFromLabels(...getGroups(record).map(({ name }) => name)), when: isOld },
    { at: 'tags', kind: 'formulas', groups: record => getGroups(record).filter(({ name }) => isNew(record) || name === record.selectedGroup) },
    { at: 'index', kind: 'choice', options: createOptions([0, '参数1'], [1, '参数2']), apart: true },
    { when: ({ index }) => index === 0, fields: [
      { at: 'digits', row: '', after: '位', kind: 'number', min: 1, max: 10 },
      { at: 'strokes', after: '笔', kind: 'number', min: 1, max: 50 },
      { at: 'sameNum', label: '多档同数', kind: 'switch', when: record => isOld(record) && record.digits > 1 && !(isTeacher && record.selectedGroup === allGroupsName) },
      { at: 'advance', label: '多档同数', kind: 'switch', when: record => isNew(record) && record.digits > 1 },
      { at: 'contrast', label: '同题对比', kind: 'switch', when: record => isNew(record) && (isTeacher || record.digits > 1) },
    ] },
    { when: ({ index }) => index === 1, fields: [
      ...digitCounts.map(digitCount => ({ at: `param2.digit${digitCount}`, row: digitCount === 1 ? '' : undefined, after: `个${digitCount}位数`, kind: 'number', min: 0, max: 100 } as const)),
      { when: isNew, fields: [
        { at: 'multiSort', label: '多笔排序', kind: 'cycle', options: sortOrderOptions, picked: true },
        { at: 'advance', kind: 'switch', off: '基础', on: '进阶', when: () => !isTeacher },
        { at: 'contrast', label: '同题对比', kind: 'switch' },
      ] },
    ] },
  ]
}

/**
 * Returns an error message if no question can be generated for one of the selected formulas. Without this check, a
 * teacher could publish a task that has no questions.
 */
function validateRecord(record: FormulasV2Params) {
  const { order, tags, index, digits, strokes, param2, multiSort, advance } = record
  if (!tags.length)
    return '请选择口诀子项'
  if (index && !sum(convertDigitCountsToList(param2)))
    return noOperandsMessage
  if (isOld(record))
    return getErrorIfFormulaHasNoQuestions(tags.map(({ name }) => name), name => generateFormulaQuestionsOnDevice({ ...record, tags: tags.filter(tag => tag.name === name) }, 1))
  const generateQuestion = createFormulaOperandsGenerator(order, tags, index
    ? { lengths: getDigitCountOfEachOperand(convertDigitCountsToList(param2, 6)), sortOrder: multiSort, usesOtherFormulas: advance }
    : { digits, strokes, hasEqualDigits: advance && digits > 1 })
  return catchErrorMessage(() => tags.forEach(generateQuestion))
}

/**
 * The teaching order (the order in which a school teaches the formulas) and the formula type are only used for new
 * records. A stored record contains its own.
 */
export function formulasV2(role: Role, teachingOrderIndex = 0, formulaType: FormulaType = 'new'): MultiModeForm<FormulasV2Params> {
  const isTeacher = role === 'teacher'
  return {
    mode: 'formulasV2',
    title: '口诀训练',
    initial: () => createRecord(isTeacher, teachingOrderIndex, formulaType),
    fields: createFields(isTeacher),
    correctChoices: (record, changed) => {
      if (changed === 'selectedGroup')
        record.tags = []
    },
    questions: ({ index, strokes, param2 }) => ({ kind: 'chain', modes: allTrainingModes, written: ['看心算', '看珠算', '画珠训练'], strokes: index ? sum(convertDigitCountsToList(param2)) : strokes, twins: true }),
    refusal: validateRecord,
    params: (record, { numberOfQuestion }) => createStoredFormulaDrill(record, numberOfQuestion),
  }
}
