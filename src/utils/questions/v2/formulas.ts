/** 口诀训练: what the service makes of chosen formulas, or the device under the old formula type. */
import type { FormulaPick, FormulaTag } from '../formulaGroups'
import type { V2Drill } from './drill'
import type { ChainItem } from '@/config/service/generationCalls'
import { dealer, pick } from '@/utils/random'
import { allGroups, formulaQuestions } from '../exerciseFormulas'
import { asSet, chainQuestion } from './chain'

/** Only in these groups may all places of an operand show the same digit. */
const withSameNum = ['直加直减', '5的组合', '10的组合', '6~9的组合', '5的分解', '10的分解', '6~9的分解']

interface Local {
  digits: number
  strokes: number
  sameNum: 0 | 1
  order: number
  tags: FormulaTag[]
  selectedGroup: FormulaPick
  formulasBaseGroup: FormulaPick[]
  param2?: number[]
}

/** Takes the ticked formulas in turn. A ticked group stands for any of its formulas. */
function chooser({ tags, selectedGroup, formulasBaseGroup }: Local) {
  const next = dealer(tags)
  return () => {
    const { name, label } = next()
    if (selectedGroup.name !== allGroups)
      return name
    const formulas = formulasBaseGroup.find(group => group.label[0] === label)?.group
    if (!formulas?.length)
      throw new Error('口诀分组不存在')
    return pick(formulas).name
  }
}

export const formulasV2: V2Drill<ChainItem[]> = {
  title: '口诀出题',
  convert: items => asSet(items.map(({ list }) => chainQuestion(list))),
  local: (apiParams: Local, asked) => {
    const { digits, strokes, param2, order, selectedGroup } = apiParams
    // Operands of mixed lengths are not made of one digit that could be repeated.
    const sameNum = !param2 && digits > 1 && withSameNum.includes(selectedGroup.name) ? apiParams.sameNum : 0
    const made = formulaQuestions(order, chooser(apiParams), { digits, strokes, param2, sameNum }, asked)
    return { questions: made.map(({ q }) => q), answers: made.map(({ a }) => a) }
  },
}
