/** Generates the questions of 口诀训练 (formula drill). Each question practises one of the selected bead formulas. */
import type { FormulaTag } from '@/config/dataConfig/serviceDrillParams'
import type { AddSubtractRequest } from '@/utils/formulas/addSubtract/operandSettings'
import type { FormulaRule } from '@/utils/formulas/formulaRule'
import { FormulasQAGenerator } from '@/utils/formulas'
import { NewFormulas } from '@/utils/formulas/addSubtract'
import { getAllowedMoves } from '@/utils/formulas/addSubtract/allowedMoves'
import { generateRepeatedDigitOperands } from '@/utils/formulas/addSubtract/repeatedDigitOperands'
import { separatelyPractisedMoves } from '@/utils/formulas/createFormulaRules'
import { getAllRules } from '@/utils/formulas/formulaRule'
import { selectableTeachingOrders } from '@/utils/formulas/selectableTeachingOrders'
import { createNonRepeatingPicker, shuffle } from '@/utils/random'
import { catchErrorMessage, generateUnusedValue } from './limitedAttempts'
import { sortOperandDigitCounts } from './operandOrder'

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

interface PracticeTarget {
  name: string
  /** A selected carry, such as 40进50, has several formulas. Each question practises one of them. */
  formulas: FormulaRule[]
  /** A number such as 7 or -6, if the user wants to practise adding or subtracting it without a formula. */
  move?: number
}

const nothingSelectedMessage = '请选择口诀子项'

/** Label of the group of direct moves, which need no formula. */
const directMovesLabel = '09b'
/** Label of the lesson that teaches the direct moves 6 to 9. */
const sixToNineLabel = '69b'

/** Returns the number if the label is one of the direct moves that can be selected separately, such as "+7". */
const findSeparateMove = (label: string) => separatelyPractisedMoves.find(move => move === Number(label))

function findPracticeTarget(order: number, { parentLabel, label }: SelectedFormula): PracticeTarget {
  const group = selectableTeachingOrders.old[order]!.find(({ label: [groupLabel] }) => groupLabel === parentLabel)
  if (!group)
    throw new Error(nothingSelectedMessage)
  const isWholeGroup = label === parentLabel
  if (isWholeGroup)
    return { name: group.name, formulas: group.formulas }

  const move = parentLabel === directMovesLabel ? findSeparateMove(label) : undefined
  if (move !== undefined)
    return { name: label, formulas: group.formulas.filter(formula => formula.label === sixToNineLabel), move }

  const selectedFormula = group.formulas.find(formula => formula.label === label)
  if (!selectedFormula)
    throw new Error(nothingSelectedMessage)
  return { name: selectedFormula.name, formulas: [selectedFormula] }
}

/**
 * What one question practises. The functions that search for such a question return an empty list if they find none.
 * `generateOperands` then tries another formula.
 */
interface Practice {
  order: number
  formula: FormulaRule
  /** All formulas that are taught before `formula`, and `formula` itself. */
  taughtFormulas: FormulaRule[]
  /** The `move` of the practice target. */
  practisedMove?: number
}

/** Generates operands whose digits can differ. */
function searchWithEngine({ order, taughtFormulas, practisedMove }: Practice, request: AddSubtractRequest): number[] {
  const engine = new NewFormulas(order, taughtFormulas.length, { ...request, practisedMove })
  engine.getQA()
  return engine.strokeResult.map(({ num }) => num)
}

/**
 * Generates a question with only one number. The abacus is empty before this number, so the formula can't be used yet.
 * The number only sets the beads that the formula needs.
 */
function searchSingleNumber(
  { order, taughtFormulas }: Practice,
  { digits, hasEqualDigits }: EqualDigitCounts,
): number[] {
  const generator = new FormulasQAGenerator(taughtFormulas.length, digits, 1, taughtFormulas, undefined, hasEqualDigits ? 1 : 0)
  const isImpossible = catchErrorMessage(() => generator.buildStrokeSetting()) !== undefined
  return isImpossible ? [] : generator.genQA(order).questions
}

/** Generates operands that repeat one digit, such as 444. */
function searchRepeatedDigits(
  { order, formula, taughtFormulas, practisedMove }: Practice,
  { strokes, digits }: EqualDigitCounts,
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

function searchWithEqualDigitCounts(practice: Practice, settings: EqualDigitCounts): number[] {
  const { formula, practisedMove } = practice
  const { strokes, digits, hasEqualDigits } = settings
  const subtractsMove = practisedMove !== undefined && practisedMove < 0
  const needsFilledAbacus = formula.cfg !== undefined || subtractsMove
  if (strokes <= 1 && needsFilledAbacus)
    return searchSingleNumber(practice, settings)
  if (hasEqualDigits)
    return searchRepeatedDigits(practice, settings)
  return searchWithEngine(practice, { type: 1, strokes, digits })
}

function searchWithDifferentDigitCounts(
  practice: Practice,
  { lengths, sortOrder, usesOtherFormulas }: DifferentDigitCounts,
): number[] {
  return searchWithEngine(practice, {
    type: sortOrder === 1 ? 3 : 4,
    param2: sortOperandDigitCounts(lengths, sortOrder),
    largestFirst: sortOrder === 2,
    otherFormulas: usesOtherFormulas ? 1 : 0,
  })
}

/** Returns the end of the error message if no question is found. Tells the user which settings to change. */
function getAdvice(settings: OperandSettings): string {
  if ('lengths' in settings)
    return '请增加笔数、位数或更改多笔排序'
  return settings.hasEqualDigits ? '请关闭多档同数' : '请增加笔数或位数'
}

/** Returns the operands of a question that practises the target. Throws an error if no question is found. */
function generateOperands(
  order: number,
  { name, formulas, move }: PracticeTarget,
  settings: OperandSettings,
): number[] {
  const formulasInOrder = getAllRules<FormulaRule>(selectableTeachingOrders.old[order]!)
  // Try each formula three times, because the random search can miss a rare question.
  const formulasToTry = [...shuffle(formulas), ...formulas, ...formulas]
  for (const formula of formulasToTry) {
    const taughtFormulas = formulasInOrder.slice(0, formulasInOrder.indexOf(formula) + 1)
    const practice: Practice = { order, formula, taughtFormulas, practisedMove: move }
    const operands = 'lengths' in settings
      ? searchWithDifferentDigitCounts(practice, settings)
      : searchWithEqualDigitCounts(practice, settings)
    if (operands.length)
      return operands
  }
  throw new Error(`“${name}”没有合适的题目，${getAdvice(settings)}`)
}

/** Converts settings for a single operand, so that both tabs of the form generate this operand in the same way. */
function normalizeSettings(settings: OperandSettings): OperandSettings {
  if ('lengths' in settings && settings.lengths.length === 1)
    return { strokes: 1, digits: settings.lengths[0]!, hasEqualDigits: false }
  return settings
}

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
  const targets = selectedFormulas.map(selected => findPracticeTarget(teachingOrder, selected))
  const getNextTarget = createNonRepeatingPicker(targets)
  const usedQuestions = new Set<string>()
  return () => {
    const target = getNextTarget()
    return generateUnusedValue(usedQuestions, () => generateOperands(teachingOrder, target, settings))
  }
}
