/** Generates the questions of 口诀训练 (formula drill). Each question practises one of the selected bead formulas. */
import type { Practice, PracticeTarget } from './practiceTargets'
import type { FormulaTag } from '@/config/dataConfig/serviceDrillParams'
import type { AddSubtractRequest } from '@/utils/formulas/addSubtract/operandSettings'
import { createNonRepeatingPicker, shuffle } from '@/utils/random'
import { generateUnusedValue } from './limitedAttempts'
import { sortOperandDigitCounts } from './operandOrder'
import { searchNumberThatPreparesFormula, searchOperands, searchRepeatedDigitOperands } from './operandSearch'
import { findFormulasToPractise } from './practiceTargets'

export type SelectedFormula = Pick<FormulaTag, 'parentLabel' | 'label'>

/** Settings on the tab 参数1 of the form: all operands have the same number of digits. */
interface EqualDigitCounts {
  /** Number of operands. */
  strokes: number
  digits: number
  /** Whether all digits of an operand are equal, such as 444 (多档同数). */
  hasEqualDigits: boolean
}

/** Settings on the tab 参数2 of the form: the operands can have different numbers of digits. */
interface DifferentDigitCounts {
  /** Number of digits of each operand. */
  lengths: readonly number[]
  /** Selected sort order of the operands (多笔排序), from 1 to 5. */
  sortOrder: number
  /** Whether to use other formulas too. Otherwise, moves that need no formula are preferred. */
  usesOtherFormulas: boolean
}

export type OperandSettings = EqualDigitCounts | DifferentDigitCounts

/**
 * Returns a function that generates the operands of one question. Each call practises another selected formula. The
 * function throws an error if no question is found. The message tells the user which settings to change.
 */
export function createFormulaOperandsGenerator(
  teachingOrder: number,
  selectedFormulas: readonly SelectedFormula[],
  settings: OperandSettings,
): () => number[] {
  const searchMethod = chooseSearchMethod(settings)
  const targets = selectedFormulas.map(({ parentLabel, label }) => findFormulasToPractise(teachingOrder, parentLabel, label))
  const getNextTarget = createNonRepeatingPicker(targets)
  const usedQuestions = new Set<string>()
  return () => {
    const target = getNextTarget()
    return generateUnusedValue(usedQuestions, () => generateOperands(target, searchMethod))
  }
}

interface SearchMethod {
  /** Searches once for the operands of a question. Returns an empty list if none are found. */
  search: (practice: Practice) => number[]
  /** Tells the user which settings to change if no question is found. */
  advice: string
}

/** Returns the operands of a question that practises the target. Throws an error if no question is found. */
function generateOperands({ name, practices }: PracticeTarget, { search, advice }: SearchMethod): number[] {
  // Try each formula three times, because the random search can miss a rare question.
  const practicesToTry = [...shuffle(practices), ...practices, ...practices]
  for (const practice of practicesToTry) {
    const operands = search(practice)
    if (operands.length)
      return operands
  }
  throw new Error(`“${name}”没有合适的题目，${advice}`)
}

function chooseSearchMethod(settings: OperandSettings): SearchMethod {
  if (!('lengths' in settings)) {
    return {
      search: practice => searchWithEqualDigitCounts(practice, settings),
      advice: settings.hasEqualDigits ? '请关闭多档同数' : '请增加笔数或位数',
    }
  }
  // The sort order and the other formulas don't matter for a single operand.
  if (settings.lengths.length === 1)
    return chooseSearchMethod({ strokes: 1, digits: settings.lengths[0]!, hasEqualDigits: false })
  return {
    search: practice => searchOperands(practice, createEngineRequest(settings)),
    advice: '请增加笔数、位数或更改多笔排序',
  }
}

function searchWithEqualDigitCounts(practice: Practice, { strokes, digits, hasEqualDigits }: EqualDigitCounts): number[] {
  if (strokes <= 1 && practice.needsFilledAbacus)
    return searchNumberThatPreparesFormula(practice, digits, hasEqualDigits)
  if (hasEqualDigits)
    return searchRepeatedDigitOperands(practice, strokes, digits)
  return searchOperands(practice, { type: 1, strokes, digits })
}

/** Called for each search, because some sort orders are random. */
function createEngineRequest({ lengths, sortOrder, usesOtherFormulas }: DifferentDigitCounts): AddSubtractRequest {
  return {
    type: sortOrder === 1 ? 3 : 4,
    param2: sortOperandDigitCounts(lengths, sortOrder),
    largestFirst: sortOrder === 2,
    otherFormulas: usesOtherFormulas ? 1 : 0,
  }
}
