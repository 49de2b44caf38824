/**
 * Fields for the type of add-subtract questions (题型) and for the order of the operands. Also checks whether
 * subtractions are possible.
 */
import { uniq } from 'es-toolkit'
import { createTooFewOperandsMessage } from '../modesAndMessages'
import { addSubtractTypeOptions, sortOrderOptions } from '../options'

export const addSubtractTypeField = { at: 'mode', label: '题型', kind: 'cycle', options: addSubtractTypeOptions, picked: true } as const
export const sortOrderField = { at: 'multiSort', label: '多笔排序', kind: 'cycle', options: sortOrderOptions, picked: true } as const

export const noSubtractionInOrderMessage = '这样排序没有可减的数，请换一种排序'

/**
 * Returns an error message if the user has selected subtractions, but the operands allow none. `addSubtractType` is 1
 * for 综合 (every other question has subtractions), 2 for 连加 (only additions), 3 for 连减 (only subtractions), and 4 for
 * 加减 (both in each question).
 */
export function findSubtractionError(addSubtractType: number, sortOrder: number, operandDigitCounts: readonly number[]): string | undefined {
  if (addSubtractType > 2 && operandDigitCounts.length < 2)
    return createTooFewOperandsMessage('减法', 2)
  // In ascending order (3), each operand is usually larger than the total before it. Only operands with equally many
  // digits allow a subtraction. 连减 isn't checked, because its first operand always has the most digits.
  if ((addSubtractType === 1 || addSubtractType === 4) && operandDigitCounts.length > 1 && sortOrder === 3 && uniq(operandDigitCounts).length === operandDigitCounts.length)
    return noSubtractionInOrderMessage
}

/**
 * Returns whether at least one operand can be subtracted from the sum of the operands before it. The last operand must
 * be smaller than this sum, because the answer must not be 0.
 */
export function canSubtractAnyOperand(operands: readonly bigint[]): boolean {
  let total = 0n
  return operands.some((operand, index) => {
    const previousTotal = total
    total += operand
    return operand > 0n && (index === operands.length - 1 ? operand < previousTotal : operand <= previousTotal)
  })
}
