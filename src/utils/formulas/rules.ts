/**
 * An abacus formula (口诀) as data: which digit a rod shows, and what may be added to or taken from it then.
 * Every teaching order and both question engines work on these records; nothing changes them.
 */

/** t adds and b takes; the number names the beads involved, and 4050 or 90100 what the carry does to the rod on the left. */
export type Complement = 't5' | 'b5' | 't10' | 'b10' | 't69' | 'b69'
export type Carry = 't4050' | 'b4050' | 't90100' | 'b90100'

/** What may happen to a rod that shows `d`: values to add, and values to take, which are negative. */
export interface FormulaInput {
  d: number
  p: number[]
  n: number[]
}

/** What a formula asks of the numbers that are planned for it. */
export interface Limits {
  /** [digits, numbers]: so many numbers are needed when all have so many digits; a negative count refuses them. */
  param1DigitsLimits?: [number, number][]
  /** [digits, numbers]: so many numbers of at least so many digits are needed among numbers of mixed lengths. */
  param2DigitsLimits?: [number, number][]
  /** The least mean length of mixed numbers. */
  param2AvgLimits?: number
  /** The signs that may follow the first of four numbers, for a formula that adds; `2` for the first of three. */
  symbPlusModes?: number[][]
  symbPlusModes2?: number[][]
  /** The same for one that takes. */
  symbMinusModes?: number[][]
  symbMinusModes2?: number[][]
}

/** Rules of the direct moves have no `cfg`. */
export interface FormulaCfg extends Limits {
  formulasType: Complement | Carry
  symbol: 1 | -1
  /** Carry rules: the family whose moves the rule makes on its own rod. */
  subOrder?: Complement
  /** Carry rules of the planned questions: what the units rod does, while `inputF` tells of the tens. */
  preDigitGroup?: FormulaRule[]
}

export interface FormulaRule {
  name: string
  inputF: FormulaInput[]
  cfg?: FormulaCfg
  /** Carry rules: what the rod on the left has to show. */
  preNumbers?: [number]
  /** Rules that may not occur in a chain that practises this one. */
  excludedFormulas?: FormulaRule[]
}

export interface FormulaGroup {
  name: string
  formulas: FormulaRule[]
}

/** The rules of a teaching order in one list. A rule's index in it is counted from 1. */
export const flatten = <R extends FormulaRule>(order: readonly { formulas: R[] }[]) => order.flatMap(group => group.formulas)

/** All moves of some rules: one entry for each rod digit, each value once. */
export function mergeFmsInput(rules: readonly FormulaRule[]): FormulaInput[] {
  const merged = new Map<number, FormulaInput>()
  for (const { d, p, n } of rules.flatMap(rule => rule.inputF)) {
    const known = merged.get(d)
    merged.set(d, { d, p: [...new Set([...known?.p ?? [], ...p])], n: [...new Set([...known?.n ?? [], ...n])] })
  }
  return [...merged.values()]
}

/** The values that an entry offers to an addition or a subtraction. */
export const valuesOf = (entry: FormulaInput, sign: number) => sign > 0 ? entry.p : entry.n

/** Whether `value` on a rod that shows `d` is this formula at work. `left` is the digit of the next higher rod, if there is one. */
export function appears(rule: FormulaRule, value: number, d: number, left?: number) {
  if (rule.preNumbers && rule.preNumbers[0] !== left)
    return false
  const entry = rule.inputF.find(entry => entry.d === d)
  return !!entry && valuesOf(entry, value).includes(value)
}
