/**
 * Converts a calculation into numbers that the demonstration abacus adds or subtracts one after the other. A
 * multiplication becomes a sum of partial products, and a division becomes a long division.
 */
import type { AbacusOperand } from './beadMoves'
import type { Calculation } from './calculation'
import type { AbacusConfig } from '@/config/exercise'
import { truncateDecimal } from '../decimal'
import { decimalRodCount } from './beads'
import { parseCalculation } from './calculation'
import { divideStepByStep } from './longDivision'

export const demonstrationRodCount = 11

const splitDigits = (text: string) => Array.from(text, Number)

/** Returns the digit of each rod. Decimals that have no rod are cut off. */
export function getRodDigits(value: string): number[] {
  const [whole, fraction = ''] = truncateDecimal(value, decimalRodCount).split('.') as [string, string?]
  const wholeRods = whole.padStart(demonstrationRodCount - decimalRodCount, '0')
  const decimalRods = fraction.padEnd(decimalRodCount, '0')
  return splitDigits(wholeRods + decimalRods)
}

/** Puts a number on the rods, with its last digit on `lastRod`. All other rods are 0. */
const placeNumber = (number: string, lastRod: number) => splitDigits(number.padStart(lastRod + 1, '0').padEnd(demonstrationRodCount, '0'))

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
  const addSubtractOperands = planAddSubtract(operands)
  return ignoreRoundNumbers ? ignoreAddedRoundNumbers(addSubtractOperands) : addSubtractOperands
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

function planAddSubtract(operands: string[]): AbacusOperand[] {
  return operands.map((operand, index) => {
    const number = operand.replace(/^[+-]/, '') || '0'
    return {
      sign: index === 0 ? undefined : operand[0] as '+' | '-',
      digits: getRodDigits(number),
      isRoundNumber: /\d0$/.test(number.replace('.', '')),
    }
  })
}

/** Marks added numbers as not round. The first number has no sign. It counts as added if the second number is added. */
function ignoreAddedRoundNumbers(operands: AbacusOperand[]): AbacusOperand[] {
  return operands.map((operand) => {
    const sign = operand.sign ?? operands[1]?.sign
    return { ...operand, isRoundNumber: operand.isRoundNumber && sign !== '+' }
  })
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
      const distance = firstIndex + secondIndex
      // Each product has two digits. So the first product ends on the last rod, or on the second rod from the left.
      const lastRod = startsWithLastDigits ? demonstrationRodCount - 1 - distance : 1 + distance
      const sign = products.length ? '+' : undefined
      products.push({ sign, digits: placeNumber(`${firstDigit * secondDigit}`, lastRod), isRoundNumber: false })
    }
  }
  return products
}

/** The rods before this one are free for the quotient. */
const firstDividendRod = 2

/**
 * Plans a long division with two decimals. The digits of the quotient are added to the left of the dividend, and the
 * partial products are subtracted from the dividend.
 */
function planDivision(dividend: string, divisor: string): AbacusOperand[] {
  const { dividendDigits, divisorDigits, steps } = divideStepByStep(dividend, divisor)
  const lastDividendRod = firstDividendRod + dividendDigits.length - 1
  if (lastDividendRod >= demonstrationRodCount)
    throw new Error('除算超过了算盘运算范围')
  if (!steps.length)
    throw new Error('商小于0.01，无法在算盘上演示')

  // The dividend is always a round number, because it got two more digits for the decimals of the quotient.
  const operands: AbacusOperand[] = [{ digits: placeNumber(dividendDigits, lastDividendRod), isRoundNumber: true }]
  for (const { position, quotientDigit, partialProduct } of steps) {
    const lastProductRod = firstDividendRod + position
    const productDigits = placeNumber(partialProduct, lastProductRod)
    // A partial product can have one digit more than the divisor. The digit of the quotient is to the left of it.
    const quotientRod = lastProductRod - divisorDigits.length - 1
    operands.push(
      // Not marked as a round number, so that every fingering uses the right hand.
      { sign: '+', digits: placeNumber(quotientDigit, quotientRod), isRoundNumber: false },
      { sign: '-', digits: productDigits, isRoundNumber: productDigits.at(-1) === 0 },
    )
  }
  return operands
}
