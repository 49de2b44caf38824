/** Generates the next operand of a question, so that it causes carries or borrows on the abacus. */
import { generateRandomDigits } from '@/utils/questions/randomDigits'
import { randomInt } from '@/utils/random'

/** Returns the digit that a rod of the abacus shows. Rod 0 is the ones rod. */
const getRodDigit = (total: bigint, rod: number) => Number(total / 10n ** BigInt(rod) % 10n)

/** Returns a number to add. Where possible, the addition causes a carry on each of the lowest `carryRodCount` rods. */
export function generateCarryingOperand(total: bigint, digitCount: number, carryRodCount: number): bigint {
  let digits = ''
  let carry = 0
  for (let rod = 0; rod < digitCount; rod++) {
    const rodDigit = getRodDigit(total, rod) + carry
    // A rod that shows 0 can't carry.
    const mustCarry = rod < carryRodCount && rodDigit > 0
    const digit = randomInt(mustCarry ? Math.max(1, 10 - rodDigit) : 1, 9)
    digits = `${digit}${digits}`
    carry = rodDigit + digit >= 10 ? 1 : 0
  }
  return BigInt(digits)
}

/**
 * Returns a negative operand that causes borrows. If the total is too small for it, returns a positive random
 * operand, so that later operands can be subtracted again.
 */
export function generateBorrowingOperand(total: bigint, digitCount: number, borrowRodCount: number): bigint {
  const subtractedNumber = generateBorrowingNumber(total, digitCount, borrowRodCount)
  if (total > 9n && subtractedNumber <= total)
    return -subtractedNumber
  return BigInt(generateRandomDigits(digitCount))
}

/**
 * Returns a number to subtract. Where possible, the subtraction causes a borrow on each of the lowest `borrowRodCount`
 * rods. The number can be larger than the total.
 */
function generateBorrowingNumber(total: bigint, digitCount: number, borrowRodCount: number): bigint {
  const highestRod = `${total}`.length - 1
  let digits = ''
  let borrow = 0
  for (let rod = 0; rod < digitCount; rod++) {
    const rodDigit = getRodDigit(total, rod) - borrow
    const mustBorrow = rod < borrowRodCount && rod < highestRod && rodDigit < 9
    const digit = mustBorrow ? randomInt(Math.max(1, rodDigit + 1), 9) : randomInt(1, Math.max(1, rodDigit))
    digits = `${digit}${digits}`
    borrow = rodDigit < digit ? 1 : 0
  }
  return BigInt(digits)
}
