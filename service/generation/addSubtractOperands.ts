/** Generates the operands of add-subtract questions, such as 12+5-3. The running total never falls below 0. */
import { sortOperandDigitCounts } from '@/utils/questions/operandOrder'
import { rejectRequest } from '../validation'
import { generateOperandsWithMixedSigns } from './mixedOperands'
import { findLargest } from './numbers'

export type OperationType = 'plus' | 'minus' | 'mixed'

/** Operations of a question, by code: 连加 (only additions), 连减 (only subtractions) and 加减 (mixed). */
const operationTypes: Partial<Record<number, OperationType>> = { 2: 'plus', 3: 'minus', 4: 'mixed' }

/** For code 1 (综合), questions with only additions and mixed questions alternate. */
export function getOperationType(operationTypeCode: number, questionIndex: number): OperationType {
  const alternatingType = questionIndex % 2 ? 'mixed' : 'plus'
  return operationTypes[operationTypeCode] ?? alternatingType
}

export interface AddSubtractSettings {
  /** Number of digits of each operand, in any order. */
  digitCounts: readonly number[]
  /** Code of the sort order (多笔排序). */
  sort: number
  operationType: OperationType
  /** Generates a positive operand. */
  generateOperand: (digitCount: number) => bigint
}

/** Returns the operands of a new question. Subtracted operands are negative. */
export function generateAddSubtractOperands(settings: AddSubtractSettings): bigint[] {
  switch (settings.operationType) {
    case 'plus': return generatePositiveOperands(settings)
    case 'minus': return generateSubtractionOperands(settings)
    case 'mixed': return generateOperandsWithMixedSigns(() => generatePositiveOperands(settings))
  }
}

/** Code of the sort order that begins with the largest operand. */
const largestFirst = 2

function generatePositiveOperands({ digitCounts, sort, generateOperand }: AddSubtractSettings): bigint[] {
  const operands = sortOperandDigitCounts(digitCounts, sort).map(generateOperand)
  if (sort === largestFirst) {
    // The first operand is one of the longest, but another one of the same length can be larger. So swap these two.
    const largestIndex = operands.indexOf(findLargest(...operands));
    [operands[0], operands[largestIndex]] = [operands[largestIndex]!, operands[0]!]
  }
  return operands
}

const maxFirstDigitCount = 60

/** Generates a first operand and other operands that are subtracted from it. The result is greater than 0. */
function generateSubtractionOperands({ digitCounts, sort, generateOperand }: AddSubtractSettings): bigint[] {
  const maxDigitCount = Math.max(...digitCounts)
  const otherDigitCounts = sortOperandDigitCounts(digitCounts, sort)
  otherDigitCounts.splice(otherDigitCounts.indexOf(maxDigitCount), 1)
  // With many operands, the first one usually has to be longer. So try fewer times before it gets another digit.
  const attemptsPerDigitCount = otherDigitCounts.length < 5 ? 200 : 10
  for (let firstDigitCount = maxDigitCount; firstDigitCount <= maxFirstDigitCount; firstDigitCount++) {
    for (let attempts = 0; attempts < attemptsPerDigitCount; attempts++) {
      const firstOperand = generateOperand(firstDigitCount)
      const otherOperands = trySubtractedOperands(firstOperand, otherDigitCounts, generateOperand)
      if (otherOperands)
        return [firstOperand, ...otherOperands]
    }
  }
  return rejectRequest('首笔无法覆盖减数，请减少笔数')
}

/** Returns negative operands. Returns undefined if the first operand is too small to subtract all of them. */
function trySubtractedOperands(
  firstOperand: bigint,
  digitCounts: number[],
  generateOperand: (digitCount: number) => bigint,
): bigint[] | undefined {
  const operands: bigint[] = []
  let total = firstOperand
  for (const digitCount of digitCounts) {
    const operand = -generateOperand(digitCount)
    total += operand
    if (total <= 0n)
      return undefined
    operands.push(operand)
  }
  return operands
}
