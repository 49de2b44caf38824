/** Generates 定数循环 questions: the user's numbers are repeated, in the given order or shuffled again in each round. */
import type { OperationType } from './addSubtractOperands'
import type { RequestBody } from './requestFields'
import type { AddSubtractItem } from '@/config/service'
import { randomBigInt } from '@/utils/questions/randomDigits'
import { shuffle } from '@/utils/random'
import { rejectRequest } from '../validation'
import { getOperationType } from './addSubtractOperands'
import { generateOperandsWithMixedSigns } from './mixedOperands'
import { formatOperands, getNumberRange, sumNumbers } from './numbers'
import { generateQuestionList, readOptionCode, readWholeNumber, rejectInvalidOperandCount } from './requestFields'

export function generateEnteredNumberQuestions(body: RequestBody, questionCount: number): AddSubtractItem[] {
  const numbersText = String(body.num_array)
  const numbers = numbersText.split(/[,|]/).filter(Boolean)
  if (!numbers.length || !numbers.every(number => /^\d+$/.test(number)))
    rejectRequest('数组只能是用逗号隔开的数')
  const roundCount = readWholeNumber(body.loop_count, '循环次数', 1, 50)
  // Long numbers take more time, so every 20 characters count as at least one operand.
  rejectInvalidOperandCount(Math.max(numbers.length, numbersText.length / 20) * roundCount, questionCount)
  const isInOrder = readOptionCode(body.type, 2) === 2
  const operationTypeCode = readOptionCode(body.questionForm, 4)

  const repeatNumbers = () => {
    const rounds = Array.from({ length: roundCount }, () => isInOrder ? numbers : shuffle(numbers))
    return rounds.flat().map(BigInt)
  }
  return generateQuestionList(questionCount, (index) => {
    const operationType = getOperationType(operationTypeCode, index)
    return { list: formatOperands(generateOperands(operationType, repeatNumbers)) }
  })
}

function generateOperands(operationType: OperationType, repeatNumbers: () => bigint[]): bigint[] {
  switch (operationType) {
    case 'plus': return repeatNumbers()
    case 'minus': return subtractFromFirst(repeatNumbers())
    case 'mixed': return generateOperandsWithMixedSigns(repeatNumbers)
  }
}

/** Subtracts all other operands from the first one. If the first one is too small, a larger number is put before it. */
function subtractFromFirst(operands: bigint[]): bigint[] {
  const [firstOperand = 0n, ...otherOperands] = operands
  if (firstOperand >= sumNumbers(otherOperands))
    return [firstOperand, ...otherOperands.map(operand => -operand)]
  const total = sumNumbers(operands)
  const [, largestNumber] = getNumberRange(`${total}`.length)
  return [randomBigInt(total, largestNumber), ...operands.map(operand => -operand)]
}
