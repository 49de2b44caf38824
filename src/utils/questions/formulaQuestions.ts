/**
 * Generates add-subtract questions that practise selected bead formulas (口诀). A teaching order is the order in which a
 * school teaches the formulas.
 */
import type { FormulasParams, Question } from '@/config/dataConfig/generatorSettings'
import { FormulasQAGenerator } from '@/utils/formulas'
import { getAllRules } from '@/utils/formulas/formulaRule'
import { formulasOrder } from '@/utils/formulas/teachingOrders'
import { createNonRepeatingPicker, pickRandom } from '@/utils/random'
import { getUserSettings } from '@/utils/userSettings'
import { convertDigitCountsToList, createEqualDigitCounts, getDigitCountOfEachOperand } from './digitCounts'
import { catchErrorMessage, generateUntilAccepted, noQuestionFoundMessage } from './limitedAttempts'

/** Name of the group that contains the names of all other groups instead of formulas. */
export const allGroupsName = '综合口诀'

/** Returns the index of a teaching order: `order` if it exists, otherwise 0. By default, the user's own order. */
function getValidOrder(order = Number(getUserSettings().user?.action_order ?? 1) - 1): number {
  return order in formulasOrder ? order : 0
}

export function initFormulasParams(): FormulasParams {
  return {
    mode: 'param1',
    formulasGroup: '直加直减',
    formulasSelected: [],
    params1: { digits: 0, strokes: 0 },
    params2: createEqualDigitCounts(0),
    sameNum: 0,
    order: getValidOrder(),
  }
}

/** Returns the formula groups of a teaching order, and a last group that contains the names of all other groups. */
export function getFormulas(teachingOrder?: number): { name: string, children: string[] }[] {
  const groups = formulasOrder[getValidOrder(teachingOrder)]!.map(({ name, formulas }) => ({ name, children: formulas.map(formula => formula.name) }))
  return [...groups, { name: allGroupsName, children: groups.map(({ name }) => name) }]
}

/** `strokes` operands with `digits` digits each, or one operand for each digit count in the list `param2`. */
interface QuestionSize { digits: number, strokes: number, param2?: number[], sameNum: 0 | 1 }

/** A formula is no longer used after this many failed searches, unless an earlier search succeeded. */
const maxFailures = 3

/**
 * Generates questions that practise the formulas returned by `chooseFormula`. The questions don't use formulas that are
 * taught later. If no question of this size is found for a formula, `chooseFormula` is called again.
 */
export function generateFormulaQuestions(teachingOrder: number | undefined, chooseFormula: () => string, { digits, strokes, param2, sameNum }: QuestionSize, quantity: number): Question[] {
  // `param2` works only for two or more operands, so the digit count of a single operand is passed as `digits`.
  if (param2?.length === 1)
    return generateFormulaQuestions(teachingOrder, chooseFormula, { digits: param2[0]!, strokes: 1, sameNum: 0 }, quantity)
  const validOrder = getValidOrder(teachingOrder)
  const formulas = getAllRules(formulasOrder[validOrder]!)
  const failureCounts = new Map<string, number>()
  const generateQuestion = () => {
    const name = chooseFormula()
    const failureCount = failureCounts.get(name) ?? 0
    if (failureCount === maxFailures)
      return
    const position = formulas.findIndex(formula => formula.name === name) + 1
    if (!position)
      throw new Error('找不到DeepOrder')
    const question = new FormulasQAGenerator(position, digits, strokes, formulas.slice(0, position), param2, sameNum).genQA(validOrder)
    // A formula that succeeded once is never excluded, because -Infinity can't reach `maxFailures`.
    failureCounts.set(name, question.questions.length ? -Infinity : failureCount + 1)
    return question
  }
  return Array.from({ length: quantity }, () => {
    const { questions, sum } = generateUntilAccepted(generateQuestion, question => !!question?.questions.length)!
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
  const hasSelectedGroups = group.name === allGroupsName
  // Stored settings can contain formulas of another teaching order, which has other names. These formulas are ignored.
  const selectedNames = params.formulasSelected.filter(name => group.children.includes(name))
  if (!selectedNames.length)
    throw new Error(hasSelectedGroups ? '口诀分组不存在' : '请选择子口诀')

  const size: QuestionSize = params.mode === 'param2'
    ? { digits: 0, strokes: 0, param2: getDigitCountOfEachOperand(convertDigitCountsToList(params.params2, 6)), sameNum: params.sameNum }
    : { ...params.params1, sameNum: params.sameNum }
  const getNextName = createNonRepeatingPicker(selectedNames)
  const chooseFormula = () => {
    const selectedName = getNextName()
    return hasSelectedGroups ? pickRandom(groups.find(({ name }) => name === selectedName)!.children) : selectedName
  }
  return generateFormulaQuestions(order, chooseFormula, size, quantity)
}

/**
 * Returns an error message if no question can be generated for one of the selected formulas. Without this check, the
 * drill would silently use only the other formulas.
 */
export function getErrorIfFormulaHasNoQuestions(formulaNames: readonly string[], generateQuestion: (formulaName: string) => unknown): string | undefined {
  for (const name of formulaNames) {
    const errorMessage = catchErrorMessage(() => generateQuestion(name))
    if (errorMessage)
      return errorMessage === noQuestionFoundMessage ? `“${name}”没有合适的题目，请增加笔数或位数` : errorMessage
  }
}
