/**
 * The formula rules for the `planned` engine. Here, a carry formula consists of two parts: the rules for the ones rod,
 * and the moves of the tens rod after the ones rod has carried to it or borrowed from it.
 */
import type { BasicFormulaType, CarryFormulaType, FormulaGroup, FormulaRule, OperandRequirements } from '../formulaRule'
import { createBasicFormulaRules, createCarryFormulaRules, createRulesForDirectBeadMoves } from '../createFormulaRules'
import { getAllRules } from '../formulaRule'
import { formulasOrder as teachingOrders } from '../teachingOrders'

const borrowRequirements: OperandRequirements = { param1DigitsLimits: [[1, 3], [2, 2]], param2DigitsLimits: [[2, 1]], param2AvgLimits: 1, symbMinusModes2: [[1, -1], [-1, 1]] }
const requirementsByType: Partial<Record<BasicFormulaType, OperandRequirements>> = {
  b10: { ...borrowRequirements, symbMinusModes: [[1, 1, -1], [1, -1, 1], [-1, 1, 1]] },
  b69: { ...borrowRequirements, symbMinusModes: [[1, -1, -1], [-1, 1, -1], [-1, -1, 1]] },
}

const createRules = (type: BasicFormulaType) => createBasicFormulaRules(type).map(rule => ({ ...rule, cfg: { ...rule.cfg!, ...requirementsByType[type] } }))
const basicRules = {
  t5: createRules('t5'),
  b5: createRules('b5'),
  t10: createRules('t10'),
  b10: createRules('b10'),
  t69: createRules('t69'),
  b69: createRules('b69'),
}

const carryRequirements: OperandRequirements = { param1DigitsLimits: [[1, -1], [2, 2]], param2DigitsLimits: [[1, 1], [2, 1]], param2AvgLimits: 1 }
const additionRequirements: OperandRequirements = { ...carryRequirements, symbPlusModes: [[1, -1, -1], [1, 1, -1], [1, 1, 1]], symbPlusModes2: [[1, 1], [1, 1], [1, -1], [-1, 1]] }
const borrowFromHundredsRequirements: OperandRequirements = {
  ...carryRequirements,
  param1DigitsLimits: [[1, -1], [3, 2], [2, 3]],
  param2DigitsLimits: [[1, 1], [3, 1]],
  symbMinusModes: [[-1, 1, 1], [1, -1, -1], [1, -1, 1], [1, 1, -1]],
  symbMinusModes2: [[1, -1], [-1, 1]],
}

/** Moves of the tens rod in a carry formula. */
interface TensRodMoves {
  /** Smallest and largest digit that the tens rod can show before the move. */
  digitRange: [number, number]
  /** Digit of the tens rod after the move. 10 or more carries to the hundreds rod, a negative digit borrows from it. */
  newDigit: number
  /** Formula types that are used on the ones rod. */
  onesRodTypes: BasicFormulaType[]
  requirements: OperandRequirements
}

const tensRodMoves: Record<CarryFormulaType, [TensRodMoves, TensRodMoves]> = {
  t4050: [
    { digitRange: [1, 4], newDigit: 5, onesRodTypes: ['t10'], requirements: additionRequirements },
    { digitRange: [6, 9], newDigit: 15, onesRodTypes: ['t10', 't69'], requirements: additionRequirements },
  ],
  b4050: [
    { digitRange: [5, 9], newDigit: 4, onesRodTypes: ['b10'], requirements: { ...carryRequirements, symbMinusModes: [[-1, 1, 1], [-1, 1, 1]], symbMinusModes2: [[-1, 1]] } },
    {
      digitRange: [0, 3],
      newDigit: -6,
      onesRodTypes: ['b69'],
      requirements: {
        ...carryRequirements,
        param1DigitsLimits: [[1, -1], [2, 3]],
        symbMinusModes: [[1, -1, 1], [1, -1, -1], [1, 1, -1]],
        symbMinusModes2: [[1, -1], [-1, 1]],
      },
    },
  ],
  t90100: [
    { digitRange: [1, 9], newDigit: 10, onesRodTypes: ['t10'], requirements: additionRequirements },
    { digitRange: [1, 9], newDigit: 10, onesRodTypes: ['t69'], requirements: additionRequirements },
  ],
  b90100: [
    { digitRange: [0, 8], newDigit: -1, onesRodTypes: ['b10'], requirements: borrowFromHundredsRequirements },
    { digitRange: [0, 8], newDigit: -1, onesRodTypes: ['b69'], requirements: borrowFromHundredsRequirements },
  ],
}

function createPlannedCarryRules(type: CarryFormulaType): FormulaRule[] {
  return createCarryFormulaRules(type).map(({ name, cfg }, index) => {
    const { digitRange: [minDigit, maxDigit], newDigit, onesRodTypes, requirements } = tensRodMoves[type][index]!
    const { formulasType, symbol, subOrder } = cfg!
    return {
      name,
      inputF: Array.from({ length: maxDigit - minDigit + 1 }, (_, offset) => minDigit + offset)
        .map(d => symbol > 0 ? { d, p: [newDigit - d], n: [] } : { d, p: [], n: [newDigit - d] }),
      cfg: { formulasType, symbol, ...symbol > 0 && { subOrder }, preDigitGroup: onesRodTypes.flatMap(onesRodType => basicRules[onesRodType]), ...requirements },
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

/** In the lesson "1-5上下珠", the only move here on rods that show 6 to 9 is to subtract 5. */
const directMoveRules = createRulesForDirectBeadMoves().map((rule, index) => index === 1
  ? { ...rule, inputF: rule.inputF.map(entry => entry.d > 5 ? { d: entry.d, p: [], n: [-5] } : entry) }
  : rule)

/** The first two teaching orders, with the rules of this module. Names and positions are as in `teachingOrders.ts`. */
export const formulasOrder: FormulaGroup[][] = teachingOrders.slice(0, 2).map(order => order.map(({ name, formulas: [firstRule] }) => {
  const type = firstRule!.cfg?.formulasType
  return { name, formulas: type ? rulesByType[type] : directMoveRules }
}))

/** All rules in the second teaching order, where each group of additions is followed by its subtractions. */
export const allPlannedRules = getAllRules(formulasOrder[1]!)
