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

export const demonstrationRodCount = 11

const splitDigits = (text: string) => Array.from(text, Number)

/** Returns the digit of each rod. Decimals that have no rod are cut off. */
export function getRodDigits(value: string): number[] {
  const [whole, fraction = ''] = truncateDecimal(value, decimalRodCount).split('.') as [string, string?]
  return splitDigits(whole.padStart(demonstrationRodCount - decimalRodCount, '0') + fraction.padEnd(decimalRodCount, '0'))
}

/** Puts the digits on the rods from `firstRod` on. All other rods are 0. */
const placeDigits = (digits: string, firstRod: number) => splitDigits('0'.repeat(firstRod) + digits.padEnd(demonstrationRodCount - firstRod, '0'))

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
  return operands.map((text, index): AbacusOperand => {
    const value = text.replace(/^[+-]/, '') || '0'
    // The first number has no sign. It counts as added if the second number is added.
    const isAdded = operands[Math.max(1, index)]?.startsWith('+')
    return {
      sign: index ? text[0] as '+' | '-' : undefined,
      digits: getRodDigits(value),
      isRoundNumber: !(ignoreRoundNumbers && isAdded) && /\d0$/.test(value.replace('.', '')),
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
  const [firstDigits, secondDigits] = [first, second].map(text => splitDigits(text.replace('.', ''))) as [number[], number[]]
  if (firstDigits.length + secondDigits.length > demonstrationRodCount)
    throw new Error('乘算超过了算盘运算范围')
  const isFront = order === 'frontMulti'
  // Back multiplication (后乘) starts with the last digits, and its result ends on the last rod.
  const inOrder = (digits: number[]) => isFront ? digits : [...digits].reverse()
  return inOrder(secondDigits).flatMap((multiplier, i) => inOrder(firstDigits).map((digit, j): AbacusOperand => ({
    sign: i + j ? '+' : undefined,
    digits: placeDigits(String(digit * multiplier).padStart(2, '0'), isFront ? i + j : demonstrationRodCount - 2 - i - j),
    isRoundNumber: false,
  })))
}

/**
 * Plans a long division with two decimals. The dividend starts on the third rod. The digits of the quotient are added
 * further left, always with the right hand, and the partial products are subtracted from the dividend.
 */
function planDivision(dividend: string, divisor: string): AbacusOperand[] {
  const precision = 2
  const decimals = Math.max(...[dividend, divisor].map(value => toBig(value).toString().split('.')[1]?.length ?? 0))
  const dividendDigits = toBig(dividend).times(`1e${decimals + precision}`).toString()
  const wholeDivisor = toBig(divisor).times(`1e${decimals}`)
  const divisorLength = wholeDivisor.toString().length
  const whole = truncateDecimal(dividend, 0)
  const end = (whole === '0' ? 0 : whole.length) + decimals + precision
  if (end > demonstrationRodCount - 2)
    throw new Error('除算超过了算盘运算范围')

  /** Creates an operand. It counts as a round number if its last decimal, on the last rod, is 0. */
  const createOperand = (digits: string, firstRod: number): AbacusOperand => {
    const rods = placeDigits(digits, firstRod)
    return { digits: rods, isRoundNumber: rods.at(-1) === 0 }
  }
  const steps: AbacusOperand[] = []
  let remainder = toBig(dividendDigits.slice(0, divisorLength))
  for (let position = divisorLength - 1; position < end && dividendDigits.length >= divisorLength; position++) {
    if (position >= divisorLength)
      remainder = remainder.times(10).plus(dividendDigits[position] ?? 0)
    const quotientDigit = remainder.div(wholeDivisor).round(0, 0)
    if (quotientDigit.eq(0))
      continue
    const partialProduct = quotientDigit.times(wholeDivisor)
    remainder = remainder.minus(partialProduct)
    steps.push(
      { sign: '+', ...createOperand(quotientDigit.toString(), position - divisorLength + 1), hand: 'right' },
      { sign: '-', ...createOperand(partialProduct.toString(), position + 3 - partialProduct.toString().length) },
    )
  }
  if (!steps.length)
    throw new Error('商小于0.01，无法在算盘上演示')
  return [createOperand(dividendDigits, 2), ...steps]
}
