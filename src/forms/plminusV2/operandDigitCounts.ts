/**
 * Fields in which the user sets how many digits the operands have: a minimum and a maximum. If these differ, the user
 * also sets how many operands have 1, 2, 3 … digits.
 */
import type { Field } from '../fieldTypes'
import type { DigitCounts } from '@/config/dataConfig/generatorSettings'
import { sumBy } from 'es-toolkit'
import { maxOperandDigits, possibleDigitCounts } from '@/utils/questions/digitCounts'
import { clampToRange } from '@/utils/stepper'

/** The highest number of operands in a single field. The total of several fields can be higher. */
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

/** Returns how many operands have each number of digits between the minimum and the maximum. */
export function countOperandsByDigitCount(
  choices: OperandDigitCountChoices,
): (readonly [digitCount: number, operandCount: number])[] {
  const allowedDigitCounts = possibleDigitCounts.filter(digitCount => isDigitCountAllowed(choices, digitCount))
  return allowedDigitCounts.map(digitCount => [digitCount, choices.digits[`digit${digitCount}`] ?? 0])
}

/** Returns the number of digits of each operand: [1, 1, 3] for two operands with 1 digit and one with 3 digits. */
export function getOperandDigitCounts(choices: OperandDigitCountChoices): number[] {
  const { maxdigits, strokes } = choices
  if (!hasDifferentDigitCounts(choices))
    return Array.from({ length: strokes }, () => maxdigits)
  return countOperandsByDigitCount(choices).flatMap(([digitCount, operandCount]) =>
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

/** For each allowed number of digits, sets at least `minCount` operands. Then updates the total number of operands. */
function correctOperandCounts(choices: OperandDigitCountChoices, minCount: number): void {
  for (const [digitCount, operandCount] of countOperandsByDigitCount(choices))
    choices.digits[`digit${digitCount}`] = Math.max(minCount, operandCount)
  if (hasDifferentDigitCounts(choices))
    choices.strokes = sumBy(countOperandsByDigitCount(choices), ([, operandCount]) => operandCount)
  else
    choices.strokes = Math.min(maxOperandCount, choices.strokes)
}

/**
 * Corrects the minimum and the maximum number of digits after a change, so that they differ by at most `maxDifference`.
 * Then updates the numbers of operands. `minCount` is the lowest number of operands for each number of digits.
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
  const operandCounts = hasDifferentDigitCounts(choices) ? countOperandsByDigitCount(choices) : []
  return {
    num_min: choices.mindigits,
    num_max: choices.maxdigits,
    num_total: choices.strokes,
    digits_strokes: operandCounts.map(([few_digits, few_strokes]) => ({ few_digits, few_strokes })),
  }
}
