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

const getUserOrder = () => Number(getUserSettings().user?.action_order ?? 1) - 1

/** Returns the index of a teaching order: `order` if it exists, otherwise 0. By default, the user's own order. */
const getValidOrder = (order = getUserOrder()): number => order in formulasOrder ? order : 0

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
  const teachingOrderGroups = formulasOrder[getValidOrder(teachingOrder)]!
  const groups = teachingOrderGroups.map(({ name, formulas }) => ({ name, children: formulas.map(formula => formula.name) }))
  return [...groups, { name: allGroupsName, children: groups.map(({ name }) => name) }]
}

/** `strokes` operands with `digits` digits each, or one operand for each digit count in the list `param2`. */
export interface QuestionSize { digits: number, strokes: number, param2?: number[], sameNum: 0 | 1 }

/** A formula is no longer used after this many failed searches, unless an earlier search succeeded. */
const maxFailures = 3

/** Returns undefined if no question of this size is found. The question doesn't use formulas that are taught later. */
function generateQuestionForFormula(order: number, formulaName: string, size: QuestionSize): Question | undefined {
  const formulas = getAllRules(formulasOrder[order]!)
  const formulaIndex = formulas.findIndex(({ name }) => name === formulaName)
  if (formulaIndex < 0)
    throw new Error('找不到DeepOrder')
  const taughtFormulas = formulas.slice(0, formulaIndex + 1)
  const generator = new FormulasQAGenerator(taughtFormulas.length, size.digits, size.strokes, taughtFormulas, size.param2, size.sameNum)
  const { questions: operands, sum } = generator.genQA(order)
  return operands.length ? { q: operands.map(String), a: `${sum}` } : undefined
}

/** `param2` works only for two or more operands, so the digit count of a single operand is moved to `digits`. */
function normalizeSize(size: QuestionSize): QuestionSize {
  if (size.param2?.length !== 1)
    return size
  return { digits: size.param2[0]!, strokes: 1, sameNum: 0 }
}

/**
 * Generates questions that practise the formulas returned by `chooseFormula`. If no question of this size is found for a
 * formula, `chooseFormula` is called again.
 */
export function generateFormulaQuestions(teachingOrder: number | undefined, chooseFormula: () => string, size: QuestionSize, quantity: number): Question[] {
  const order = getValidOrder(teachingOrder)
  const normalizedSize = normalizeSize(size)
  const successfulFormulas = new Set<string>()
  const failureCounts = new Map<string, number>()

  function generateQuestion(): Question | undefined {
    const name = chooseFormula()
    const failureCount = failureCounts.get(name) ?? 0
    if (failureCount >= maxFailures && !successfulFormulas.has(name))
      return
    const question = generateQuestionForFormula(order, name, normalizedSize)
    if (question)
      successfulFormulas.add(name)
    else
      failureCounts.set(name, failureCount + 1)
    return question
  }

  return Array.from({ length: quantity }, () => generateUntilAccepted(generateQuestion, question => question !== undefined))
}

function getQuestionSize({ mode, params1, params2, sameNum }: FormulasParams): QuestionSize {
  if (mode === 'param2')
    return { digits: 0, strokes: 0, param2: getDigitCountOfEachOperand(convertDigitCountsToList(params2, 6)), sameNum }
  return { ...params1, sameNum }
}

export function genFormulas(params: FormulasParams, quantity: number): Question[] {
  const groups = getFormulas(params.order)
  const selectedGroup = groups.find(({ name }) => name === params.formulasGroup)
  if (!selectedGroup)
    throw new Error('找不到口诀类型')
  if (!params.formulasSelected.length)
    throw new Error('请选择子口诀')
  const hasSelectedGroups = selectedGroup.name === allGroupsName
  // Stored settings can contain formulas of another teaching order, which has other names. These formulas are ignored.
  const selectedNames = params.formulasSelected.filter(name => selectedGroup.children.includes(name))
  if (!selectedNames.length)
    throw new Error(hasSelectedGroups ? '口诀分组不存在' : '请选择子口诀')

  const getNextName = createNonRepeatingPicker(selectedNames)
  const chooseFormulaOfNextGroup = () => {
    const groupName = getNextName()
    const group = groups.find(({ name }) => name === groupName)!
    return pickRandom(group.children)
  }
  const chooseFormula = hasSelectedGroups ? chooseFormulaOfNextGroup : getNextName
  return generateFormulaQuestions(params.order, chooseFormula, getQuestionSize(params), quantity)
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
