/** Fields for the chain type and the order of the operands, and checks whether a chain can contain subtractions. */
import { uniq } from 'es-toolkit'
import { tooFewOperandsMessage } from '../modesAndMessages'
import { chainTypeOptions, sortOrderOptions } from '../options'

export const chainTypeField = { at: 'mode', label: '题型', kind: 'cycle', options: chainTypeOptions, picked: true } as const
export const sortOrderField = { at: 'multiSort', label: '多笔排序', kind: 'cycle', options: sortOrderOptions, picked: true } as const

export const noSubtractionInOrderMessage = '这样排序没有可减的数，请换一种排序'

/**
 * Returns an error message if the user has selected subtractions, but the operands allow none. Values of `chainType`:
 * 1 additions and mixed chains in turn (综合), 2 only additions (连加), 3 only subtractions (连减), 4 mixed (加减).
 */
export function findSubtractionError(chainType: number, sortOrder: number, operandLengths: readonly number[]): string | undefined {
  if (chainType > 2 && operandLengths.length < 2)
    return tooFewOperandsMessage('减法', 2)
  // In ascending order (3), each operand is usually larger than the total before it, unless two have the same length.
  // A 连减 chain isn't checked, because it always begins with the longest operand.
  if ((chainType === 1 || chainType === 4) && operandLengths.length > 1 && sortOrder === 3 && uniq(operandLengths).length === operandLengths.length)
    return noSubtractionInOrderMessage
}

/**
 * Returns whether at least one number can be subtracted from the sum of the numbers before it. The last number must be
 * smaller than this sum, because the answer must not be 0.
 */
export function canSubtractAnyOperand(numbers: readonly bigint[]): boolean {
  let total = 0n
  return numbers.some((number, index) => {
    const previousTotal = total
    total += number
    return number > 0n && (index === numbers.length - 1 ? number < previousTotal : number <= previousTotal)
  })
}
