/**
 * 口诀训练 (formula drill): converts the questions that the training service returns. With the formula type "old", the
 * device generates the questions itself.
 */
import type { GeneratedQa } from '../questionSets'
import type { ServiceReplyConverter } from './replyConverter'
import type { FormulasV2Params } from '@/config/dataConfig/serviceDrillParams'
import type { AddSubtractItem } from '@/config/service/generationCalls'
import type { QuestionSize } from '@/utils/formulas/formulaPractice'
import { createNonRepeatingPicker, pickRandom } from '@/utils/random'
import { convertDigitCountsToList, getDigitCountOfEachOperand } from '../digitCounts'
import { allGroupsName, getValidTeachingOrderIndex } from '../formulaQuestions'
import { generateFormulaQuestions } from '../formulaQuestionSearch'
import { getFormulaGroups } from '../selectableFormulas'
import { createAddSubtractQuestion, createQuestionSet } from './convertedQuestions'

export const formulaReplyConverter: ServiceReplyConverter<AddSubtractItem[]> = {
  title: '口诀出题',
  convert: items => createQuestionSet(items.map(({ list }) => createAddSubtractQuestion(list))),
}

type OldFormulaSettings = Omit<FormulasV2Params, 'formulaType' | 'advance' | 'contrast' | 'multiSort'>

/** Only the formulas of these groups can be practised with operands whose digits are all equal, such as 444. */
const groupsWithEqualDigits = ['直加直减', '5的组合', '10的组合', '6~9的组合', '5的分解', '10的分解', '6~9的分解']

function pickFormulaOfGroup(order: number, groupLabel: string): string {
  const formulas = getFormulaGroups(order, 'old').find(({ label }) => label[0] === groupLabel)?.group
  if (!formulas?.length)
    throw new Error('口诀分组不存在')
  return pickRandom(formulas).name
}

/**
 * Returns a function that chooses the next formula. All selected formulas are used before a formula is repeated. If the
 * user selected whole groups, the function chooses a random formula of the next group.
 */
function createFormulaChooser({ order, tags, selectedGroup }: OldFormulaSettings): () => string {
  const getNextTag = createNonRepeatingPicker(tags)
  return () => {
    const { name, label } = getNextTag()
    return selectedGroup === allGroupsName ? pickFormulaOfGroup(order, label) : name
  }
}

function getQuestionSize({ index, digits, strokes, param2, sameNum, selectedGroup }: OldFormulaSettings): QuestionSize {
  const hasDifferentDigitCounts = index === 1
  if (hasDifferentDigitCounts) {
    const digitCounts = getDigitCountOfEachOperand(convertDigitCountsToList(param2, 6))
    return digitCounts.length ? { digitCounts, sameNum: 0 } : { digits, strokes, sameNum: 0 }
  }
  const hasEqualDigits = sameNum && digits > 1 && groupsWithEqualDigits.includes(selectedGroup)
  return { digits, strokes, sameNum: hasEqualDigits ? 1 : 0 }
}

export function generateFormulaQuestionsOnDevice(settings: OldFormulaSettings, quantity: number): GeneratedQa {
  if (!settings.tags.length)
    throw new Error('请选择口诀子项')
  const order = getValidTeachingOrderIndex(settings.order)
  const questions = generateFormulaQuestions(order, createFormulaChooser(settings), getQuestionSize(settings), quantity)
  return { questions: questions.map(({ q }) => q), answers: questions.map(({ a }) => a) }
}
