/** Creates the rules of all abacus formulas from the way in which beads show a digit. */
import type { BasicFormulaType, CarryFormulaType, FormulaInput, FormulaRule, OperandRequirements } from './formulaRule'
import { mergeFmsInput } from './formulaRule'

/** A rod has one heaven bead (上珠), worth 5, and four earth beads (下珠), worth 1 each. */
const countHeavenBeads = (digit: number) => digit >= 5 ? 1 : 0
const countEarthBeads = (digit: number) => digit % 5

/** Returns whether `value` can be added without a formula. A negative value is subtracted. */
function isDirectMove(rodDigit: number, value: number) {
  const amount = Math.abs(value)
  return value > 0
    ? countHeavenBeads(rodDigit) + countHeavenBeads(amount) <= 1 && countEarthBeads(rodDigit) + countEarthBeads(amount) <= 4
    : countHeavenBeads(amount) <= countHeavenBeads(rodDigit) && countEarthBeads(amount) <= countEarthBeads(rodDigit)
}

interface FormulaDefinition {
  /** The numbers to add or subtract. Each number has its own formula. */
  amounts: number[]
  /** Returns whether a rod that shows `rodDigit` needs this formula for `amount`. */
  isNeededOn: (rodDigit: number, amount: number) => boolean
  /** For each of the three wordings that schools use: a function that returns the formula's name. */
  nameFormatters: ((amount: number) => string)[]
  requirements?: OperandRequirements
}

const atLeastTwoOperands: OperandRequirements = { param1DigitsLimits: [[1, 2]], param2DigitsLimits: [[1, 2]] }

const oneToFour = [1, 2, 3, 4]
const oneToNine = [1, 2, 3, 4, 5, 6, 7, 8, 9]
const sixToNine = [6, 7, 8, 9]

const definitions: Record<BasicFormulaType, FormulaDefinition> = {
  t5: {
    amounts: oneToFour,
    isNeededOn: (rodDigit, amount) => rodDigit >= 5 - amount && rodDigit <= 4,
    nameFormatters: [amount => `+${amount}=+5-${5 - amount}`, amount => `加${amount}下${10 - amount}`, amount => `加${amount}下5去${5 - amount}`],
    requirements: {
      ...atLeastTwoOperands,
      symbPlusModes: [[1, -1, 1], [-1, 1, -1], [1, 1, -1]],
      symbPlusModes2: [[1, -1], [1, 1], [1, 1], [1, 1], [1, 1], [1, 1], [-1, 1]],
    },
  },
  b5: {
    amounts: oneToFour,
    isNeededOn: (rodDigit, amount) => rodDigit >= 5 && rodDigit <= 4 + amount,
    nameFormatters: [amount => `-${amount}=+${5 - amount}-5`, amount => `减${amount}上${10 - amount}`, amount => `减${amount}上${5 - amount}去5`],
    requirements: { ...atLeastTwoOperands, symbMinusModes: [[1, -1, -1]], symbMinusModes2: [[1, -1], [-1, 1]] },
  },
  t10: {
    amounts: oneToNine,
    isNeededOn: (rodDigit, amount) => rodDigit + amount >= 10 && isDirectMove(rodDigit, amount - 10),
    nameFormatters: [amount => `+${amount}=-${10 - amount}+10`, amount => `加${amount}进1减${10 - amount}`, amount => `加${amount}去${10 - amount}进1`],
    requirements: {
      ...atLeastTwoOperands,
      symbPlusModes: [[1, 1, 1], [1, 1, -1], [-1, 1, 1], [1, 1, -1]],
      symbPlusModes2: [[-1, 1], [1, 1], [1, -1]],
    },
  },
  b10: {
    amounts: oneToNine,
    isNeededOn: (rodDigit, amount) => rodDigit < amount && isDirectMove(rodDigit, 10 - amount),
    nameFormatters: [amount => `-${amount}=-10+${10 - amount}`, amount => `减${amount}退1加${10 - amount}`, amount => `减${amount}退1还${10 - amount}`],
  },
  t69: {
    amounts: sixToNine,
    isNeededOn: (rodDigit, amount) => rodDigit >= 5 && rodDigit <= 14 - amount,
    nameFormatters: [amount => `+${amount}=+${amount - 5}-5+10`, amount => `加${amount}进1上${amount}`, amount => `加${amount}上${amount - 5}去5进1`],
    requirements: atLeastTwoOperands,
  },
  b69: {
    amounts: sixToNine,
    isNeededOn: (rodDigit, amount) => rodDigit >= amount - 5 && rodDigit <= 4,
    nameFormatters: [amount => `-${amount}=-10+5-${amount - 5}`, amount => `减${amount}退1下${amount}`, amount => `减${amount}退1下5去${amount - 5}`],
  },
}

const allDigits = [0, ...oneToNine]

/** Returns 1 for formulas that add, and -1 for formulas that subtract. */
export const getSign = (type: BasicFormulaType | CarryFormulaType): 1 | -1 => type.startsWith('t') ? 1 : -1

/**
 * Creates the rules of one formula type, from the smallest amount to the largest. `nameStyle` selects one of the three
 * wordings that schools use: +4=+5-1 (0), 加4下6 (1) or 加4下5去1 (2).
 */
export function createBasicFormulaRules(type: BasicFormulaType, nameStyle = 0): FormulaRule[] {
  const symbol = getSign(type)
  const { amounts, isNeededOn, nameFormatters, requirements } = definitions[type]
  return amounts.map(amount => ({
    name: nameFormatters[nameStyle]!(amount),
    inputF: allDigits.filter(d => isNeededOn(d, amount)).map(d => symbol > 0 ? { d, p: [amount], n: [] } : { d, p: [], n: [-amount] }),
    cfg: { formulasType: type, symbol, ...requirements },
  }))
}

/** Returns the moves for rods that show one of `rodDigits`. Values that would need a formula are left out. */
function createDirectMoves(rodDigits: number[], getValues: (rodDigit: number) => number[]): FormulaInput[] {
  return rodDigits.map((d) => {
    const values = getValues(d).filter(value => isDirectMove(d, value))
    return { d, p: values.filter(value => value > 0), n: values.filter(value => value < 0) }
  })
}

const withBothSigns = (values: number[]) => [...values, ...values.map(value => -value)]
const lowDigits = [0, 1, 2, 3, 4]
const highDigits = [5, 6, 7, 8, 9]

/** Creates the rules of the three lessons on direct moves, which need no formula. */
export function createRulesForDirectBeadMoves(): FormulaRule[] {
  return [
    { name: '0-4下珠', inputF: createDirectMoves(lowDigits, () => withBothSigns(oneToFour)) },
    { name: '1-5上下珠', inputF: [...createDirectMoves(lowDigits, () => [5]), ...createDirectMoves(highDigits, () => [...withBothSigns(oneToFour), -5])] },
    {
      name: '6-9上下珠混合',
      inputF: [
        ...createDirectMoves([0, 1, 2, 3], () => sixToNine),
        // On a rod that shows 6, this lesson teaches -5 instead of -1.
        ...createDirectMoves(sixToNine, d => [...oneToFour, ...(d === 6 ? [-5] : oneToFour.map(amount => -amount)), ...sixToNine.map(amount => -amount)]),
      ],
    },
  ]
}

/** The values of the third lesson that can also be practised separately, in the order in which they are taught. */
export const separatelyPractisedMoves = [...sixToNine, ...sixToNine.map(amount => -amount)]

/**
 * Carries and borrows for which the left rod needs a formula too. `leftDigit` is the digit that the left rod must show.
 * The last four names contain a space on purpose: a name must be unique within a teaching order.
 */
export const carryDefinitions: Record<CarryFormulaType, { leftDigit: number, rules: [name: string, subOrder: BasicFormulaType][] }> = {
  t4050: { leftDigit: 4, rules: [['10的组合', 't10'], ['6-9的组合', 't69']] },
  b4050: { leftDigit: 5, rules: [['10的分解', 'b10'], ['6~9的分解', 'b69']] },
  t90100: { leftDigit: 9, rules: [['10 的组合', 't10'], ['6-9 的组合', 't69']] },
  b90100: { leftDigit: 0, rules: [['10 的分解', 'b10'], ['6~9 的分解', 'b69']] },
}

export function createCarryFormulaRules(type: CarryFormulaType): FormulaRule[] {
  const symbol = getSign(type)
  return carryDefinitions[type].rules.map(([name, subOrder]) => ({
    name,
    inputF: mergeFmsInput(createBasicFormulaRules(subOrder)),
    cfg: { formulasType: type, symbol, subOrder },
    preNumbers: [carryDefinitions[type].leftDigit],
  }))
}
