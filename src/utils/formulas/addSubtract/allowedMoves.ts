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
  /** The formulas and direct moves that the question may use. */
  availableFormulasSequence: FormulaRule[]
  /** All allowed moves: one entry for each rod digit on which a move is possible. */
  availableNumbers: FormulaInput[]
  /** All allowed moves. The index is the digit that the rod shows. */
  movesByDigit: FormulaInput[]
  /** Two lists: the allowed moves that need a formula, and the direct moves. The inner index is the rod's digit. */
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

function findAllowedMoves(teachingOrderIndex: number, formulaPosition: number, practisedMove?: number): AllowedMoves {
  const formulasSequence = getAllRules(formulasOrder[teachingOrderIndex]!)
  if (practisedMove) {
    // Split the lesson into two rules: the moves up to the practised move, and the practised move alone.
    const lessonMoves = keepMoves(formulasSequence[formulaPosition - 1]!, separatelyPractisedMoves.slice(0, separatelyPractisedMoves.indexOf(practisedMove) + 1))
    formulasSequence.splice(formulaPosition - 1, 1, lessonMoves, keepMoves(lessonMoves, [practisedMove]))
    formulaPosition++
  }
  const mainFormulas = formulasSequence[formulaPosition - 1]
  if (!mainFormulas)
    throw new Error(`口诀下标只能是1到${formulasSequence.length}`)
  const subOrder = mainFormulas.cfg?.subOrder
  // A carry formula contains all moves of the type `subOrder`, so only the formulas taught before this type are added.
  const availableFormulasSequence = subOrder
    ? [...formulasSequence.slice(0, formulasSequence.findIndex(rule => rule.cfg?.formulasType === subOrder)), mainFormulas]
    : formulasSequence.slice(0, formulaPosition)
  const availableNumbers = mergeFmsInput(availableFormulasSequence)
  const getMoves = (needsFormula: boolean) => indexByRodDigit(mergeFmsInput(availableFormulasSequence.filter(rule => !!rule.cfg === needsFormula)))
  return {
    formulasSequence,
    mainFormulas,
    availableFormulasSequence,
    availableNumbers,
    movesByDigit: indexByRodDigit(availableNumbers).map((moves, d) => moves ?? { d, p: [], n: [] }),
    formulaAndDirectMoves: [getMoves(true), getMoves(false)],
    practisedMovesByDigit: indexByRodDigit(mainFormulas.inputF),
    requirements: (mainFormulas.cfg && requirementsByType[mainFormulas.cfg.formulasType]) ?? defaultRequirements,
    usesDigitsEvenly: availableFormulasSequence.length > 1,
  }
}

const cache = new Map<string, AllowedMoves>()

/**
 * Returns the moves that a question may use if it practises the formula at `formulaPosition` (from 1) of a teaching
 * order. `practisedMove` selects one of the direct moves that add or subtract 6 to 9, which share one rule.
 */
export function getAllowedMoves(teachingOrderIndex: number, formulaPosition: number, practisedMove?: number): AllowedMoves {
  const key = `${teachingOrderIndex}/${formulaPosition}/${practisedMove}`
  const allowedMoves = cache.get(key) ?? findAllowedMoves(teachingOrderIndex, formulaPosition, practisedMove)
  cache.set(key, allowedMoves)
  return allowedMoves
}
