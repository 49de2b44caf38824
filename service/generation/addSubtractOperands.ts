/** Generates the operands of add-subtract questions, such as 12+5-3. The running total never falls below 0. */
import { sumBy } from 'es-toolkit'
import { sortOperandDigitCounts } from '@/utils/questions/operandOrder'
import { getStrokeMinusSetting } from '@/utils/questions/plmin'
import { draw } from '@/utils/random'
import { rejectRequest } from '../validation'
import { generatePreferredValue } from './findQuestion'
import { insertDecimalPoint } from './numbers'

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
  /** Code of the sort order (多笔排序). 2 begins with the largest operand. */
  sort: number
  operationType: OperationType
  /** Generates a positive operand. */
  generateOperand: (digitCount: number) => bigint
}

export const sumOperands = (operands: readonly bigint[]): bigint => operands.reduce((total, operand) => total + operand, 0n)
const findLargest = (operands: readonly bigint[]) => operands.reduce((a, b) => a > b ? a : b, 0n)
export const getAbsoluteValue = (number: bigint): bigint => number < 0n ? -number : number

/** Returns the operands of a new question. Subtracted operands are negative. */
export function generateAddSubtractOperands(settings: AddSubtractSettings): bigint[] {
  if (settings.operationType === 'minus')
    return generateSubtractionOperands(settings)
  return retryIfSubtractionIsMissing(settings.operationType, () => generateDraft(settings))
}

/**
 * Generates the operands of a question. If a mixed question has no subtraction, tries again up to 50 times, because
 * other operands or another order may allow one.
 */
export function retryIfSubtractionIsMissing(operationType: OperationType, generateOperands: () => bigint[]): bigint[] {
  if (operationType !== 'mixed')
    return generateOperands()
  const hasSubtraction = (operands: bigint[]) => operands.some(operand => operand < 0n)
  return generatePreferredValue(generateOperands, hasSubtraction, 50)
}

function generateDraft({ digitCounts, sort, operationType, generateOperand }: AddSubtractSettings): bigint[] {
  const operands = sortOperandDigitCounts(digitCounts, sort).map(generateOperand)
  if (sort === 2) {
    const largestIndex = operands.indexOf(findLargest(operands));
    [operands[0], operands[largestIndex]] = [operands[largestIndex]!, operands[0]!]
  }
  return makeSomeOperandsNegative(operands, operationType)
}

/** Generates a first operand and other operands that are subtracted from it. The result is greater than 0. */
function generateSubtractionOperands({ digitCounts, sort, generateOperand }: AddSubtractSettings): bigint[] {
  const maxDigitCount = Math.max(...digitCounts)
  const otherDigitCounts = sortOperandDigitCounts(digitCounts, sort)
  otherDigitCounts.splice(otherDigitCounts.indexOf(maxDigitCount), 1)
  // With many operands, the first one usually has to be longer. So try fewer times before it gets another digit.
  const attemptsPerDigitCount = otherDigitCounts.length < 5 ? 200 : 10
  for (let firstDigitCount = maxDigitCount; firstDigitCount <= 60; firstDigitCount++) {
    for (let attempts = 0; attempts < attemptsPerDigitCount; attempts++) {
      const operands = trySubtraction(firstDigitCount, otherDigitCounts, generateOperand)
      if (operands)
        return operands
    }
  }
  return rejectRequest('首笔无法覆盖减数，请减少笔数')
}

/** Returns undefined if the first operand is too small. */
function trySubtraction(firstDigitCount: number, otherDigitCounts: number[], generateOperand: (digitCount: number) => bigint): bigint[] | undefined {
  const firstOperand = generateOperand(firstDigitCount)
  const operands = [firstOperand]
  let remainder = firstOperand
  for (const digitCount of otherDigitCounts) {
    if (remainder <= 0n)
      return undefined
    const subtracted = generateOperand(digitCount)
    operands.push(-subtracted)
    remainder -= subtracted
  }
  return remainder > 0n ? operands : undefined
}

/**
 * For mixed questions, makes up to about 30 % of the operands negative. An operand stays positive if the total before
 * it is too small.
 */
export function makeSomeOperandsNegative(operands: bigint[], operationType: OperationType): bigint[] {
  if (operationType === 'plus')
    return operands
  const signedOperands: bigint[] = []
  let remainingSubtractions = getStrokeMinusSetting(operands.length)
  let total = 0n
  for (const [index, operand] of operands.entries()) {
    const remainingOperands = operands.length - index
    const isLast = remainingOperands === 1
    // The total may be 0 between two operands, but not at the end.
    const isTotalLargeEnough = isLast ? total > operand : total >= operand
    const canBeSubtracted = index > 0 && remainingSubtractions > 0 && isTotalLargeEnough
    const isSubtracted = canBeSubtracted && draw() < remainingSubtractions / remainingOperands
    if (isSubtracted)
      remainingSubtractions--
    const signedOperand = isSubtracted ? -operand : operand
    signedOperands.push(signedOperand)
    total += signedOperand
  }
  return signedOperands
}

function getDigitSum(number: bigint): number {
  return sumBy([...`${number}`], Number)
}

/** Counts the carries of an addition. Each carry makes the digit sum 9 smaller: 8+5=13, but 1+3=4. */
function countCarriesOfAddition(a: bigint, b: bigint): number {
  return (getDigitSum(a) + getDigitSum(b) - getDigitSum(a + b)) / 9
}

/** Counts carries and borrows. */
function countCarries(operands: readonly bigint[]): number {
  let carryCount = 0
  let total = 0n
  for (const operand of operands) {
    const newTotal = total + operand
    // A subtraction is counted as the reverse addition: 13-5=8 as 8+5=13.
    carryCount += countCarriesOfAddition(operand < 0n ? newTotal : total, getAbsoluteValue(operand))
    total = newTotal
  }
  return carryCount
}

/**
 * Chooses one of several drafts of a question: the one with the fewest carries and borrows (基础, basic) or with the most
 * (进阶, advanced).
 */
export function chooseOperandsByCarryCount(operandsOfDrafts: bigint[][], prefersManyCarries: boolean): bigint[] {
  const drafts = operandsOfDrafts.map(operands => ({
    operands,
    carryCount: countCarries(operands),
    digitCount: operands.join('').replaceAll('-', '').length,
  }))
  // Some subtraction questions need a longer first operand than the user chose. Ignore them if there are others.
  const minDigitCount = Math.min(...drafts.map(({ digitCount }) => digitCount))
  const candidates = drafts
    .filter(({ digitCount }) => digitCount === minDigitCount)
    .sort((a, b) => a.carryCount - b.carryCount)
  const chosenDraft = prefersManyCarries ? candidates.at(-1)! : candidates[0]!
  return chosenDraft.operands
}

/** Converts operands to text. The last `decimalCount` digits of each operand are its decimals. */
export function formatOperands(operands: readonly bigint[], decimalCount = 0): string[] {
  return operands.map((operand) => {
    const sign = operand < 0n ? '-' : ''
    return sign + insertDecimalPoint(getAbsoluteValue(operand), decimalCount)
  })
}
