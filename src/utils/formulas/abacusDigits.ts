/**
 * Reads the digits of a total as an abacus shows them. Rod 0 shows the ones digit. Rods to the left of the highest
 * digit are empty.
 */

export const powersOfTen = Array.from({ length: 17 }, (_, rod) => 10 ** rod)

/** Returns the digit that a rod shows. An empty rod shows 0. */
export const getDigitOnRod = (total: number, rod: number): number => Math.floor(Math.abs(total) / powersOfTen[rod]!) % 10

/** Returns whether `total` has a digit on this rod. The total 0 has one digit, on rod 0. */
export const hasDigitOnRod = (total: number, rod: number): boolean => rod === 0 || Math.abs(total) >= powersOfTen[rod]!

export function countDigits(total: number): number {
  let digitCount = 1
  while (hasDigitOnRod(total, digitCount))
    digitCount++
  return digitCount
}
