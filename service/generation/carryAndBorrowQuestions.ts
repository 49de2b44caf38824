/** Generates 易错易混 (error-prone) questions, in which almost every operand causes a carry or a borrow. */
import type { RequestBody } from './requestFields'
import type { AddSubtractItem } from '@/config/service'
import { minBy } from 'es-toolkit'
import { sortOperandDigitCounts } from '@/utils/questions/operandOrder'
import { generateRandomDigits } from '@/utils/questions/randomDigits'
import { randomInt } from '@/utils/random'
import { formatOperands, getAbsoluteValue } from './addSubtractOperands'
import { getNumberRange } from './numbers'
import { generateQuestionList, readOperandDigitCounts, readOptionCode } from './requestFields'

/** Returns the digit that a rod of the abacus shows. Rod 0 is the ones rod. */
const getRodDigit = (total: bigint, rod: number) => Number(total / 10n ** BigInt(rod) % 10n)

/** Returns a number to add. Where possible, the addition causes a carry on each of the lowest `carryRodCount` rods. */
function generateCarryingNumber(total: bigint, digitCount: number, carryRodCount: number): bigint {
  let digits = ''
  let carry = 0
  for (let rod = 0; rod < digitCount; rod++) {
    const rodDigit = getRodDigit(total, rod) + carry
    // A rod that shows 0 can't carry.
    const mustCarry = rod < carryRodCount && rodDigit > 0
    const digit = randomInt(mustCarry ? Math.max(1, 10 - rodDigit) : 1, 9)
    digits = `${digit}${digits}`
    carry = rodDigit + digit >= 10 ? 1 : 0
  }
  return BigInt(digits)
}

/**
 * Returns a number to subtract. Where possible, the subtraction causes a borrow on each of the lowest `borrowRodCount`
 * rods. The number can be larger than the total.
 */
function generateBorrowingNumber(total: bigint, digitCount: number, borrowRodCount: number): bigint {
  const highestRod = `${total}`.length - 1
  let digits = ''
  let borrow = 0
  for (let rod = 0; rod < digitCount; rod++) {
    const rodDigit = getRodDigit(total, rod) - borrow
    const mustBorrow = rod < borrowRodCount && rod < highestRod && rodDigit < 9
    const digit = mustBorrow ? randomInt(Math.max(1, rodDigit + 1), 9) : randomInt(1, Math.max(1, rodDigit))
    digits = `${digit}${digits}`
    borrow = rodDigit < digit ? 1 : 0
  }
  return BigInt(digits)
}

/** Returns the next operand of a borrow question. Subtracted operands are negative. */
function generateSubtractedOrAddedOperand(total: bigint, digitCount: number, borrowRodCount: number): bigint {
  const subtractedNumber = generateBorrowingNumber(total, digitCount, borrowRodCount)
  if (total > 9n && subtractedNumber <= total)
    return -subtractedNumber
  // The total is too small. Add a random number, so that later operands can be subtracted again.
  return BigInt(generateRandomDigits(digitCount))
}

interface CarryQuestionSettings {
  /** Number of digits of each operand, in any order. */
  digitCounts: number[]
  /** Code of the sort order (多笔排序). 2 begins with the largest operand. */
  sort: number
  /** Whether the questions practise borrows, not carries. */
  isSubtraction: boolean
  /** Whether only the ones rod must carry or borrow. */
  isOnesRodOnly: boolean
}

/** Generates the operands of a question. The first operand is random if `firstOperand` is missing. */
function generateOperands(settings: CarryQuestionSettings, firstOperand?: bigint): bigint[] {
  const { digitCounts, sort, isSubtraction, isOnesRodOnly } = settings
  const generateNextOperand = isSubtraction ? generateSubtractedOrAddedOperand : generateCarryingNumber
  // In random order (1), a short first operand would be too small to subtract from. So the longest comes first (2).
  const usedSort = isSubtraction && sort === 1 ? 2 : sort
  const [firstDigitCount = 0, ...otherDigitCounts] = sortOperandDigitCounts(digitCounts, usedSort)
  let total = firstOperand ?? generateNextOperand(0n, firstDigitCount, 0)
  const operands = [total]
  for (const digitCount of otherDigitCounts) {
    const operand = generateNextOperand(total, digitCount, isOnesRodOnly ? 1 : digitCount)
    operands.push(operand)
    total += operand
  }
  return operands
}

function isFirstOperandLargest([firstOperand = 0n, ...otherOperands]: bigint[]): boolean {
  return otherOperands.every(operand => getAbsoluteValue(operand) <= firstOperand)
}

/** Generates operands. Returns undefined if the first one must be the largest, but isn't. */
function tryOperands(settings: CarryQuestionSettings): bigint[] | undefined {
  const operands = generateOperands(settings)
  const isInOrder = settings.sort !== 2 || isFirstOperandLargest(operands)
  return isInOrder ? operands : undefined
}

/** Counts the operands that are added in a question that practises borrows. */
function countUnwantedAdditions([, ...otherOperands]: bigint[], { isSubtraction }: CarryQuestionSettings): number {
  return isSubtraction ? otherOperands.filter(operand => operand > 0n).length : 0
}

/** Returns the best operands of up to 11 attempts. Returns undefined if none of them are in the selected order. */
function findOperandsWithFewestAdditions(settings: CarryQuestionSettings): bigint[] | undefined {
  const candidates: bigint[][] = []
  for (let attempt = 0; attempt < 11; attempt++) {
    const operands = tryOperands(settings)
    if (operands && countUnwantedAdditions(operands, settings) === 0)
      return operands
    if (operands)
      candidates.push(operands)
  }
  return minBy(candidates, operands => countUnwantedAdditions(operands, settings))
}

/** Returns the first operands that are in the selected order. After 40 attempts, uses the largest first operand. */
function findOperandsInOrder(settings: CarryQuestionSettings): bigint[] {
  for (let attempt = 0; attempt < 40; attempt++) {
    const operands = tryOperands(settings)
    if (operands)
      return operands
  }
  const [, largestNumber] = getNumberRange(Math.max(...settings.digitCounts))
  return generateOperands(settings, largestNumber)
}

/**
 * Generates questions that carry (连续进位) or borrow (连续退位) on all rods, or only on the ones rod (多十少十).
 * 多十少十 practises a common mistake: a child who forgets the borrow gets ten too many (多十), and a child who forgets
 * the carry gets ten too few (少十).
 */
export function generateCarryAndBorrowQuestions(body: RequestBody, questionCount: number): AddSubtractItem[] {
  const digitCounts = readOperandDigitCounts(body, 1, questionCount)
  const questionType = readOptionCode(body.question_type, 3)
  const isOnesRodOnly = questionType === 3
  // The form has no sort order for 多十少十 questions.
  const sort = isOnesRodOnly ? 1 : readOptionCode(body.sort, 5)
  const isSubtraction = isOnesRodOnly ? readOptionCode(body.many_less_ten, 2) === 1 : questionType === 2
  const settings = { digitCounts, sort, isSubtraction, isOnesRodOnly }
  return generateQuestionList(questionCount, () => {
    const operands = findOperandsWithFewestAdditions(settings) ?? findOperandsInOrder(settings)
    return { list: formatOperands(operands) }
  })
}
