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

function findPracticeTarget(order: number, { parentLabel, label }: SelectedFormula): PracticeTarget {
  const group = selectableTeachingOrders.old[order]!.find(({ label: [groupLabel] }) => groupLabel === parentLabel)
  const move = parentLabel === '09b' ? separatelyPractisedMoves.find(value => value === Number(label)) : undefined
  const formulas = group?.formulas.filter(formula => label === parentLabel || formula.label === (move ? '69b' : label))
  if (!formulas?.length)
    throw new Error('请选择口诀子项')
  return { name: move ? label : formulas.length > 1 ? group!.name : formulas[0]!.name, formulas, move }
}

interface OperandsGenerator {
  /** Returns the operands of a question that practises the formula. Returns an empty list if no question is found. */
  generate: (formula: FormulaRule, practisedMove?: number) => number[]
  /** End of the error message if no question is found. Tells the user which settings to change. */
  advice: string
}

/** Returns the formulas of a teaching order that are taught before `formula`, and `formula` itself. */
function getTaughtFormulas(order: number, formula: FormulaRule): FormulaRule[] {
  const formulasInOrder = getAllRules<FormulaRule>(selectableTeachingOrders.old[order]!)
  return formulasInOrder.slice(0, formulasInOrder.indexOf(formula) + 1)
}

function generateOperands(order: number, formula: FormulaRule, request: AddSubtractRequest): number[] {
  const engine = new NewFormulas(order, getTaughtFormulas(order, formula).length, request)
  engine.getQA()
  return engine.strokeResult.map(({ num }) => num)
}

/**
 * Generates a question with only one number. The abacus is empty before this number, so the formula can't be used yet.
 * The number only sets the beads that the formula needs.
 */
function generateSingleNumber(order: number, formula: FormulaRule, digits: number, hasEqualDigits: boolean): number[] {
  const taughtFormulas = getTaughtFormulas(order, formula)
  const generator = new FormulasQAGenerator(taughtFormulas.length, digits, 1, taughtFormulas, undefined, hasEqualDigits ? 1 : 0)
  return catchErrorMessage(() => generator.buildStrokeSetting()) ? [] : generator.genQA(order).questions
}

function createGeneratorForEqualDigitCounts(order: number, { strokes, digits, hasEqualDigits }: EqualDigitCounts): OperandsGenerator {
  const generate: OperandsGenerator['generate'] = (formula, practisedMove) => {
    if (!hasEqualDigits)
      return generateOperands(order, formula, { type: 1, strokes, digits, practisedMove })
    const allowedMoves = getAllowedMoves(order, getTaughtFormulas(order, formula).length, practisedMove)
    // Prefer a question that uses the practised move after the first operand, when the abacus isn't empty.
    const operandsWithLaterUse = practisedMove ? generateRepeatedDigitOperands(allowedMoves, strokes, digits, 1) : []
    return operandsWithLaterUse.length ? operandsWithLaterUse : generateRepeatedDigitOperands(allowedMoves, strokes, digits)
  }
  const advice = hasEqualDigits ? '请关闭多档同数' : '请增加笔数或位数'
  return strokes > 1
    // A carry such as 40进50 works on two rods, so it isn't practised with numbers that repeat one digit, such as 444.
    ? { generate: (formula, practisedMove) => hasEqualDigits && formula.preNumbers ? [] : generate(formula, practisedMove), advice }
    : { generate: (formula, practisedMove = 0) => formula.cfg || practisedMove < 0 ? generateSingleNumber(order, formula, digits, hasEqualDigits) : generate(formula, practisedMove), advice }
}

function createGeneratorForDifferentDigitCounts(order: number, { lengths, sortOrder, usesOtherFormulas }: DifferentDigitCounts): OperandsGenerator {
  if (lengths.length === 1)
    return createGeneratorForEqualDigitCounts(order, { strokes: 1, digits: lengths[0]!, hasEqualDigits: false })
  const request = { type: sortOrder === 1 ? 3 : 4, largestFirst: sortOrder === 2, otherFormulas: usesOtherFormulas ? 1 : 0 } as const
  return { generate: (formula, practisedMove) => generateOperands(order, formula, { ...request, param2: sortOperandDigitCounts(lengths, sortOrder), practisedMove }), advice: '请增加笔数、位数或更改多笔排序' }
}

/**
 * Returns a function that generates the operands of one question. Each call practises another selected formula. The
 * function throws an error if no question is found. The message tells the user which settings to change.
 */
export function createFormulaOperandsGenerator(teachingOrder: number, selectedFormulas: readonly SelectedFormula[], operandSettings: OperandSettings): () => number[] {
  const getNextTarget = createNonRepeatingPicker(selectedFormulas.map(selected => findPracticeTarget(teachingOrder, selected)))
  const { generate, advice } = 'lengths' in operandSettings ? createGeneratorForDifferentDigitCounts(teachingOrder, operandSettings) : createGeneratorForEqualDigitCounts(teachingOrder, operandSettings)
  const generateForTarget = ({ name, formulas, move }: PracticeTarget) => {
    // Try each formula three times, because the random search can miss a rare question.
    for (const formula of [...shuffle(formulas), ...formulas, ...formulas]) {
      const operands = generate(formula, move)
      if (operands.length)
        return operands
    }
    throw new Error(`“${name}”没有合适的题目，${advice}`)
  }
  const usedQuestions = new Set<string>()
  return () => {
    const target = getNextTarget()
    return generateUnusedValue(usedQuestions, () => generateForTarget(target))
  }
}
