/** The words that are spoken while the abacus demonstrates a calculation. */
import type { Calculation } from '@/utils/abacus/calculation'
import { convertSound } from '@/utils/spokenNumbers'

const getNumberWords = (operand: string) => convertSound(operand.replace(/^[+-]/, ''))

/** Returns the words for a multiplication or division, such as "12 times 3". */
export function getCalculationWords({ operator, operands }: Calculation): string[] {
  const [first, second] = operands as [string, string]
  return [...getNumberWords(first), operator, ...getNumberWords(second)]
}

/** Returns the words for one operand with its sign, such as "plus 5". */
export function getOperandWords(operand: string): string[] {
  const sign = operand.replace(/[^+-]/g, '')
  return [...sign, ...getNumberWords(operand)]
}
