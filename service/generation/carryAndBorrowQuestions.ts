/** Generates 易错易混 (error-prone) questions, in which almost every operand causes a carry or a borrow. */
import type { RequestBody } from './requestFields'
import type { AddSubtractItem } from '@/config/service'
import { minBy } from 'es-toolkit'
import { sortOperandDigitCounts } from '@/utils/questions/operandOrder'
import { generateBorrowingOperand, generateCarryingOperand } from './carryAndBorrowNumbers'
import { formatOperands, getAbsoluteValue, getNumberRange } from './numbers'
import { generateQuestionList, readOperandDigitCounts, readOptionCode } from './requestFields'

/** Codes of the question types 连续进位, 连续退位 and 多十少十. */
const questionTypes = { carries: 1, borrows: 2, onesRodOnly: 3 }
/** Codes of the sort order (多笔排序) that have a special meaning here. */
const sortOrders = { random: 1, largestFirst: 2 }

interface CarryQuestionSettings {
  /** Number of digits of each operand, in any order. */
  digitCounts: number[]
  /** Code of the sort order that the user selected. */
  sort: number
  /** Whether the questions practise borrows, not carries. */
  isSubtraction: boolean
  /** Whether only the ones rod must carry or borrow. */
  isOnesRodOnly: boolean
}

/**
 * Generates questions that carry (连续进位) or borrow (连续退位) on all rods, or only on the ones rod (多十少十).
 * 多十少十 practises a common mistake: a child who forgets the borrow gets ten too many (多十), and a child who forgets
 * the carry gets ten too few (少十).
 */
export function generateCarryAndBorrowQuestions(body: RequestBody, questionCount: number): AddSubtractItem[] {
  const settings = readSettings(body, questionCount)
  return generateQuestionList(questionCount, () => {
    const operands = findOperands(settings) ?? generateOperandsAfterLargestNumber(settings)
    return { list: formatOperands(operands) }
  })
}

function readSettings(body: RequestBody, questionCount: number): CarryQuestionSettings {
  const digitCounts = readOperandDigitCounts(body, 1, questionCount)
  const questionType = readOptionCode(body.question_type, 3)
  if (questionType === questionTypes.onesRodOnly) {
    const isSubtraction = readOptionCode(body.many_less_ten, 2) === 1
    // The form has no sort order for 多十少十 questions.
    return { digitCounts, sort: sortOrders.random, isSubtraction, isOnesRodOnly: true }
  }
  const sort = readOptionCode(body.sort, 5)
  return { digitCounts, sort, isSubtraction: questionType === questionTypes.borrows, isOnesRodOnly: false }
}

const usualAttempts = 11
/** More than the usual attempts are only made as long as no operands are in the selected order. */
const maxAttempts = 51

/**
 * Generates operands several times, and returns those with the fewest unwanted additions. Returns undefined if none are
 * in the selected order.
 */
function findOperands(settings: CarryQuestionSettings): bigint[] | undefined {
  const candidates: bigint[][] = []
  for (let attempt = 0; attempt < maxAttempts; attempt++) {
    if (attempt >= usualAttempts && candidates.length)
      break
    const operands = generateOperands(0n, sortDigitCounts(settings), settings)
    if (settings.sort === sortOrders.largestFirst && !isFirstOperandLargest(operands))
      continue
    if (countUnwantedAdditions(operands, settings) === 0)
      return operands
    candidates.push(operands)
  }
  return minBy(candidates, operands => countUnwantedAdditions(operands, settings))
}

/** Generates a question that begins with the largest possible number, such as 999. */
function generateOperandsAfterLargestNumber(settings: CarryQuestionSettings): bigint[] {
  const [firstDigitCount = 0, ...otherDigitCounts] = sortDigitCounts(settings)
  const [, largestNumber] = getNumberRange(firstDigitCount)
  return [largestNumber, ...generateOperands(largestNumber, otherDigitCounts, settings)]
}

function sortDigitCounts({ digitCounts, sort, isSubtraction }: CarryQuestionSettings): number[] {
  // In random order, a short first operand would be too small to subtract from. So the longest comes first.
  const needsLongFirstOperand = isSubtraction && sort === sortOrders.random
  return sortOperandDigitCounts(digitCounts, needsLongFirstOperand ? sortOrders.largestFirst : sort)
}

function isFirstOperandLargest([firstOperand = 0n, ...otherOperands]: bigint[]): boolean {
  return otherOperands.every(operand => getAbsoluteValue(operand) <= firstOperand)
}

/** Counts the operands that are added in a question that practises borrows. */
function countUnwantedAdditions([, ...otherOperands]: bigint[], { isSubtraction }: CarryQuestionSettings): number {
  return isSubtraction ? otherOperands.filter(operand => operand > 0n).length : 0
}

/** Generates an operand for each digit count. `startTotal` is the total before the first of them. */
function generateOperands(startTotal: bigint, digitCounts: number[], { isSubtraction, isOnesRodOnly }: CarryQuestionSettings): bigint[] {
  const generateNextOperand = isSubtraction ? generateBorrowingOperand : generateCarryingOperand
  const operands: bigint[] = []
  let total = startTotal
  for (const digitCount of digitCounts) {
    const operand = generateNextOperand(total, digitCount, isOnesRodOnly ? 1 : digitCount)
    operands.push(operand)
    total += operand
  }
  return operands
}
