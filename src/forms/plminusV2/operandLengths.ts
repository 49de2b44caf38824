/**
 * Fields for the lengths of the operands in a chain. The length of an operand is its number of digits. If the minimum
 * and the maximum length differ, the user sets the number of operands for each length.
 */
import type { Field } from '../form'
import type { DigitCounts } from '@/config/dataConfig/generatorSettings'
import { maxOperandLength, operandLengths } from '@/utils/questions/digitCounts'
import { clampToRange } from '@/utils/stepper'

export interface OperandLengthChoices {
  /** Number of operands for each length. Used only if `mindigits` and `maxdigits` differ. */
  digits: DigitCounts
  mindigits: number
  maxdigits: number
  /** Total number of operands. */
  strokes: number
}

export const hasDifferentLengths = ({ mindigits, maxdigits }: OperandLengthChoices) => mindigits !== maxdigits

/** A length without an entry in `digits` isn't used. In the student edition, length 0 has no entry. */
const isLengthUsed = ({ mindigits, maxdigits, digits }: OperandLengthChoices, length: number) => length >= mindigits && length <= maxdigits && `digit${length}` in digits

/** Returns a pair [length, number of operands] for each length between the minimum and the maximum. */
export const getCountPerLength = (choices: OperandLengthChoices) => operandLengths.filter(length => isLengthUsed(choices, length)).map(length => [length, choices.digits[`digit${length}`] ?? 0] as const)

/** Returns the length of each operand, for example [1, 1, 3] for two operands with 1 digit and one with 3 digits. */
export function getOperandLengths(choices: OperandLengthChoices): number[] {
  return (hasDifferentLengths(choices) ? getCountPerLength(choices) : [[choices.maxdigits, choices.strokes] as const])
    .flatMap(([length, count]) => Array.from<number>({ length: count }).fill(length))
}

/**
 * Corrects the lengths after a change, so that the minimum and the maximum differ by at most `maxDifference`. Then
 * updates the numbers of operands. `minCount` is the minimum number of operands for each length.
 */
export function correctOperandLengths(choices: OperandLengthChoices, changed: string, { maxDifference, minCount = 1 }: { maxDifference: number, minCount?: number }): void {
  if (changed === 'mindigits')
    choices.maxdigits = clampToRange(choices.maxdigits, { min: choices.mindigits, max: choices.mindigits + maxDifference })
  else
    choices.mindigits = clampToRange(choices.mindigits, { min: choices.maxdigits - maxDifference, max: choices.maxdigits })
  for (const [length, count] of getCountPerLength(choices))
    choices.digits[`digit${length}`] = Math.max(minCount, count)
  choices.strokes = hasDifferentLengths(choices) ? getOperandLengths(choices).length : Math.min(50, choices.strokes)
}

export const minLengthField = { at: 'mindigits', label: '最小', after: '位', kind: 'number', min: 1, max: maxOperandLength } as const
export const maxLengthField = { at: 'maxdigits', label: '最大', after: '位', kind: 'number', min: 1, max: maxOperandLength } as const
export const operandCountField: Field<OperandLengthChoices> = { at: 'strokes', label: '共', after: '笔', kind: 'number', min: 1, max: 50, locked: hasDifferentLengths }

/** Creates one field for each length, in which the user sets the number of operands. */
export function createCountFieldPerLength<Choices extends OperandLengthChoices>(fieldSettings: { min?: (choices: Choices) => number, stepped?: true } = {}) {
  return operandLengths.map(length => ({
    at: `digits.digit${length}`,
    label: `${length}位`,
    after: '笔',
    kind: 'number',
    min: 1,
    max: 50,
    when: (choices: Choices) => hasDifferentLengths(choices) && isLengthUsed(choices, length),
    ...fieldSettings,
  } as const))
}

/** Converts the choices to the fields of a request to the question service. */
export function createOperandLengthRequest(choices: OperandLengthChoices) {
  return {
    num_min: choices.mindigits,
    num_max: choices.maxdigits,
    num_total: choices.strokes,
    digits_strokes: hasDifferentLengths(choices) ? getCountPerLength(choices).map(([few_digits, few_strokes]) => ({ few_digits, few_strokes })) : [],
  }
}
