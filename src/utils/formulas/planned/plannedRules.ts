/**
 * The formula rules for the `planned` engine. Most basic formulas are as in `createFormulaRules.ts`. Here, b10, b69 and
 * the carry formulas also say in which questions they can be practised, and a carry formula has separate moves for the
 * ones rod and the tens rod.
 */
import type { BasicFormulaType, CarryFormulaType, FormulaCfg, FormulaGroup, FormulaInput, FormulaRule } from '../formulaRule'
import type { QuestionConditions } from './questionConditions'
import { createBasicFormulaRules, createRulesForDirectBeadMoves, getSign } from '../createFormulaRules'
import { getAllRules } from '../formulaRule'
import { formulasOrder as teachingOrders } from '../teachingOrders'
import { createRequirements, impossible } from './questionConditions'

/** Creates the rules of a formula that borrows from the tens rod. */
function createBorrowRules(type: 'b10' | 'b69', signsOfFourOperands: string[]): FormulaRule[] {
  const requirements = createRequirements(getSign(type), {
    // The total needs a tens digit: 32-14 and 12-3 have one at once, but 7+5-9 only after two operands.
    equalDigitCounts: [{ digits: 1, minOperands: 3 }, { digits: 2, minOperands: 2 }],
    mixedDigitCounts: [{ minDigits: 2, minOperands: 1 }],
    signsOfFourOperands,
    signsOfThreeOperands: ['++-', '+-+'],
  })
  return createBasicFormulaRules(type).map(rule => ({ ...rule, cfg: { ...rule.cfg!, ...requirements } }))
}

const basicRules: Record<BasicFormulaType, FormulaRule[]> = {
  t5: createBasicFormulaRules('t5'),
  b5: createBasicFormulaRules('b5'),
  t10: createBasicFormulaRules('t10'),
  // One operand is subtracted, at any place after the first operand. It practises the formula.
  b10: createBorrowRules('b10', ['+++-', '++-+', '+-++']),
  t69: createBasicFormulaRules('t69'),
  // Two operands are subtracted, at any places after the first operand. One of them practises the formula.
  b69: createBorrowRules('b69', ['++--', '+-+-', '+--+']),
}

/**
 * A rule of a carry formula. For 14+38, a child first adds 3 to the tens rod. It then shows 4, which the carry of 4+8
 * changes to 5. The engine chooses the ones digit first instead: after the carry, the tens rod shows 2, and adding 3
 * brings it to 5.
 */
interface PlannedCarryRule {
  /** The same name as in `carryDefinitions`. */
  name: string
  /** Types of the formulas that carry or borrow on the ones rod. */
  onesRodTypes: BasicFormulaType[]
  /** Digits that the tens rod can show after this carry or borrow. */
  tensDigits: number[]
  /**
   * Digit to which the operand's tens digit then brings the tens rod. 10 or more carries to the hundreds rod, a
   * negative digit borrows from it.
   */
  newTensDigit: number
  /**
   * The other moves of the question are those that were taught up to this formula type. 'all' allows everything that
   * was taught before the rule.
   */
  otherMovesUpTo: BasicFormulaType | 'all'
  conditions: QuestionConditions
}

/** Two operands are enough if one of them has a tens digit: 47+5. */
const carryDigitCounts = {
  // With one-digit operands, the total can't reach 40 within a group: before the fourth operand, it is at most 9+9+9.
  equalDigitCounts: [{ digits: 1, minOperands: impossible }, { digits: 2, minOperands: 2 }],
  mixedDigitCounts: [{ minDigits: 1, minOperands: 1 }, { minDigits: 2, minOperands: 1 }],
}

const additionConditions: QuestionConditions = {
  ...carryDigitCounts,
  // All additions come first, so the total only grows until the formula is practised: 25+17+8-30.
  signsOfFourOperands: ['++--', '+++-', '++++'],
  // This is also the most frequent case here. But the total can shrink first, too: 62-20+8.
  signsOfThreeOperands: ['+++', '+++', '++-', '+-+'],
}

const borrowFromHundredsConditions: QuestionConditions = {
  // The total must be at least 100: 123-25, or 65+58-25 with two-digit operands.
  equalDigitCounts: [
    { digits: 1, minOperands: impossible },
    { digits: 3, minOperands: 2 },
    { digits: 2, minOperands: 3 },
  ],
  mixedDigitCounts: [{ minDigits: 1, minOperands: 1 }, { minDigits: 3, minOperands: 1 }],
  // Subtracting at once ('+-') is for a first operand with three digits. '++-' first adds up to 100 or more.
  signsOfFourOperands: ['+-++', '++--', '++-+', '+++-'],
  signsOfThreeOperands: ['++-', '+-+'],
}

const oneToNine = [1, 2, 3, 4, 5, 6, 7, 8, 9]
const zeroToEight = [0, 1, 2, 3, 4, 5, 6, 7, 8]

const carryRules: Record<CarryFormulaType, PlannedCarryRule[]> = {
  t4050: [
    // 14+38=52
    {
      name: '10的组合',
      onesRodTypes: ['t10'],
      tensDigits: [1, 2, 3, 4],
      newTensDigit: 5,
      otherMovesUpTo: 't10',
      conditions: additionConditions,
    },
    // 65+87=152
    {
      name: '6-9的组合',
      onesRodTypes: ['t10', 't69'],
      tensDigits: [6, 7, 8, 9],
      newTensDigit: 15,
      otherMovesUpTo: 't69',
      conditions: additionConditions,
    },
  ],
  b4050: [
    // 83-35=48
    {
      name: '10的分解',
      onesRodTypes: ['b10'],
      tensDigits: [5, 6, 7, 8, 9],
      newTensDigit: 4,
      otherMovesUpTo: 'all',
      conditions: {
        ...carryDigitCounts,
        // The second operand always practises the formula: 83-35+4+12. As there is no other entry, it makes no
        // difference that this one is listed twice.
        signsOfFourOperands: ['+-++', '+-++'],
        signsOfThreeOperands: ['+-+'],
      },
    },
    // 113-68=45
    {
      name: '6~9的分解',
      onesRodTypes: ['b69'],
      tensDigits: [0, 1, 2, 3],
      newTensDigit: -6,
      otherMovesUpTo: 'all',
      conditions: {
        // This borrows from the hundreds rod, which two-digit operands must fill first: 65+48-68.
        equalDigitCounts: [{ digits: 1, minOperands: impossible }, { digits: 2, minOperands: 3 }],
        mixedDigitCounts: carryDigitCounts.mixedDigitCounts,
        signsOfFourOperands: ['++-+', '++--', '+++-'],
        // '+-+' is for a first operand with three digits: 113-68+5.
        signsOfThreeOperands: ['++-', '+-+'],
      },
    },
  ],
  t90100: [
    // 34+68=102
    {
      name: '10 的组合',
      onesRodTypes: ['t10'],
      tensDigits: oneToNine,
      newTensDigit: 10,
      otherMovesUpTo: 't10',
      conditions: additionConditions,
    },
    // 35+67=102
    {
      name: '6-9 的组合',
      onesRodTypes: ['t69'],
      tensDigits: oneToNine,
      newTensDigit: 10,
      otherMovesUpTo: 't69',
      conditions: additionConditions,
    },
  ],
  b90100: [
    // 123-25=98
    {
      name: '10 的分解',
      onesRodTypes: ['b10'],
      tensDigits: zeroToEight,
      newTensDigit: -1,
      otherMovesUpTo: 'all',
      conditions: borrowFromHundredsConditions,
    },
    // 123-28=95
    {
      name: '6~9 的分解',
      onesRodTypes: ['b69'],
      tensDigits: zeroToEight,
      newTensDigit: -1,
      otherMovesUpTo: 'all',
      conditions: borrowFromHundredsConditions,
    },
  ],
}

/** Returns the move that adds `value` to a rod that shows `d`. A negative value is subtracted. */
function createMove(d: number, value: number): FormulaInput {
  return value > 0 ? { d, p: [value], n: [] } : { d, p: [], n: [value] }
}

function createPlannedCarryRules(type: CarryFormulaType): FormulaRule[] {
  const symbol = getSign(type)
  return carryRules[type].map(({ name, onesRodTypes, tensDigits, newTensDigit, otherMovesUpTo, conditions }) => {
    const cfg: FormulaCfg = {
      formulasType: type,
      symbol,
      preDigitGroup: onesRodTypes.flatMap(onesRodType => basicRules[onesRodType]),
      ...createRequirements(symbol, conditions),
    }
    return {
      name,
      inputF: tensDigits.map(tensDigit => createMove(tensDigit, newTensDigit - tensDigit)),
      // Without `subOrder`, a question may use everything that was taught before the rule.
      cfg: otherMovesUpTo === 'all' ? cfg : { ...cfg, subOrder: otherMovesUpTo },
    }
  })
}

const rulesByType: Record<BasicFormulaType | CarryFormulaType, FormulaRule[]> = {
  ...basicRules,
  t4050: createPlannedCarryRules('t4050'),
  b4050: createPlannedCarryRules('b4050'),
  t90100: createPlannedCarryRules('t90100'),
  b90100: createPlannedCarryRules('b90100'),
}

/** Allows only one move on rods that show 6 to 9: to subtract 5. The next lesson teaches most other moves. */
function limitMovesAboveFive(rule: FormulaRule): FormulaRule {
  return { ...rule, inputF: rule.inputF.map(moves => moves.d > 5 ? createMove(moves.d, -5) : moves) }
}

const directMoveRules = createRulesForDirectBeadMoves()
  .map(rule => rule.name === '1-5上下珠' ? limitMovesAboveFive(rule) : rule)

/** Returns the group with the rules of this module. All rules of a group have the same type. */
function replaceRules({ name, formulas }: FormulaGroup): FormulaGroup {
  const type = formulas[0]!.cfg?.formulasType
  return { name, formulas: type ? rulesByType[type] : directMoveRules }
}

/** The first two teaching orders, with the rules of this module. Names and positions are as in `teachingOrders.ts`. */
export const formulasOrder: FormulaGroup[][] = teachingOrders.slice(0, 2).map(order => order.map(replaceRules))

/** All rules in the second teaching order, where each group of additions is followed by its subtractions. */
export const allPlannedRules = getAllRules(formulasOrder[1]!)
