/**
 * Fields in which the user sets how many digits the operands have: a minimum and a maximum. If these differ, the user
 * also sets how many operands have 1, 2, 3 … digits.
 */
import type { Field } from '../fieldTypes'
import type { DigitCounts } from '@/config/dataConfig/generatorSettings'
import { maxOperandDigits, possibleDigitCounts } from '@/utils/questions/digitCounts'
import { clampToRange } from '@/utils/stepper'

export interface OperandDigitCountChoices {
  /** How many operands have 1, 2, 3 … digits. Used only if `mindigits` and `maxdigits` differ. */
  digits: DigitCounts
  mindigits: number
  maxdigits: number
  /** Total number of operands. */
  strokes: number
}

export const hasDifferentDigitCounts = ({ mindigits, maxdigits }: OperandDigitCountChoices): boolean => mindigits !== maxdigits

/**
 * Returns whether operands can have this number of digits. Without an entry in `digits`, they can't. Only the teacher's
 * 小数训练 has an entry for 0 digits, for operands such as 0.5.
 */
const isDigitCountAllowed = ({ mindigits, maxdigits, digits }: OperandDigitCountChoices, digitCount: number) => digitCount >= mindigits && digitCount <= maxdigits && `digit${digitCount}` in digits

/** Returns how many operands have each number of digits between the minimum and the maximum. */
export const countOperandsByDigitCount = (choices: OperandDigitCountChoices): (readonly [digitCount: number, operandCount: number])[] => possibleDigitCounts.filter(digitCount => isDigitCountAllowed(choices, digitCount)).map(digitCount => [digitCount, choices.digits[`digit${digitCount}`] ?? 0] as const)

/** Returns the number of digits of each operand: [1, 1, 3] for two operands with 1 digit and one with 3 digits. */
export function getOperandDigitCounts(choices: OperandDigitCountChoices): number[] {
  return (hasDifferentDigitCounts(choices) ? countOperandsByDigitCount(choices) : [[choices.maxdigits, choices.strokes] as const])
    .flatMap(([digitCount, operandCount]) => Array.from<number>({ length: operandCount }).fill(digitCount))
}

/**
 * Corrects the minimum and the maximum number of digits after a change, so that they differ by at most `maxDifference`.
 * The one that the user has just changed stays as it is. Then updates the numbers of operands. `minCount` is the lowest
 * number of operands for each number of digits.
 */
export function correctOperandDigitCounts(choices: OperandDigitCountChoices, changedPath: string, { maxDifference, minCount = 1 }: { maxDifference: number, minCount?: number }): void {
  if (changedPath === 'mindigits')
    choices.maxdigits = clampToRange(choices.maxdigits, { min: choices.mindigits, max: choices.mindigits + maxDifference })
  else
    choices.mindigits = clampToRange(choices.mindigits, { min: choices.maxdigits - maxDifference, max: choices.maxdigits })
  for (const [digitCount, operandCount] of countOperandsByDigitCount(choices))
    choices.digits[`digit${digitCount}`] = Math.max(minCount, operandCount)
  choices.strokes = hasDifferentDigitCounts(choices) ? getOperandDigitCounts(choices).length : Math.min(50, choices.strokes)
}

export const minDigitCountField = { at: 'mindigits', label: '最小', after: '位', kind: 'number', min: 1, max: maxOperandDigits } as const
export const maxDigitCountField = { at: 'maxdigits', label: '最大', after: '位', kind: 'number', min: 1, max: maxOperandDigits } as const
export const operandCountField: Field<OperandDigitCountChoices> = { at: 'strokes', label: '共', after: '笔', kind: 'number', min: 1, max: 50, locked: hasDifferentDigitCounts }

/** Creates the fields in which the user sets how many operands have 1, 2, 3 … digits. */
export function createOperandCountFields<Choices extends OperandDigitCountChoices>(fieldSettings: { min?: (choices: Choices) => number, stepped?: true } = {}) {
  return possibleDigitCounts.map(digitCount => ({
    at: `digits.digit${digitCount}`,
    label: `${digitCount}位`,
    after: '笔',
    kind: 'number',
    min: 1,
    max: 50,
    when: (choices: Choices) => hasDifferentDigitCounts(choices) && isDigitCountAllowed(choices, digitCount),
    ...fieldSettings,
  } as const))
}

/** Returns the part of a request to the question service that describes the operands. */
export function createOperandRequestFields(choices: OperandDigitCountChoices): { num_min: number, num_max: number, num_total: number, digits_strokes: { few_digits: number, few_strokes: number }[] } {
  return {
    num_min: choices.mindigits,
    num_max: choices.maxdigits,
    num_total: choices.strokes,
    digits_strokes: hasDifferentDigitCounts(choices) ? countOperandsByDigitCount(choices).map(([few_digits, few_strokes]) => ({ few_digits, few_strokes })) : [],
  }
}
