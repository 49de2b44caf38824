/** Finds the moves that a chain may use when it practises a formula: those taught before the formula, and its own. */
import type { BasicFormulaType, CarryFormulaType, FormulaInput, FormulaRule } from '../formulaRule'
import { separatelyPractisedMoves } from '../createRules'
import { getAllRules, mergeFmsInput } from '../formulaRule'
import { formulasOrder } from '../teachingOrders'

/** Conditions for chains that practise a formula. */
interface PracticeRequirements {
  /** Smallest total at which the formula can be used. A borrow, for example, needs a digit on the left rod. */
  minTotal: number
  /** Number of operands after which a draft that hasn't used the formula is rejected. A later use is unlikely. */
  maxOperandsBeforeUse: number
  /** Longest chain, in operands, that may have to use the formula twice. In longer chains one use is enough. */
  maxOperandsForTwoUses: number
}

const defaultRequirements: PracticeRequirements = { minTotal: 0, maxOperandsBeforeUse: 16, maxOperandsForTwoUses: Infinity }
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
  availableFormulasSequence: FormulaRule[]
  availableNumbers: FormulaInput[]
  /** All allowed moves. The index is the digit that the rod shows. */
  moves: FormulaInput[]
  /** The allowed moves that need a formula, then the direct moves. The inner index is the digit that the rod shows. */
  formulaAndDirectMoves: (FormulaInput | undefined)[][]
  /** The moves of the practised formula. The index is the digit that the rod shows. */
  practisedMovesByDigit: (FormulaInput | undefined)[]
  requirements: PracticeRequirements
  /** Whether there are enough moves to use all digits equally often. */
  usesDigitsEvenly: boolean
}

const indexByRodDigit = (moves: FormulaInput[]) => Array.from({ length: 10 }, (_, rodDigit) => moves.find(entry => entry.d === rodDigit))

/** Returns a copy of the rule that contains only the moves with the given values. */
function keepMoves(rule: FormulaRule, values: readonly number[]): FormulaRule {
  const inputF = rule.inputF
    .map(({ d, p, n }) => ({ d, p: p.filter(value => values.includes(value)), n: n.filter(value => values.includes(value)) }))
    .filter(({ p, n }) => p.length + n.length)
  return { ...rule, inputF }
}

function findAllowedMoves(orderIndex: number, ruleIndex: number, practisedMove?: number): AllowedMoves {
  const formulasSequence = getAllRules(formulasOrder[orderIndex]!)
  if (practisedMove) {
    // Split the lesson into two rules: the moves taught so far, and the practised move alone.
    const taughtMoves = keepMoves(formulasSequence[ruleIndex - 1]!, separatelyPractisedMoves.slice(0, separatelyPractisedMoves.indexOf(practisedMove) + 1))
    formulasSequence.splice(ruleIndex - 1, 1, taughtMoves, keepMoves(taughtMoves, [practisedMove]))
    ruleIndex++
  }
  const mainFormulas = formulasSequence[ruleIndex - 1]
  if (!mainFormulas)
    throw new Error(`口诀下标只能是1到${formulasSequence.length}`)
  const subOrder = mainFormulas.cfg?.subOrder
  // A carry formula contains all moves of the type `subOrder`, so only the formulas taught before this type are added.
  const availableFormulasSequence = subOrder
    ? [...formulasSequence.slice(0, formulasSequence.findIndex(rule => rule.cfg?.formulasType === subOrder)), mainFormulas]
    : formulasSequence.slice(0, ruleIndex)
  const availableNumbers = mergeFmsInput(availableFormulasSequence)
  const getMoves = (needsFormula: boolean) => indexByRodDigit(mergeFmsInput(availableFormulasSequence.filter(rule => !!rule.cfg === needsFormula)))
  return {
    formulasSequence,
    mainFormulas,
    availableFormulasSequence,
    availableNumbers,
    moves: indexByRodDigit(availableNumbers).map((moves, d) => moves ?? { d, p: [], n: [] }),
    formulaAndDirectMoves: [getMoves(true), getMoves(false)],
    practisedMovesByDigit: indexByRodDigit(mainFormulas.inputF),
    requirements: (mainFormulas.cfg && requirementsByType[mainFormulas.cfg.formulasType]) ?? defaultRequirements,
    usesDigitsEvenly: availableFormulasSequence.length > 1,
  }
}

const cache = new Map<string, AllowedMoves>()

/**
 * Returns the moves that a chain may use when it practises the rule at `ruleIndex` (from 1) of a teaching order.
 * `practisedMove` selects one of the direct moves from 6 to 9, which share one rule.
 */
export function getAllowedMoves(orderIndex: number, ruleIndex: number, practisedMove?: number): AllowedMoves {
  const key = `${orderIndex}/${ruleIndex}/${practisedMove}`
  const allowedMoves = cache.get(key) ?? findAllowedMoves(orderIndex, ruleIndex, practisedMove)
  cache.set(key, allowedMoves)
  return allowedMoves
}
