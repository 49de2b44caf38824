/** Generates and formats the numbers of questions. They can be very long, so they are `bigint` values or text. */
import { range } from 'es-toolkit'
import { generateRandomDigits, randomBigInt } from '@/utils/questions/randomDigits'
import { pickRandom, pickRandomItems, randomInt } from '@/utils/random'

/** Returns the smallest and the largest number with `digitCount` digits. */
export const getNumberRange = (digitCount: number): [min: bigint, max: bigint] => [digitCount > 0 ? 10n ** BigInt(digitCount - 1) : 0n, 10n ** BigInt(digitCount) - 1n]

export const findLargest = (...numbers: bigint[]): bigint => numbers.reduce((a, b) => a > b ? a : b)
export const findSmallest = (...numbers: bigint[]): bigint => numbers.reduce((a, b) => a < b ? a : b)
export const sumNumbers = (numbers: readonly bigint[]): bigint => numbers.reduce((total, number) => total + number, 0n)
export const getAbsoluteValue = (number: bigint): bigint => number < 0n ? -number : number

export const generateRandomNumber = (digitCount: number): bigint => randomBigInt(...getNumberRange(digitCount))

/** Replaces the divisor 1 by 2, because a division by 1 is no exercise. */
export const replaceDivisorOneByTwo = (divisor: bigint): bigint => divisor === 1n ? 2n : divisor

/** Inserts the decimal point before the last `decimalCount` digits: 1230 with 2 decimals becomes "12.30". */
export function insertDecimalPoint(number: bigint | string, decimalCount: number): string {
  const text = `${number}`.padStart(decimalCount + 1, '0')
  return decimalCount ? `${text.slice(0, -decimalCount)}.${text.slice(-decimalCount)}` : text
}

/** Converts the operands of an add-subtract question to text. The last `decimalCount` digits of each are its decimals. */
export function formatOperands(operands: readonly bigint[], decimalCount = 0): string[] {
  return operands.map((operand) => {
    const sign = operand < 0n ? '-' : ''
    return sign + insertDecimalPoint(getAbsoluteValue(operand), decimalCount)
  })
}

/** Replaces all digits by the first one: 4726 becomes 4444. */
export const repeatFirstDigit = (digits: string): string => digits.charAt(0).repeat(digits.length)

/** Whether a number contains zeros. 1: yes. 2: no. 3: random. */
export type ZeroRule = 1 | 2 | 3

/**
 * Returns the digits of a random number, without its decimal point. The part before the point never begins with 0, and
 * the decimals never end with 0. `zeroCount` is used only if `zeroRule` is 1.
 */
export function generateNumberDigits(wholeDigitCount: number, decimalCount: number, zeroRule: ZeroRule, zeroCount = 1): string {
  const length = wholeDigitCount + decimalCount
  const zeroIndexes = range(wholeDigitCount ? 1 : 0, decimalCount ? length - 1 : length)
  const digits = [...generateRandomDigits(length)]
  if (zeroRule === 1) {
    for (const index of pickRandomItems(zeroIndexes, Math.max(1, zeroCount)))
      digits[index] = '0'
  }
  if (zeroRule === 3) {
    for (const index of zeroIndexes)
      digits[index] = `${randomInt(0, 9)}`
  }
  return digits.join('')
}

/** Returns a random option that is switched on. If no option is switched on, returns any of them. */
export function pickEnabledOption<Name extends string>(options: Record<string, unknown>, names: readonly Name[]): Name {
  const enabledNames = names.filter(name => options[name] === 1 || options[name] === true)
  return pickRandom(enabledNames.length ? enabledNames : names)
}
