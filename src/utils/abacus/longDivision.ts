/** Divides two numbers like on paper. The quotient gets two decimals. */
import { toBig, toPlainNumberText, truncateDecimal } from '../decimal'
import { countDecimals } from '../stepper'

interface DivisionStep {
  /** Index of the digit of the dividend where the partial product ends. */
  position: number
  quotientDigit: string
  partialProduct: string
}

interface LongDivision {
  /** Both numbers without decimal point. The dividend has two more digits, one for each decimal of the quotient. */
  dividendDigits: string
  divisorDigits: string
  /** One step for each digit of the quotient that isn't 0. If there is none, the quotient is smaller than 0.01. */
  steps: DivisionStep[]
}

/** Moves the decimal point to the right: "1.5" moved by 2 becomes "150". */
const moveDecimalPoint = (number: string, places: number) => toBig(number).times(`1e${places}`).toString()

export function divideStepByStep(dividend: string, divisor: string): LongDivision {
  const decimalCount = Math.max(countDecimals(toPlainNumberText(dividend)), countDecimals(toPlainNumberText(divisor)))
  const integerDividend = moveDecimalPoint(dividend, decimalCount + 2)
  const divisorDigits = moveDecimalPoint(divisor, decimalCount)
  // A dividend such as 0.05 has lost the zero after its decimal point. Add it at the end, so that the division still
  // takes a step for each decimal.
  const dividendDigits = integerDividend.padEnd(decimalCount + 2, '0')
  const isDivisorLonger = divisorDigits.length > integerDividend.length
  return { dividendDigits, divisorDigits, steps: isDivisorLonger ? [] : listSteps(dividendDigits, divisorDigits) }
}

/** Divides one digit of the dividend after the other. Omits steps whose result is 0. */
function listSteps(dividendDigits: string, divisorDigits: string): DivisionStep[] {
  const steps: DivisionStep[] = []
  let remainder = toBig(0)
  for (const [position, digit] of Array.from(dividendDigits).entries()) {
    remainder = remainder.times(10).plus(digit)
    const quotientDigit = truncateDecimal(remainder.div(divisorDigits), 0)
    if (quotientDigit === '0')
      continue
    const partialProduct = toBig(quotientDigit).times(divisorDigits)
    remainder = remainder.minus(partialProduct)
    steps.push({ position, quotientDigit, partialProduct: partialProduct.toString() })
  }
  return steps
}
