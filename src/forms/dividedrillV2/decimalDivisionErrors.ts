/** Checks for 除算综合 whether there are divisions with the numbers of digits that the user has chosen. */
import { divisorTooLongMessage } from './sharedFields'

/** `dividend` and `divisor` are the numbers of digits before the decimal point, `…Frac` the numbers of decimals. */
export interface DivisionDigits { dividend: number, divisor: number, dividendFrac: number, divisorFrac: number }

/** An estimate: with fewer different quotients, there are no divisions, or too few. */
const minQuotientCount = 4

/**
 * Returns a limit that is larger than all quotients. In this file, quotients are written without the decimal point: with
 * 2 decimals, 1.25 is 125.
 */
function getQuotientLimit({ dividend, divisor, divisorFrac }: DivisionDigits, quotientDecimals: number): number {
  const dividendLimit = 10 ** dividend
  // The service never divides by 1.
  const smallestDivisor = divisor === 1 && !divisorFrac ? 2 : 10 ** (divisor - 1)
  return dividendLimit / smallestDivisor * 10 ** quotientDecimals
}

/** Returns an error message if all quotients would be rounded to 0. */
export function findRoundedQuotientError(digits: DivisionDigits, quotientDecimals: number): string | undefined {
  if (getQuotientLimit(digits, quotientDecimals) > 0.5)
    return
  // A divisor with one digit isn't too long.
  return digits.divisor > 1 ? divisorTooLongMessage : '答案会是0，请多保留几位小数'
}

/** Returns an error message if there are no divisions, or too few, whose quotient needs no rounding. */
export function findExactQuotientError(digits: DivisionDigits, quotientDecimals: number): string | undefined {
  // Divisor × quotient has the decimals of both numbers. The decimals that the dividend doesn't show must be 0.
  const hiddenZeros = digits.divisorFrac + quotientDecimals - digits.dividendFrac
  if (hiddenZeros < 0)
    return '被除数的小数太多，请让答案多保留几位小数'
  // A divisor with decimals never ends with 0. So the quotient must contain a factor 2 (or 5) for each hidden zero.
  const smallestQuotient = digits.divisorFrac > 0 ? 2 ** hiddenZeros : 1
  // Only multiples of the smallest quotient are counted.
  const largestNeededQuotient = minQuotientCount * smallestQuotient
  if (largestNeededQuotient >= getQuotientLimit(digits, quotientDecimals))
    return divisorTooLongMessage
}
