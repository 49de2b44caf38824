/** Generates random numbers with a certain number of digits before and after the decimal point. */
import type Big from 'big.js'
import { formatDecimal } from '@/utils/numbers'
import { randomInt } from '@/utils/random'
import { generateRandomDigits } from './randomDigits'

/** Number of digits before (`whole`) and after (`places`) the decimal point. */
export interface OperandFormat { whole: number, places: number }

/** Returns a random number. The last decimal of a number below 1 isn't 0, because the number could be 0 otherwise. */
export function generateDecimal({ whole, places }: OperandFormat): string {
  if (whole === 0)
    return `0.${generateRandomDigits(places - 1, 0, 0)}${generateRandomDigits(1)}`
  return `${generateRandomDigits(whole)}.${generateRandomDigits(places, 0, 0)}`
}

/** Returns a random number that differs from the previous number, unless ten retries don't find another number. */
export function generateDifferentDecimal(format: OperandFormat, previousNumber: string | undefined): string {
  let number = generateDecimal(format)
  for (let retries = 0; number === previousNumber && retries < 10; retries++)
    number = generateDecimal(format)
  return number
}

/**
 * Returns a random number that isn't larger than `maxNumber`. Returns undefined if `maxNumber` is too small for the
 * format.
 */
export function generateDecimalUpTo(maxNumber: Big, format: OperandFormat, previousNumber: string | undefined): string | undefined {
  const number = generateDifferentDecimal(format, previousNumber)
  if (maxNumber.gte(number))
    return number

  const { whole, places } = format
  const maxDigits = formatDecimal(maxNumber.toString(), places)
  // As in `generateDecimal`, a number below 1 can't end in 0. Any other number can't begin with 0.
  const isPossible = whole === 0 ? !maxDigits.endsWith('0') : maxNumber.gte(10 ** (whole - 1))
  if (!isPossible)
    return undefined
  // Replace each digit by a random digit that isn't larger. Keep the zeros.
  return maxDigits.replace(/[1-9]/g, maxDigit => `${randomInt(1, Number(maxDigit))}`)
}
