/** Generates 扩位提速 questions. Each question has two versions: `list`, and `difficult` with extra digits. */
import type { AddSubtractSettings } from './addSubtractOperands'
import type { RequestBody } from './requestFields'
import type { AddSubtractItem } from '@/config/service'
import { identity } from 'es-toolkit'
import { generateAddSubtractOperands, getOperationType } from './addSubtractOperands'
import { generatePreferredValue } from './generateAcceptedQuestion'
import { formatOperands, getAbsoluteValue, repeatFirstDigit, sumNumbers } from './numbers'
import { createOperandGenerator } from './operandGenerator'
import { generateQuestionList, isSwitchedOn, readOperandDigitCounts, readOptionCode, readWholeNumber } from './requestFields'

/** The digits that are added to each operand. */
interface ExtraDigits {
  digits: string
  position: 'start' | 'end' | 'middle'
}

function readExtraDigits(body: RequestBody): ExtraDigits {
  const position = (['start', 'end', 'middle'] as const)[readOptionCode(body.question_type, 3) - 1]!
  const digit = `${readWholeNumber(body.add_number, '添数', 0, 9)}`
  const selectedCount = readWholeNumber(body.how_many, '档数', 0, 9)
  // At the start and at the end, only one digit is added.
  return { digits: position === 'middle' ? digit.repeat(selectedCount) : digit, position }
}

function addExtraDigits(operand: bigint, { digits, position }: ExtraDigits): bigint {
  const number = `${getAbsoluteValue(operand)}`
  const index = { start: 0, middle: Math.ceil(number.length / 2), end: number.length }[position]
  const longerNumber = BigInt(number.slice(0, index) + digits + number.slice(index))
  return operand < 0n ? -longerNumber : longerNumber
}

export function generateExtraDigitQuestions(body: RequestBody, questionCount: number): AddSubtractItem[] {
  const digitCounts = readOperandDigitCounts(body, 1, questionCount)
  const extraDigits = readExtraDigits(body)
  const operationTypeCode = readOptionCode(body.questionForm, 4)
  const sort = readOptionCode(body.sort, 5)
  const digitPattern = isSwitchedOn(body.identical) ? repeatFirstDigit : identity
  const operandGenerator = createOperandGenerator('balanced', () => digitPattern)

  return generateQuestionList(questionCount, (index) => {
    const operationType = getOperationType(operationTypeCode, index)
    const generateOperand = operandGenerator.startDraft()
    const operands = generateOperands({ digitCounts, sort, operationType, generateOperand }, extraDigits)
    operandGenerator.countUsedDigits(operands)
    const longerOperands = operands.map(operand => addExtraDigits(operand, extraDigits))
    return { list: formatOperands(operands), difficult: formatOperands(longerOperands) }
  })
}

/** Generates operands whose total never falls below 0, neither without nor with the extra digits. */
function generateOperands(settings: AddSubtractSettings, extraDigits: ExtraDigits): bigint[] {
  const isValidWithExtraDigits = (operands: bigint[]) =>
    !hasNegativeTotal(operands.map(operand => addExtraDigits(operand, extraDigits)))
  const operands = generatePreferredValue(() => generateAddSubtractOperands(settings), isValidWithExtraDigits, 50)
  if (isValidWithExtraDigits(operands))
    return operands
  if (settings.operationType === 'minus')
    return lengthenFirstOperand(operands, extraDigits, settings.generateOperand)
  return generateAddSubtractOperands({ ...settings, operationType: 'plus' })
}

/** Returns whether the total falls below 0 after any operand, not only at the end. */
function hasNegativeTotal(operands: readonly bigint[]): boolean {
  let total = 0n
  for (const operand of operands) {
    total += operand
    if (total < 0n)
      return true
  }
  return false
}

/** Replaces the first operand by longer ones until all others can be subtracted from it, even with the extra digits. */
function lengthenFirstOperand(
  [firstOperand = 0n, ...otherOperands]: bigint[],
  extraDigits: ExtraDigits,
  generateOperand: (digitCount: number) => bigint,
): bigint[] {
  const otherTotal = sumNumbers(otherOperands.map(operand => addExtraDigits(operand, extraDigits)))
  let longerOperand = firstOperand
  let digitCount = `${firstOperand}`.length
  while (addExtraDigits(longerOperand, extraDigits) + otherTotal < 0n) {
    digitCount++
    longerOperand = generateOperand(digitCount)
  }
  return [longerOperand, ...otherOperands]
}
