/** Functions that generate and change the random numbers in questions. */
import { toPlainNumberText } from '@/utils/decimal'
import { draw, pickRandom, randomInt } from '@/utils/random'

/**
 * Returns `count` random digits as text. By default, no digit is 0. `minDigit` 0 allows 0 after the first digit.
 * `minFirstDigit` 0 also allows a first digit 0, which is needed for decimals such as the "05" of 1.05.
 */
export function generateDigits(count: number, minDigit: 0 | 1 = 1, minFirstDigit: 0 | 1 = 1): string {
  let text = ''
  while (text.length < count)
    text += randomInt(text ? minDigit : minFirstDigit, 9)
  return text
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

/** Moves the decimal point to the left and removes zeros at the end: "1230" and 2 decimals become "12.3". */
export const moveDecimalPointLeft = (number: string, decimalCount: number): string => toPlainNumberText(`${number}e-${decimalCount}`)

/** Returns a random whole number from `min` to `max`, both included. The numbers can have any length. */
export const randomBigInt = (min: bigint, max: bigint): bigint => min + (BigInt(Math.floor(draw() * 2 ** 52)) * (max - min + 1n) >> 52n)

/** Returns a random number of digits. `min` and `max` are half as likely as the values between them. */
export const randomOperandLength = (min: number, max: number): number => Math.round(min + (Math.max(min, max) - min) * draw())
