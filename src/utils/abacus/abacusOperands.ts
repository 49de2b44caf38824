/**
 * Converts a calculation into numbers that the demonstration abacus adds or subtracts one after the other. A
 * multiplication becomes a sum of partial products, and a division becomes a long division.
 */
import type { AbacusOperand } from './beadMoves'
import type { Calculation } from './calculation'
import type { AbacusConfig } from '@/config/exercise'
import { toBig, toPlainNumberText, truncateDecimal } from '../decimal'
import { countDecimals } from '../stepper'
import { decimalRodCount } from './beads'
import { parseCalculation } from './calculation'

export const demonstrationRodCount = 11

const splitDigits = (text: string) => Array.from(text, Number)

/** Returns the digit of each rod. Decimals that have no rod are cut off. */
export function getRodDigits(value: string): number[] {
  const [whole, fraction = ''] = truncateDecimal(value, decimalRodCount).split('.') as [string, string?]
  const wholeRods = whole.padStart(demonstrationRodCount - decimalRodCount, '0')
  const decimalRods = fraction.padEnd(decimalRodCount, '0')
  return splitDigits(wholeRods + decimalRods)
}

/** Puts the digits on the rods from `firstRod` on. All other rods are 0. */
const placeDigits = (digits: string, firstRod: number) => splitDigits(('0'.repeat(firstRod) + digits).padEnd(demonstrationRodCount, '0'))

/**
 * Returns the numbers that the abacus adds or subtracts. Throws an error with a message for the user if the rods aren't
 * enough. If `ignoreRoundNumbers` is true, fingering 4 adds round numbers such as 30 with the same hand as others.
 */
export function convertToAbacusOperands({ operator, operands }: Calculation, multiplicationOrder: AbacusConfig['abacusMulti'], ignoreRoundNumbers = false): AbacusOperand[] {
  const [first, second] = operands as [string, string]
  if (operator === 'x')
    return planMultiplication(first, second, multiplicationOrder)
  if (operator === '÷')
    return planDivision(first, second)
  return planAddSubtract(operands, ignoreRoundNumbers)
}

function planAddSubtract(operands: string[], ignoreRoundNumbers: boolean): AbacusOperand[] {
  return operands.map((operand, index) => {
    const isFirst = index === 0
    const number = operand.replace(/^[+-]/, '') || '0'
    const endsInZero = /\d0$/.test(number.replace('.', ''))
    // The first number has no sign. It counts as added if the second number is added.
    const signedOperand = isFirst ? operands[1] : operand
    const isIgnored = ignoreRoundNumbers && signedOperand?.startsWith('+')
    return {
      sign: isFirst ? undefined : operand[0] as '+' | '-',
      digits: getRodDigits(number),
      isRoundNumber: endsInZero && !isIgnored,
    }
  })
}

/** Returns an error message for the user if the abacus can't demonstrate the calculation, otherwise undefined. */
export function getDemonstrationErrorMessage(calculation: string): string | undefined {
  try {
    convertToAbacusOperands(parseCalculation(calculation), 'frontMulti')
  }
  catch (error) {
    return (error as Error).message
  }
}

/** Returns the partial products: each digit of one factor times each digit of the other. Ignores decimal points. */
function planMultiplication(first: string, second: string, order: AbacusConfig['abacusMulti']): AbacusOperand[] {
  const firstDigits = splitDigits(first.replace('.', ''))
  const secondDigits = splitDigits(second.replace('.', ''))
  if (firstDigits.length + secondDigits.length > demonstrationRodCount)
    throw new Error('乘算超过了算盘运算范围')
  // Back multiplication (后乘) starts with the last digits, and its result ends on the last rod.
  const startsWithLastDigits = order !== 'frontMulti'
  if (startsWithLastDigits) {
    firstDigits.reverse()
    secondDigits.reverse()
  }
  const products: AbacusOperand[] = []
  for (const [secondIndex, secondDigit] of secondDigits.entries()) {
    for (const [firstIndex, firstDigit] of firstDigits.entries()) {
      const product = String(firstDigit * secondDigit).padStart(2, '0')
      const distance = firstIndex + secondIndex
      const firstRod = startsWithLastDigits ? demonstrationRodCount - 2 - distance : distance
      const sign = products.length ? '+' : undefined
      products.push({ sign, digits: placeDigits(product, firstRod), isRoundNumber: false })
    }
  }
  return products
}

/** Moves the decimal point to the right: "1.5" moved by 2 becomes "150". */
const moveDecimalPoint = (number: string, places: number) => toBig(number).times(`1e${places}`).toString()

/** The rods before this one are free for the quotient. */
const firstDividendRod = 2

/**
 * Plans a long division with two decimals. The digits of the quotient are added to the left of the dividend, and the
 * partial products are subtracted from the dividend.
 */
function planDivision(dividend: string, divisor: string): AbacusOperand[] {
  // Make both numbers integers. The dividend gets two more digits, one for each decimal of the quotient.
  const decimalCount = Math.max(countDecimals(toPlainNumberText(dividend)), countDecimals(toPlainNumberText(divisor)))
  const integerDividend = moveDecimalPoint(dividend, decimalCount + 2)
  const integerDivisor = moveDecimalPoint(divisor, decimalCount)
  const isDivisorLonger = integerDivisor.length > integerDividend.length

  // A dividend such as 0.05 has lost the zero after its decimal point. Add it at the end, so that the division still
  // takes a step for each decimal.
  const dividendDigits = integerDividend.padEnd(decimalCount + 2, '0')
  if (firstDividendRod + dividendDigits.length > demonstrationRodCount)
    throw new Error('除算超过了算盘运算范围')
  const steps = divideStepByStep(dividendDigits, integerDivisor)
  if (isDivisorLonger || !steps.length)
    throw new Error('商小于0.01，无法在算盘上演示')

  // A partial product can have one digit more than the divisor. With a leading zero, all have the same length.
  const productLength = integerDivisor.length + 1
  const operands = [createDividendOperand(dividendDigits, firstDividendRod)]
  for (const { position, quotientDigit, partialProduct } of steps) {
    const lastProductRod = firstDividendRod + position
    const quotientRod = lastProductRod - productLength
    const product = createDividendOperand(partialProduct.padStart(productLength, '0'), quotientRod + 1)
    operands.push(
      // Not marked as a round number, so that every fingering uses the right hand.
      { sign: '+', digits: placeDigits(quotientDigit, quotientRod), isRoundNumber: false },
      { ...product, sign: '-' },
    )
  }
  return operands
}

interface DivisionStep {
  /** Index of the digit of the dividend where the partial product ends. */
  position: number
  quotientDigit: string
  partialProduct: string
}

/** Divides two integers like on paper, one digit of the dividend after the other. Omits steps whose result is 0. */
function divideStepByStep(dividendDigits: string, divisor: string): DivisionStep[] {
  const steps: DivisionStep[] = []
  let remainder = toBig(0)
  for (const [position, digit] of splitDigits(dividendDigits).entries()) {
    remainder = remainder.times(10).plus(digit)
    const quotientDigit = truncateDecimal(remainder.div(divisor), 0)
    if (quotientDigit === '0')
      continue
    const partialProduct = toBig(quotientDigit).times(divisor)
    remainder = remainder.minus(partialProduct)
    steps.push({ position, quotientDigit, partialProduct: partialProduct.toString() })
  }
  return steps
}

/** The number counts as a round number if its last decimal, on the last rod, is 0. */
function createDividendOperand(number: string, firstRod: number): AbacusOperand {
  const digits = placeDigits(number, firstRod)
  return { digits, isRoundNumber: digits.at(-1) === 0 }
}
