/** Functions that generate and change the random numbers in questions. */
import { toPlainNumberText } from '@/utils/decimal'
import { pickRandom, randomFraction, randomInt } from '@/utils/random'

/**
 * Returns `count` random digits as text. By default, no digit is 0. `minDigit` 0 allows 0 after the first digit.
 * `minFirstDigit` 0 also allows a first digit 0, which is needed for decimals such as the "05" of 1.05.
 */
export function generateRandomDigits(count: number, minDigit: 0 | 1 = 1, minFirstDigit: 0 | 1 = 1): string {
  let text = ''
  while (text.length < count)
    text += randomInt(text ? minDigit : minFirstDigit, 9)
  return text
}

const termNames = { dividend: '被除数', divisor: '除数', quotient: '商', multiplicand: '被乘数', multiplier: '乘数' }

/** Throws an error if the user hasn't chosen a number of digits for this number of the question. */
export function checkDigitCount(term: keyof typeof termNames, digitCount: number): void {
  if (!(digitCount > 0))
    throw new Error(`请选择${termNames[term]}位数！`)
}

/** Replaces the number 1 by 2. The child wouldn't learn anything from multiplying or dividing by 1. */
export const replaceOneByTwo = (number: string): string => number === '1' ? '2' : number

/** Returns a random digit of `allowedDigits`, but never 0. For example, 357 returns 3, 5 or 7. */
export function pickRandomDigit(allowedDigits: number | string | undefined): string {
  const digitList = String(allowedDigits).match(/[1-9]/g)
  if (!digitList)
    throw new Error('数据异常')
  return pickRandom(digitList)
}

/** Moves the decimal point to the left and removes zeros at the end: "1230" with 2 decimals becomes "12.3". */
export const moveDecimalPointLeft = (number: string, decimalCount: number): string => toPlainNumberText(`${number}e-${decimalCount}`)

/**
 * Returns a random whole number from `min` to `max`, both included. The range can be of any size: 52 random bits are
 * scaled to it.
 */
export const randomBigInt = (min: bigint, max: bigint): bigint => min + (BigInt(Math.floor(randomFraction() * 2 ** 52)) * (max - min + 1n) >> 52n)

/**
 * Returns a random number of digits for an operand. The smallest and the largest number are half as likely as the
 * numbers between them. Returns `minDigits` if `maxDigits` is smaller.
 */
export const randomDigitCount = (minDigits: number, maxDigits: number): number => Math.round(minDigits + (Math.max(minDigits, maxDigits) - minDigits) * randomFraction())
