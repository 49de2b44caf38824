/** Generates the questions of 口诀训练 (formula training). Each question practises one of the selected bead formulas. */
import type { FormulaTag } from '@/config/dataConfig/serviceDrillParams'
import type { ChainRequest } from '@/utils/formulas/chain/strokeSettings'
import type { FormulaRule } from '@/utils/formulas/formulaRule'
import { FormulasQAGenerator } from '@/utils/formulas'
import { NewFormulas } from '@/utils/formulas/chain'
import { getAllowedMoves } from '@/utils/formulas/chain/allowedMoves'
import { generateRepeatedDigitChain } from '@/utils/formulas/chain/repeatedDigitChain'
import { separatelyPractisedMoves } from '@/utils/formulas/createRules'
import { getAllRules } from '@/utils/formulas/formulaRule'
import { selectableTeachingOrders } from '@/utils/formulas/selectableTeachingOrders'
import { createNonRepeatingPicker, shuffle } from '@/utils/random'
import { catchErrorMessage, generateUnusedValue } from './limitedAttempts'
import { sortOperandLengths } from './operandOrder'

export type SelectedFormula = Pick<FormulaTag, 'parentLabel' | 'label'>

/** Settings on the tab 参数1 of the form: all operands have the same number of digits. */
interface EqualLengths {
  /** Number of operands. */
  strokes: number
  digits: number
  /** Whether all digits of an operand are equal, such as 444 (多档同数). */
  hasEqualDigits: boolean
}

/** Settings on the tab 参数2 of the form: the operands can have different numbers of digits. */
interface DifferentLengths {
  /** Number of digits of each operand. */
  lengths: readonly number[]
  /** Selected sort order of the operands (多笔排序), from 1 to 5. */
  sortOrder: number
  /** Whether to use other formulas too. Otherwise, the chain prefers moves that need no formula. */
  usesOtherFormulas: boolean
}

export type OperandSettings = EqualLengths | DifferentLengths

interface PracticeTarget {
  name: string
  /** A selected carry, such as 40进50, has several formulas. Each chain practises one of them. */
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

interface ChainGenerator {
  /** Returns the operands of a chain that practises the formula. Returns an empty list if no chain is found. */
  generate: (formula: FormulaRule, practisedMove?: number) => number[]
  /** End of the error message if no chain is found. Tells the user which settings to change. */
  advice: string
}

/** Returns the formulas of a teaching order that are taught before `formula`, and `formula` itself. */
function getTaughtFormulas(order: number, formula: FormulaRule): FormulaRule[] {
  const formulasInOrder = getAllRules<FormulaRule>(selectableTeachingOrders.old[order]!)
  return formulasInOrder.slice(0, formulasInOrder.indexOf(formula) + 1)
}

function generateChain(order: number, formula: FormulaRule, request: ChainRequest): number[] {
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

function createEqualLengthGenerator(order: number, { strokes, digits, hasEqualDigits }: EqualLengths): ChainGenerator {
  const generate: ChainGenerator['generate'] = (formula, practisedMove) => {
    if (!hasEqualDigits)
      return generateChain(order, formula, { type: 1, strokes, digits, practisedMove })
    const allowedMoves = getAllowedMoves(order, getTaughtFormulas(order, formula).length, practisedMove)
    // Prefer a chain that uses the practised move after the first operand, when the abacus isn't empty.
    const chainWithLaterUse = practisedMove ? generateRepeatedDigitChain(allowedMoves, strokes, digits, 1) : []
    return chainWithLaterUse.length ? chainWithLaterUse : generateRepeatedDigitChain(allowedMoves, strokes, digits)
  }
  const advice = hasEqualDigits ? '请关闭多档同数' : '请增加笔数或位数'
  return strokes > 1
    // Carries such as 40进50 aren't supported with numbers such as 444.
    ? { generate: (formula, practisedMove) => hasEqualDigits && formula.preNumbers ? [] : generate(formula, practisedMove), advice }
    : { generate: (formula, practisedMove = 0) => formula.cfg || practisedMove < 0 ? generateSingleNumber(order, formula, digits, hasEqualDigits) : generate(formula, practisedMove), advice }
}

function createDifferentLengthGenerator(order: number, { lengths, sortOrder, usesOtherFormulas }: DifferentLengths): ChainGenerator {
  if (lengths.length === 1)
    return createEqualLengthGenerator(order, { strokes: 1, digits: lengths[0]!, hasEqualDigits: false })
  const request = { type: sortOrder === 1 ? 3 : 4, largestFirst: sortOrder === 2, otherFormulas: usesOtherFormulas ? 1 : 0 } as const
  return { generate: (formula, practisedMove) => generateChain(order, formula, { ...request, param2: sortOperandLengths(lengths, sortOrder), practisedMove }), advice: '请增加笔数、位数或更改多笔排序' }
}

/**
 * Returns a function that generates a chain for another selected formula on each call. The function throws an error if
 * no chain is found. The message tells the user which settings to change.
 */
export function createFormulaChainGenerator(order: number, selectedFormulas: readonly SelectedFormula[], operandSettings: OperandSettings): () => number[] {
  const getNextTarget = createNonRepeatingPicker(selectedFormulas.map(selected => findPracticeTarget(order, selected)))
  const { generate, advice } = 'lengths' in operandSettings ? createDifferentLengthGenerator(order, operandSettings) : createEqualLengthGenerator(order, operandSettings)
  const generateForTarget = ({ name, formulas, move }: PracticeTarget) => {
    // Try each formula three times, because the random search can miss a chain that is rare.
    for (const formula of [...shuffle(formulas), ...formulas, ...formulas]) {
      const chain = generate(formula, move)
      if (chain.length)
        return chain
    }
    throw new Error(`“${name}”没有合适的题目，${advice}`)
  }
  const usedChains = new Set<string>()
  return () => {
    const target = getNextTarget()
    return generateUnusedValue(usedChains, () => generateForTarget(target))
  }
}
