/** Generates add-subtract questions such as 12+5-3. Each question practises one bead formula (口诀). */
import type { Question } from '@/config/dataConfig/generatorSettings'
import type { QuestionSize } from '@/utils/formulas/formulaPractice'
import type { FormulaRule } from '@/utils/formulas/formulaRule'
import { createFormulaPractice } from '@/utils/formulas/formulaPractice'
import { getAllRules } from '@/utils/formulas/formulaRule'
import { generateFormulaQuestion } from '@/utils/formulas/generateFormulaQuestion'
import { formulasOrder } from '@/utils/formulas/teachingOrders'
import { generateUntilAccepted } from './limitedAttempts'

/** Replaces a list of fewer than two digit counts, because the generator accepts a list only for several operands. */
function removeSingleDigitCount(size: QuestionSize): QuestionSize {
  if ('digits' in size || size.digitCounts.length > 1)
    return size
  return { digits: size.digitCounts[0] ?? 0, strokes: size.digitCounts.length, sameNum: 0 }
}

/** Returns the formula and all formulas that are taught before it. `formulas` are all formulas of the teaching order. */
function getTaughtFormulas(formulas: readonly FormulaRule[], formulaName: string): FormulaRule[] {
  const formulaIndex = formulas.findIndex(({ name }) => name === formulaName)
  if (formulaIndex < 0)
    throw new Error('找不到DeepOrder')
  return formulas.slice(0, formulaIndex + 1)
}

/** Returns undefined if no question that practises the formula is found. */
type QuestionSearch = (formulaName: string) => Question | undefined

/**
 * Searches for a question that practises the last of the taught formulas, and uses only taught formulas. The search is
 * random, so another search can succeed. Throws an error if the settings must be changed, for example because `size` is
 * too small.
 */
function searchQuestion(order: number, taughtFormulas: readonly FormulaRule[], size: QuestionSize): Question | undefined {
  const practice = createFormulaPractice(taughtFormulas, removeSingleDigitCount(size))
  const { questions: operands, sum } = generateFormulaQuestion(practice, order)
  return operands.length ? { q: operands.map(String), a: `${sum}` } : undefined
}

/**
 * Returns a function that calls `search`, but gives up a formula after three searches if none of them found a question,
 * because such searches take long.
 */
function giveUpAfterThreeFailures(search: QuestionSearch): QuestionSearch {
  const successfulFormulas = new Set<string>()
  const failureCounts = new Map<string, number>()
  return (formulaName) => {
    const failureCount = failureCounts.get(formulaName) ?? 0
    if (failureCount >= 3 && !successfulFormulas.has(formulaName))
      return undefined

    const question = search(formulaName)
    if (question)
      successfulFormulas.add(formulaName)
    else
      failureCounts.set(formulaName, failureCount + 1)
    return question
  }
}

/**
 * Generates questions that practise the formulas returned by `chooseFormula`. If no question is found for a formula,
 * `chooseFormula` is called again. `order` is the index of a teaching order (the order in which a school teaches the
 * formulas).
 */
export function generateFormulaQuestions(
  order: number,
  chooseFormula: () => string,
  size: QuestionSize,
  quantity: number,
): Question[] {
  const formulas = getAllRules(formulasOrder[order]!)
  const search = giveUpAfterThreeFailures(formulaName => searchQuestion(order, getTaughtFormulas(formulas, formulaName), size))
  const searchNextQuestion = () => search(chooseFormula())
  return Array.from({ length: quantity }, () => generateUntilAccepted(searchNextQuestion, question => question !== undefined))
}
