/** 口诀训练: chains for chosen formulas, made by the service or, under the old formula type, on the device. */
import type { V2Drill } from './drill'
import type { DigitCounts } from '@/config/dataConfig/params'
import { pick } from '@/utils/random'
import { allGroups, formulaQuestions } from '../exerciseFormulas'
import { countsOf, lengthsOf } from '../plmin'
import { asSet, chainQuestion } from './chain'

/** A chosen formula, or a whole group: then both labels are the group's. */
export interface FormulaTag { parentName: string, parentLabel: string, name: string, label: string }

/** A group as the set-up screen offers it; its own label is the first of `label`. */
export interface FormulaPick { name: string, label: string[], group: { name: string, name2: string, label: string }[] }

export interface FormulasV2Params {
  /** 0: `strokes` operands of `digits` digits; 1: `param2` counts them by length. */
  index: number
  digits: number
  strokes: number
  param2: DigitCounts
  multiSort: number
  advance: boolean
  contrast: boolean
  sameNum: 0 | 1
  tags: FormulaTag[]
  formulasBaseGroup: FormulaPick[]
  selectedGroup: FormulaPick
  /** The teaching order, counted from 0. */
  order: number
  formulaType: 'new' | 'old'
}

type ListName = 'straight' | 'full_break_five' | 'advance_retreat' | 'combination' | 'twice_digit'

/** The list of the request that the formulas of a group go to. */
const listOf: Record<string, ListName> = {
  '09b': 'straight',
  '5p': 'full_break_five',
  '5m': 'full_break_five',
  '10p': 'advance_retreat',
  '10m': 'advance_retreat',
  '69p': 'combination',
  '69m': 'combination',
}

/** The carries that change the rod on the left are named by what it shows before and after. */
const twice: Record<string, string> = { '4050p': '40_50', '4050m': '50_40', '90100p': '90_100', '90100m': '100_90' }
const direct: Record<string, string> = { '04b': '0-4', '15b': '1-5' }

const allGroupsLabel = '0100b'

/** The chosen formulas, sorted into the five lists of the request; each once. */
export function handleParams(tags: readonly FormulaTag[], groups: readonly FormulaPick[]): Record<ListName, string[]> {
  const lists = { straight: new Set<string>(), full_break_five: new Set<string>(), advance_retreat: new Set<string>(), combination: new Set<string>(), twice_digit: new Set<string>() }
  const add = (parent: string, labels: string[]) => {
    for (const label of labels)
      lists[listOf[parent]!]?.add(direct[label] ?? label.replace('+', ''))
  }
  for (const { label, parentLabel } of tags) {
    if (parentLabel !== allGroupsLabel && !(parentLabel in twice)) {
      add(parentLabel, [label])
      continue
    }
    const carry = twice[parentLabel] ?? twice[label]
    if (carry)
      lists.twice_digit.add(carry)
    // A carry is worked on its own rod by the formulas of another group.
    if (label in listOf)
      add(label, groups.find(group => group.label[0] === label)?.group.map(item => item.label) ?? [])
  }
  return Object.fromEntries(Object.entries(lists).map(([name, labels]) => [name, [...labels]])) as Record<ListName, string[]>
}

/** What a homework row needs to show the task again. */
function restored({ index, order, formulaType, tags, selectedGroup, formulasBaseGroup, param2 }: FormulasV2Params) {
  return { index, order, formulaType, tags, selectedGroup, formulasBaseGroup, p2: param2 }
}

/** Only in these groups may all places of an operand show the same digit. */
const withSameNum = ['直加直减', '5的组合', '10的组合', '6~9的组合', '5的分解', '10的分解', '6~9的分解']

interface Local extends Pick<FormulasV2Params, 'digits' | 'strokes' | 'sameNum' | 'order' | 'tags' | 'selectedGroup' | 'formulasBaseGroup'> { param2?: number[] }

/** The formulas of the chosen group, or those of one of the chosen groups. */
function candidates({ tags, selectedGroup, formulasBaseGroup }: Local): string[] {
  if (selectedGroup.name !== allGroups)
    return tags.map(({ name }) => name)
  const { label } = pick(tags)
  const names = formulasBaseGroup.find(group => group.label[0] === label)?.group.map(({ name }) => name)
  if (!names?.length)
    throw new Error('口诀分组不存在')
  return names
}

export const formulasV2: V2Drill = {
  title: '口诀出题',
  apis: ['formulasApi'],
  count: 'number',
  build: (_, number, params: FormulasV2Params) => {
    const { index, digits, strokes, sameNum } = params
    const counts = countsOf(params.param2, 6)
    if (params.formulaType !== 'new')
      return { apiName: 'genQAFromFormulas', apiParams: { ...restored(params), number, digits, strokes, sameNum, ...index === 1 && { param2: lengthsOf(counts) } } }
    return {
      apiName: 'formulasApi',
      apiParams: {
        ...restored(params),
        ...handleParams(params.tags, params.formulasBaseGroup),
        number,
        type: index + 1,
        few_wei: digits,
        few_bi: strokes,
        several: index === 1 ? counts : [],
        sort: params.multiSort,
        basic_advanced: params.advance,
        contrast: params.contrast,
      },
    }
  },
  convert: (items: { list: (string | number)[] }[]) => asSet(items.map(({ list }) => chainQuestion(list))),
  local: (apiParams: Local, asked) => {
    const { digits, strokes, param2, order, selectedGroup } = apiParams
    // Operands of mixed lengths are not made of one digit that could be repeated.
    const sameNum = !param2 && digits > 1 && withSameNum.includes(selectedGroup.name) ? apiParams.sameNum : 0
    const made = formulaQuestions(order, () => pick(candidates(apiParams)), { digits, strokes, param2, sameNum }, asked)
    return { questions: made.map(({ q }) => q), answers: made.map(({ a }) => a) }
  },
}
