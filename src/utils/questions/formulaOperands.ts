/** Generates the questions of 口诀训练 (formula drill). Each question practises one of the selected bead formulas. */
import type { Practice, PracticeTarget } from './practiceTargets'
import type { FormulaTag } from '@/config/dataConfig/serviceDrillParams'
import type { AddSubtractRequest } from '@/utils/formulas/addSubtract/operandSettings'
import { NewFormulas } from '@/utils/formulas/addSubtract'
import { getAllowedMoves } from '@/utils/formulas/addSubtract/allowedMoves'
import { generateRepeatedDigitOperands } from '@/utils/formulas/addSubtract/repeatedDigitOperands'
import { createNonRepeatingPicker, shuffle } from '@/utils/random'
import { createFormulaGenerator } from './formulaQuestionSearch'
import { catchErrorMessage, generateUnusedValue } from './limitedAttempts'
import { sortOperandDigitCounts } from './operandOrder'
import { findPracticeTarget } from './practiceTargets'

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
  operandSettings: OperandSettings,
): () => number[] {
  const settings = normalizeSettings(operandSettings)
  const targets = selectedFormulas.map(({ parentLabel, label }) => findPracticeTarget(teachingOrder, parentLabel, label))
  const getNextTarget = createNonRepeatingPicker(targets)
  const usedQuestions = new Set<string>()
  return () => {
    const target = getNextTarget()
    return generateUnusedValue(usedQuestions, () => generateOperands(target, settings))
  }
}

/** Converts settings for a single operand, so that both tabs of the form generate this operand in the same way. */
function normalizeSettings(settings: OperandSettings): OperandSettings {
  if ('lengths' in settings && settings.lengths.length === 1)
    return { strokes: 1, digits: settings.lengths[0]!, hasEqualDigits: false }
  return settings
}

/** Returns the operands of a question that practises the target. Throws an error if no question is found. */
function generateOperands({ name, practices }: PracticeTarget, settings: OperandSettings): number[] {
  // Try each formula three times, because the random search can miss a rare question.
  const practicesToTry = [...shuffle(practices), ...practices, ...practices]
  for (const practice of practicesToTry) {
    const operands = searchOperands(practice, settings)
    if (operands.length)
      return operands
  }
  throw new Error(`“${name}”没有合适的题目，${getAdvice(settings)}`)
}

/** Returns the end of the error message if no question is found. Tells the user which settings to change. */
function getAdvice(settings: OperandSettings): string {
  if ('lengths' in settings)
    return '请增加笔数、位数或更改多笔排序'
  return settings.hasEqualDigits ? '请关闭多档同数' : '请增加笔数或位数'
}

/** Searches once for a question, in the way that the settings need. Returns an empty list if none is found. */
function searchOperands(practice: Practice, settings: OperandSettings): number[] {
  if ('lengths' in settings)
    return searchWithEngine(practice, createEngineRequest(settings))

  const { strokes, digits, hasEqualDigits } = settings
  if (strokes <= 1 && needsFilledAbacus(practice))
    return searchSingleNumber(practice, digits, hasEqualDigits)
  if (hasEqualDigits)
    return searchRepeatedDigits(practice, strokes, digits)
  return searchWithEngine(practice, { type: 1, strokes, digits })
}

/** Returns whether the practised formula or move is impossible on an empty abacus. */
function needsFilledAbacus({ formula, practisedMove }: Practice): boolean {
  // Direct moves have no `cfg`.
  const needsFormula = formula.cfg !== undefined
  const isSubtraction = practisedMove !== undefined && practisedMove < 0
  return needsFormula || isSubtraction
}

function createEngineRequest({ lengths, sortOrder, usesOtherFormulas }: DifferentDigitCounts): AddSubtractRequest {
  return {
    type: sortOrder === 1 ? 3 : 4,
    param2: sortOperandDigitCounts(lengths, sortOrder),
    largestFirst: sortOrder === 2,
    otherFormulas: usesOtherFormulas ? 1 : 0,
  }
}

/** Searches for operands whose digits can differ. */
function searchWithEngine({ order, taughtFormulas, practisedMove }: Practice, request: AddSubtractRequest): number[] {
  const engine = new NewFormulas(order, taughtFormulas.length, { ...request, practisedMove })
  engine.getQA()
  return engine.strokeResult.map(({ num }) => num)
}

/**
 * Searches for a question with only one number. The abacus is empty before this number, so the formula can't be used
 * yet. The number only sets the beads that the formula needs.
 */
function searchSingleNumber({ order, taughtFormulas }: Practice, digits: number, hasEqualDigits: boolean): number[] {
  const generator = createFormulaGenerator(taughtFormulas, { digits, strokes: 1, sameNum: hasEqualDigits ? 1 : 0 })
  const isImpossible = catchErrorMessage(() => generator.buildStrokeSetting()) !== undefined
  return isImpossible ? [] : generator.genQA(order).questions
}

/** Searches for operands that repeat one digit, such as 444. */
function searchRepeatedDigits(
  { order, formula, taughtFormulas, practisedMove }: Practice,
  strokes: number,
  digits: number,
): number[] {
  // A carry such as 40进50 works on two rods, so it isn't practised with numbers that repeat one digit.
  if (formula.preNumbers)
    return []
  const allowedMoves = getAllowedMoves(order, taughtFormulas.length, practisedMove)
  if (practisedMove) {
    // Prefer a question that uses the practised move after the first operand, when the abacus isn't empty.
    const operandsWithLaterUse = generateRepeatedDigitOperands(allowedMoves, strokes, digits, 1)
    if (operandsWithLaterUse.length)
      return operandsWithLaterUse
  }
  return generateRepeatedDigitOperands(allowedMoves, strokes, digits)
}
