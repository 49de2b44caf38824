/** Chains that practise chosen abacus formulas of a teaching order. */
import type { FormulasParams } from './models'
import type { Question } from '@/config/dataConfig/params'
import { FormulasQAGenerator } from '@/utils/formulas/formulas2'
import { formulasOrder } from '@/utils/formulas/formulasConfig2'
import { flatten } from '@/utils/formulas/rules'
import { pick } from '@/utils/random'
import { userSettings } from '@/utils/userSettings'
import { initDigitsParam } from './models'
import { countsOf, lengthsOf } from './plmin'

/** The group that offers the other groups instead of formulas. */
export const allGroups = '综合口诀'

/** The user's teaching order, counted from 0. */
const usersOrder = () => Number(userSettings().user?.action_order ?? 1) - 1

const groupsOf = (order: number) => formulasOrder[order] ?? formulasOrder[0]!

export function initFormulasParams(): FormulasParams {
  return {
    mode: 'param1',
    formulasGroup: '直加直减',
    formulasSelected: [],
    params1: { digits: 0, strokes: 0 },
    params2: initDigitsParam(),
    sameNum: 0,
    order: usersOrder(),
  }
}

/** What the pickers offer: the groups of a teaching order with the names of their formulas, and all groups together. */
export function getFormulas(order = usersOrder()) {
  const groups = groupsOf(order).map(({ name, formulas }) => ({ name, children: formulas.map(formula => formula.name) }))
  return [...groups, { name: allGroups, children: groups.map(({ name }) => name) }]
}

/** How long the chain is: `strokes` operands of `digits` digits, or one operand for each length in `param2`. */
export interface ChainSize { digits: number, strokes: number, param2?: number[], sameNum: 0 | 1 }

/** One chain for a formula. Nothing is used that comes later in the teaching order. */
export function formulaQuestion(order: number, name: string, { digits, strokes, param2, sameNum }: ChainSize): Question {
  const sequence = flatten(groupsOf(order))
  const position = sequence.findIndex(formula => formula.name === name) + 1
  if (!position)
    throw new Error('找不到DeepOrder')
  const { questions, sum } = new FormulasQAGenerator(position, digits, strokes, sequence.slice(0, position), param2, sameNum).genQA(order)
  if (!questions.length)
    throw new Error('出题失败超过次数限制')
  return { q: questions.map(String), a: `${sum}` }
}

export function genFormulas({ order = usersOrder(), ...params }: FormulasParams, quantity: number): Question[] {
  const groups = getFormulas(order)
  const group = groups.find(({ name }) => name === params.formulasGroup)
  if (!group)
    throw new Error('找不到口诀类型')
  if (!params.formulasSelected.length)
    throw new Error('请选择子口诀')
  const mixed = group.name === allGroups
  // A stored choice may come from another teaching order, whose names differ.
  const selected = params.formulasSelected.filter(name => group.children.includes(name))
  if (!selected.length)
    throw new Error(mixed ? '口诀分组不存在' : '请选择子口诀')

  const size: ChainSize = params.mode === 'param2'
    ? { digits: 0, strokes: 0, param2: lengthsOf(countsOf(params.params2, 6)), sameNum: params.sameNum }
    : { ...params.params1, sameNum: params.sameNum }
  return Array.from({ length: quantity }, () => {
    const chosen = pick(selected)
    return formulaQuestion(order, mixed ? pick(groups.find(({ name }) => name === chosen)!.children) : chosen, size)
  })
}
