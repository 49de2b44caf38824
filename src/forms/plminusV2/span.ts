/**
 * Fields for the lengths of the operands in a chain. The length of an operand is its number of digits. If the minimum
 * and the maximum length differ, the user sets the number of operands for each length.
 */
import type { Field } from '../form'
import type { DigitCounts } from '@/config/dataConfig/params'
import { lengths, longest } from '@/utils/questions/counts'
import { bounded } from '@/utils/stepper'

export interface Span {
  /** Number of operands for each length. Used only if `mindigits` and `maxdigits` differ. */
  digits: DigitCounts
  mindigits: number
  maxdigits: number
  /** Total number of operands. */
  strokes: number
}

export const mixed = ({ mindigits, maxdigits }: Span) => mindigits !== maxdigits

/** A length without an entry in `digits` isn't used. In the student edition, length 0 has no entry. */
const isLengthUsed = ({ mindigits, maxdigits, digits }: Span, length: number) => length >= mindigits && length <= maxdigits && `digit${length}` in digits

/** Returns a pair [length, number of operands] for each length between the minimum and the maximum. */
export const countsIn = (choices: Span) => lengths.filter(length => isLengthUsed(choices, length)).map(length => [length, choices.digits[`digit${length}`] ?? 0] as const)

/** Returns the length of each operand, for example [1, 1, 3] for two operands with 1 digit and one with 3 digits. */
export function lengthsIn(choices: Span): number[] {
  return (mixed(choices) ? countsIn(choices) : [[choices.maxdigits, choices.strokes] as const])
    .flatMap(([length, count]) => Array.from<number>({ length: count }).fill(length))
}

/**
 * Corrects the lengths after a change, so that the minimum and the maximum differ by at most `maxDifference`. Then
 * updates the numbers of operands. `minCount` is the minimum number of operands for each length.
 */
export function settleSpan(choices: Span, changed: string, { width: maxDifference, least: minCount = 1 }: { width: number, least?: number }): void {
  if (changed === 'mindigits')
    choices.maxdigits = bounded(choices.maxdigits, { min: choices.mindigits, max: choices.mindigits + maxDifference })
  else
    choices.mindigits = bounded(choices.mindigits, { min: choices.maxdigits - maxDifference, max: choices.maxdigits })
  for (const [length, count] of countsIn(choices))
    choices.digits[`digit${length}`] = Math.max(minCount, count)
  choices.strokes = mixed(choices) ? lengthsIn(choices).length : Math.min(50, choices.strokes)
}

export const shortest = { at: 'mindigits', label: '最小', after: '位', kind: 'number', min: 1, max: longest } as const
export const farthest = { at: 'maxdigits', label: '最大', after: '位', kind: 'number', min: 1, max: longest } as const
export const inAll: Field<Span> = { at: 'strokes', label: '共', after: '笔', kind: 'number', min: 1, max: 50, locked: mixed }

/** Creates one field for each length, in which the user sets the number of operands. */
export function perLength<Choices extends Span>(fieldSettings: { min?: (choices: Choices) => number, stepped?: true } = {}) {
  return lengths.map(length => ({
    at: `digits.digit${length}`,
    label: `${length}位`,
    after: '笔',
    kind: 'number',
    min: 1,
    max: 50,
    when: (choices: Choices) => mixed(choices) && isLengthUsed(choices, length),
    ...fieldSettings,
  } as const))
}

/** Converts the choices to the fields of a request to the question service. */
export function spanBody(choices: Span) {
  return {
    num_min: choices.mindigits,
    num_max: choices.maxdigits,
    num_total: choices.strokes,
    digits_strokes: mixed(choices) ? countsIn(choices).map(([few_digits, few_strokes]) => ({ few_digits, few_strokes })) : [],
  }
}
