/** Functions for tables that say how many operands have 1, 2, 3 … digits. `{ digit2: 5 }`: five two-digit operands. */
import type { DigitCounts } from '@/config/dataConfig/generatorSettings'

export const maxOperandDigits = 12
/** Begins with 0, because an operand such as 0.25 has no digit before the decimal point. */
export const possibleDigitCounts = Array.from({ length: maxOperandDigits + 1 }, (_, digitCount) => digitCount)

/** Returns a table with equally many operands for every digit count. `exceptions` replaces some of these numbers. */
export function createEqualOperandCounts(operandCount: number, exceptions: DigitCounts = {}, minDigits = 1): DigitCounts {
  return { ...Object.fromEntries(possibleDigitCounts.slice(minDigits).map(digitCount => [`digit${digitCount}`, operandCount])), ...exceptions }
}

/** Converts a table to a list that begins with the one-digit operands: `{ digit2: 5 }` becomes [0, 5, 0, …]. */
export const convertDigitCountsToList = (digitCounts: DigitCounts, maxDigits = maxOperandDigits): number[] => Array.from({ length: maxDigits }, (_, i) => digitCounts[`digit${i + 1}`] ?? 0)

/** Returns the number of digits of each operand, the smallest first: for [2, 0, 1], returns [1, 1, 3]. */
export const getDigitCountOfEachOperand = (operandCounts: readonly number[]): number[] => operandCounts.flatMap((operandCount, i) => Array.from<number>({ length: operandCount }).fill(i + 1))
