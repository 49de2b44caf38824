/** Numbers whose lengths lie between two bounds: so many in all, or so many of each length where the bounds differ. */
import type { Field } from '../form'
import type { DigitCounts } from '@/config/dataConfig/params'
import { lengths, longest } from '@/utils/questions/counts'
import { bounded } from '@/utils/stepper'

export interface Span { digits: DigitCounts, mindigits: number, maxdigits: number, strokes: number }

export const mixed = ({ mindigits, maxdigits }: Span) => mindigits !== maxdigits

/** A child's numbers have one digit at least. */
const within = ({ mindigits, maxdigits, digits }: Span, length: number) => length >= mindigits && length <= maxdigits && `digit${length}` in digits

/** How many numbers there are of each length that is on show. */
export const countsIn = (span: Span) => lengths.filter(length => within(span, length)).map(length => [length, span.digits[`digit${length}`] ?? 0] as const)

/** The length of every number. */
export function lengthsIn(span: Span) {
  return (mixed(span) ? countsIn(span) : [[span.maxdigits, span.strokes] as const])
    .flatMap(([length, count]) => Array.from<number>({ length: count }).fill(length))
}

/** The lengths differ by `width` at most, and the one that was chosen stays. The total follows the counts. */
export function settleSpan(span: Span, changed: string, { width, least = 1 }: { width: number, least?: number }) {
  if (changed === 'mindigits')
    span.maxdigits = bounded(span.maxdigits, { min: span.mindigits, max: span.mindigits + width })
  else
    span.mindigits = bounded(span.mindigits, { min: span.maxdigits - width, max: span.maxdigits })
  for (const [length, count] of countsIn(span))
    span.digits[`digit${length}`] = Math.max(least, count)
  span.strokes = mixed(span) ? lengthsIn(span).length : Math.min(50, span.strokes)
}

export const shortest = { at: 'mindigits', label: '最小', after: '位', kind: 'number', min: 1, max: longest } as const
export const farthest = { at: 'maxdigits', label: '最大', after: '位', kind: 'number', min: 1, max: longest } as const
export const inAll: Field<Span> = { at: 'strokes', label: '共', after: '笔', kind: 'number', min: 1, max: 50, locked: mixed }

export function perLength<Choices extends Span>(more: { min?: (choices: Choices) => number, stepped?: true } = {}) {
  return lengths.map(length => ({
    at: `digits.digit${length}`,
    label: `${length}位`,
    after: '笔',
    kind: 'number',
    min: 1,
    max: 50,
    when: (choices: Choices) => mixed(choices) && within(choices, length),
    ...more,
  } as const))
}

export function spanBody(span: Span) {
  return {
    num_min: span.mindigits,
    num_max: span.maxdigits,
    num_total: span.strokes,
    digits_strokes: mixed(span) ? countsIn(span).map(([few_digits, few_strokes]) => ({ few_digits, few_strokes })) : [],
  }
}
