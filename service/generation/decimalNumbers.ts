/** Generates positive decimal numbers and calculates exactly with them, for the generator of decimal divisions. */
import { toPlainNumberText } from '@/utils/decimal'
import { generateNumberDigits, insertDecimalPoint, replaceDivisorOneByTwo } from './numbers'

/** A number without its decimal point, and how many of its digits are decimals: 1.25 has the digits 125 and 2 decimals. */
export interface DecimalNumber {
  digits: bigint
  decimals: number
}

/** How many digits a number has before and after its decimal point. */
export interface NumberFormat {
  wholeDigits: number
  decimals: number
}

export function generateDecimalNumber({ wholeDigits, decimals }: NumberFormat): DecimalNumber {
  return { digits: BigInt(generateNumberDigits(wholeDigits, decimals, 3)), decimals }
}

export function generateDivisor(format: NumberFormat): DecimalNumber {
  const { digits, decimals } = generateDecimalNumber(format)
  return { digits: replaceDivisorOneByTwo(digits), decimals }
}

const powerOfTen = (exponent: number) => 10n ** BigInt(exponent)

const findGreatestCommonDivisor = (a: bigint, b: bigint): bigint => b ? findGreatestCommonDivisor(b, a % b) : a

/** Returns the number as text, without zeros at the end of its decimals. */
export function formatDecimalNumber({ digits, decimals }: DecimalNumber): string {
  return toPlainNumberText(insertDecimalPoint(digits, decimals))
}

export function multiply(first: DecimalNumber, second: DecimalNumber): DecimalNumber {
  return { digits: first.digits * second.digits, decimals: first.decimals + second.decimals }
}

/** Returns the quotient, rounded to `decimals` decimals. */
export function divideAndRound(dividend: DecimalNumber, divisor: DecimalNumber, decimals: number): DecimalNumber {
  // Move both decimal points to the right, until the quotient of two whole numbers has the digits of the answer. For
  // 1.5÷4 with 2 decimals, 1500÷40 is 37.5. So the answer is 0.38.
  const wholeDividend = dividend.digits * powerOfTen(divisor.decimals + decimals)
  const wholeDivisor = divisor.digits * powerOfTen(dividend.decimals)
  const quotient = wholeDividend / wholeDivisor
  const remainder = wholeDividend % wholeDivisor
  const isRoundedUp = 2n * remainder >= wholeDivisor
  return { digits: isRoundedUp ? quotient + 1n : quotient, decimals }
}

/** Returns whether the quotient has a finite number of decimals: 1÷8 is 0.125, but 1÷3 is 0.333… */
export function hasFiniteQuotient(dividend: DecimalNumber, divisor: DecimalNumber): boolean {
  // A finite quotient has at most one decimal for each factor 2 or 5 of the divisor. Four digits have 13 such factors at
  // most, because 2^13 is 8192.
  const maxDecimals = 4 * `${divisor.digits}`.length
  return dividend.digits * powerOfTen(maxDecimals) % divisor.digits === 0n
}

/**
 * Returns the digits of the smallest dividend whose quotient needs no more than `quotientDecimals` decimals. Every other
 * dividend with such a quotient is a multiple of it.
 */
export function findSmallestExactDividend(divisor: DecimalNumber, dividendDecimals: number, quotientDecimals: number): bigint {
  // As in `divideAndRound`, the digits are multiplied by a power of ten. The result must be a multiple of `wholeDivisor`.
  const dividendFactor = powerOfTen(divisor.decimals + quotientDecimals)
  const wholeDivisor = divisor.digits * powerOfTen(dividendDecimals)
  return wholeDivisor / findGreatestCommonDivisor(wholeDivisor, dividendFactor)
}
