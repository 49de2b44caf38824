/**
 * Converts a calculation into numbers that the demonstration abacus adds or subtracts one after the other. A
 * multiplication becomes a sum of partial products, and a division becomes a long division.
 */
import type { AbacusOperand } from './beadMoves'
import type { Calculation } from './calculation'
import type { AbacusConfig } from '@/config/exercise'
import { toBig, truncateDecimal } from '../decimal'
import { decimalRodCount } from './beads'
import { parseCalculation } from './calculation'
import { divideStepByStep } from './longDivision'

export const demonstrationRodCount = 11

const splitDigits = (text: string) => Array.from(text, Number)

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
  const abacusOperands = planAddSubtract(operands)
  return ignoreRoundNumbers ? unmarkAddedRoundNumbers(abacusOperands) : abacusOperands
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

function unmarkAddedRoundNumbers(operands: AbacusOperand[]): AbacusOperand[] {
  // The first number has no sign. It counts as added if the second number is added.
  const firstSign = operands[1]?.sign
  return operands.map((operand) => {
    const isAdded = (operand.sign ?? firstSign) === '+'
    return isAdded ? { ...operand, isRoundNumber: false } : operand
  })
}

/** Returns the digit of each rod. Decimals that have no rod are cut off. */
function getRodDigits(value: string): number[] {
  const digits = truncateDecimal(toBig(value).times(10 ** decimalRodCount), 0)
  return splitDigits(digits.padStart(demonstrationRodCount, '0'))
}

/** Puts a number on the rods, with its first digit on `firstRod`. All other rods are 0. */
function placeNumber(number: string, firstRod: number): number[] {
  const rodsBefore = '0'.repeat(firstRod)
  return splitDigits((rodsBefore + number).padEnd(demonstrationRodCount, '0'))
}

/** Returns the partial products: each digit of one factor times each digit of the other. Ignores decimal points. */
function planMultiplication(first: string, second: string, order: AbacusConfig['abacusMulti']): AbacusOperand[] {
  const firstDigits = splitDigits(first.replace('.', ''))
  const secondDigits = splitDigits(second.replace('.', ''))
  const resultLength = firstDigits.length + secondDigits.length
  if (resultLength > demonstrationRodCount)
    throw new Error('乘算超过了算盘运算范围')

  // The result of front multiplication (前乘) begins on the first rod. The result of back multiplication (后乘) ends on
  // the last rod.
  const isBackMultiplication = order !== 'frontMulti'
  const firstResultRod = isBackMultiplication ? demonstrationRodCount - resultLength : 0
  const products: number[][] = []
  for (const [secondIndex, secondDigit] of secondDigits.entries()) {
    for (const [firstIndex, firstDigit] of firstDigits.entries()) {
      const product = `${firstDigit * secondDigit}`.padStart(2, '0')
      products.push(placeNumber(product, firstResultRod + firstIndex + secondIndex))
    }
  }
  // Back multiplication starts with the last digits.
  if (isBackMultiplication)
    products.reverse()
  return products.map((digits, index) => ({ sign: index === 0 ? undefined : '+', digits }))
}

/** The rods before this one are free for the quotient. */
const firstDividendRod = 2

/**
 * Plans a long division with two decimals. The digits of the quotient are added from the first rod on, and the partial
 * products are subtracted from the dividend.
 */
function planDivision(dividend: string, divisor: string): AbacusOperand[] {
  const { dividendDigits, steps } = divideStepByStep(dividend, divisor)
  if (firstDividendRod + dividendDigits.length > demonstrationRodCount)
    throw new Error('除算超过了算盘运算范围')
  if (!steps.length)
    throw new Error('商小于0.01，无法在算盘上演示')

  // The dividend is always a round number, because it got two more digits for the decimals of the quotient.
  const operands: AbacusOperand[] = [{ digits: placeNumber(dividendDigits, firstDividendRod), isRoundNumber: true }]
  for (const { quotientDigit, quotientIndex, subtractedDigits } of steps) {
    const productRods = placeNumber(subtractedDigits, firstDividendRod)
    operands.push(
      // Not marked as a round number, so that every fingering uses the right hand.
      { sign: '+', digits: placeNumber(quotientDigit, quotientIndex) },
      { sign: '-', digits: productRods, isRoundNumber: productRods.at(-1) === 0 },
    )
  }
  return operands
}
