/** The operands of a chain, and what they come to while it runs. */
import { big, grouped, plain, sum } from '../decimal'
import { parseNdecimals, parseOperand } from '../numbers'

/** All operands on one line, as they are written: "12+3-4". */
export function inLine(operands: readonly string[]) {
  return operands.map((operand, at) => at && !/^[-x×÷]/.test(operand) ? `+${operand}` : operand).join('')
}

/** An operand as a child reads it: with its operator unless it is added, and with separators. */
export function operandText(operand: string) {
  const { sign, magnitude } = parseOperand(operand)
  return (sign === '+' ? '' : sign) + grouped(plain(magnitude))
}

/** What the chain comes to after each operand. Sums are exact; products and quotients are rounded as answers are, yet never to nothing. */
export function runningTotals(operands: readonly string[]): string[] {
  let total = ''
  return operands.map((operand, at) => {
    const { sign, magnitude } = parseOperand(operand)
    if (!at)
      total = operand.replace(/^\+/, '')
    else if (sign === 'x' || sign === '÷')
      total = plain(parseNdecimals(big(total)[sign === 'x' ? 'times' : 'div'](magnitude).toString(), 2))
    else
      total = sum([total, sign === '-' ? `-${magnitude}` : magnitude])
    return total
  })
}
