/** Formats the operands of a question, and calculates the running totals. */
import type Big from 'big.js'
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

/** Products and quotients are rounded to two decimals, like the answers, but get more decimals if they would become 0. */
const roundTotal = (total: Big): string => toPlainNumberText(parseNdecimals(total.toString(), 2))

/** Adds an operand to the total, or subtracts, multiplies or divides if the operand begins with "-", "x" or "÷". */
function applyOperand(total: string, operand: string): string {
  const { sign, magnitude } = parseOperand(operand)
  switch (sign) {
    case '+': return sumDecimals([total, magnitude])
    case '-': return sumDecimals([total, `-${magnitude}`])
    case 'x': return roundTotal(toBig(total).times(magnitude))
    case '÷': return roundTotal(toBig(total).div(magnitude))
  }
}

/** Returns the total after each operand: 12, -5, 3 gives 12, 7, 10. */
export function calculateRunningTotals(operands: readonly string[]): string[] {
  const totals: string[] = []
  for (const operand of operands) {
    const total = totals.at(-1)
    totals.push(total === undefined ? operand.replace(/^\+/, '') : applyOperand(total, operand))
  }
  return totals
}
