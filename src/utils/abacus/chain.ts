/**
 * Converts a calculation into numbers that the demonstration abacus adds or subtracts one after the other. A
 * multiplication becomes a sum of partial products, and a division becomes a long division.
 */
import type { Calculation } from './expression'
import type { Operand } from './plan'
import type { AbacusConfig } from '@/config/exercise'
import { big, cut } from '../decimal'
import { decimalRods } from './beads'
import { readCalculation } from './expression'

export const rodCount = 11

const splitDigits = (text: string) => Array.from(text, Number)

/** Returns the digit of each rod. Decimals that have no rod are cut off. */
export function rodsOf(value: string): number[] {
  const [whole, fraction = ''] = cut(value, decimalRods).split('.') as [string, string?]
  return splitDigits(whole.padStart(rodCount - decimalRods, '0') + fraction.padEnd(decimalRods, '0'))
}

/** Puts the digits on the rods from `firstRod` on. All other rods are 0. */
const placeDigits = (digits: string, firstRod: number) => splitDigits('0'.repeat(firstRod) + digits.padEnd(rodCount - firstRod, '0'))

/** If `ignoreRoundNumbers` is true, fingering 4 moves added numbers such as 30 with the same hand as 3. */
export function toChain({ kind: operator, operands }: Calculation, multiplicationOrder: AbacusConfig['abacusMulti'], ignoreRoundNumbers = false): Operand[] {
  const [first, second] = operands as [string, string]
  if (operator === 'x')
    return planMultiplication(first, second, multiplicationOrder)
  if (operator === '÷')
    return planDivision(first, second)
  return operands.map((text, index): Operand => {
    const value = text.replace(/^[+-]/, '') || '0'
    // The first number has no sign. It counts as added if the second number is added.
    const isAdded = operands[Math.max(1, index)]?.startsWith('+')
    return {
      sign: index ? text[0] as '+' | '-' : undefined,
      rods: rodsOf(value),
      tens: !(ignoreRoundNumbers && isAdded) && /\d0$/.test(value.replace('.', '')),
    }
  })
}

/** Returns an error message for the user if the abacus can't demonstrate the calculation, otherwise undefined. */
export function refusal(calculation: string): string | undefined {
  try {
    toChain(readCalculation(calculation), 'frontMulti')
  }
  catch (error) {
    return (error as Error).message
  }
}

/** Returns the partial products: each digit of one factor times each digit of the other. Ignores decimal points. */
function planMultiplication(first: string, second: string, order: AbacusConfig['abacusMulti']): Operand[] {
  const [firstDigits, secondDigits] = [first, second].map(text => splitDigits(text.replace('.', ''))) as [number[], number[]]
  if (firstDigits.length + secondDigits.length > rodCount)
    throw new Error('乘算超过了算盘运算范围')
  const isFront = order === 'frontMulti'
  // Back multiplication (后乘) starts with the last digits, and its result ends on the last rod.
  const inOrder = (digits: number[]) => isFront ? digits : [...digits].reverse()
  return inOrder(secondDigits).flatMap((multiplier, i) => inOrder(firstDigits).map((digit, j): Operand => ({
    sign: i + j ? '+' : undefined,
    rods: placeDigits(String(digit * multiplier).padStart(2, '0'), isFront ? i + j : rodCount - 2 - i - j),
    tens: false,
  })))
}

/**
 * Plans a long division with two decimals. The dividend starts on the third rod. The digits of the quotient are added
 * further left, always with the right hand, and the partial products are subtracted from the dividend.
 */
function planDivision(dividend: string, divisor: string): Operand[] {
  const precision = 2
  const decimals = Math.max(...[dividend, divisor].map(value => big(value).toString().split('.')[1]?.length ?? 0))
  const dividendDigits = big(dividend).times(`1e${decimals + precision}`).toString()
  const wholeDivisor = big(divisor).times(`1e${decimals}`)
  const divisorLength = wholeDivisor.toString().length
  const whole = cut(dividend, 0)
  const end = (whole === '0' ? 0 : whole.length) + decimals + precision
  if (end > rodCount - 2)
    throw new Error('除算超过了算盘运算范围')

  /** Creates an operand. It counts as a round number if its last decimal, on the last rod, is 0. */
  const createOperand = (digits: string, firstRod: number): Operand => {
    const rods = placeDigits(digits, firstRod)
    return { rods, tens: rods.at(-1) === 0 }
  }
  const steps: Operand[] = []
  let remainder = big(dividendDigits.slice(0, divisorLength))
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
