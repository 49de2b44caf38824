/**
 * Handles the keys with which a child types a calculation for the demonstration abacus: a number, additions and
 * subtractions such as 12+3.5-4, or one multiplication or division. A number has at most 7 digits before the decimal
 * point and 2 after it.
 */
import { toPlainNumberText } from '../decimal'

/** Keeps at most 7 digits before the decimal point and 2 after it. Removes zeros at the beginning of a whole number. */
function normalizeNumber(number: string): string {
  const [whole, decimals] = number.split('.') as [string, string?]
  if (decimals === undefined)
    return whole && toPlainNumberText(whole.slice(0, 7))
  return `${whole.slice(0, 7)}.${decimals.slice(0, 2)}`
}

/** Returns the expression after a digit, "00", "." or an operator was pressed. Undefined if the key isn't allowed. */
export function addKeyToExpression(expression: string, key: string): string | undefined {
  const isOperator = /[-+x÷]/.test(key)
  if (/^$|\.$/.test(expression) && (isOperator || key === '.'))
    return undefined
  if (key === '.' && /\D$/.test(expression))
    return undefined
  if (isOperator) {
    const hasPlusOrMinus = /[-+]/.test(expression)
    if (hasPlusOrMinus ? /[x÷]/.test(key) : /[x÷]/.test(expression))
      return undefined
    return expression.replace(/[-+]$/, '') + key
  }
  const numberStart = expression.search(/[^-+x÷]*$/)
  return expression.slice(0, numberStart) + normalizeNumber(expression.slice(numberStart) + key)
}

/** Returns whether the expression can be calculated, which means that it ends with a digit. */
export const isExpressionComplete = (expression: string): boolean => /\d$/.test(expression)
