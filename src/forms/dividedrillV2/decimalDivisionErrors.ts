/** Checks for 除算综合 whether there are divisions with the numbers of digits that the user has chosen. */
import { divisorTooLongMessage } from './sharedFields'

/** `dividend` and `divisor` are the numbers of digits before the decimal point, `…Frac` the numbers of decimals. */
export interface DivisionDigits { dividend: number, divisor: number, dividendFrac: number, divisorFrac: number }

/** Returns an error message if all quotients would be rounded to 0, or if the divisor is too long. */
export function findRoundedQuotientError(
  { dividend, divisor, divisorFrac }: DivisionDigits,
  quotientDecimals: number,
): string | undefined {
  // The dividend is below 1, and the service never uses a divisor below 2. So the quotient would be rounded to 0.
  if (!dividend && !quotientDecimals && divisor === 1 && !divisorFrac)
    return '答案会是0，请多保留几位小数'
  // With 2 decimals, 0.005 is rounded up to 0.01. So the divisor can have 1 digit more than for an exact quotient.
  if (divisor > dividend + quotientDecimals + 1)
    return divisorTooLongMessage
}

/** Returns an error message if there are no divisions, or too few, whose quotient needs no rounding. */
export function findExactQuotientError(
  { dividend, divisor, dividendFrac, divisorFrac }: DivisionDigits,
  quotientDecimals: number,
): string | undefined {
  // Divisor × quotient has the decimals of both numbers. The decimals that the dividend doesn't show must be 0.
  const hiddenZeros = divisorFrac + quotientDecimals - dividendFrac
  if (hiddenZeros < 0)
    return '被除数的小数太多，请让答案多保留几位小数'
  // With 2 decimals, the smallest quotient is 0.01. So the divisor can have 2 digits more than the dividend.
  const maxDivisorDigits = dividend + quotientDecimals
  // A divisor with decimals never ends with 0. So the quotient must contain a factor 2 (or 5) for each hidden zero.
  // With 3 hidden zeros, the smallest quotient is 2×2×2 = 8 times as large, and the divisor has about 1 digit less.
  const lostDigits = divisorFrac > 0 ? Math.round(hiddenZeros / 3) : 0
  if (divisor > maxDivisorDigits - lostDigits)
    return divisorTooLongMessage
}
