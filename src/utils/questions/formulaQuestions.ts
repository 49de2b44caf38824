/**
 * Generates add-subtract questions that practise selected bead formulas (口诀). A teaching order is the order in which a
 * school teaches the formulas.
 */
import type { FormulasParams, Question } from '@/config/dataConfig/generatorSettings'
import type { FormulaRule } from '@/utils/formulas/formulaRule'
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

/** `children` are the names of the group's formulas. In the group `allGroupsName`, they are names of groups. */
interface SelectableGroup { name: string, children: string[] }

/** Returns the formula groups of a teaching order, and a last group that contains the names of all other groups. */
export function getFormulas(teachingOrder?: number): SelectableGroup[] {
  const teachingOrderGroups = formulasOrder[getValidOrder(teachingOrder)]!
  const groups = teachingOrderGroups.map(({ name, formulas }) => ({ name, children: formulas.map(formula => formula.name) }))
  return [...groups, { name: allGroupsName, children: groups.map(({ name }) => name) }]
}

interface EqualOperands { digits: number, strokes: number }
/** `digitCounts` is the number of digits of each operand. */
interface MixedOperands { digitCounts: number[] }
/** `sameNum` 1: all digits of an operand are equal, such as 444. */
export type QuestionSize = (EqualOperands | MixedOperands) & { sameNum: 0 | 1 }

interface GeneratorSettings extends EqualOperands { digitCounts?: number[], sameNum: 0 | 1 }

function getGeneratorSettings(size: QuestionSize): GeneratorSettings {
  if (!('digitCounts' in size))
    return size
  const { digitCounts, sameNum } = size
  // The generator accepts a list only for two or more operands.
  if (digitCounts.length === 1)
    return { digits: digitCounts[0]!, strokes: 1, sameNum: 0 }
  // With a list, the generator ignores `digits` and `strokes`.
  return { digits: 0, strokes: 0, digitCounts, sameNum }
}

/** Returns the formula and all formulas that are taught before it. */
function getTaughtFormulas(order: number, formulaName: string): FormulaRule[] {
  const formulas = getAllRules(formulasOrder[order]!)
  const formulaIndex = formulas.findIndex(({ name }) => name === formulaName)
  if (formulaIndex < 0)
    throw new Error('找不到DeepOrder')
  return formulas.slice(0, formulaIndex + 1)
}

/**
 * Searches for a question that practises the formula and uses no formulas that are taught later. Returns undefined if
 * the random search finds none: another search can succeed. Throws an error if the settings must be changed, for example
 * because `size` is too small.
 */
function searchQuestion(order: number, formulaName: string, size: QuestionSize): Question | undefined {
  const taughtFormulas = getTaughtFormulas(order, formulaName)
  const { digits, strokes, digitCounts, sameNum } = getGeneratorSettings(size)
  const generator = new FormulasQAGenerator(taughtFormulas.length, digits, strokes, taughtFormulas, digitCounts, sameNum)
  const { questions: operands, sum } = generator.genQA(order)
  return operands.length ? { q: operands.map(String), a: `${sum}` } : undefined
}

/** A formula is given up after so many searches without any success, because such searches take long. */
const maxSearchesWithoutSuccess = 3

/**
 * Generates questions that practise the formulas returned by `chooseFormula`. If no question of this size is found for a
 * formula, `chooseFormula` is called again.
 */
export function generateFormulaQuestions(
  teachingOrder: number | undefined,
  chooseFormula: () => string,
  size: QuestionSize,
  quantity: number,
): Question[] {
  const order = getValidOrder(teachingOrder)
  const formulasWithQuestion = new Set<string>()
  const failedSearchCounts = new Map<string, number>()

  function searchNextQuestion(): Question | undefined {
    const formulaName = chooseFormula()
    const failedSearchCount = failedSearchCounts.get(formulaName) ?? 0
    if (failedSearchCount >= maxSearchesWithoutSuccess && !formulasWithQuestion.has(formulaName))
      return undefined

    const question = searchQuestion(order, formulaName, size)
    if (question)
      formulasWithQuestion.add(formulaName)
    else
      failedSearchCounts.set(formulaName, failedSearchCount + 1)
    return question
  }

  return Array.from({ length: quantity }, () => generateUntilAccepted(searchNextQuestion, question => question !== undefined))
}

function getQuestionSize({ mode, params1, params2, sameNum }: FormulasParams): QuestionSize {
  if (mode === 'param2')
    return { digitCounts: getDigitCountOfEachOperand(convertDigitCountsToList(params2, 6)), sameNum }
  return { ...params1, sameNum }
}

/** Returns a function that chooses a random formula of the next group. */
function createFormulaChooserForGroups(
  groups: readonly SelectableGroup[],
  groupNames: readonly string[],
): () => string {
  const getNextGroupName = createNonRepeatingPicker(groupNames)
  return () => {
    const groupName = getNextGroupName()
    const group = groups.find(({ name }) => name === groupName)!
    return pickRandom(group.children)
  }
}

export function genFormulas(params: FormulasParams, quantity: number): Question[] {
  const { order, formulasGroup, formulasSelected } = params
  const groups = getFormulas(order)
  const selectedGroup = groups.find(({ name }) => name === formulasGroup)
  if (!selectedGroup)
    throw new Error('找不到口诀类型')
  if (!formulasSelected.length)
    throw new Error('请选择子口诀')
  // Stored settings can contain formulas of another teaching order, which has other names. These formulas are ignored.
  const selectedNames = formulasSelected.filter(name => selectedGroup.children.includes(name))
  const hasSelectedGroups = formulasGroup === allGroupsName
  if (!selectedNames.length)
    throw new Error(hasSelectedGroups ? '口诀分组不存在' : '请选择子口诀')

  const chooseFormula = hasSelectedGroups
    ? createFormulaChooserForGroups(groups, selectedNames)
    : createNonRepeatingPicker(selectedNames)
  return generateFormulaQuestions(order, chooseFormula, getQuestionSize(params), quantity)
}

/**
 * Returns an error message if no question can be generated for one of the selected formulas. Without this check, the
 * drill would silently use only the other formulas.
 */
export function getErrorIfFormulaHasNoQuestions(
  formulaNames: readonly string[],
  generateQuestion: (formulaName: string) => unknown,
): string | undefined {
  for (const name of formulaNames) {
    const errorMessage = catchErrorMessage(() => generateQuestion(name))
    if (errorMessage)
      return errorMessage === noQuestionFoundMessage ? `“${name}”没有合适的题目，请增加笔数或位数` : errorMessage
  }
}
