/** Defines which formula a question practises, which other moves it may use, and which operands (strokes) it has. */
import type { AddSubtractRequest } from './addSubtract/operandSettings'
import type { FormulaRule } from './formulaRule'
import { dropRightWhile } from 'es-toolkit'

interface EqualOperands { digits: number, strokes: number }
/** `digitCounts` is the number of digits of each operand. */
interface MixedOperands { digitCounts: readonly number[] }
/** `sameNum` 1: all digits of an operand are equal, such as 444. With `digitCounts`, they can still differ. */
export type QuestionSize = (EqualOperands | MixedOperands) & { sameNum: 0 | 1 }

export interface FormulaPractice {
  practisedRule: FormulaRule
  /** Position of the practised rule in the list of rules, from 1. */
  position: number
  /** The rules whose moves may be used in all operands. */
  allowedRules: readonly FormulaRule[]
  /** The operands to generate. */
  request: AddSubtractRequest
  /** How often each digit of the generated operands is repeated afterwards. 3 turns 4 into 444. */
  digitRepetitions: number
}

/**
 * Defines questions that practise one rule, by default the last one. `rules` are in the order in which they are taught.
 * `requestedPosition` is the position of the rule to practise, from 1.
 */
export function createFormulaPractice(
  rules: readonly FormulaRule[],
  size: QuestionSize,
  requestedPosition = rules.length,
): FormulaPractice {
  const requestedRule = rules[requestedPosition - 1]!
  const practisedRule = size.sameNum ? getRuleForRepeatedDigits(rules, requestedRule) : requestedRule
  return {
    practisedRule,
    position: rules.indexOf(practisedRule) + 1,
    allowedRules: getAllowedRules(rules, practisedRule),
    ...getOperandsToGenerate(size),
  }
}

function getOperandsToGenerate(size: QuestionSize): Pick<FormulaPractice, 'request' | 'digitRepetitions'> {
  if ('digitCounts' in size)
    return { request: { type: 3, param2: size.digitCounts }, digitRepetitions: 1 }
  const { strokes, digits, sameNum } = size
  return sameNum
    ? { request: { type: 1, strokes, digits: 1 }, digitRepetitions: digits }
    : { request: { type: 1, strokes, digits }, digitRepetitions: 1 }
}

/**
 * Returns the rule to practise with operands such as 444. These aren't practised with "-6=-10+4", the formula before it
 * and all later formulas. Instead of such a formula, returns the last possible one.
 */
function getRuleForRepeatedDigits(rules: readonly FormulaRule[], requestedRule: FormulaRule): FormulaRule {
  const minusSixIndex = rules.findIndex(({ cfg, inputF }) =>
    cfg?.formulasType === 'b10' && inputF.some(({ n }) => n.includes(-6)))
  const hasFormulaBefore = minusSixIndex > 0
  if (!hasFormulaBefore)
    return requestedRule
  const possibleRules = rules.slice(0, minusSixIndex - 1)
  return possibleRules.includes(requestedRule) ? requestedRule : possibleRules.at(-1)!
}

/** Returns the rules whose moves may be used in questions for the practised rule. */
function getAllowedRules(rules: readonly FormulaRule[], practisedRule: FormulaRule): readonly FormulaRule[] {
  // A carry formula uses the moves of another formula type, `subOrder`. Later rules aren't allowed.
  const subOrder = practisedRule.cfg?.subOrder
  const rulesForCarry = subOrder ? rules.filter(({ cfg }) => cfg?.formulasType === subOrder) : []
  const lastAllowedRule = rulesForCarry.at(-1) ?? practisedRule
  return dropRightWhile(rules, rule => rule !== lastAllowedRule)
}
