/** Checks whether the answer of a question is a rounded result. */
import { partition } from 'es-toolkit'
import { toBig } from '../decimal'
import { parseOperand } from '../numbers'

/** Returns whether the text consists only of digits and at most one decimal point, such as "12.50". */
export const isUnsignedNumber = (text: string): boolean => /^\d+(?:\.\d+)?$/.test(text)

function multiplyOperands(parsedOperands: readonly { magnitude: string }[]) {
  return parsedOperands.reduce((product, { magnitude }) => product.times(magnitude), toBig(1))
}

/**
 * Returns whether `answer` is the result of a multiplication or division, rounded to `decimalCount` decimals. Returns
 * false for the exact result. Old stored questions can contain numbers instead of texts.
 */
export function isRoundedResult(decimalCount: number, operands: readonly (string | number)[] = [], answer: string | number = ''): boolean {
  const answerWithoutSeparators = `${answer}`.replaceAll(',', '')
  const parsedOperands = operands.map(operand => parseOperand(`${operand}`))
  const areAllNumbers = isUnsignedNumber(answerWithoutSeparators) && parsedOperands.every(({ magnitude }) => isUnsignedNumber(magnitude))
  const isMultiplicationOrDivision = parsedOperands.slice(1).every(({ sign }) => sign === 'x' || sign === '÷')
  if (!areAllNumbers || !isMultiplicationOrDivision)
    return false

  const [divisors, factors] = partition(parsedOperands, ({ sign }) => sign === '÷')
  const divisor = multiplyOperands(divisors)
  const dividend = multiplyOperands(factors)
  // Multiply the answer by the divisor instead of dividing, because the decimals of a quotient such as 1÷3 never end.
  const difference = toBig(answerWithoutSeparators).times(divisor).minus(dividend).abs()
  const maxRoundingError = `0.5e-${decimalCount}`
  return difference.gt(0) && difference.lte(divisor.times(maxRoundingError))
}
