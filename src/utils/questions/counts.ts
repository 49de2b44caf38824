/** How many numbers there are of each length. */
import type { DigitCounts } from '@/config/dataConfig/params'

export const longest = 12
export const lengths = Array.from({ length: longest + 1 }, (_, digits) => digits)

/** So many numbers of every length, `more` where it is another number. */
export function counts(all: number, more: DigitCounts = {}, shortest = 1): DigitCounts {
  return { ...Object.fromEntries(lengths.slice(shortest).map(digits => [`digit${digits}`, all])), ...more }
}
