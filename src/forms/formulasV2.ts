/** Form of 口诀训练: addition and subtraction that practises selected bead formulas (口诀). */
import type { Fields, OpenForm, Side } from './form'
import type { FormulasV2Params, FormulaType } from '@/config/dataConfig/served'
import { sum } from 'es-toolkit'
import { complaint } from '@/utils/questions/attempt'
import { countsOf, lengthsOf } from '@/utils/questions/counts'
import { allGroups, withoutQuestion } from '@/utils/questions/exerciseFormulas'
import { formulaGroups, tagsOf } from '@/utils/questions/formulaGroups'
import { tickedChains } from '@/utils/questions/ticked'
import { deviceFormulas } from '@/utils/questions/v2/formulas'
import { storedFormulas } from '@/utils/questions/v2/storedFormulas'
import { listed, named, sorts } from './options'
import { allModes, noNumbers } from './questions'

const lengths = [1, 2, 3, 4, 5, 6]

function createRecord(isTeacher: boolean, order: number, formulaType: FormulaType): FormulasV2Params {
  const [first] = formulaGroups(order, formulaType)
  return {
    formulaType,
    order,
    selectedGroup: first!.name,
    tags: tagsOf(first!).slice(0, 1),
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

const getGroups = ({ order, formulaType }: FormulasV2Params) => formulaGroups(order, formulaType)
const isOld = ({ formulaType }: FormulasV2Params) => formulaType === 'old'
const isNew = ({ formulaType }: FormulasV2Params) => formulaType === 'new'

function createFields(isTeacher: boolean): Fields<FormulasV2Params> {
  return [
    { at: 'selectedGroup', kind: 'choice', look: 'cards', options: record => named(...getGroups(record).map(({ name }) => name)), when: isOld },
    { at: 'tags', kind: 'formulas', groups: record => getGroups(record).filter(({ name }) => isNew(record) || name === record.selectedGroup) },
    { at: 'index', kind: 'choice', options: listed([0, '参数1'], [1, '参数2']), apart: true },
    { when: ({ index }) => index === 0, fields: [
      { at: 'digits', row: '', after: '位', kind: 'number', min: 1, max: 10 },
      { at: 'strokes', after: '笔', kind: 'number', min: 1, max: 50 },
      { at: 'sameNum', label: '多档同数', kind: 'switch', when: record => isOld(record) && record.digits > 1 && !(isTeacher && record.selectedGroup === allGroups) },
      { at: 'advance', label: '多档同数', kind: 'switch', when: record => isNew(record) && record.digits > 1 },
      { at: 'contrast', label: '同题对比', kind: 'switch', when: record => isNew(record) && (isTeacher || record.digits > 1) },
    ] },
    { when: ({ index }) => index === 1, fields: [
      ...lengths.map(length => ({ at: `param2.digit${length}`, row: length === 1 ? '' : undefined, after: `个${length}位数`, kind: 'number', min: 0, max: 100 } as const)),
      { when: isNew, fields: [
        { at: 'multiSort', label: '多笔排序', kind: 'cycle', options: sorts, picked: true },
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
  if (index && !sum(countsOf(param2)))
    return noNumbers
  if (isOld(record))
    return withoutQuestion(tags.map(({ name }) => name), name => deviceFormulas({ ...record, tags: tags.filter(tag => tag.name === name) }, 1))
  const generateChain = tickedChains(order, tags, index
    ? { lengths: lengthsOf(countsOf(param2, 6)), sort: multiSort, advanced: advance }
    : { digits, strokes, same: advance && digits > 1 })
  return complaint(() => tags.forEach(generateChain))
}

/** `order` is the teaching order, counted from 0. `order` and `formulaType` are only used for new records. */
export function formulasV2(role: Side, order = 0, formulaType: FormulaType = 'new'): OpenForm<FormulasV2Params> {
  const isTeacher = role === 'teacher'
  return {
    mode: 'formulasV2',
    title: '口诀训练',
    initial: () => createRecord(isTeacher, order, formulaType),
    fields: createFields(isTeacher),
    settle: (record, changed) => {
      if (changed === 'selectedGroup')
        record.tags = []
    },
    questions: ({ index, strokes, param2 }) => ({ kind: 'chain', modes: allModes, written: ['看心算', '看珠算', '画珠训练'], strokes: index ? sum(countsOf(param2)) : strokes, twins: true }),
    refusal: validateRecord,
    params: (record, { numberOfQuestion }) => storedFormulas(record, numberOfQuestion),
  }
}
