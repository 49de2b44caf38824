/**
 * Types of the abacus formulas (口诀), and functions that read them. A formula is a rule for moving beads when a digit
 * can't be added or subtracted directly: +4 = +5-1. Several teaching orders share the same rule objects, so these must
 * not be changed.
 */

/**
 * Types of the basic formulas. "t" adds, "b" subtracts. 5 and 10: uses the complement (补数) to 5 (+4 = +5-1) or to 10
 * (+4 = -6+10). 69: adds or subtracts 6 to 9 with both complements (+6 = +1-5+10).
 */
export type BasicFormulaType = 't5' | 'b5' | 't10' | 'b10' | 't69' | 'b69'
/**
 * Types of the carry formulas: carries and borrows for which the rod on the left needs a formula too. That rod changes
 * from 4 to 5 ("t4050"), from 5 to 4 ("b4050"), from 9 to 0 ("t90100") or from 0 to 9 ("b90100").
 */
export type CarryFormulaType = 't4050' | 'b4050' | 't90100' | 'b90100'

/** Moves on a rod that shows `d`: the values to add (`p`), and the values to subtract as negative numbers (`n`). */
export interface FormulaInput {
  d: number
  p: number[]
  n: number[]
}

/**
 * Requirements for the operands of a question that practises a formula. Only the `planned` engine uses them. It plans
 * the operands in groups of four. The first operand of each group is added.
 */
export interface OperandRequirements {
  /**
   * If all operands have the same number of digits: [digits, minimum number of operands]. If the minimum is negative,
   * operands with this number of digits aren't possible.
   */
  param1DigitsLimits?: [number, number][]
  /** If the numbers of digits differ: [digits, minimum number of operands with at least this number of digits]. */
  param2DigitsLimits?: [number, number][]
  /** If the numbers of digits differ: minimum average number of digits. */
  param2AvgLimits?: number
  /** For formulas that add: possible signs of the other three operands of a group. 1 adds, -1 subtracts. */
  symbPlusModes?: number[][]
  /** For formulas that add: possible signs if the last group has only two other operands. */
  symbPlusModes2?: number[][]
  /** For formulas that subtract: possible signs of the other three operands of a group. */
  symbMinusModes?: number[][]
  /** For formulas that subtract: possible signs if the last group has only two other operands. */
  symbMinusModes2?: number[][]
}

/** Settings of a formula. Direct moves have none. */
export interface FormulaCfg extends OperandRequirements {
  formulasType: BasicFormulaType | CarryFormulaType
  symbol: 1 | -1
  /** Only for carry formulas: the formula type of the moves on the rod that carries or borrows. */
  subOrder?: BasicFormulaType
  /** Only for carry formulas of the `planned` engine: the rules for the ones rod. `inputF` is then for the tens rod. */
  preDigitGroup?: FormulaRule[]
}

export interface FormulaRule {
  name: string
  inputF: FormulaInput[]
  cfg?: FormulaCfg
  /** Only for carry formulas: the digit that the left rod must show. */
  preNumbers?: [number]
  /** Formulas that must not be used in a question that practises this formula. */
  excludedFormulas?: FormulaRule[]
}

export interface FormulaGroup {
  name: string
  formulas: FormulaRule[]
}

/** Returns all rules of a teaching order in one list. A rule is identified by its position in this list, from 1. */
export const getAllRules = <Rule extends FormulaRule>(teachingOrder: readonly { formulas: Rule[] }[]): Rule[] => teachingOrder.flatMap(group => group.formulas)

/** Merges the moves of several rules into one entry for each rod digit, without duplicate values. */
export function mergeFmsInput(rules: readonly FormulaRule[]): FormulaInput[] {
  const merged = new Map<number, FormulaInput>()
  for (const { d, p, n } of rules.flatMap(rule => rule.inputF)) {
    const existing = merged.get(d)
    merged.set(d, { d, p: [...new Set([...existing?.p ?? [], ...p])], n: [...new Set([...existing?.n ?? [], ...n])] })
  }
  return [...merged.values()]
}

/** Returns the values to add if `sign` is positive, otherwise the values to subtract. */
export const getValuesToAddOrSubtract = (moves: FormulaInput, sign: number): number[] => sign > 0 ? moves.p : moves.n

/** Returns the moves for a rod that shows `rodDigit`, or undefined if the list has none for this digit. */
export function findMoves(moves: readonly FormulaInput[], rodDigit: number): FormulaInput | undefined {
  return moves.find(({ d }) => d === rodDigit)
}

/** Returns the digit that the left rod must show for a carry formula. Undefined for other formulas. */
export const getNeededLeftDigit = ({ preNumbers }: FormulaRule): number | undefined => preNumbers?.[0]

/**
 * Returns whether adding `value` to a rod that shows `rodDigit` uses this formula. A negative value is subtracted.
 * `leftDigit` is the digit of the next rod to the left, undefined if that rod is empty.
 */
export function isMoveOfFormula(rule: FormulaRule, value: number, rodDigit: number, leftDigit?: number): boolean {
  const neededLeftDigit = getNeededLeftDigit(rule)
  if (neededLeftDigit !== undefined && neededLeftDigit !== leftDigit)
    return false
  const moves = findMoves(rule.inputF, rodDigit)
  return !!moves && getValuesToAddOrSubtract(moves, value).includes(value)
}
