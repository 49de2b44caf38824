/** Form of 口诀训练: addition and subtraction that practises selected bead formulas (口诀). */
import type { Fields, MultiModeForm, Role } from './form'
import type { FormulasV2Params, FormulaType } from '@/config/dataConfig/serviceDrillParams'
import { sum } from 'es-toolkit'
import { convertDigitCountsToList, listOperandLengths } from '@/utils/questions/digitCounts'
import { createFormulaChainGenerator } from '@/utils/questions/formulaChains'
import { allGroupsName, findFormulaErrorMessage } from '@/utils/questions/formulaQuestions'
import { catchErrorMessage } from '@/utils/questions/limitedAttempts'
import { getFormulaGroups, getFormulasOfGroup } from '@/utils/questions/selectableFormulas'
import { generateFormulaQuestionsOnDevice } from '@/utils/questions/v2/formulas'
import { createStoredFormulaDrill } from '@/utils/questions/v2/storedFormulaDrill'
import { allTrainingModes, noOperandsMessage } from './modesAndMessages'
import { createOptions, createOptionsFromLabels, sortOrderOptions } from './options'

const lengths = [1, 2, 3, 4, 5, 6]

function createRecord(isTeacher: boolean, order: number, formulaType: FormulaType): FormulasV2Params {
  const [first] = getFormulaGroups(order, formulaType)
  return {
    formulaType,
    order,
    selectedGroup: first!.name,
    tags: getFormulasOfGroup(first!).slice(0, 1),
    index: 0,
    digits: isTeacher ? 1 : 2,
    strokes: isTeacher ? 3 : 2,
    param2: { ...Object.fromEntries(lengths.map(length => [`digit${length}`, 0])), ...!isTeacher && { digit2: 2 } },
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
      ...lengths.map(length => ({ at: `param2.digit${length}`, row: length === 1 ? '' : undefined, after: `个${length}位数`, kind: 'number', min: 0, max: 100 } as const)),
      { when: isNew, fields: [
        { at: 'multiSort', label: '多笔排序', kind: 'cycle', options: sortOrderOptions, picked: true },
        { at: 'advance', kind: 'switch', off: '基础', on: '进阶', when: () => !isTeacher },
        { at: 'contrast', label: '同题对比', kind: 'switch' },
      ] },
    ] },
  ]
}

/**
 * Returns an error message if there is no question for a selected formula. Without this check, a teacher could add a
 * task for which no questions can be generated.
 */
function validateRecord(record: FormulasV2Params) {
  const { order, tags, index, digits, strokes, param2, multiSort, advance } = record
  if (!tags.length)
    return '请选择口诀子项'
  if (index && !sum(convertDigitCountsToList(param2)))
    return noOperandsMessage
  if (isOld(record))
    return findFormulaErrorMessage(tags.map(({ name }) => name), name => generateFormulaQuestionsOnDevice({ ...record, tags: tags.filter(tag => tag.name === name) }, 1))
  const generateChain = createFormulaChainGenerator(order, tags, index
    ? { lengths: listOperandLengths(convertDigitCountsToList(param2, 6)), sortOrder: multiSort, usesOtherFormulas: advance }
    : { digits, strokes, hasEqualDigits: advance && digits > 1 })
  return catchErrorMessage(() => tags.forEach(generateChain))
}

/** `order` is the teaching order, counted from 0. `order` and `formulaType` are only used for new records. */
export function formulasV2(role: Role, order = 0, formulaType: FormulaType = 'new'): MultiModeForm<FormulasV2Params> {
  const isTeacher = role === 'teacher'
  return {
    mode: 'formulasV2',
    title: '口诀训练',
    initial: () => createRecord(isTeacher, order, formulaType),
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
