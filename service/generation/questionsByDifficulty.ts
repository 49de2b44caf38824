/** Generates add-subtract questions with few carries (基础, basic) or many carries (进阶, advanced), as the user chose. */
import type { DigitPattern } from './operandGenerator'
import type { RequestBody } from './requestFields'
import type { AddSubtractItem } from '@/config/service'
import { sumBy } from 'es-toolkit'
import { generateAddSubtractOperands, getOperationType } from './addSubtractOperands'
import { formatOperands, getAbsoluteValue } from './numbers'
import { createOperandGenerator } from './operandGenerator'
import { generateQuestionList, isSwitchedOn, readOptionCode } from './requestFields'

interface OperandSettings {
  /** Number of digits of each operand, including its decimals. */
  digitCounts: number[]
  decimalCount: number
  /** Returns the digit pattern of the next operand. */
  choosePattern: () => DigitPattern
}

const draftsPerQuestion = 8

export function generateQuestionsByDifficulty(body: RequestBody, questionCount: number, settings: OperandSettings): AddSubtractItem[] {
  const { digitCounts, decimalCount, choosePattern } = settings
  const operationTypeCode = readOptionCode(body.question_type, 4)
  const sort = readOptionCode(body.sort, 5)
  const hasBalancedDigits = readOptionCode(body.uniform_random, 2) === 1
  const prefersManyCarries = isSwitchedOn(body.basic_advanced)
  const operandGenerator = createOperandGenerator(hasBalancedDigits ? 'balanced' : 'random', choosePattern)

  return generateQuestionList(questionCount, (index) => {
    const operationType = getOperationType(operationTypeCode, index)
    const drafts: bigint[][] = []
    while (drafts.length < draftsPerQuestion) {
      const generateOperand = operandGenerator.startDraft()
      drafts.push(generateAddSubtractOperands({ digitCounts, sort, operationType, generateOperand }))
    }
    const operands = chooseDraft(drafts, prefersManyCarries)
    operandGenerator.countUsedDigits(operands)
    return { list: formatOperands(operands, decimalCount) }
  })
}

/** Returns the operands with the most or the fewest carries and borrows. */
function chooseDraft(drafts: bigint[][], prefersManyCarries: boolean): bigint[] {
  const ratedDrafts = drafts.map(operands => ({
    operands,
    carryCount: countCarries(operands),
    digitCount: operands.join('').replaceAll('-', '').length,
  }))
  // Some subtraction questions need a longer first operand than the user chose. Ignore them if there are others.
  const minDigitCount = Math.min(...ratedDrafts.map(({ digitCount }) => digitCount))
  const candidates = ratedDrafts
    .filter(({ digitCount }) => digitCount === minDigitCount)
    .sort((a, b) => a.carryCount - b.carryCount)
  const chosenDraft = prefersManyCarries ? candidates.at(-1)! : candidates[0]!
  return chosenDraft.operands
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

/** Counts the carries of an addition. Each carry makes the digit sum 9 smaller: 8+5=13, but 1+3=4. */
function countCarriesOfAddition(a: bigint, b: bigint): number {
  return (getDigitSum(a) + getDigitSum(b) - getDigitSum(a + b)) / 9
}

function getDigitSum(number: bigint): number {
  return sumBy([...`${number}`], Number)
}
