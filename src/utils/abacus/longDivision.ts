/** Divides two numbers like on paper. The quotient gets two decimals. */
import { toBig, toPlainNumberText } from '../decimal'
import { countDecimals } from '../stepper'

interface DivisionStep {
  /** Digit of the quotient, from 1 to 9. */
  quotientDigit: string
  /** Index of this digit in the quotient, leading zeros included. */
  quotientIndex: number
  /** The partial product, with as many digits as the dividend. For 84÷4, 8000 and 0400 are subtracted from 8400. */
  subtractedDigits: string
}

interface LongDivision {
  /** The dividend without decimal point. It has two more digits, one for each decimal of the quotient. */
  dividendDigits: string
  /** One step for each digit of the quotient that isn't 0. If there is none, the quotient is smaller than 0.01. */
  steps: DivisionStep[]
}

/** Moves the decimal point to the right: "1.5" moved by 2 becomes "150". */
const moveDecimalPoint = (number: string, places: number) => toBig(number).times(`1e${places}`).toString()

export function divideStepByStep(dividend: string, divisor: string): LongDivision {
  const decimalCount = Math.max(countDecimals(toPlainNumberText(dividend)), countDecimals(toPlainNumberText(divisor)))
  const integerDividend = moveDecimalPoint(dividend, decimalCount + 2)
  const integerDivisor = moveDecimalPoint(divisor, decimalCount)
  // A dividend such as 0.05 has lost the zero after its decimal point. Add it at the end, so that the division still
  // takes a step for each decimal.
  const dividendDigits = integerDividend.padEnd(decimalCount + 2, '0')
  const isDivisorLonger = integerDivisor.length > integerDividend.length
  return { dividendDigits, steps: isDivisorLonger ? [] : listSteps(dividendDigits, integerDivisor) }
}

/** Divides one digit of the dividend after the other. Omits steps whose result is 0. */
function listSteps(dividendDigits: string, divisorDigits: string): DivisionStep[] {
  const divisor = BigInt(divisorDigits)
  const steps: DivisionStep[] = []
  let remainder = 0n
  for (const [index, digit] of Array.from(dividendDigits).entries()) {
    remainder = 10n * remainder + BigInt(digit)
    const quotientDigit = remainder / divisor
    if (quotientDigit === 0n)
      continue
    const partialProduct = quotientDigit * divisor
    remainder -= partialProduct
    steps.push({
      quotientDigit: `${quotientDigit}`,
      // The first digit of the quotient needs as many digits of the dividend as the divisor has.
      quotientIndex: index + 1 - divisorDigits.length,
      subtractedDigits: `${partialProduct}`.padStart(index + 1, '0').padEnd(dividendDigits.length, '0'),
    })
  }
  return steps
}
