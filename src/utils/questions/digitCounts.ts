/** Tables that contain the number of operands for each length. The length of an operand is its number of digits. */
import type { DigitCounts } from '@/config/dataConfig/generatorSettings'

export const maxOperandLength = 12
export const operandLengths = Array.from({ length: maxOperandLength + 1 }, (_, length) => length)

/** Returns a table with the same count for every length. `exceptions` replaces some counts, such as `{ digit2: 5 }`. */
export function createDigitCounts(count: number, exceptions: DigitCounts = {}, minLength = 1): DigitCounts {
  return { ...Object.fromEntries(operandLengths.slice(minLength).map(length => [`digit${length}`, count])), ...exceptions }
}

/** Converts a table to a list. The first count is that of one-digit operands: `{ digit2: 5 }` becomes [0, 5, 0, …]. */
export const convertDigitCountsToList = (digitCounts: DigitCounts, maxLength = maxOperandLength): number[] => Array.from({ length: maxLength }, (_, i) => digitCounts[`digit${i + 1}`] ?? 0)

/** Returns the length of every operand: [2, 0, 1] becomes [1, 1, 3]. The first count is that of one-digit operands. */
export const listOperandLengths = (countPerLength: readonly number[]): number[] => countPerLength.flatMap((count, i) => Array.from<number>({ length: count }).fill(i + 1))
