/**
 * The formula rules for the `planned` engine. Here, a carry formula consists of two parts: the rules for the ones rod,
 * and the moves of the tens rod after the ones rod has carried to it or borrowed from it.
 */
import type { BasicFormulaType, CarryFormulaType, FormulaCfg, FormulaGroup, FormulaInput, FormulaRule, OperandRequirements } from '../formulaRule'
import { carryDefinitions, createBasicFormulaRules, createRulesForDirectBeadMoves, getSign } from '../createFormulaRules'
import { getAllRules } from '../formulaRule'
import { formulasOrder as teachingOrders } from '../teachingOrders'

/**
 * Describes the questions in which a formula can be practised. Questions are planned in groups of four operands. The
 * formula is practised in the first group.
 */
interface QuestionConditions {
  /** If all operands have the same number of digits: how many operands the question needs at least. */
  equalDigitCounts: { digits: number, minOperands: number }[]
  /**
   * If the numbers of digits differ: how many operands need at least `minDigits` digits. Each operand counts for one
   * entry only.
   */
  mixedDigitCounts: { minDigits: number, minOperands: number }[]
  /**
   * Possible signs of the operands in a group: '++-+' is a question such as 12+5-8+3. The first operand is added. One
   * entry is chosen at random, so an entry that is listed twice is chosen twice as often.
   */
  signsOfFourOperands: string[]
  /** The same for the last group if it has only three operands. */
  signsOfThreeOperands: string[]
}

/** Used as `minOperands` if the formula can't be practised with this number of digits. */
const impossible = -1

/** Turns '++-+' into [1, -1, 1]. The first sign is left out, because it is always a plus. */
const parseSigns = (signs: string): number[] => [...signs.slice(1)].map(sign => sign === '+' ? 1 : -1)

/** Returns the conditions in the form in which a rule contains them. */
function createRequirements(
  type: BasicFormulaType | CarryFormulaType,
  conditions: QuestionConditions,
): OperandRequirements {
  const signsAfterFirstOfFour = conditions.signsOfFourOperands.map(parseSigns)
  const signsAfterFirstOfThree = conditions.signsOfThreeOperands.map(parseSigns)
  return {
    param1DigitsLimits: conditions.equalDigitCounts.map(({ digits, minOperands }) => [digits, minOperands]),
    param2DigitsLimits: conditions.mixedDigitCounts.map(({ minDigits, minOperands }) => [minDigits, minOperands]),
    // Every question fulfils this. But the engine recognises by it that the formula needs a digit on the left rod.
    param2AvgLimits: 1,
    ...(getSign(type) > 0
      ? { symbPlusModes: signsAfterFirstOfFour, symbPlusModes2: signsAfterFirstOfThree }
      : { symbMinusModes: signsAfterFirstOfFour, symbMinusModes2: signsAfterFirstOfThree }),
  }
}

/** A borrow needs a tens digit: 32-14 and 12-3 have one at once, but 7+5-9 only after two operands. */
const borrowConditions = {
  equalDigitCounts: [{ digits: 1, minOperands: 3 }, { digits: 2, minOperands: 2 }],
  mixedDigitCounts: [{ minDigits: 2, minOperands: 1 }],
  signsOfThreeOperands: ['++-', '+-+'],
}

/** Formulas without an entry keep the requirements from `createFormulaRules.ts`. */
const requirementsByType: Partial<Record<BasicFormulaType, OperandRequirements>> = {
  b10: createRequirements('b10', { ...borrowConditions, signsOfFourOperands: ['+++-', '++-+', '+-++'] }),
  b69: createRequirements('b69', { ...borrowConditions, signsOfFourOperands: ['++--', '+-+-', '+--+'] }),
}

function createPlannedBasicRules(type: BasicFormulaType): FormulaRule[] {
  return createBasicFormulaRules(type).map(rule => ({ ...rule, cfg: { ...rule.cfg!, ...requirementsByType[type] } }))
}

const basicRules = {
  t5: createPlannedBasicRules('t5'),
  b5: createPlannedBasicRules('b5'),
  t10: createPlannedBasicRules('t10'),
  b10: createPlannedBasicRules('b10'),
  t69: createPlannedBasicRules('t69'),
  b69: createPlannedBasicRules('b69'),
}

/**
 * With one-digit operands, the total would have to reach 40 first, as in 47+5. This is impossible within a group: the
 * largest total before the fourth operand is 9+9+9.
 */
const carryConditions = {
  equalDigitCounts: [{ digits: 1, minOperands: impossible }, { digits: 2, minOperands: 2 }],
  // Two operands, one of them with at least two digits: 47+5.
  mixedDigitCounts: [{ minDigits: 1, minOperands: 1 }, { minDigits: 2, minOperands: 1 }],
}
const additionConditions: QuestionConditions = {
  ...carryConditions,
  signsOfFourOperands: ['++--', '+++-', '++++'],
  signsOfThreeOperands: ['+++', '+++', '++-', '+-+'],
}
/** To borrow from the hundreds rod, the total must be at least 100: 123-25, or 65+58-25 with two-digit operands. */
const borrowFromHundredsConditions: QuestionConditions = {
  equalDigitCounts: [
    { digits: 1, minOperands: impossible },
    { digits: 3, minOperands: 2 },
    { digits: 2, minOperands: 3 },
  ],
  mixedDigitCounts: [{ minDigits: 1, minOperands: 1 }, { minDigits: 3, minOperands: 1 }],
  signsOfFourOperands: ['+-++', '++--', '++-+', '+++-'],
  signsOfThreeOperands: ['++-', '+-+'],
}

/**
 * Moves of the tens rod in a carry formula. For 14+38, a child first adds 3 to the tens rod. It then shows 4, which the
 * carry of 4+8 changes to 5. The engine chooses the ones digit first instead: after the carry, the tens rod shows 2,
 * and adding 3 brings it to 5.
 */
interface TensRodMoves {
  /** Digits that the tens rod can show before the move. */
  rodDigits: number[]
  /** Digit of the tens rod after the move. 10 or more carries to the hundreds rod, a negative digit borrows from it. */
  newDigit: number
  /** Formula types that are used on the ones rod. */
  onesRodTypes: BasicFormulaType[]
  conditions: QuestionConditions
}

const oneToNine = [1, 2, 3, 4, 5, 6, 7, 8, 9]
const zeroToEight = [0, 1, 2, 3, 4, 5, 6, 7, 8]

/** Each type has two rules. The keys are the formula types that `carryDefinitions` names for them. */
const tensRodMoves: Record<CarryFormulaType, Partial<Record<BasicFormulaType, TensRodMoves>>> = {
  t4050: {
    // 14+38=52
    t10: { rodDigits: [1, 2, 3, 4], newDigit: 5, onesRodTypes: ['t10'], conditions: additionConditions },
    // 65+87=152
    t69: { rodDigits: [6, 7, 8, 9], newDigit: 15, onesRodTypes: ['t10', 't69'], conditions: additionConditions },
  },
  b4050: {
    // 83-35=48
    b10: {
      rodDigits: [5, 6, 7, 8, 9],
      newDigit: 4,
      onesRodTypes: ['b10'],
      conditions: { ...carryConditions, signsOfFourOperands: ['+-++', '+-++'], signsOfThreeOperands: ['+-+'] },
    },
    // 113-68=45. This borrows from the hundreds rod, which two-digit operands must fill first: 65+48-68.
    b69: {
      rodDigits: [0, 1, 2, 3],
      newDigit: -6,
      onesRodTypes: ['b69'],
      conditions: {
        equalDigitCounts: [{ digits: 1, minOperands: impossible }, { digits: 2, minOperands: 3 }],
        mixedDigitCounts: carryConditions.mixedDigitCounts,
        signsOfFourOperands: ['++-+', '++--', '+++-'],
        signsOfThreeOperands: ['++-', '+-+'],
      },
    },
  },
  t90100: {
    // 34+68=102
    t10: { rodDigits: oneToNine, newDigit: 10, onesRodTypes: ['t10'], conditions: additionConditions },
    // 35+67=102
    t69: { rodDigits: oneToNine, newDigit: 10, onesRodTypes: ['t69'], conditions: additionConditions },
  },
  b90100: {
    // 123-25=98
    b10: { rodDigits: zeroToEight, newDigit: -1, onesRodTypes: ['b10'], conditions: borrowFromHundredsConditions },
    // 123-28=95
    b69: { rodDigits: zeroToEight, newDigit: -1, onesRodTypes: ['b69'], conditions: borrowFromHundredsConditions },
  },
}

/** Returns the move that adds `value` to a rod that shows `d`. A negative value is subtracted. */
function createMove(d: number, value: number): FormulaInput {
  return value > 0 ? { d, p: [value], n: [] } : { d, p: [], n: [value] }
}

function createPlannedCarryRules(type: CarryFormulaType): FormulaRule[] {
  const symbol = getSign(type)
  return carryDefinitions[type].rules.map(([name, subOrder]) => {
    const { rodDigits, newDigit, onesRodTypes, conditions } = tensRodMoves[type][subOrder]!
    const cfg: FormulaCfg = {
      formulasType: type,
      symbol,
      preDigitGroup: onesRodTypes.flatMap(onesRodType => basicRules[onesRodType]),
      ...createRequirements(type, conditions),
    }
    return {
      name,
      inputF: rodDigits.map(rodDigit => createMove(rodDigit, newDigit - rodDigit)),
      // A subtraction has no `subOrder` here, so its questions may use all moves that were taught before it.
      cfg: symbol > 0 ? { ...cfg, subOrder } : cfg,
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
