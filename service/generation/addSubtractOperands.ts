/** Generates the operands of add-subtract questions, such as 12+5-3. The running total never falls below 0. */
import { sortOperandDigitCounts } from '@/utils/questions/operandOrder'
import { getStrokeMinusSetting } from '@/utils/questions/plmin'
import { draw } from '@/utils/random'
import { rejectRequest } from '../validation'
import { insertDecimalPoint } from './numbers'

export type OperationType = 'plus' | 'minus' | 'mixed'

/**
 * Returns the operations of a question for a code of the form: 2 is 连加 (only additions), 3 is 连减 (only
 * subtractions), 4 is 加减 (mixed). 1 is 综合: questions with only additions and mixed questions alternate.
 */
export const getOperationType = (operationTypeCode: number, questionIndex: number): OperationType => (['plus', 'minus', 'mixed'] as const)[operationTypeCode - 2] ?? (questionIndex % 2 ? 'mixed' : 'plus')

interface OperandSettings {
  /** Number of digits of each operand, in any order. */
  digitCounts: readonly number[]
  /** Code of the sort order (多笔排序). */
  sort: number
  operationType: OperationType
  /** Generates a positive operand. */
  generateOperand: (digitCount: number) => bigint
}

export const sumOperands = (operands: readonly bigint[]): bigint => operands.reduce((total, operand) => total + operand, 0n)
const findLargest = (operands: bigint[]) => operands.reduce((a, b) => a > b ? a : b, 0n)

/** Returns the operands of a new question. Subtracted operands are negative. */
export function generateAddSubtractOperands(settings: OperandSettings): bigint[] {
  if (settings.operationType === 'minus')
    return generateSubtractionOperands(settings)
  return retryIfSubtractionIsMissing(settings.operationType, () => generateDraft(settings))
}

/**
 * Generates the operands of a question. If a mixed question has no subtraction, tries again up to 50 times, because
 * other operands or another order may allow one.
 */
export function retryIfSubtractionIsMissing(operationType: OperationType, generateOperands: () => bigint[]): bigint[] {
  const maxRetries = operationType === 'mixed' ? 50 : 0
  let operands = generateOperands()
  for (let retryCount = 0; retryCount < maxRetries && operands.every(operand => operand >= 0n); retryCount++)
    operands = generateOperands()
  return operands
}

function generateDraft({ digitCounts, sort, operationType, generateOperand }: OperandSettings) {
  const operands = sortOperandDigitCounts(digitCounts, sort).map(generateOperand)
  // Sort order 2 begins with the largest operand.
  if (sort === 2) {
    const largestIndex = operands.indexOf(findLargest(operands));
    [operands[0], operands[largestIndex]] = [operands[largestIndex]!, operands[0]!]
  }
  return makeSomeOperandsNegative(operands, operationType)
}

/** Generates a first operand and other operands that are subtracted from it. The result is greater than 0. */
function generateSubtractionOperands({ digitCounts, sort, generateOperand }: OperandSettings): bigint[] {
  const maxDigitCount = Math.max(...digitCounts)
  const sortedDigitCounts = sortOperandDigitCounts(digitCounts, sort)
  const otherDigitCounts = sortedDigitCounts.filter((_, index) => index !== sortedDigitCounts.indexOf(maxDigitCount))
  // With many operands, the first one usually has to be longer. So try fewer times before it gets another digit.
  const attemptsPerDigitCount = otherDigitCounts.length < 5 ? 200 : 10
  for (let firstDigitCount = maxDigitCount; firstDigitCount <= 60; firstDigitCount++) {
    for (let attempts = 0; attempts < attemptsPerDigitCount; attempts++) {
      const operands = [generateOperand(firstDigitCount)]
      let remainder = operands[0]!
      while (remainder > 0n && operands.length < digitCounts.length) {
        const subtracted = generateOperand(otherDigitCounts[operands.length - 1]!)
        remainder -= subtracted
        operands.push(-subtracted)
      }
      if (remainder > 0n)
        return operands
    }
  }
  return rejectRequest('首笔无法覆盖减数，请减少笔数')
}

/**
 * For mixed questions, makes up to about 30 % of the operands negative. An operand stays positive if the total before
 * it is too small.
 */
export function makeSomeOperandsNegative(operands: bigint[], operationType: OperationType): bigint[] {
  if (operationType === 'plus')
    return operands
  let remainingSubtractions = getStrokeMinusSetting(operands.length)
  let total = 0n
  return operands.map((operand, index) => {
    const isSubtracted = index > 0
      && remainingSubtractions > 0
      && operand < total + (index === operands.length - 1 ? 0n : 1n)
      && draw() < remainingSubtractions / (operands.length - index)
    if (isSubtracted)
      remainingSubtractions--
    total += isSubtracted ? -operand : operand
    return isSubtracted ? -operand : operand
  })
}

/** Counts carries and borrows. Each carry makes the digit sum 9 smaller: 8+5=13, but 1+3=4. */
function countCarries(operands: readonly bigint[]) {
  const getDigitSum = (number: bigint) => [...`${number}`].reduce((digitSum, digit) => digitSum + Number(digit), 0)
  let total = 0n
  return operands.reduce((carryCount, operand) => {
    const previousTotal = total
    total += operand
    // A subtraction is counted as the reverse addition: 13-5=8 as 8+5=13.
    const [larger, smaller] = operand < 0n ? [previousTotal, total] : [total, previousTotal]
    return carryCount + (getDigitSum(smaller) + getDigitSum(operand < 0n ? -operand : operand) - getDigitSum(larger)) / 9
  }, 0)
}

/**
 * Generates operands 8 times. Returns the operands with the fewest carries and borrows (基础, basic) or with the most
 * (进阶, advanced).
 */
export function chooseOperandsByCarryCount(prefersManyCarries: boolean, generateOperands: () => bigint[]): bigint[] {
  const drafts = Array.from({ length: 8 }, generateOperands).map(operands => ({
    operands,
    carryCount: countCarries(operands),
    digitCount: operands.join('').replaceAll('-', '').length,
  }))
  // Some subtraction questions need a longer first operand than the user chose. Ignore them if there are others.
  const minDigitCount = Math.min(...drafts.map(({ digitCount }) => digitCount))
  const candidates = drafts.filter(({ digitCount }) => digitCount === minDigitCount).sort((a, b) => a.carryCount - b.carryCount)
  return candidates.at(prefersManyCarries ? -1 : 0)!.operands
}

/** Converts operands to text. The last `decimalCount` digits of each operand are its decimals. */
export const formatOperands = (operands: readonly bigint[], decimalCount = 0): string[] => operands.map(operand => `${operand < 0n ? '-' : ''}${insertDecimalPoint(operand < 0n ? -operand : operand, decimalCount)}`)
