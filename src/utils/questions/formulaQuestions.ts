/**
 * Lists the bead formulas (口诀) that the user can select, and generates add-subtract questions that practise them. A
 * teaching order is the order in which a school teaches the formulas.
 */
import type { FormulasParams, Question } from '@/config/dataConfig/generatorSettings'
import type { QuestionSize } from '@/utils/formulas/formulaPractice'
import type { FormulaGroup } from '@/utils/formulas/formulaRule'
import { formulasOrder } from '@/utils/formulas/teachingOrders'
import { createNonRepeatingPicker, pickRandom } from '@/utils/random'
import { getUserSettings } from '@/utils/userSettings'
import { convertDigitCountsToList, createEqualOperandCounts, getDigitCountOfEachOperand } from './digitCounts'
import { generateFormulaQuestions } from './formulaQuestionSearch'
import { catchErrorMessage, noQuestionFoundMessage } from './limitedAttempts'

/** Name of an additional group. The user selects whole groups in it, and no single formulas. */
export const allGroupsName = '综合口诀'

const getUserOrder = () => Number(getUserSettings().user?.action_order ?? 1) - 1

/** Returns the index of a teaching order: `order` if it exists, otherwise 0. By default, the user's own order. */
export const getValidTeachingOrderIndex = (order = getUserOrder()): number => order in formulasOrder ? order : 0

export function initFormulasParams(): FormulasParams {
  return {
    mode: 'param1',
    formulasGroup: '直加直减',
    formulasSelected: [],
    params1: { digits: 0, strokes: 0 },
    params2: createEqualOperandCounts(0),
    sameNum: 0,
    order: getValidTeachingOrderIndex(),
  }
}

const getNames = (entries: readonly { name: string }[]) => entries.map(({ name }) => name)

/** Returns the groups of a teaching order and the additional group. `children` are the names that can be selected. */
export function getFormulas(teachingOrder?: number): { name: string, children: string[] }[] {
  const groups = formulasOrder[getValidTeachingOrderIndex(teachingOrder)]!
  return [
    ...groups.map(({ name, formulas }) => ({ name, children: getNames(formulas) })),
    { name: allGroupsName, children: getNames(groups) },
  ]
}

export function genFormulas(params: FormulasParams, quantity: number): Question[] {
  const { formulasGroup, formulasSelected } = params
  const order = getValidTeachingOrderIndex(params.order)
  const groups = formulasOrder[order]!
  const chooseFormula = formulasGroup === allGroupsName
    ? createChooserForGroups(groups, formulasSelected)
    : createChooserForFormulas(groups, formulasGroup, formulasSelected)
  return generateFormulaQuestions(order, chooseFormula, getQuestionSize(params), quantity)
}

/**
 * Returns the entries with the selected names. Ignores other names, because stored settings can contain names of another
 * teaching order.
 */
function findSelected<Entry extends { name: string }>(entries: readonly Entry[], selectedNames: readonly string[]): Entry[] {
  return selectedNames
    .map(selectedName => entries.find(({ name }) => name === selectedName))
    .filter(entry => entry !== undefined)
}

/** Returns a function that returns the name of the next selected formula. */
function createChooserForFormulas(groups: readonly FormulaGroup[], groupName: string, selectedNames: readonly string[]): () => string {
  const group = groups.find(({ name }) => name === groupName)
  if (!group)
    throw new Error('找不到口诀类型')
  const selectedFormulas = findSelected(group.formulas, selectedNames)
  if (!selectedFormulas.length)
    throw new Error('请选择子口诀')
  const getNextFormula = createNonRepeatingPicker(selectedFormulas)
  return () => getNextFormula().name
}

/** Returns a function that returns the name of a random formula of the next selected group. */
function createChooserForGroups(groups: readonly FormulaGroup[], selectedNames: readonly string[]): () => string {
  if (!selectedNames.length)
    throw new Error('请选择子口诀')
  const selectedGroups = findSelected(groups, selectedNames)
  if (!selectedGroups.length)
    throw new Error('口诀分组不存在')
  const getNextGroup = createNonRepeatingPicker(selectedGroups)
  return () => pickRandom(getNextGroup().formulas).name
}

function getQuestionSize({ mode, params1, params2, sameNum }: FormulasParams): QuestionSize {
  if (mode === 'param2')
    return { digitCounts: getDigitCountOfEachOperand(convertDigitCountsToList(params2, 6)), sameNum }
  return { ...params1, sameNum }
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
