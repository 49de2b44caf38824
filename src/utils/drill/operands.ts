/** Formats the operands of a question, and calculates the running totals. */
import { addThousandsSeparators, sumDecimals, toBig, toPlainNumberText } from '../decimal'
import { parseNdecimals, parseOperand } from '../numbers'

/** Joins all operands into one text: "12+3-4". */
export function joinOperands(operands: readonly string[]): string {
  return operands.map((operand, index) => index && !/^[-x×÷]/.test(operand) ? `+${operand}` : operand).join('')
}

/** Formats one operand for display: "-1234" becomes "-1,234". A plus sign is removed. */
export function formatOperandForDisplay(operand: string): string {
  const { sign, magnitude } = parseOperand(operand)
  return (sign === '+' ? '' : sign) + addThousandsSeparators(toPlainNumberText(magnitude))
}

/**
 * Returns the total after each operand: 12, -5, 3 gives 12, 7, 10. Sums are exact. Products and quotients are rounded
 * to two decimals, like the answers, but get more decimals if they would become 0.
 */
export function calculateRunningTotals(operands: readonly string[]): string[] {
  let total = ''
  return operands.map((operand, index) => {
    const { sign, magnitude } = parseOperand(operand)
    if (!index)
      total = operand.replace(/^\+/, '')
    else if (sign === 'x' || sign === '÷')
      total = toPlainNumberText(parseNdecimals(toBig(total)[sign === 'x' ? 'times' : 'div'](magnitude).toString(), 2))
    else
      total = sumDecimals([total, sign === '-' ? `-${magnitude}` : magnitude])
    return total
  })
}
