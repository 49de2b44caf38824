/** Finds the moves that a chain may use when it practises a formula: those taught before the formula, and its own. */
import type { Carry, Complement, FormulaInput, FormulaRule } from '../rules'
import { singleMoves } from '../families'
import { flatten, mergeFmsInput } from '../rules'
import { formulasOrder } from '../teachingOrders'

/** Conditions for chains that practise a formula. */
interface PracticeRequirements {
  /** Smallest total at which the formula can be used. A borrow, for example, needs a digit on the left rod. */
  total: number
  /** Number of operands after which a draft that hasn't used the formula is rejected. A later use is unlikely. */
  within: number
  /** Longest chain, in operands, that may have to use the formula twice. In longer chains one use is enough. */
  twiceUpTo: number
}

const defaultRequirements: PracticeRequirements = { total: 0, within: 16, twiceUpTo: Infinity }
const requirementsByType: Partial<Record<Complement | Carry, PracticeRequirements>> = {
  b10: { ...defaultRequirements, total: 10 },
  b69: { ...defaultRequirements, total: 10, within: 10 },
  t4050: { total: 40, within: 10, twiceUpTo: 16 },
  b4050: { total: 50, within: 10, twiceUpTo: 0 },
  t90100: { total: 90, within: 10, twiceUpTo: 0 },
  b90100: { total: 100, within: 10, twiceUpTo: 0 },
}

/** The practised formula, and the moves that may be used with it. */
export interface Course {
  /** All formulas of the teaching order. */
  formulasSequence: FormulaRule[]
  /** The practised formula. */
  mainFormulas: FormulaRule
  availableFormulasSequence: FormulaRule[]
  availableNumbers: FormulaInput[]
  /** All allowed moves. The index is the digit that the rod shows. */
  moves: FormulaInput[]
  /** The allowed moves that need a formula, then the direct moves. The inner index is the digit that the rod shows. */
  ranks: (FormulaInput | undefined)[][]
  /** The moves of the practised formula. The index is the digit that the rod shows. */
  main: (FormulaInput | undefined)[]
  needs: PracticeRequirements
  /** Whether there are enough moves to use all digits equally often. */
  takesTurns: boolean
}

const indexByRodDigit = (moves: FormulaInput[]) => Array.from({ length: 10 }, (_, rodDigit) => moves.find(entry => entry.d === rodDigit))

/** Returns a copy of the rule that contains only the moves with the given values. */
function keepMoves(rule: FormulaRule, values: readonly number[]): FormulaRule {
  const inputF = rule.inputF
    .map(({ d, p, n }) => ({ d, p: p.filter(value => values.includes(value)), n: n.filter(value => values.includes(value)) }))
    .filter(({ p, n }) => p.length + n.length)
  return { ...rule, inputF }
}

function findAllowedMoves(orderIndex: number, ruleIndex: number, practisedMove?: number): Course {
  const formulasSequence = flatten(formulasOrder[orderIndex]!)
  if (practisedMove) {
    // Split the lesson into two rules: the moves taught so far, and the practised move alone.
    const taughtMoves = keepMoves(formulasSequence[ruleIndex - 1]!, singleMoves.slice(0, singleMoves.indexOf(practisedMove) + 1))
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
    ranks: [getMoves(true), getMoves(false)],
    main: indexByRodDigit(mainFormulas.inputF),
    needs: (mainFormulas.cfg && requirementsByType[mainFormulas.cfg.formulasType]) ?? defaultRequirements,
    takesTurns: availableFormulasSequence.length > 1,
  }
}

const cache = new Map<string, Course>()

/**
 * Returns the moves that a chain may use when it practises the rule at `ruleIndex` (from 1) of a teaching order.
 * `practisedMove` selects one of the direct moves from 6 to 9, which share one rule.
 */
export function courseOf(orderIndex: number, ruleIndex: number, practisedMove?: number): Course {
  const key = `${orderIndex}/${ruleIndex}/${practisedMove}`
  const allowedMoves = cache.get(key) ?? findAllowedMoves(orderIndex, ruleIndex, practisedMove)
  cache.set(key, allowedMoves)
  return allowedMoves
}
