/** Generates 易错易混 (error-prone) questions, in which almost every operand causes a carry or a borrow. */
import type { RequestBody } from './requestFields'
import type { AddSubtractItem } from '@/config/service'
import { sortOperandDigitCounts } from '@/utils/questions/operandOrder'
import { generateRandomDigits } from '@/utils/questions/randomDigits'
import { randomInt } from '@/utils/random'
import { formatOperands } from './addSubtractOperands'
import { getNumberRange } from './numbers'
import { generateQuestionList, readOperandDigitCounts, readOptionCode } from './requestFields'

/** Returns the digit that a rod of the abacus shows. Rod 0 is the ones rod. */
const getRodDigit = (total: bigint, rod: number) => Number(total / 10n ** BigInt(rod) % 10n)

/** Builds a number from right to left, because each digit depends on the carry or borrow of the rod to its right. */
function buildOperand(digitCount: number, chooseDigit: (rod: number) => number): bigint {
  let text = ''
  for (let rod = 0; rod < digitCount; rod++)
    text = chooseDigit(rod) + text
  return BigInt(text)
}

/** Returns a number to add. Where possible, the addition causes a carry on each of the lowest `carryRodCount` rods. */
function generateCarryingOperand(total: bigint, digitCount: number, carryRodCount: number): bigint {
  let carry = 0
  return buildOperand(digitCount, (rod) => {
    const rodDigit = getRodDigit(total, rod) + carry
    // A rod that shows 0 can't carry.
    const digit = rod < carryRodCount && rodDigit > 0 ? randomInt(Math.max(1, 10 - rodDigit), 9) : randomInt(1, 9)
    carry = rodDigit + digit >= 10 ? 1 : 0
    return digit
  })
}

/**
 * Returns a number to subtract, as a negative number. Where possible, the subtraction causes a borrow on each of the
 * lowest `borrowRodCount` rods. If the total is too small, returns a random positive number, so that later operands can
 * be subtracted again.
 */
function generateBorrowingOperand(total: bigint, digitCount: number, borrowRodCount: number): bigint {
  const highestRod = `${total}`.length - 1
  let borrow = 0
  const operand = buildOperand(digitCount, (rod) => {
    const rodDigit = getRodDigit(total, rod) - borrow
    const digit = rod < borrowRodCount && rod < highestRod && rodDigit < 9
      ? randomInt(Math.max(1, rodDigit + 1), 9)
      : randomInt(1, Math.max(1, rodDigit))
    borrow = rodDigit < digit ? 1 : 0
    return digit
  })
  return operand <= total && total > 9n ? -operand : BigInt(generateRandomDigits(digitCount))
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
  const generateNextOperand = (isOnesRodOnly ? readOptionCode(body.many_less_ten, 2) === 1 : questionType === 2)
    ? generateBorrowingOperand
    : generateCarryingOperand
  const isSubtraction = generateNextOperand === generateBorrowingOperand
  // In random order (1), a short first operand would be too small to subtract from. So the longest comes first (2).
  const usedSort = isSubtraction && sort === 1 ? 2 : sort
  const generateOperands = (firstOperand?: bigint) => {
    const operands: bigint[] = []
    let total = 0n
    for (const digitCount of sortOperandDigitCounts(digitCounts, usedSort)) {
      const operand = operands.length
        ? generateNextOperand(total, digitCount, isOnesRodOnly ? 1 : digitCount)
        : firstOperand ?? generateNextOperand(0n, digitCount, 0)
      operands.push(operand)
      total += operand
    }
    return operands
  }
  /**
   * Returns how many operands are added although the question should only subtract. Returns Infinity if the first
   * operand must be the largest but isn't.
   */
  const countFlaws = ([firstOperand = 0n, ...others]: bigint[]) => {
    if (sort === 2 && others.some(other => other > firstOperand || -other > firstOperand))
      return Infinity
    return isSubtraction ? others.filter(other => other > 0n).length : 0
  }
  return generateQuestionList(questionCount, () => {
    let best = generateOperands()
    for (let attempts = 0; countFlaws(best) && attempts < (countFlaws(best) === Infinity ? 50 : 10); attempts++) {
      const operands = generateOperands()
      if (countFlaws(operands) < countFlaws(best))
        best = operands
    }
    return { list: formatOperands(countFlaws(best) < Infinity ? best : generateOperands(getNumberRange(Math.max(...digitCounts))[1])) }
  })
}
