/** A total as the abacus shows it. Rod 0 holds the units; rods above the highest digit are empty. */

export const powers = Array.from({ length: 17 }, (_, rod) => 10 ** rod)

export const digitOn = (total: number, rod: number) => Math.floor(Math.abs(total) / powers[rod]!) % 10

export const hasRod = (total: number, rod: number) => rod === 0 || Math.abs(total) >= powers[rod]!

export function lengthOf(total: number) {
  let length = 1
  while (hasRod(total, length))
    length++
  return length
}
