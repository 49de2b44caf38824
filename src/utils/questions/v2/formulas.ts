/**
 * 口诀训练 (formula drill): converts the questions that the training service returns. With the formula type "old", the
 * device generates the questions itself.
 */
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

type OldFormulaSettings = Omit<FormulasV2Params, 'formulaType' | 'advance' | 'contrast' | 'multiSort'>

/** Only the formulas of these groups can be practised with operands whose digits are all equal, such as 444. */
const groupsWithEqualDigits = ['直加直减', '5的组合', '10的组合', '6~9的组合', '5的分解', '10的分解', '6~9的分解']

/**
 * Returns a function that chooses the next formula. All selected formulas are used before a formula is repeated. If the
 * user selected whole groups, the function chooses a random formula of the next group.
 */
function createFormulaChooser({ order, tags, selectedGroup }: OldFormulaSettings): () => string {
  const getNextTag = dealer(tags)
  return () => {
    const { name, label } = getNextTag()
    if (selectedGroup !== allGroups)
      return name
    const formulas = formulaGroups(order, 'old').find(group => group.label[0] === label)?.group
    if (!formulas?.length)
      throw new Error('口诀分组不存在')
    return pick(formulas).name
  }
}

export function deviceFormulas(settings: OldFormulaSettings, quantity: number): GeneratedQa {
  const { order, tags, index, digits, strokes, param2, selectedGroup } = settings
  if (!tags.length)
    throw new Error('请选择口诀子项')
  // Equal digits, such as 444, are only possible if all operands have the same length.
  const size = index
    ? { digits, strokes, param2: lengthsOf(countsOf(param2, 6)), sameNum: 0 as const }
    : { digits, strokes, sameNum: settings.sameNum && digits > 1 && groupsWithEqualDigits.includes(selectedGroup) ? 1 as const : 0 as const }
  const questions = formulaQuestions(order, createFormulaChooser(settings), size, quantity)
  return { questions: questions.map(({ q }) => q), answers: questions.map(({ a }) => a) }
}
