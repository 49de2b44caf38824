/** The numbers that questions are made of, in exact arithmetic at any length. */
import { between, digits } from '@/utils/questions/digits'
import { pick, randomInt, sample } from '@/utils/random'

/** The smallest and the largest number of that many digits. */
export const rangeOf = (length: number): [bigint, bigint] => [length > 0 ? 10n ** BigInt(length - 1) : 0n, 10n ** BigInt(length) - 1n]

export const numberOf = (length: number) => between(...rangeOf(length))

/** Nobody learns from a divisor 1. */
export const notOne = (divisor: bigint) => divisor === 1n ? 2n : divisor

/** A whole number with its point set `places` from the right, with all its decimals. */
export function pointed(number: bigint | string, places: number): string {
  const text = `${number}`.padStart(places + 1, '0')
  return places ? `${text.slice(0, -places)}.${text.slice(-places)}` : text
}

/** 1 with zeros, 2 without, 3 either. */
export type Zeros = 1 | 2 | 3

/** A factor's digits. A zero never leads a whole part and never ends a fraction, where it would not be seen. */
export function factorDigits(whole: number, decimals: number, zeros: Zeros, zeroCount = 1): string {
  const length = whole + decimals
  const first = whole ? 1 : 0
  const last = decimals ? length - 2 : length - 1
  const places = Array.from({ length: Math.max(0, last - first + 1) }, (_, at) => first + at)
  const text = [...digits(length)]
  if (zeros === 1) {
    for (const place of sample(places, Math.max(1, zeroCount)))
      text[place] = '0'
  }
  if (zeros === 3) {
    for (const place of places)
      text[place] = `${randomInt(0, 9)}`
  }
  return text.join('')
}

/** One of the flags that are set; any of them when none is. */
export function pickFlag<T extends string>(flags: Record<string, unknown>, names: readonly T[]): T {
  const set = names.filter(name => flags[name] === 1 || flags[name] === true)
  return pick(set.length ? set : names)
}
