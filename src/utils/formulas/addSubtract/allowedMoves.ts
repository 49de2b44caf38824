/** Finds the moves that a question may use: those of the practised formula, and those taught before this formula. */
import type { BasicFormulaType, CarryFormulaType, FormulaInput, FormulaRule } from '../formulaRule'
import { separatelyPractisedMoves } from '../createFormulaRules'
import { getAllRules, mergeFmsInput } from '../formulaRule'
import { formulasOrder } from '../teachingOrders'

/** Conditions for questions that practise a formula. */
interface PracticeRequirements {
  /**
   * Smallest total at which the formula can be used. A borrow needs a digit on the left rod, so at least 10. A carry
   * from 40 to 50 needs at least 40.
   */
  minTotal: number
  /**
   * If the formula isn't used often enough in this number of operands, the draft of the question is rejected, because
   * a later use is unlikely.
   */
  maxOperandsBeforeUse: number
  /** A question with more operands than this needs to use the formula only once, because a second use is unlikely. */
  maxOperandsForTwoUses: number
}

const unlimited = Infinity
const defaultRequirements: PracticeRequirements = { minTotal: 0, maxOperandsBeforeUse: 16, maxOperandsForTwoUses: unlimited }
const requirementsByType: Partial<Record<BasicFormulaType | CarryFormulaType, PracticeRequirements>> = {
  b10: { ...defaultRequirements, minTotal: 10 },
  b69: { ...defaultRequirements, minTotal: 10, maxOperandsBeforeUse: 10 },
  t4050: { minTotal: 40, maxOperandsBeforeUse: 10, maxOperandsForTwoUses: 16 },
  b4050: { minTotal: 50, maxOperandsBeforeUse: 10, maxOperandsForTwoUses: 0 },
  t90100: { minTotal: 90, maxOperandsBeforeUse: 10, maxOperandsForTwoUses: 0 },
  b90100: { minTotal: 100, maxOperandsBeforeUse: 10, maxOperandsForTwoUses: 0 },
}

/** The practised formula, and the moves that may be used with it. */
export interface AllowedMoves {
  /** All formulas of the teaching order. */
  formulasSequence: FormulaRule[]
  /** The practised formula. */
  mainFormulas: FormulaRule
  /** The formulas and direct moves that the question may use. */
  availableFormulasSequence: FormulaRule[]
  /** All allowed moves: one entry for each rod digit on which a move is possible. */
  availableNumbers: FormulaInput[]
  /** All allowed moves: those of the next two lists together. The index is the digit that the rod shows. */
  movesByDigit: FormulaInput[]
  /** The allowed moves that need a formula. The index is the digit that the rod shows. */
  formulaMovesByDigit: FormulaInput[]
  /** The allowed moves that need no formula. The index is the digit that the rod shows. */
  directMovesByDigit: FormulaInput[]
  requirements: PracticeRequirements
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

/** Splits a lesson into two rules: its moves up to the practised move, and the practised move alone. */
function splitLesson(lesson: FormulaRule, practisedMove: number) {
  const taughtMoves = separatelyPractisedMoves.slice(0, separatelyPractisedMoves.indexOf(practisedMove) + 1)
  const taughtPart = keepMoves(lesson, taughtMoves)
  const practisedPart = keepMoves(taughtPart, [practisedMove])
  return { taughtPart, practisedPart }
}

/** Returns the rules that a question may use if it practises the rule at `practisedIndex`. */
function getAvailableRules(rules: FormulaRule[], practisedIndex: number): FormulaRule[] {
  const practisedRule = rules[practisedIndex]!
  const subOrder = practisedRule.cfg?.subOrder
  if (!subOrder)
    return rules.slice(0, practisedIndex + 1)
  // A carry formula contains all moves of the type `subOrder`, so only the formulas taught before this type are added.
  const subOrderStart = rules.findIndex(rule => rule.cfg?.formulasType === subOrder)
  return [...rules.slice(0, subOrderStart), practisedRule]
}

function createAllowedMoves(formulasSequence: FormulaRule[], practisedIndex: number): AllowedMoves {
  const mainFormulas = formulasSequence[practisedIndex]
  if (!mainFormulas)
    throw new Error(`口诀下标只能是1到${formulasSequence.length}`)
  const availableFormulasSequence = getAvailableRules(formulasSequence, practisedIndex)
  const formulas = availableFormulasSequence.filter(rule => rule.cfg)
  const directMoves = availableFormulasSequence.filter(rule => !rule.cfg)
  const practisedType = mainFormulas.cfg?.formulasType
  return {
    formulasSequence,
    mainFormulas,
    availableFormulasSequence,
    availableNumbers: mergeFmsInput(availableFormulasSequence),
    movesByDigit: mergeMovesByDigit(availableFormulasSequence),
    formulaMovesByDigit: mergeMovesByDigit(formulas),
    directMovesByDigit: mergeMovesByDigit(directMoves),
    requirements: (practisedType && requirementsByType[practisedType]) ?? defaultRequirements,
    usesDigitsEvenly: availableFormulasSequence.length > 1,
  }
}

function findAllowedMoves(teachingOrderIndex: number, formulaPosition: number, practisedMove?: number): AllowedMoves {
  const rules = getAllRules(formulasOrder[teachingOrderIndex]!)
  const ruleIndex = formulaPosition - 1
  if (!practisedMove)
    return createAllowedMoves(rules, ruleIndex)

  const { taughtPart, practisedPart } = splitLesson(rules[ruleIndex]!, practisedMove)
  const rulesWithParts = [...rules.slice(0, ruleIndex), taughtPart, practisedPart, ...rules.slice(ruleIndex + 1)]
  return createAllowedMoves(rulesWithParts, rulesWithParts.indexOf(practisedPart))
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
