/**
 * What a child types as an example to be worked out: a number, a chain of additions and subtractions, or one
 * multiplication or division. A number has at most 7 digits before its point and 2 after it.
 */
import { plain } from '../decimal'

function tidy(number: string) {
  const [whole, decimals] = number.split('.') as [string, string?]
  if (decimals === undefined)
    return whole && plain(whole.slice(0, 7))
  return `${whole.slice(0, 7)}.${decimals.slice(0, 2)}`
}

/** The expression after a press of a digit, "00", "." or an operator; undefined when the key makes no sense there. */
export function typeExpression(expression: string, key: string): string | undefined {
  const isOperator = /[-+x÷]/.test(key)
  if (/^$|\.$/.test(expression) && (isOperator || key === '.'))
    return undefined
  if (key === '.' && /\D$/.test(expression))
    return undefined
  if (isOperator) {
    const isChain = /[-+]/.test(expression)
    if (isChain ? /[x÷]/.test(key) : /[x÷]/.test(expression))
      return undefined
    return expression.replace(/[-+]$/, '') + key
  }
  const start = expression.search(/[^-+x÷]*$/)
  return expression.slice(0, start) + tidy(expression.slice(start) + key)
}

/** Whether it can be worked out as it stands. */
export const isComplete = (expression: string) => /\d$/.test(expression)
