/**
 * Reads the digits of a total as the rods of an abacus show them. Rod 0 shows the ones digit. Rods to the left of the
 * highest digit are empty.
 */

export const powersOfTen = Array.from({ length: 17 }, (_, exponent) => 10 ** exponent)

/** Returns the digit that a rod shows. An empty rod shows 0. */
export const getDigitOnRod = (total: number, rodIndex: number): number => Math.floor(Math.abs(total) / powersOfTen[rodIndex]!) % 10

/** Returns whether `total` has a digit on this rod. The total 0 has one digit, on rod 0. */
export const hasDigitOnRod = (total: number, rodIndex: number): boolean => rodIndex === 0 || Math.abs(total) >= powersOfTen[rodIndex]!

/** Returns the digit of the next rod to the left, or undefined if that rod is empty. */
export function getDigitOnLeftRod(total: number, rodIndex: number): number | undefined {
  const leftRod = rodIndex + 1
  return hasDigitOnRod(total, leftRod) ? getDigitOnRod(total, leftRod) : undefined
}

export function countDigits(value: number): number {
  let digitCount = 1
  while (hasDigitOnRod(value, digitCount))
    digitCount++
  return digitCount
}

/** The move that adds one digit of an operand to its rod. */
interface DigitMove {
  /** The digit, negative if it is subtracted. */
  value: number
  /** Digit that the rod shows before the move. */
  rodDigit: number
  /** Digit of the next rod to the left. Undefined if that rod is empty. */
  leftDigit?: number
}

/**
 * Returns the moves that add `operand` to `total`, one for each digit, from the highest rod to the lowest. A negative
 * operand is subtracted.
 */
export function splitIntoDigitMoves(total: number, operand: number): DigitMove[] {
  const moves: DigitMove[] = []
  let currentTotal = total
  for (let rod = countDigits(operand) - 1; rod >= 0; rod--) {
    const value = Math.sign(operand) * getDigitOnRod(operand, rod)
    moves.push({ value, rodDigit: getDigitOnRod(currentTotal, rod), leftDigit: getDigitOnLeftRod(currentTotal, rod) })
    currentTotal += value * powersOfTen[rod]!
  }
  return moves
}
