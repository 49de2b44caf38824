/** Finds the moves that a question may use: those of the practised formula, and those taught before this formula. */
import type { FormulaInput, FormulaRule } from '../formulaRule'
import { separatelyPractisedMoves } from '../createFormulaRules'
import { getAllRules, mergeFmsInput } from '../formulaRule'
import { formulasOrder } from '../teachingOrders'

/**
 * The practised formula, and the moves that may be used with it. In the lists whose names end with `ByDigit`, the index
 * is the rod's digit.
 */
export interface AllowedMoves {
  /** All formulas of the teaching order. */
  formulasSequence: FormulaRule[]
  /** The practised formula. */
  mainFormulas: FormulaRule
  /** The formulas and direct moves that the question may use, together with the practised formula. */
  availableFormulasSequence: FormulaRule[]
  /** All moves of these rules: one entry for each rod digit on which a move is possible. */
  availableNumbers: FormulaInput[]
  /** The same moves for all rod digits. An entry is empty if no move is possible. */
  movesByDigit: FormulaInput[]
  /** Only the moves that need a formula. */
  formulaMovesByDigit: FormulaInput[]
  /** Only the moves that need no formula. */
  directMovesByDigit: FormulaInput[]
  /** Whether there are enough moves to use all digits equally often. */
  usesDigitsEvenly: boolean
}

const rodDigits = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9]

/** Merges the moves of the rules. The index is the digit that the rod shows. */
function mergeMovesByDigit(rules: FormulaRule[]): FormulaInput[] {
  const mergedMoves = mergeFmsInput(rules)
  return rodDigits.map(rodDigit => mergedMoves.find(({ d }) => d === rodDigit) ?? { d: rodDigit, p: [], n: [] })
}

/** Returns a copy of the rule that contains only the moves with the given values. */
function keepMoves(rule: FormulaRule, values: readonly number[]): FormulaRule {
  const isKept = (value: number) => values.includes(value)
  const keptMoves = rule.inputF.map(({ d, p, n }) => ({ d, p: p.filter(isKept), n: n.filter(isKept) }))
  return { ...rule, inputF: keptMoves.filter(({ p, n }) => p.length > 0 || n.length > 0) }
}

/**
 * Returns the rules that were taught before the practised `lesson`. If only one move of the lesson is practised, the
 * result also contains the lesson's moves up to this one.
 */
function getTaughtRules(rules: FormulaRule[], lesson: FormulaRule, practisedMove?: number): FormulaRule[] {
  const earlierRules = rules.slice(0, rules.indexOf(lesson))
  if (practisedMove) {
    const taughtMoves = separatelyPractisedMoves.slice(0, separatelyPractisedMoves.indexOf(practisedMove) + 1)
    return [...earlierRules, keepMoves(lesson, taughtMoves)]
  }
  const subOrder = lesson.cfg?.subOrder
  if (!subOrder)
    return earlierRules
  // A carry formula contains all moves of the type `subOrder`, so only the formulas taught before this type are added.
  return earlierRules.slice(0, earlierRules.findIndex(rule => rule.cfg?.formulasType === subOrder))
}

function findAllowedMoves(teachingOrderIndex: number, formulaPosition: number, practisedMove?: number): AllowedMoves {
  const rules = getAllRules(formulasOrder[teachingOrderIndex]!)
  const lesson = rules[formulaPosition - 1]
  if (!lesson)
    throw new Error(`口诀下标只能是1到${rules.length}`)
  const practisedRule = practisedMove ? keepMoves(lesson, [practisedMove]) : lesson
  const availableRules = [...getTaughtRules(rules, lesson, practisedMove), practisedRule]
  return {
    formulasSequence: rules,
    mainFormulas: practisedRule,
    availableFormulasSequence: availableRules,
    availableNumbers: mergeFmsInput(availableRules),
    movesByDigit: mergeMovesByDigit(availableRules),
    formulaMovesByDigit: mergeMovesByDigit(availableRules.filter(rule => rule.cfg)),
    directMovesByDigit: mergeMovesByDigit(availableRules.filter(rule => !rule.cfg)),
    usesDigitsEvenly: availableRules.length > 1,
  }
}

const cache = new Map<string, AllowedMoves>()

/**
 * Returns the moves that a question may use if it practises the formula at `formulaPosition` (from 1) of a teaching
 * order. `practisedMove` selects one of the direct moves that add or subtract 6 to 9, which share one rule.
 */
export function getAllowedMoves(teachingOrderIndex: number, formulaPosition: number, practisedMove?: number): AllowedMoves {
  const key = `${teachingOrderIndex}/${formulaPosition}/${practisedMove}`
  const cachedMoves = cache.get(key)
  if (cachedMoves)
    return cachedMoves
  const allowedMoves = findAllowedMoves(teachingOrderIndex, formulaPosition, practisedMove)
  cache.set(key, allowedMoves)
  return allowedMoves
}
