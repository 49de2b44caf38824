/** 口诀训练: what the service makes of chosen formulas, or the device under the old formula type. */
import type { GeneratedQa } from '../streams'
import type { V2Drill } from './drill'
import type { FormulasV2Params } from '@/config/dataConfig/served'
import type { ChainItem } from '@/config/service/generationCalls'
import { dealer, pick } from '@/utils/random'
import { countsOf, lengthsOf } from '../counts'
import { allGroups, formulaQuestions } from '../exerciseFormulas'
import { formulaGroups } from '../formulaGroups'
import { asSet, chainQuestion } from './chain'

export const formulasV2: V2Drill<ChainItem[]> = {
  title: '口诀出题',
  convert: items => asSet(items.map(({ list }) => chainQuestion(list))),
}

/** What the device reads of the record. */
type Choices = Omit<FormulasV2Params, 'formulaType' | 'advance' | 'contrast' | 'multiSort'>

/** Only in these groups may all places of an operand show the same digit. */
const withSameNum = ['直加直减', '5的组合', '10的组合', '6~9的组合', '5的分解', '10的分解', '6~9的分解']

/** Takes the ticked formulas in turn. A ticked group stands for any of its formulas. */
function chooser({ order, tags, selectedGroup }: Choices) {
  const next = dealer(tags)
  return () => {
    const { name, label } = next()
    if (selectedGroup !== allGroups)
      return name
    const formulas = formulaGroups(order, 'old').find(group => group.label[0] === label)?.group
    if (!formulas?.length)
      throw new Error('口诀分组不存在')
    return pick(formulas).name
  }
}

export function deviceFormulas(record: Choices, asked: number): GeneratedQa {
  const { order, tags, index, digits, strokes, param2, selectedGroup } = record
  if (!tags.length)
    throw new Error('请选择口诀子项')
  // Operands of mixed lengths are not made of one digit that could be repeated.
  const size = index
    ? { digits, strokes, param2: lengthsOf(countsOf(param2, 6)), sameNum: 0 as const }
    : { digits, strokes, sameNum: record.sameNum && digits > 1 && withSameNum.includes(selectedGroup) ? 1 as const : 0 as const }
  const made = formulaQuestions(order, chooser(record), size, asked)
  return { questions: made.map(({ q }) => q), answers: made.map(({ a }) => a) }
}
