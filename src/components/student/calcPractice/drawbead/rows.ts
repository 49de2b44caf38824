import { grouped, plain } from '@/utils/decimal'
import { runningTotals } from '@/utils/drill/operands'
import { parseOperand } from '@/utils/numbers'

/** The abacuses of a question: the first number is drawn, then what the chain comes to after each further one. */
export function abacusRows(operands: readonly string[], answer: string) {
  const totals = (operands.length > 1 ? runningTotals(operands) : [answer]).map(plain)
  const whole = Math.max(...totals.map(total => total.split('.')[0]!.length))
  const decimal = totals.some(total => total.includes('.'))
  return {
    /** Three rods stand to the right of the units. */
    decimal,
    columnNum: whole + (decimal ? 3 : 0),
    rows: operands.map((operand, at) => {
      const { sign, magnitude } = parseOperand(operand)
      return { text: (at ? sign : '') + grouped(plain(magnitude)), total: totals[at]! }
    }),
  }
}

/** The drawn numbers, each marked as right or wrong. */
export function markedAnswer(drawn: readonly string[], totals: readonly string[]) {
  return drawn.map((number, at) => `${number === totals[at] ? 't' : 'f'}_${number}`).join('__')
}
