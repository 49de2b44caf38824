/** Generates 易错易混 (error-prone) questions, in which almost every operand causes a carry or a borrow. */
import type { RequestBody } from './requestFields'
import type { AddSubtractItem } from '@/config/service'
import { minBy } from 'es-toolkit'
import { sortOperandDigitCounts } from '@/utils/questions/operandOrder'
import { generateRandomDigits } from '@/utils/questions/randomDigits'
import { formatOperands, getAbsoluteValue } from './addSubtractOperands'
import { generateBorrowingNumber, generateCarryingNumber } from './carryAndBorrowNumbers'
import { getNumberRange } from './numbers'
import { generateQuestionList, readOperandDigitCounts, readOptionCode } from './requestFields'

interface CarryQuestionSettings {
  /** Number of digits of each operand, in any order. */
  digitCounts: number[]
  /** Code of the order in which the operands are sorted by their number of digits. 2 begins with the longest operand. */
  digitCountOrder: number
  /** Whether the first operand must also be the largest, not only one of the longest. */
  mustBeginWithLargest: boolean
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
    const operands = findOperandsWithFewestAdditions(settings)
      ?? findOperandsInOrder(settings)
      ?? generateOperandsAfterLargestNumber(settings)
    return { list: formatOperands(operands) }
  })
}

function readSettings(body: RequestBody, questionCount: number): CarryQuestionSettings {
  const digitCounts = readOperandDigitCounts(body, 1, questionCount)
  const questionType = readOptionCode(body.question_type, 3)
  const isOnesRodOnly = questionType === 3
  // The form has no sort order for 多十少十 questions. They use the random order (1).
  const sort = isOnesRodOnly ? 1 : readOptionCode(body.sort, 5)
  const isSubtraction = isOnesRodOnly ? readOptionCode(body.many_less_ten, 2) === 1 : questionType === 2
  return {
    digitCounts,
    // In random order, a short first operand would be too small to subtract from. So the longest comes first.
    digitCountOrder: isSubtraction && sort === 1 ? 2 : sort,
    mustBeginWithLargest: sort === 2,
    isSubtraction,
    isOnesRodOnly,
  }
}

/** Returns the best operands of up to 11 attempts. Returns undefined if none of them are in the selected order. */
function findOperandsWithFewestAdditions(settings: CarryQuestionSettings): bigint[] | undefined {
  const candidates: bigint[][] = []
  for (let attempt = 0; attempt < 11; attempt++) {
    const operands = tryOperands(settings)
    if (!operands)
      continue
    if (countUnwantedAdditions(operands, settings) === 0)
      return operands
    candidates.push(operands)
  }
  return minBy(candidates, operands => countUnwantedAdditions(operands, settings))
}

/** Returns the first operands that are in the selected order. Returns undefined after 40 attempts. */
function findOperandsInOrder(settings: CarryQuestionSettings): bigint[] | undefined {
  for (let attempt = 0; attempt < 40; attempt++) {
    const operands = tryOperands(settings)
    if (operands)
      return operands
  }
}

/** Generates a question that begins with the largest possible number, such as 999. */
function generateOperandsAfterLargestNumber(settings: CarryQuestionSettings): bigint[] {
  const [firstDigitCount = 0, ...otherDigitCounts] = sortOperandDigitCounts(settings.digitCounts, settings.digitCountOrder)
  const [, largestNumber] = getNumberRange(firstDigitCount)
  return [largestNumber, ...generateOperands(largestNumber, otherDigitCounts, settings)]
}

/** Generates the operands of a question. Returns undefined if the first one must be the largest, but isn't. */
function tryOperands(settings: CarryQuestionSettings): bigint[] | undefined {
  const digitCounts = sortOperandDigitCounts(settings.digitCounts, settings.digitCountOrder)
  const operands = generateOperands(0n, digitCounts, settings)
  const isInOrder = !settings.mustBeginWithLargest || isFirstOperandLargest(operands)
  return isInOrder ? operands : undefined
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
  const generateNextOperand = isSubtraction ? generateSubtractedOrAddedOperand : generateCarryingNumber
  const operands: bigint[] = []
  let total = startTotal
  for (const digitCount of digitCounts) {
    const operand = generateNextOperand(total, digitCount, isOnesRodOnly ? 1 : digitCount)
    operands.push(operand)
    total += operand
  }
  return operands
}

/** Returns the next operand of a borrow question. Subtracted operands are negative. */
function generateSubtractedOrAddedOperand(total: bigint, digitCount: number, borrowRodCount: number): bigint {
  const subtractedNumber = generateBorrowingNumber(total, digitCount, borrowRodCount)
  if (total > 9n && subtractedNumber <= total)
    return -subtractedNumber
  // The total is too small. Add a random number, so that later operands can be subtracted again.
  return BigInt(generateRandomDigits(digitCount))
}
