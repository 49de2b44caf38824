/**
 * Fields in which the user sets how many digits the operands have: a minimum and a maximum. If these differ, the user
 * also sets how many operands have 1, 2, 3 … digits.
 */
import type { Field } from '../fieldTypes'
import type { DigitCounts } from '@/config/dataConfig/generatorSettings'
import { sumBy } from 'es-toolkit'
import { maxOperandDigits, possibleDigitCounts } from '@/utils/questions/digitCounts'
import { clampToRange } from '@/utils/stepper'

/** The highest number of operands that the user can set in one field. The total of several fields can be higher. */
const maxOperandCount = 50

export interface OperandDigitCountChoices {
  /** How many operands have 1, 2, 3 … digits. Used only if `mindigits` and `maxdigits` differ. */
  digits: DigitCounts
  mindigits: number
  maxdigits: number
  /** Total number of operands. */
  strokes: number
}

export function hasDifferentDigitCounts({ mindigits, maxdigits }: OperandDigitCountChoices): boolean {
  return mindigits !== maxdigits
}

/**
 * Returns whether operands can have this number of digits. Without an entry in `digits`, they can't. Only the teacher's
 * 小数训练 has an entry for 0 digits, for operands such as 0.5.
 */
function isDigitCountAllowed({ mindigits, maxdigits, digits }: OperandDigitCountChoices, digitCount: number): boolean {
  return digitCount >= mindigits && digitCount <= maxdigits && `digit${digitCount}` in digits
}

/** All operands that have the same number of digits. */
interface OperandGroup {
  /** Number of digits of each operand in the group. */
  digitCount: number
  /** Number of operands in the group. */
  operandCount: number
}

/** Returns a group for each allowed number of digits, the smallest first. A group can be empty. */
export function getOperandGroups(choices: OperandDigitCountChoices): OperandGroup[] {
  const allowedDigitCounts = possibleDigitCounts.filter(digitCount => isDigitCountAllowed(choices, digitCount))
  return allowedDigitCounts.map(digitCount => ({ digitCount, operandCount: choices.digits[`digit${digitCount}`] ?? 0 }))
}

/** Returns the number of digits of each operand: [1, 1, 3] for two operands with 1 digit and one with 3 digits. */
export function getDigitsOfEachOperand(choices: OperandDigitCountChoices): number[] {
  const { maxdigits, strokes } = choices
  if (!hasDifferentDigitCounts(choices))
    return Array.from({ length: strokes }, () => maxdigits)
  return getOperandGroups(choices).flatMap(({ digitCount, operandCount }) =>
    Array.from({ length: operandCount }, () => digitCount))
}

/** Adapts the maximum to a changed minimum. After any other change, adapts the minimum to the maximum. */
function correctDigitRange(choices: OperandDigitCountChoices, changedPath: string, maxDifference: number): void {
  const { mindigits, maxdigits } = choices
  if (changedPath === 'mindigits')
    choices.maxdigits = clampToRange(maxdigits, { min: mindigits, max: mindigits + maxDifference })
  else
    choices.mindigits = clampToRange(mindigits, { min: maxdigits - maxDifference, max: maxdigits })
}

/** Gives each group at least `minCount` operands. Then updates the total number of operands (`strokes`). */
function correctOperandCounts(choices: OperandDigitCountChoices, minCount: number): void {
  for (const { digitCount, operandCount } of getOperandGroups(choices))
    choices.digits[`digit${digitCount}`] = Math.max(minCount, operandCount)
  if (hasDifferentDigitCounts(choices)) {
    choices.strokes = sumBy(getOperandGroups(choices), ({ operandCount }) => operandCount)
  }
  else {
    // The user now sets the total directly. It may still be the total of several groups, which can be higher.
    choices.strokes = Math.min(maxOperandCount, choices.strokes)
  }
}

/**
 * Corrects the minimum and the maximum number of digits after a change, so that they differ by at most `maxDifference`.
 * Then updates the numbers of operands. `minCount` is the lowest number of operands in each group.
 */
export function adjustOperandDigitCounts(
  choices: OperandDigitCountChoices,
  changedPath: string,
  { maxDifference, minCount = 1 }: { maxDifference: number, minCount?: number },
): void {
  correctDigitRange(choices, changedPath, maxDifference)
  correctOperandCounts(choices, minCount)
}

const digitCountField = { after: '位', kind: 'number', min: 1, max: maxOperandDigits } as const
export const minDigitCountField = { path: 'mindigits', label: '最小', ...digitCountField } as const
export const maxDigitCountField = { path: 'maxdigits', label: '最大', ...digitCountField } as const
export const operandCountField: Field<OperandDigitCountChoices> = {
  path: 'strokes',
  label: '共',
  after: '笔',
  kind: 'number',
  min: 1,
  max: maxOperandCount,
  locked: hasDifferentDigitCounts,
}

/** Creates the fields in which the user sets how many operands have 1, 2, 3 … digits. */
export function createOperandCountFields<Choices extends OperandDigitCountChoices>(
  fieldSettings: { min?: (choices: Choices) => number, stepped?: true } = {},
) {
  return possibleDigitCounts.map(digitCount => ({
    path: `digits.digit${digitCount}`,
    label: `${digitCount}位`,
    after: '笔',
    kind: 'number',
    min: 1,
    max: maxOperandCount,
    when: (choices: Choices) => hasDifferentDigitCounts(choices) && isDigitCountAllowed(choices, digitCount),
    ...fieldSettings,
  } as const))
}

/** The fields of a request to the question service that describe the operands. */
interface OperandRequestFields {
  num_min: number
  num_max: number
  num_total: number
  /** How many operands have each number of digits. Empty if all operands have the same number of digits. */
  digits_strokes: { few_digits: number, few_strokes: number }[]
}

export function createOperandRequestFields(choices: OperandDigitCountChoices): OperandRequestFields {
  const operandGroups = hasDifferentDigitCounts(choices) ? getOperandGroups(choices) : []
  return {
    num_min: choices.mindigits,
    num_max: choices.maxdigits,
    num_total: choices.strokes,
    digits_strokes: operandGroups.map(group => ({ few_digits: group.digitCount, few_strokes: group.operandCount })),
  }
}
