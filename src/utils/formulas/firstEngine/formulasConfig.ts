/**
 * The rules as the first engine reads them: a carry is given by what the tens rod does after the units rod
 * has carried into it or borrowed from it, together with the rules for that units rod.
 */
import type { Carry, Complement, FormulaCfg, FormulaGroup, FormulaRule } from '../rules'
import { carries, complementRules, directRules, signOf } from '../families'
import { flatten } from '../rules'
import { carryGroups, directGroup, groupNames, inPairs, limits } from '../teachingOrders'

type Limits = Partial<FormulaCfg>

const borrowing: Limits = { param1DigitsLimits: [[1, 3], [2, 2]], param2DigitsLimits: [[2, 1]], param2AvgLimits: 1, symbMinusModes2: [[1, -1], [-1, 1]] }
const ownLimits: Record<Complement, Limits> = {
  ...limits,
  b10: { ...borrowing, symbMinusModes: [[1, 1, -1], [1, -1, 1], [-1, 1, 1]] },
  b69: { ...borrowing, symbMinusModes: [[1, -1, -1], [-1, 1, -1], [-1, -1, 1]] },
}

const complement = Object.fromEntries(inPairs.map(family => [family, complementRules(family, 0, ownLimits[family])])) as Record<Complement, FormulaRule[]>

const carrying: Limits = {
  param1DigitsLimits: [[1, -1], [2, 2]],
  param2DigitsLimits: [[1, 1], [2, 1]],
  param2AvgLimits: 1,
}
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

function carryRules(set: Carry): FormulaRule[] {
  const symbol = signOf(set)
  return tensRods[set].map(({ from: [low, high], to, units, limits }, i) => {
    const [name, subOrder] = carries[set].rules[i]!
    return {
      name,
      inputF: Array.from({ length: high - low + 1 }, (_, step) => low + step)
        .map(d => symbol > 0 ? { d, p: [to - d], n: [] } : { d, p: [], n: [to - d] }),
      cfg: {
        formulasType: set,
        symbol,
        ...(symbol > 0 && { subOrder }),
        preDigitGroup: units.flatMap(family => complement[family]),
        ...limits,
      },
    }
  })
}

const direct: FormulaGroup = { name: directGroup.name, formulas: directRules(d => d === 5 ? [1, 2, 3, 4, -5] : [-5]) }
const carrySets = (Object.keys(carries) as Carry[]).map((set, i) => ({ name: carryGroups[i]!.name, formulas: carryRules(set) }))

/** Every rule, the subtractions beside their additions. */
export default flatten([
  direct,
  ...inPairs.map(family => ({ name: groupNames[family][0], formulas: complement[family] })),
  ...carrySets,
])
