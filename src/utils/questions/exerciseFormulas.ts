/** Chains that practise chosen abacus formulas of a teaching order. */
import type { FormulasParams, Question } from '@/config/dataConfig/params'
import { FormulasQAGenerator } from '@/utils/formulas'
import { flatten } from '@/utils/formulas/rules'
import { formulasOrder } from '@/utils/formulas/teachingOrders'
import { dealer, pick } from '@/utils/random'
import { userSettings } from '@/utils/userSettings'
import { attempt, complaint, noneFound } from './attempt'
import { counts, countsOf, lengthsOf } from './counts'

/** The group that offers the other groups instead of formulas. */
export const allGroups = '综合口诀'

/** A teaching order, counted from 0: the user's own unless another is given, and the first in place of one that doesn't exist. */
function knownOrder(order = Number(userSettings().user?.action_order ?? 1) - 1) {
  return order in formulasOrder ? order : 0
}

export function initFormulasParams(): FormulasParams {
  return {
    mode: 'param1',
    formulasGroup: '直加直减',
    formulasSelected: [],
    params1: { digits: 0, strokes: 0 },
    params2: counts(0),
    sameNum: 0,
    order: knownOrder(),
  }
}

/** What the pickers offer: the groups of a teaching order with the names of their formulas, and all groups together. */
export function getFormulas(order?: number) {
  const groups = formulasOrder[knownOrder(order)]!.map(({ name, formulas }) => ({ name, children: formulas.map(formula => formula.name) }))
  return [...groups, { name: allGroups, children: groups.map(({ name }) => name) }]
}

/** How long the chain is: `strokes` operands of `digits` digits, or one operand for each length in `param2`. */
interface ChainSize { digits: number, strokes: number, param2?: number[], sameNum: 0 | 1 }

/** A formula that found no chain of the wanted size so often, and never one, is given up. */
const mostMisses = 3

/**
 * Chains for the formulas that `choose` names. Nothing is used that comes later in the teaching order.
 * Where a formula has no chain of this size, another is chosen.
 */
export function formulaQuestions(order: number | undefined, choose: () => string, { digits, strokes, param2, sameNum }: ChainSize, quantity: number): Question[] {
  // A single number is the same question, however its length was chosen.
  if (param2?.length === 1)
    return formulaQuestions(order, choose, { digits: param2[0]!, strokes: 1, sameNum: 0 }, quantity)
  const place = knownOrder(order)
  const sequence = flatten(formulasOrder[place]!)
  const misses = new Map<string, number>()
  const make = () => {
    const name = choose()
    const missed = misses.get(name) ?? 0
    if (missed === mostMisses)
      return
    const position = sequence.findIndex(formula => formula.name === name) + 1
    if (!position)
      throw new Error('找不到DeepOrder')
    const made = new FormulasQAGenerator(position, digits, strokes, sequence.slice(0, position), param2, sameNum).genQA(place)
    misses.set(name, made.questions.length ? -Infinity : missed + 1)
    return made
  }
  return Array.from({ length: quantity }, () => {
    const { questions, sum } = attempt(make, made => !!made?.questions.length)!
    return { q: questions.map(String), a: `${sum}` }
  })
}

export function genFormulas({ order, ...params }: FormulasParams, quantity: number): Question[] {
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
  const next = dealer(selected)
  const choose = () => {
    const chosen = next()
    return mixed ? pick(groups.find(({ name }) => name === chosen)!.children) : chosen
  }
  return formulaQuestions(order, choose, size, quantity)
}

/** What to say when one of the names has no question. A set passes over it as long as there are others, and nobody would know. */
export function withoutQuestion(names: readonly string[], make: (name: string) => unknown) {
  for (const name of names) {
    const text = complaint(() => make(name))
    if (text)
      return text === noneFound ? `“${name}”没有合适的题目，请增加笔数或位数` : text
  }
}
