/**
 * Reads the digits of a total as an abacus shows them. Rod 0 shows the ones digit. Rods to the left of the highest
 * digit are empty.
 */

export const powers = Array.from({ length: 17 }, (_, rod) => 10 ** rod)

/** Returns the digit that a rod shows. An empty rod shows 0. */
export const digitOn = (total: number, rod: number): number => Math.floor(Math.abs(total) / powers[rod]!) % 10

/** Returns whether `total` has a digit on this rod. The total 0 has one digit, on rod 0. */
export const hasRod = (total: number, rod: number): boolean => rod === 0 || Math.abs(total) >= powers[rod]!

export function lengthOf(total: number): number {
  let digitCount = 1
  while (hasRod(total, digitCount))
    digitCount++
  return digitCount
}
