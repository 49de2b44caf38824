/** Selects the rules for a question from a list of formula rules in the order in which they are taught. */
import type { FormulaRule } from '../formulaRule'
import { dropRightWhile } from 'es-toolkit'

/**
 * Returns the rule to practise with operands such as 444. These aren't practised with "-6=-10+4", the formula before it
 * and all later formulas. Instead of such a formula, returns the last possible one.
 */
export function getRuleForRepeatedDigits(rules: readonly FormulaRule[], requestedRule: FormulaRule): FormulaRule {
  const minusSixIndex = rules.findIndex(({ cfg, inputF }) =>
    cfg?.formulasType === 'b10' && inputF.some(({ n }) => n.includes(-6)))
  const hasFormulaBefore = minusSixIndex > 0
  if (!hasFormulaBefore)
    return requestedRule
  const possibleRules = rules.slice(0, minusSixIndex - 1)
  return possibleRules.includes(requestedRule) ? requestedRule : possibleRules.at(-1)!
}

/** Returns the rules whose moves may be used in questions for the practised rule. */
export function getAllowedRules(rules: readonly FormulaRule[], practisedRule: FormulaRule): readonly FormulaRule[] {
  // A carry formula uses the moves of another formula type, `subOrder`. Later rules aren't allowed.
  const subOrder = practisedRule.cfg?.subOrder
  const rulesForCarry = subOrder ? rules.filter(({ cfg }) => cfg?.formulasType === subOrder) : []
  const lastAllowedRule = rulesForCarry.at(-1) ?? practisedRule
  return dropRightWhile(rules, rule => rule !== lastAllowedRule)
}
