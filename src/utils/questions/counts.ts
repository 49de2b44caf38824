/** How many numbers there are of each length. */
import type { DigitCounts } from '@/config/dataConfig/params'

export const longest = 12
export const lengths = Array.from({ length: longest + 1 }, (_, digits) => digits)

/** So many numbers of every length, `more` where it is another number. */
export function counts(all: number, more: DigitCounts = {}, shortest = 1): DigitCounts {
  return { ...Object.fromEntries(lengths.slice(shortest).map(digits => [`digit${digits}`, all])), ...more }
}

/** The same as a list, from one digit up. */
export const countsOf = (digits: DigitCounts, most = longest) => Array.from({ length: most }, (_, i) => digits[`digit${i + 1}`] ?? 0)

/** The length of every number, the shortest first. */
export const lengthsOf = (counts: readonly number[]) => counts.flatMap((count, i) => Array.from<number>({ length: count }).fill(i + 1))
