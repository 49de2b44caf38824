/**
 * Fields for the type of add-subtract questions (题型) and for the order of the operands. Also checks whether
 * subtractions are possible.
 */
import { createTooFewOperandsMessage } from '../modesAndMessages'
import { addSubtractTypeOptions, sortOrderOptions } from '../options'

export const addSubtractTypeField = { path: 'mode', label: '题型', kind: 'cycle', options: addSubtractTypeOptions, picked: true } as const
export const sortOrderField = { path: 'multiSort', label: '多笔排序', kind: 'cycle', options: sortOrderOptions, picked: true } as const

/** Values of `addSubtractTypeOptions`: 综合 (every other question is mixed), 连加, 连减 and 加减. */
export const addSubtractTypes = { partlyMixed: 1, onlyAdditions: 2, onlySubtractions: 3, mixed: 4 }
/** Value of 档数升序 in `sortOrderOptions`: the operands with the fewest digits come first. */
export const ascendingOrder = 3

export const noSubtractionInOrderMessage = '这样排序没有可减的数，请换一种排序'

/** Returns whether some questions of this type have additions and subtractions. */
export const hasMixedQuestions = (addSubtractType: number): boolean => addSubtractType === addSubtractTypes.partlyMixed || addSubtractType === addSubtractTypes.mixed

/** Returns an error message if every question of this type needs a subtraction, but there are fewer than two operands. */
export function findOperandCountError(addSubtractType: number, operandCount: number): string | undefined {
  const needsSubtraction = addSubtractType === addSubtractTypes.onlySubtractions || addSubtractType === addSubtractTypes.mixed
  if (needsSubtraction && operandCount < 2)
    return createTooFewOperandsMessage('减法', 2)
}

/** Returns an error message if the user has selected subtractions, but the operands allow none. */
export function findSubtractionError(addSubtractType: number, sortOrder: number, operandDigitCounts: readonly number[]): string | undefined {
  const operandCount = operandDigitCounts.length
  if (operandCount < 2)
    return findOperandCountError(addSubtractType, operandCount)
  // 连减 (only subtractions) allows every order, because its first operand always has the most digits.
  if (!hasMixedQuestions(addSubtractType) || sortOrder !== ascendingOrder)
    return
  // In ascending order, each operand is usually larger than the total before it. Only operands with equally many digits
  // allow a subtraction.
  if (new Set(operandDigitCounts).size === operandCount)
    return noSubtractionInOrderMessage
}

/**
 * Returns whether at least one operand can be subtracted from the sum of the operands before it. The last operand must
 * be smaller than this sum, because the answer must not be 0.
 */
export function canSubtractAnyOperand(operands: readonly bigint[]): boolean {
  let previousTotal = 0n
  for (const [index, operand] of operands.entries()) {
    const isLast = index === operands.length - 1
    const largestPossible = isLast ? previousTotal - 1n : previousTotal
    if (operand > 0n && operand <= largestPossible)
      return true
    previousTotal += operand
  }
  return false
}
