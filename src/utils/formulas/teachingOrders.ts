/** The eight teaching orders: the sequences in which schools teach the formulas. */
import type { BasicFormulaType, FormulaGroup, FormulaRule } from './formulaRule'
import { createBasicFormulaRules, createCarryFormulaRules, createRulesForDirectBeadMoves } from './createFormulaRules'

/**
 * Created once and before everything below, because these same arrays serve both as the exclusions
 * of other rules and as the last two groups.
 */
const [t90100, b90100] = [createCarryFormulaRules('t90100'), createCarryFormulaRules('b90100')]
/** Excludes carries over a 9 and borrows over a 0 from questions for these rules, because schools teach them last. */
const excludeLongCarries = (rules: FormulaRule[]) => rules.map(rule => ({ ...rule, excludedFormulas: rule.cfg?.symbol === 1 ? t90100 : b90100 }))

/**
 * The formulas for five stay on their own rod and can't set off a carry, so they get no
 * exclusions. The other types change the rod on the left, which may show a 9 or a 0.
 */
function createRules(type: BasicFormulaType, nameStyle: number): FormulaRule[] {
  const rules = createBasicFormulaRules(type, nameStyle)
  return type === 't5' || type === 'b5' ? rules : excludeLongCarries(rules)
}

/** Names of the groups: first for formulas written as numbers (+1=+5-4), then for formulas in words (加1下9). */
const groupNames: Record<BasicFormulaType, [forNumbers: string, forWords: string]> = {
  t5: ['5的组合', '满五加'],
  b5: ['5的分解', '破五减'],
  t10: ['10的组合', '进位加'],
  b10: ['10的分解', '退位减'],
  t69: ['6~9的组合', '破五进位加'],
  b69: ['6~9的分解', '满五退位减'],
}

/**
 * All eight orders share this one object, as they do the carry groups, so a change to it would
 * reach each of them.
 */
const directGroup: FormulaGroup = { name: '直加直减', formulas: createRulesForDirectBeadMoves() }

/**
 * The 40/50 rules exclude the long carries too. The long carries themselves are used as they are,
 * since a rule that excluded its own kind could not be practised.
 */
const carryGroups: FormulaGroup[] = [
  { name: '40进50', formulas: excludeLongCarries(createCarryFormulaRules('t4050')) },
  { name: '50退40', formulas: excludeLongCarries(createCarryFormulaRules('b4050')) },
  { name: '90进100', formulas: t90100 },
  { name: '100退90', formulas: b90100 },
]

/**
 * The sequence of types decides the index of each rule: -1=+4-5 is rule 21 with the additions
 * first, but rule 8 when the types alternate.
 */
const additionsFirst: BasicFormulaType[] = ['t5', 't10', 't69', 'b5', 'b10', 'b69']
const alternating: BasicFormulaType[] = ['t5', 'b5', 't10', 'b10', 't69', 'b69']

/**
 * Direct moves stay in front and carries at the end, so their positions, 1 to 3 and 38 to 45, hold
 * as long as the groups between them have 34 rules together.
 */
const createOrder = (groups: FormulaGroup[]) => [directGroup, ...groups, ...carryGroups]

function createOrderWithNameStyle(types: BasicFormulaType[], nameStyle: number) {
  // Styles 1 and 2 word the rules differently but share the group names in words; only style 0
  // uses the names for numbers.
  return createOrder(types.map(type => ({ name: groupNames[type][nameStyle ? 1 : 0], formulas: createRules(type, nameStyle) })))
}

/**
 * `end` is exclusive: 0 to 5 gives the formulas for 1 to 5, and a start of 5 without an end gives
 * those for 6 to 9.
 */
const createPartialGroup = (name: string, type: BasicFormulaType, start = 0, end?: number): FormulaGroup => ({ name, formulas: createRules(type, 0).slice(start, end) })
const createReversedGroup = (name: string, type: BasicFormulaType): FormulaGroup => ({ name, formulas: createRules(type, 0).reverse() })

/**
 * The index of an order is its identity elsewhere: the set-up screens take the first six, and the
 * planned questions match the first two. Put a new order at the end, since inserting one would
 * shift the others.
 */
export const formulasOrder: FormulaGroup[][] = [
  createOrderWithNameStyle(additionsFirst, 0),
  createOrderWithNameStyle(alternating, 0),
  createOrderWithNameStyle(alternating, 1),
  createOrderWithNameStyle(additionsFirst, 1),
  createOrderWithNameStyle(alternating, 2),
  createOrderWithNameStyle(additionsFirst, 2),
  createOrder([
    createReversedGroup('好朋友', 't10'),
    createReversedGroup('坏朋友', 'b10'),
    createReversedGroup('好兄弟', 't5'),
    createReversedGroup('坏兄弟', 'b5'),
    createPartialGroup('好邻居', 't69'),
    createPartialGroup('坏邻居', 'b69'),
  ]),
  createOrder([
    createPartialGroup('5的组合', 't5'),
    createPartialGroup('10的组合(+1~+5)', 't10', 0, 5),
    createPartialGroup('5的分解', 'b5'),
    createPartialGroup('10的分解(-1~-5)', 'b10', 0, 5),
    createPartialGroup('10的组合(+6~+9)', 't10', 5),
    createPartialGroup('6~9的组合', 't69'),
    createPartialGroup('10的分解(-6~-9)', 'b10', 5),
    createPartialGroup('6~9的分解', 'b69'),
  ]),
]
