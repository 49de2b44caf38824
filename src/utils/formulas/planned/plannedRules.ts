/**
 * The formula rules for the `planned` engine. Here, a carry formula consists of two parts: the rules for the ones rod,
 * and the moves of the tens rod after the ones rod has carried to it or borrowed from it.
 */
import type { BasicFormulaType, CarryFormulaType, FormulaCfg, FormulaGroup, FormulaInput, FormulaRule, OperandRequirements } from '../formulaRule'
import { carryDefinitions, createBasicFormulaRules, createRulesForDirectBeadMoves, getSign } from '../createFormulaRules'
import { getAllRules } from '../formulaRule'
import { formulasOrder as teachingOrders } from '../teachingOrders'

const borrowRequirements: OperandRequirements = {
  param1DigitsLimits: [[1, 3], [2, 2]],
  param2DigitsLimits: [[2, 1]],
  param2AvgLimits: 1,
  symbMinusModes2: [[1, -1], [-1, 1]],
}
const requirementsByType: Partial<Record<BasicFormulaType, OperandRequirements>> = {
  b10: { ...borrowRequirements, symbMinusModes: [[1, 1, -1], [1, -1, 1], [-1, 1, 1]] },
  b69: { ...borrowRequirements, symbMinusModes: [[1, -1, -1], [-1, 1, -1], [-1, -1, 1]] },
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

const carryRequirements: OperandRequirements = {
  param1DigitsLimits: [[1, -1], [2, 2]],
  param2DigitsLimits: [[1, 1], [2, 1]],
  param2AvgLimits: 1,
}
const additionRequirements: OperandRequirements = {
  ...carryRequirements,
  symbPlusModes: [[1, -1, -1], [1, 1, -1], [1, 1, 1]],
  symbPlusModes2: [[1, 1], [1, 1], [1, -1], [-1, 1]],
}
const borrowFromHundredsRequirements: OperandRequirements = {
  ...carryRequirements,
  param1DigitsLimits: [[1, -1], [3, 2], [2, 3]],
  param2DigitsLimits: [[1, 1], [3, 1]],
  symbMinusModes: [[-1, 1, 1], [1, -1, -1], [1, -1, 1], [1, 1, -1]],
  symbMinusModes2: [[1, -1], [-1, 1]],
}

/** Moves of the tens rod in a carry formula. */
interface TensRodMoves {
  /** Digits that the tens rod can show before the move. */
  rodDigits: number[]
  /** Digit of the tens rod after the move. 10 or more carries to the hundreds rod, a negative digit borrows from it. */
  newDigit: number
  /** Formula types that are used on the ones rod. */
  onesRodTypes: BasicFormulaType[]
  requirements: OperandRequirements
}

const oneToNine = [1, 2, 3, 4, 5, 6, 7, 8, 9]
const zeroToEight = [0, 1, 2, 3, 4, 5, 6, 7, 8]

/** Each type has two rules. The keys are the formula types that `carryDefinitions` names for them. */
const tensRodMoves: Record<CarryFormulaType, Partial<Record<BasicFormulaType, TensRodMoves>>> = {
  t4050: {
    t10: { rodDigits: [1, 2, 3, 4], newDigit: 5, onesRodTypes: ['t10'], requirements: additionRequirements },
    t69: { rodDigits: [6, 7, 8, 9], newDigit: 15, onesRodTypes: ['t10', 't69'], requirements: additionRequirements },
  },
  b4050: {
    b10: {
      rodDigits: [5, 6, 7, 8, 9],
      newDigit: 4,
      onesRodTypes: ['b10'],
      requirements: { ...carryRequirements, symbMinusModes: [[-1, 1, 1], [-1, 1, 1]], symbMinusModes2: [[-1, 1]] },
    },
    b69: {
      rodDigits: [0, 1, 2, 3],
      newDigit: -6,
      onesRodTypes: ['b69'],
      requirements: {
        ...carryRequirements,
        param1DigitsLimits: [[1, -1], [2, 3]],
        symbMinusModes: [[1, -1, 1], [1, -1, -1], [1, 1, -1]],
        symbMinusModes2: [[1, -1], [-1, 1]],
      },
    },
  },
  t90100: {
    t10: { rodDigits: oneToNine, newDigit: 10, onesRodTypes: ['t10'], requirements: additionRequirements },
    t69: { rodDigits: oneToNine, newDigit: 10, onesRodTypes: ['t69'], requirements: additionRequirements },
  },
  b90100: {
    b10: { rodDigits: zeroToEight, newDigit: -1, onesRodTypes: ['b10'], requirements: borrowFromHundredsRequirements },
    b69: { rodDigits: zeroToEight, newDigit: -1, onesRodTypes: ['b69'], requirements: borrowFromHundredsRequirements },
  },
}

/** Returns the move that adds `value` to a rod that shows `d`. A negative value is subtracted. */
function createMove(d: number, value: number): FormulaInput {
  return value > 0 ? { d, p: [value], n: [] } : { d, p: [], n: [value] }
}

function createPlannedCarryRules(type: CarryFormulaType): FormulaRule[] {
  const symbol = getSign(type)
  return carryDefinitions[type].rules.map(([name, subOrder]) => {
    const { rodDigits, newDigit, onesRodTypes, requirements } = tensRodMoves[type][subOrder]!
    const cfg: FormulaCfg = {
      formulasType: type,
      symbol,
      preDigitGroup: onesRodTypes.flatMap(onesRodType => basicRules[onesRodType]),
      ...requirements,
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

/** Allows only one move on rods that show 6 to 9: to subtract 5. */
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
