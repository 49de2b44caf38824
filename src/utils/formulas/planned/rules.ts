/**
 * The rules as planned questions read them. A carry is given by what the tens rod does after the units rod has carried
 * into it or borrowed from it, together with the rules for that units rod.
 */
import type { Carry, Complement, FormulaGroup, FormulaRule, Limits } from '../rules'
import { carryRules, complementRules, directRules } from '../families'
import { flatten } from '../rules'
import { formulasOrder as teachingOrders } from '../teachingOrders'

const borrowing: Limits = { param1DigitsLimits: [[1, 3], [2, 2]], param2DigitsLimits: [[2, 1]], param2AvgLimits: 1, symbMinusModes2: [[1, -1], [-1, 1]] }
const ownLimits: Partial<Record<Complement, Limits>> = {
  b10: { ...borrowing, symbMinusModes: [[1, 1, -1], [1, -1, 1], [-1, 1, 1]] },
  b69: { ...borrowing, symbMinusModes: [[1, -1, -1], [-1, 1, -1], [-1, -1, 1]] },
}

const complement = (family: Complement) => complementRules(family).map(rule => ({ ...rule, cfg: { ...rule.cfg!, ...ownLimits[family] } }))
const complements = {
  t5: complement('t5'),
  b5: complement('b5'),
  t10: complement('t10'),
  b10: complement('b10'),
  t69: complement('t69'),
  b69: complement('b69'),
}

const carrying: Limits = { param1DigitsLimits: [[1, -1], [2, 2]], param2DigitsLimits: [[1, 1], [2, 1]], param2AvgLimits: 1 }
const up: Limits = { ...carrying, symbPlusModes: [[1, -1, -1], [1, 1, -1], [1, 1, 1]], symbPlusModes2: [[1, 1], [1, 1], [1, -1], [-1, 1]] }
const overHundred: Limits = {
  ...carrying,
  param1DigitsLimits: [[1, -1], [3, 2], [2, 3]],
  param2DigitsLimits: [[1, 1], [3, 1]],
  symbMinusModes: [[-1, 1, 1], [1, -1, -1], [1, -1, 1], [1, 1, -1]],
  symbMinusModes2: [[1, -1], [-1, 1]],
}

interface TensRod {
  /** The digits from which the tens rod moves on, and where it gets to; 15 and -6 are a 5 and a 4 that change the hundreds. */
  from: [number, number]
  to: number
  units: Complement[]
  limits: Limits
}

const tensRods: Record<Carry, [TensRod, TensRod]> = {
  t4050: [
    { from: [1, 4], to: 5, units: ['t10'], limits: up },
    { from: [6, 9], to: 15, units: ['t10', 't69'], limits: up },
  ],
  b4050: [
    { from: [5, 9], to: 4, units: ['b10'], limits: { ...carrying, symbMinusModes: [[-1, 1, 1], [-1, 1, 1]], symbMinusModes2: [[-1, 1]] } },
    {
      from: [0, 3],
      to: -6,
      units: ['b69'],
      limits: {
        ...carrying,
        param1DigitsLimits: [[1, -1], [2, 3]],
        symbMinusModes: [[1, -1, 1], [1, -1, -1], [1, 1, -1]],
        symbMinusModes2: [[1, -1], [-1, 1]],
      },
    },
  ],
  t90100: [
    { from: [1, 9], to: 10, units: ['t10'], limits: up },
    { from: [1, 9], to: 10, units: ['t69'], limits: up },
  ],
  b90100: [
    { from: [0, 8], to: -1, units: ['b10'], limits: overHundred },
    { from: [0, 8], to: -1, units: ['b69'], limits: overHundred },
  ],
}

function carry(set: Carry): FormulaRule[] {
  return carryRules(set).map(({ name, cfg }, at) => {
    const { from: [low, high], to, units, limits } = tensRods[set][at]!
    const { formulasType, symbol, subOrder } = cfg!
    return {
      name,
      inputF: Array.from({ length: high - low + 1 }, (_, step) => low + step)
        .map(d => symbol > 0 ? { d, p: [to - d], n: [] } : { d, p: [], n: [to - d] }),
      cfg: { formulasType, symbol, ...symbol > 0 && { subOrder }, preDigitGroup: units.flatMap(family => complements[family]), ...limits },
    }
  })
}

const sets: Record<Complement | Carry, FormulaRule[]> = {
  ...complements,
  t4050: carry('t4050'),
  b4050: carry('b4050'),
  t90100: carry('t90100'),
  b90100: carry('b90100'),
}

/** "1-5上下珠" takes 5 from the rods above 5 and does nothing else there. */
const direct = directRules().map((rule, at) => at === 1
  ? { ...rule, inputF: rule.inputF.map(entry => entry.d > 5 ? { d: entry.d, p: [], n: [-5] } : entry) }
  : rule)

/** Two of the teaching orders, group by group and name by name. */
export const formulasOrder: FormulaGroup[][] = teachingOrders.slice(0, 2).map(order => order.map(({ name, formulas: [first] }) => {
  const family = first!.cfg?.formulasType
  return { name, formulas: family ? sets[family] : direct }
}))

/** Every rule, the subtractions beside their additions. */
export const everyRule = flatten(formulasOrder[1]!)
