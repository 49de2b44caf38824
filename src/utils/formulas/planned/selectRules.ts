/** Selects the rules for a question from a list of formula rules. A position in the list is counted from 1. */
import type { FormulaRule } from '../formulaRule'

/**
 * Operands such as 444 aren't practised with "-6=-10+4", the formula before it and all later formulas. Returns the
 * position of the last possible formula instead of these.
 */
export function limitPositionForRepeatedDigits(rules: readonly FormulaRule[], position: number): number {
  const minusSixIndex = rules.findIndex(({ cfg, inputF }) =>
    cfg?.formulasType === 'b10' && inputF.some(({ n }) => n.includes(-6)))
  if (minusSixIndex < 1)
    return position
  const practisableRules = rules.slice(0, minusSixIndex - 1)
  return Math.min(position, practisableRules.length)
}

/** Returns the rules whose moves may be used in questions for the formula at `position`. */
export function getAllowedRules(rules: readonly FormulaRule[], position: number): readonly FormulaRule[] {
  const subOrder = rules[position - 1]!.cfg?.subOrder
  const formulaTypes = rules.map(rule => rule.cfg?.formulasType)
  // A carry formula uses the moves of another formula type, `subOrder`. Later rules aren't allowed.
  if (subOrder && formulaTypes.includes(subOrder))
    return rules.slice(0, formulaTypes.lastIndexOf(subOrder) + 1)
  return rules.slice(0, position)
}
