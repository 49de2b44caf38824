/** 口诀训练: chains that practise chosen formulas of a teaching order. */
import type { Fields, OpenForm, Side } from './form'
import type { DigitCounts } from '@/config/dataConfig/params'
import type { V2GenParams } from '@/config/exercise'
import type { FormulaPick, FormulaTag, FormulaType } from '@/utils/questions/formulaGroups'
import { sum, uniq } from 'es-toolkit'
import { complaint } from '@/utils/questions/attempt'
import { allGroups, withoutQuestion } from '@/utils/questions/exerciseFormulas'
import { formulaGroups, tagsOf } from '@/utils/questions/formulaGroups'
import { countsOf, lengthsOf } from '@/utils/questions/plmin'
import { tickedChains } from '@/utils/questions/ticked'
import { formulasV2 as drill } from '@/utils/questions/v2/formulas'
import { listed, named, sorts } from './options'
import { allModes, noNumbers } from './questions'

export interface FormulasV2Params {
  formulaType: FormulaType
  /** The teaching order, counted from 0. */
  order: number
  /** The group whose formulas are offered under the old type. */
  selectedGroup: string
  tags: FormulaTag[]
  /** 0: `strokes` numbers of `digits` digits; 1: `param2` counts them by length. */
  index: 0 | 1
  digits: number
  strokes: number
  param2: DigitCounts
  /** 多档同数: on the device, and by the service, where it also means advanced questions. */
  sameNum: boolean
  advance: boolean
  contrast: boolean
  multiSort: number
}

const lengths = [1, 2, 3, 4, 5, 6]

function initial(teacher: boolean, order: number, formulaType: FormulaType): FormulasV2Params {
  const [first] = formulaGroups(order, formulaType)
  return {
    formulaType,
    order,
    selectedGroup: first!.name,
    tags: tagsOf(first!).slice(0, 1),
    index: 0,
    digits: teacher ? 1 : 2,
    strokes: teacher ? 3 : 2,
    param2: { ...Object.fromEntries(lengths.map(length => [`digit${length}`, 0])), ...!teacher && { digit2: 2 } },
    sameNum: false,
    advance: false,
    contrast: false,
    multiSort: 2,
  }
}

const groupsOf = ({ order, formulaType }: FormulasV2Params) => formulaGroups(order, formulaType)
const isOld = ({ formulaType }: FormulasV2Params) => formulaType === 'old'
const isNew = ({ formulaType }: FormulasV2Params) => formulaType === 'new'

function fields(teacher: boolean): Fields<FormulasV2Params> {
  return [
    { at: 'selectedGroup', kind: 'choice', look: 'cards', options: record => named(...groupsOf(record).map(({ name }) => name)), when: isOld },
    { at: 'tags', kind: 'formulas', groups: record => groupsOf(record).filter(({ name }) => isNew(record) || name === record.selectedGroup) },
    { at: 'index', kind: 'choice', options: listed([0, '参数1'], [1, '参数2']), apart: true },
    { when: ({ index }) => index === 0, fields: [
      { at: 'digits', row: '', after: '位', kind: 'number', min: 1, max: 10 },
      { at: 'strokes', after: '笔', kind: 'number', min: 1, max: 50 },
      { at: 'sameNum', label: '多档同数', kind: 'switch', when: record => isOld(record) && record.digits > 1 && !(teacher && record.selectedGroup === allGroups) },
      { at: 'advance', label: '多档同数', kind: 'switch', when: record => isNew(record) && record.digits > 1 },
      { at: 'contrast', label: '同题对比', kind: 'switch', when: record => isNew(record) && (teacher || record.digits > 1) },
    ] },
    { when: ({ index }) => index === 1, fields: [
      ...lengths.map(length => ({ at: `param2.digit${length}`, row: length === 1 ? '' : undefined, after: `个${length}位数`, kind: 'number', min: 0, max: 100 } as const)),
      { when: isNew, fields: [
        { at: 'multiSort', label: '多笔排序', kind: 'cycle', options: sorts, picked: true },
        { at: 'advance', kind: 'switch', off: '基础', on: '进阶', when: () => !teacher },
        { at: 'contrast', label: '同题对比', kind: 'switch' },
      ] },
    ] },
  ]
}

/** How the service calls the carries, which it takes as a whole, and two lessons. */
const carries: Record<string, string> = { '4050p': '40_50', '4050m': '50_40', '90100p': '90_100', '90100m': '100_90' }
const lessons: Record<string, string> = { '04b': '0-4', '15b': '1-5' }

/** What a tick stands for, each with its group. A group that is ticked within 综合口诀 or a carry stands for its formulas. */
function formulasOf({ parentName, parentLabel, label }: FormulaTag, groups: readonly FormulaPick[]) {
  if (parentName !== allGroups && !(parentLabel in carries))
    return [{ group: parentLabel, label }]
  if (label in carries)
    return [{ group: label, label }]
  const formulas = groups.find(group => group.label[0] === label)?.group ?? []
  return [...formulas.map(formula => ({ group: label, label: formula.label })), ...parentLabel in carries ? [{ group: parentLabel, label: parentLabel }] : []]
}

/** The ticked formulas, in the lists of the request. */
function lists(tags: readonly FormulaTag[], groups: readonly FormulaPick[]) {
  const ticked = tags.flatMap(tag => formulasOf(tag, groups))
  const of = (...names: string[]) => uniq(ticked.filter(({ group }) => names.includes(group)).map(({ label }) => carries[label] ?? lessons[label] ?? label.replace('+', '')))
  return {
    straight: of('09b'),
    full_break_five: of('5p', '5m'),
    advance_retreat: of('10p', '10m'),
    combination: of('69p', '69m'),
    twice_digit: of(...Object.keys(carries)),
  }
}

function params(record: FormulasV2Params, number: number): V2GenParams {
  const { index, order, formulaType, tags, param2, digits, strokes } = record
  const formulasBaseGroup = groupsOf(record)
  const counts = countsOf(param2, 6)
  // A row of a homework shows the task again from these.
  const shown = { index, order, formulaType, tags, formulasBaseGroup, selectedGroup: formulasBaseGroup.find(({ name }) => name === record.selectedGroup), p2: param2 }
  return {
    calsName: '口诀训练',
    ...isNew(record)
      ? {
          apiName: 'formulasApi',
          apiParams: {
            ...shown,
            ...lists(tags, formulasBaseGroup),
            number,
            type: index + 1,
            few_wei: digits,
            few_bi: strokes,
            several: index ? counts : [],
            sort: record.multiSort,
            basic_advanced: record.advance,
            contrast: record.contrast,
          },
        }
      : {
          apiName: 'genQAFromFormulas',
          apiParams: { ...shown, number, digits, strokes, sameNum: record.sameNum ? 1 : 0, ...index && { param2: lengthsOf(counts) } },
        },
  }
}

/** Looks for a question of every ticked formula, so that nobody adds a task that has none. */
function refusal(record: FormulasV2Params) {
  const { order, tags, index, digits, strokes, param2, multiSort, advance } = record
  if (!tags.length)
    return '请选择口诀子项'
  if (index && !sum(countsOf(param2)))
    return noNumbers
  if (isOld(record))
    return withoutQuestion(tags.map(({ name }) => name), name => drill.local!(params({ ...record, tags: tags.filter(tag => tag.name === name) }, 1).apiParams, 1))
  const next = tickedChains(order, tags, index
    ? { lengths: lengthsOf(countsOf(param2, 6)), sort: multiSort, advanced: advance }
    : { digits, strokes, same: advance && digits > 1 })
  return complaint(() => tags.forEach(next))
}

/** The teaching order and the type are those of the user, or of a task that was made under others. */
export function formulasV2(side: Side, order = 0, formulaType: FormulaType = 'new'): OpenForm<FormulasV2Params> {
  const teacher = side === 'teacher'
  return {
    mode: 'formulasV2',
    title: '口诀训练',
    initial: () => initial(teacher, order, formulaType),
    fields: fields(teacher),
    settle: (record, changed) => {
      if (changed === 'selectedGroup')
        record.tags = []
    },
    questions: ({ index, strokes, param2 }) => ({ kind: 'chain', modes: allModes, written: ['看心算', '看珠算', '画珠训练'], strokes: index ? sum(countsOf(param2)) : strokes, twins: true }),
    refusal,
    params: (record, { numberOfQuestion }) => params(record, numberOfQuestion),
  }
}

/** What a stored request was made from. */
export function restored(stored: Record<string, any>): Partial<FormulasV2Params> | undefined {
  const { index, order, formulaType, p2: param2, selectedGroup, tags } = stored
  if (!tags)
    return
  const groups = formulaGroups(order, formulaType)
  const group = groups.find(({ name }) => name === selectedGroup?.name)
  return {
    index,
    order,
    formulaType,
    param2,
    selectedGroup: group?.name ?? groups[0]!.name,
    tags: group ? tags : [],
    ...formulaType === 'new'
      ? { digits: stored.few_wei, strokes: stored.few_bi, advance: stored.basic_advanced, contrast: stored.contrast, multiSort: stored.sort }
      : { digits: stored.digits, strokes: stored.strokes, sameNum: stored.sameNum === 1 },
  }
}
