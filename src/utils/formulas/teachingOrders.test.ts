/*
 * Checks the teaching orders as data: which moves each rule holds, where each rule stands, and how
 * the set-up screens label it. Rules are reached by name through `findRule` or by position through
 * `getNames`, and their moves are turned into sorted text so that a whole rule fits in one table
 * row. The tables use order 0, while the position tests go through all eight orders. The positions
 * matter because other code finds a formula by its index, so a moved rule has to show up here.
 */
import type { FormulaGroup, FormulaRule } from './formulaRule'
import { describe, expect, it } from 'vitest'
import { getAllRules, isMoveOfFormula, mergeFmsInput } from './formulaRule'
import { formulasOrder as planned } from './planned/plannedRules'
import { selectableTeachingOrders } from './selectableTeachingOrders'
import { formulasOrder } from './teachingOrders'

/** Returns the moves of a rule as text. "4: 6; 9: -6": add 6 if the rod shows 4, subtract 6 if the rod shows 9. */
function formatMoves({ inputF }: Pick<FormulaRule, 'inputF'>) {
  // `sort` works in place, so the entries and both value lists are copied first; otherwise
  // formatting would reorder the shared rules. Additions ascend and subtractions descend, which
  // gives "1 2 -1 -2".
  return [...inputF]
    .sort((a, b) => a.d - b.d)
    .map(({ d, p, n }) => `${d}: ${[...p].sort((a, b) => a - b).concat([...n].sort((a, b) => b - a)).join(' ')}`.trim())
    .join('; ')
}

/**
 * Takes the first rule with this name, so it relies on names being unique within an order. A space
 * counts: "10的组合" is the carry from 40 to 50, "10 的组合" the carry from 90 to 100.
 */
const findRule = (order: FormulaGroup[], name: string) => getAllRules(order).find(rule => rule.name === name)!
/** Returns the names of rules. The position "1/8" is rule 8 of the teaching order with the index 1. */
function getNames(orders: FormulaGroup[][], ...positions: string[]) {
  return positions.map((position) => {
    // The order is counted from 0 but the rule from 1, hence the `- 1` below.
    const [order, index] = position.split('/').map(Number)
    return getAllRules(orders[order!]!)[index! - 1]!.name
  })
}

// The rows follow from bead arithmetic. For +6=-4+10 the rod must be able to give 4 lower beads,
// so only 4 (4 + 6 = 10, shows 0) and 9 (9 + 6 = 15, shows 5) qualify. For +7=+2-5+10 the digits
// are 5 to 7, because 8 has no two lower beads left to add.
it.each([
  ['0-4下珠', '0: 1 2 3 4; 1: 1 2 3 -1; 2: 1 2 -1 -2; 3: 1 -1 -2 -3; 4: -1 -2 -3 -4'],
  ['1-5上下珠', '0: 5; 1: 5; 2: 5; 3: 5; 4: 5; 5: 1 2 3 4 -5; 6: 1 2 3 -1 -5; 7: 1 2 -1 -2 -5; 8: 1 -1 -2 -3 -5; 9: -1 -2 -3 -4 -5'],
  ['6-9上下珠混合', '0: 6 7 8 9; 1: 6 7 8; 2: 6 7; 3: 6; 6: 1 2 3 -5 -6; 7: 1 2 -1 -2 -6 -7; 8: 1 -1 -2 -3 -6 -7 -8; 9: -1 -2 -3 -4 -6 -7 -8 -9'],
  ['+3=+5-2', '2: 3; 3: 3; 4: 3'],
  ['-4=+1-5', '5: -4; 6: -4; 7: -4; 8: -4'],
  ['+5=-5+10', '5: 5; 6: 5; 7: 5; 8: 5; 9: 5'],
  ['+6=-4+10', '4: 6; 9: 6'],
  ['+9=-1+10', '1: 9; 2: 9; 3: 9; 4: 9; 6: 9; 7: 9; 8: 9; 9: 9'],
  ['-7=-10+3', '0: -7; 1: -7; 5: -7; 6: -7'],
  ['+7=+2-5+10', '5: 7; 6: 7; 7: 7'],
  ['-9=-10+5-4', '4: -9'],
  ['10的组合', '1: 9; 2: 8 9; 3: 7 8 9; 4: 6 7 8 9; 5: 5; 6: 4 5 9; 7: 3 4 5 8 9; 8: 2 3 4 5 7 8 9; 9: 1 2 3 4 5 6 7 8 9'],
  ['6-9 的组合', '5: 6 7 8 9; 6: 6 7 8; 7: 6 7; 8: 6'],
  ['10 的分解', '0: -1 -2 -3 -4 -5 -6 -7 -8 -9; 1: -2 -3 -4 -5 -7 -8 -9; 2: -3 -4 -5 -8 -9; 3: -4 -5 -9; 4: -5; 5: -6 -7 -8 -9; 6: -7 -8 -9; 7: -8 -9; 8: -9'],
  ['6~9的分解', '1: -6; 2: -6 -7; 3: -6 -7 -8; 4: -6 -7 -8 -9'],
])('the rule %s contains the moves %s', (name, expected) => {
  expect(formatMoves(findRule(formulasOrder[0]!, name))).toBe(expected)
})

// Here the carry rules hold one value for each digit. The move leaves the same digit throughout a
// row: 5 in the first two (1 + 4 = 5, 6 + 9 = 15), 4 in the next two (5 - 1 = 4, 0 - 6 borrows and
// leaves 4), then 0 and 9 for the rows with a space in the name.
it.each([
  ['10的组合', '1: 4; 2: 3; 3: 2; 4: 1'],
  ['6-9的组合', '6: 9; 7: 8; 8: 7; 9: 6'],
  ['10的分解', '5: -1; 6: -2; 7: -3; 8: -4; 9: -5'],
  ['6~9的分解', '0: -6; 1: -7; 2: -8; 3: -9'],
  ['10 的组合', '1: 9; 2: 8; 3: 7; 4: 6; 5: 5; 6: 4; 7: 3; 8: 2; 9: 1'],
  ['10 的分解', '0: -1; 1: -2; 2: -3; 3: -4; 4: -5; 5: -6; 6: -7; 7: -8; 8: -9'],
  ['1-5上下珠', '0: 5; 1: 5; 2: 5; 3: 5; 4: 5; 5: 1 2 3 4 -5; 6: -5; 7: -5; 8: -5; 9: -5'],
])('in planned questions, the rule %s contains the moves %s', (name, expected) => {
  expect(formatMoves(findRule(planned[0]!, name))).toBe(expected)
})

describe('teaching orders', () => {
  it('contain the rules in the expected order', () => {
    // 3 direct rules, 4 + 4 for five, 9 + 9 for ten, 4 + 4 for the mixed ones and 8 carry rules
    // make 45.
    expect(formulasOrder.map(order => getAllRules(order).length)).toEqual(Array.from({ length: 8 }).fill(45))
    // Positions at the edges of groups are picked, so that a swapped or shortened group shifts at
    // least one of them. In order 0 the additions fill 4 to 20, the subtractions 21 to 37, and the
    // carries start at 38.
    expect(getNames(formulasOrder, '0/4', '0/16', '0/17', '0/25', '0/37', '0/38', '0/45')).toEqual(['+1=+5-4', '+9=-1+10', '+6=+1-5+10', '-1=-10+9', '-9=-10+5-4', '10的组合', '6~9 的分解'])
    expect(getNames(formulasOrder, '1/8', '1/12', '1/30')).toEqual(['-1=+4-5', '+1=-9+10', '+6=+1-5+10'])
    expect(getNames(formulasOrder, '2/4', '2/8', '2/12', '2/34', '3/8', '4/4', '5/8', '5/37')).toEqual(['加1下9', '减1上9', '加1进1减9', '减6退1下6', '加1进1减9', '加1下5去4', '加1去9进1', '减9退1下5去4'])
    // The first four groups after the direct moves run backwards, so +9 comes before +1. The mixed
    // group that starts at 30 runs forwards again.
    expect(getNames(formulasOrder, '6/4', '6/12', '6/13', '6/22', '6/29', '6/30')).toEqual(['+9=-1+10', '+1=-9+10', '-9=-10+1', '+4=+5-1', '-1=+4-5', '+6=+1-5+10'])
    // The formulas for ten are split here: +1 to +5 end at 12, and +6 to +9 only start at 22.
    expect(getNames(formulasOrder, '7/8', '7/12', '7/13', '7/22', '7/26', '7/30', '7/34')).toEqual(['+1=-9+10', '+5=-5+10', '-1=+4-5', '+6=-4+10', '+6=+1-5+10', '-6=-10+4', '-6=-10+5-1'])
  })

  it('have the same rule names at the same positions in planned questions', () => {
    // Only the first two orders have a planned counterpart. Equal names at equal positions let one
    // index serve both sets of rules, although their moves differ.
    expect(planned.map(order => getAllRules(order).map(({ name }) => name))).toEqual(formulasOrder.slice(0, 2).map(order => getAllRules(order).map(({ name }) => name)))
  })

  it('contain no rule name and no group name twice', () => {
    for (const order of [...formulasOrder, ...selectableTeachingOrders.new]) {
      // Rules and groups are compared separately, because a group and a rule may share a name, as
      // "10的组合" does in order 0.
      const [rules, groups] = [getAllRules(order).map(rule => rule.name), order.map(group => group.name)]
      expect([new Set(rules).size, new Set(groups).size]).toEqual([rules.length, groups.length])
    }
  })

  it('name the same formula in three different wordings', () => {
    const getName = (order: number, index: number) => getNames(formulasOrder, `${order}/${index}`)[0]
    // Orders 1, 2 and 4 arrange the types alike and differ only in the style of the names, so one
    // index means the same formula in all three.
    expect([1, 2, 4].map(order => getName(order, 9))).toEqual(['-2=+3-5', '减2上8', '减2上3去5'])
    expect([1, 2, 4].map(order => getName(order, 27))).toEqual(['-7=-10+3', '减7退1加3', '减7退1还3'])
    expect([1, 2, 4].map(order => getName(order, 32))).toEqual(['+8=+3-5+10', '加8进1上8', '加8上3去5进1'])
  })
})

describe('teaching orders of the set-up screens', () => {
  const formatLabels = (order: typeof selectableTeachingOrders.old[number]) => order.map(group => `${group.label} ${group.formulas.map(rule => `${rule.name2}|${rule.label}`).join(' ')}`)

  it('give each group and each formula its label', () => {
    // A formula's label is unique only within its group: "10p" occurs under both 4050p and 90100p,
    // and "+1" under both 5p and 10p.
    expect(formatLabels(selectableTeachingOrders.old[4]!)).toEqual([
      '09b 0-4|04b 1-5|15b 6-9|69b',
      '5p +1|+1 +2|+2 +3|+3 +4|+4',
      '5m -1|-1 -2|-2 -3|-3 -4|-4',
      '10p +1|+1 +2|+2 +3|+3 +4|+4 +5|+5 +6|+6 +7|+7 +8|+8 +9|+9',
      '10m -1|-1 -2|-2 -3|-3 -4|-4 -5|-5 -6|-6 -7|-7 -8|-8 -9|-9',
      '69p +6|+6 +7|+7 +8|+8 +9|+9',
      '69m -6|-6 -7|-7 -8|-8 -9|-9',
      '4050p 10的组合|10p 6-9的组合|69p',
      '4050m 10的分解|10m 6~9的分解|69m',
      '90100p 10 的组合|10p 6-9 的组合|69p',
      '90100m 10 的分解|10m 6~9 的分解|69m',
    ])
    expect(formatLabels(selectableTeachingOrders.new[0]!)[0]).toBe('09b 0-4|04b 1-5|15b +6|+6 +7|+7 +8|+8 +9|+9 -6|-6 -7|-7 -8|-8 -9|-9')
  })

  it('have the same rules at the same positions as the original teaching orders', () => {
    expect(selectableTeachingOrders.old.map(order => getAllRules(order).map(rule => rule.name))).toEqual(formulasOrder.slice(0, 6).map(order => getAllRules(order).map(rule => rule.name)))
    // The one rule 6-9 gives way to eight separate moves: 45 - 1 + 8 = 52. Everything after the
    // direct group therefore stands 7 places later than in `old`.
    expect(selectableTeachingOrders.new.map(order => getAllRules(order).length)).toEqual([52, 52, 52, 52, 52, 52])
    expect(getNames(selectableTeachingOrders.new, '0/3', '0/10', '0/11', '0/52')).toEqual(['+6', '-9', '+1=+5-4', '6~9 的分解'])
  })
})

it('merges the moves of several rules without changing these rules', () => {
  const [direct, fives] = formulasOrder[0]!
  const rules = [...direct!.formulas, ...fives!.formulas]
  // The copy has to be taken before the first merge, or a change made by merging would be in both
  // sides of the last comparison.
  const before = structuredClone(rules)
  // For digit 4 the direct rules give 5 and -1 to -4, and the formulas for five add 1 to 4.
  expect(formatMoves({ inputF: mergeFmsInput(rules) })).toContain('4: 1 2 3 4 5 -1 -2 -3 -4')
  expect(mergeFmsInput(rules)).toEqual(mergeFmsInput(rules))
  expect(rules).toEqual(before)
})

// A basic formula ignores the left rod, so `undefined` is fine for +5. A carry rule needs its
// exact digit there: 5 + 5 counts with a 4 on the left, but not with a 3 or with no rod. The last
// row shows that the sign matters: +1 is no move of a formula that subtracts.
it.each([
  ['+5=-5+10', 5, 5, undefined, true],
  ['10的组合', 5, 5, undefined, false],
  ['10的组合', 5, 5, 4, true],
  ['10的组合', 5, 5, 3, false],
  ['10的组合', 4, 9, 4, true],
  ['10 的分解', -1, 0, 0, true],
  ['-1=-10+9', 1, 0, 1, false],
])('%s: returns whether adding %i uses the formula if the rod shows %i and the left rod shows %s', (name, value, rodDigit, leftDigit, expected) => {
  expect(isMoveOfFormula(findRule(formulasOrder[0]!, name), value, rodDigit, leftDigit)).toBe(expected)
})
