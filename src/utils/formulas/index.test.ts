/*
 * Runs the question generator for chosen rules and sizes and checks the operands that come out,
 * not the steps that made them. Most tests build it with `createGenerator` and ask for teaching
 * order 0; the others leave the order out. Where a formula has to occur, `calculateOnAbacus`
 * replays the question move by move and `isMoveOfFormula` looks for a move of the rule. The last
 * test skips the generator and calls `planOperands` directly.
 */
import type { FormulaRule } from './formulaRule'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { calculateOnAbacus } from '@/testing/calculateOnAbacus'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { catchErrorMessage, generateUntilAccepted } from '../questions/limitedAttempts'
import { getAllRules, isMoveOfFormula } from './formulaRule'
import { FormulasQAGenerator } from './index'
import { allPlannedRules } from './planned/plannedRules'
import { planOperands } from './planned/planOperands'
import { formulasOrder } from './teachingOrders'

// The source is seeded once, not before each test, so the tests share one stream. A test that is
// added, removed or run alone shifts the numbers that later draws get.
beforeAll(() => setRandomSource(createSeededRandom(11)))
afterAll(() => setRandomSource())

const [rules, rulesOfSecondOrder] = formulasOrder.map(getAllRules) as [FormulaRule[], FormulaRule[]]
/**
 * Rule indexes count from 1, so index 12 passes the rules at positions 0 to 11 and the practised
 * rule is the last of them.
 */
function createGenerator(ruleIndex: number, digits: number, strokes: number, param2?: number[], sameNum: 0 | 1 = 0) {
  return new FormulasQAGenerator(ruleIndex, digits, strokes, rules.slice(0, ruleIndex), param2, sameNum)
}
/** Returns an empty list if all five attempts of the generator fail. */
function generateWithoutTeachingOrder(ruleIndex: number) {
  let questions: number[] = []
  // The parentheses make this a destructuring assignment; without them the brace would open a
  // function body. If the generator throws, the assignment never happens and the list stays empty.
  catchErrorMessage(() => ({ questions } = new FormulasQAGenerator(ruleIndex, 2, 4).genQA()))
  return questions
}
/**
 * The sign is dropped first, so -12 counts as two digits.
 */
const getDigitCounts = (values: number[]) => values.map(value => String(Math.abs(value)).length)
const getTotal = (values: number[]) => values.reduce((sum, value) => sum + value, 0)

it('generates operands with equal or with different numbers of digits', () => {
  const equalDigitCounts = createGenerator(12, 2, 5).genQA(0)
  expect(getDigitCounts(equalDigitCounts.questions)).toEqual([2, 2, 2, 2, 2])
  expect(equalDigitCounts.sum).toBe(getTotal(equalDigitCounts.questions))
  expect(getDigitCounts(createGenerator(12, 0, 0, [1, 2, 2]).genQA(0).questions).sort()).toEqual([1, 2, 2])
})

describe('operands that repeat one digit', () => {
  it('have the requested number of equal digits', () => {
    const { questions, sum } = createGenerator(7, 3, 6, undefined, 1).genQA(0)
    expect(questions).toHaveLength(6)
    for (const value of questions)
      expect(String(Math.abs(value))).toMatch(/^([1-9])\1\1$/)
    expect(sum).toBe(getTotal(questions))
  })

  it('use the practised formula', () => {
    // `ruleIndex` counts from 1 as the generator expects, hence the `- 1` at each lookup in
    // `rules`.
    for (let ruleIndex = 4; ruleIndex <= 29; ruleIndex++) {
      const { questions } = createGenerator(ruleIndex, 3, 4, undefined, 1).genQA(0)
      let isFormulaUsed = false
      // One matching move anywhere in the question is enough: `||=` keeps the first true and skips
      // the check for later moves.
      calculateOnAbacus(questions, (value, rodDigit, leftDigit) => isFormulaUsed ||= isMoveOfFormula(rules[ruleIndex - 1]!, value, rodDigit, leftDigit))
      expect(isFormulaUsed, `${rules[ruleIndex - 1]!.name}: ${questions.join(' ')}`).toBe(true)
    }
  })

  it('practise an earlier formula instead if the requested formula is not taught with such operands', () => {
    expect(createGenerator(29, 3, 6, undefined, 1).mainFms.name).toBe('-5=-10+5')
    for (const ruleIndex of [30, 37, 45])
      expect(createGenerator(ruleIndex, 3, 6, undefined, 1).mainFms.name).toBe('-4=-10+6')
    // The counterpart without repeated digits: here the fallback to '-4=-10+6' must not happen.
    expect(createGenerator(31, 3, 6).mainFms.name).toBe('-7=-10+3')
  })

  it('are not generated if the operands have different numbers of digits', () => {
    expect(getDigitCounts(createGenerator(7, 0, 0, [1, 1, 2], 1).genQA(0).questions).sort()).toEqual([1, 1, 2])
  })
})

// Columns: title, rule index, digits, `sameNum`, and the pattern for the number. For rule 30 the
// last digit ends at 7, so 297 passes and 298 fails.
it.each<[string, number, number, 0 | 1, RegExp]>([
  ['for direct moves', 1, 3, 0, /^[2-4][2-4][1-4]$/],
  ['for a formula that adds', 4, 2, 0, /^[2-8][1-9]$/],
  ['for a formula that borrows', 30, 3, 0, /^[2-8][1-9][1-7]$/],
  ['with one repeated digit', 30, 3, 1, /^(\d)\1\1$/],
  ['for a carry formula, with one digit', 38, 1, 0, /^[1-9]$/],
])('generates a question with a single number: %s', (_, ruleIndex, digits, sameNum, expected) => {
  // A single draw could match the pattern by luck, so each case is drawn 50 times.
  for (let i = 0; i < 50; i++) {
    const { questions, sum } = createGenerator(ruleIndex, digits, 1, undefined, sameNum).genQA(0)
    expect(questions).toEqual([sum])
    expect(String(sum)).toMatch(expected)
  }
})

it('returns no operands if no question of the requested size exists', () => {
  expect(createGenerator(25, 1, 2).genQA(0).questions).toEqual([])
})

// Each request is wrapped in a function so that it throws inside `expect`. In the third case the
// operands have three digits, but repeating one digit puts them under the limit for one digit.
it.each([
  ['口数不能为0', () => createGenerator(4, 2, 0).genQA(0)],
  ['在参数1 或者使用同位下，用1位出题至少要有2口', () => createGenerator(4, 1, 1).genQA(0)],
  ['在参数1 或者使用同位下，用1位出题至少要有2口', () => createGenerator(4, 3, 1, undefined, 1).genQA(0)],
  ['在参数1下，不能用1位出题', () => new FormulasQAGenerator(38, 1, 5).genQA()],
  ['参数2下至少有1口2位数', () => new FormulasQAGenerator(38, 0, 0, allPlannedRules, [1, 1, 1]).genQA()],
])('throws an error that explains why the request is impossible: %s', (message, generate) => {
  expect(generate).toThrow(`预检程序提示：${message}`)
})

it('practises every formula, also if no teaching order is given', () => {
  const practisedNames = allPlannedRules.flatMap((_, index) => Array.from({ length: 20 }, () => {
    // An empty list means that the attempts failed, so it is drawn again and doesn't count as a
    // question that misses its formula.
    const questions = generateUntilAccepted(() => generateWithoutTeachingOrder(index + 1), questions => questions.length > 0)
    let isFormulaUsed = false
    // The second teaching order has the same formulas at the same positions.
    calculateOnAbacus(questions, (value, rodDigit, leftDigit) => isFormulaUsed ||= isMoveOfFormula(rulesOfSecondOrder[index]!, value, rodDigit, leftDigit))
    return isFormulaUsed && rulesOfSecondOrder[index]!.name
  }))
  // A `Set` keeps the order of first insertion, so this also compares the order of the names. A
  // single hit in 20 questions satisfies it for a rule; the share checked below catches formulas
  // that are used too rarely.
  expect([...new Set(practisedNames.filter(name => name))]).toEqual(allPlannedRules.map(({ name }) => name))
  // Sometimes the generator changes the sign of the operand that should use the formula, so the formula isn't used.
  expect(practisedNames.filter(name => name).length).toBeGreaterThan(0.9 * practisedNames.length)
})

it('plans operands in groups of four, each of which begins with an addition', () => {
  // The gaps skip positions, which picks the rules at indexes 3 and 7.
  const [, , , additionFormula, , , , subtractionFormula] = allPlannedRules
  for (let i = 0; i < 20; i++) {
    const signs = planOperands(subtractionFormula!.cfg, [1, 2, 1, 2, 1, 1]).map(stroke => stroke.symb)
    // Six operands make one full group, + + - -, and a second group cut to two, + -.
    expect(signs).toEqual([1, 1, -1, -1, 1, -1])
    // Sorted because only the set of lengths matters here, not which operand gets which.
    expect(planOperands(additionFormula!.cfg, [1, 3, 2]).map(stroke => stroke.digits).sort()).toEqual([1, 2, 3])
  }
})
