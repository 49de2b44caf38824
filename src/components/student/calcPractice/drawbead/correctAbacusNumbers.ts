import { addThousandsSeparators, toPlainNumberText } from '@/utils/decimal'
import { calculateRunningTotals } from '@/utils/drill/operands'
import { parseOperand } from '@/utils/numbers'

interface CorrectAbacusNumbers {
  /** Whether each abacus has three more rods for decimals. */
  decimal: boolean
  /** Number of rods of each abacus. */
  columnNum: number
  /** One entry for each operand. `text` is shown above the abacus. `total` is the correct number on the abacus. */
  abacuses: { text: string, total: string }[]
}

/** Returns one abacus for each operand, with the running total as its correct number: 12, +8, -5 gives 12, 20, 15. */
export function getCorrectAbacusNumbers(operands: readonly string[], expectedAnswer: string): CorrectAbacusNumbers {
  const totals = (operands.length > 1 ? calculateRunningTotals(operands) : [expectedAnswer]).map(toPlainNumberText)
  const wholeDigits = Math.max(...totals.map(total => total.split('.')[0]!.length))
  const decimal = totals.some(total => total.includes('.'))
  return {
    decimal,
    columnNum: wholeDigits + (decimal ? 3 : 0),
    abacuses: operands.map((operand, index) => {
      const { sign, magnitude } = parseOperand(operand)
      return { text: (index ? sign : '') + addThousandsSeparators(toPlainNumberText(magnitude)), total: totals[index]! }
    }),
  }
}

/** Joins the numbers that the child has set on the abacuses. Each is marked as right (t) or wrong (f): "t_12__f_7". */
export function formatAbacusAnswer(childNumbers: readonly string[], correctNumbers: readonly string[]): string {
  return childNumbers.map((number, index) => `${number === correctNumbers[index] ? 't' : 'f'}_${number}`).join('__')
}
