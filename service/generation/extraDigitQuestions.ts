/** Generates 扩位提速 questions. Each question has two versions: `list`, and `difficult` with extra digits. */
import type { AddSubtractSettings } from './addSubtractOperands'
import type { RequestBody } from './requestFields'
import type { AddSubtractItem } from '@/config/service'
import { formatOperands, generateAddSubtractOperands, getAbsoluteValue, getOperationType } from './addSubtractOperands'
import { createDigitGenerator } from './digitGenerator'
import { generatePreferredValue } from './findQuestion'
import { repeatFirstDigit } from './numbers'
import { generateQuestionList, isSwitchedOn, readOperandDigitCounts, readOptionCode, readWholeNumber } from './requestFields'

type ExtendOperand = (operand: bigint) => bigint

/**
 * Functions that add digits to a number, by position code: 1 at the start, 2 at the end, 3 in the middle. At the start
 * and at the end, only one digit is added.
 */
const digitInserters: Record<number, (number: string, digit: string, count: number) => string> = {
  1: (number, digit) => digit + number,
  2: (number, digit) => number + digit,
  3: (number, digit, count) => {
    const middle = Math.ceil(number.length / 2)
    return number.slice(0, middle) + digit.repeat(count) + number.slice(middle)
  },
}

/** Reads which digits are added and where. Returns a function that adds them to an operand. */
function readExtraDigits(body: RequestBody): ExtendOperand {
  const insertDigits = digitInserters[readOptionCode(body.question_type, 3)]!
  const addedDigit = `${readWholeNumber(body.add_number, '添数', 0, 9)}`
  const addedCount = readWholeNumber(body.how_many, '档数', 0, 9)
  return (operand) => {
    const extendedNumber = BigInt(insertDigits(`${getAbsoluteValue(operand)}`, addedDigit, addedCount))
    return operand < 0n ? -extendedNumber : extendedNumber
  }
}

export function generateExtraDigitQuestions(body: RequestBody, questionCount: number): AddSubtractItem[] {
  const digitCounts = readOperandDigitCounts(body, 1, questionCount)
  const extendOperand = readExtraDigits(body)
  const operationTypeCode = readOptionCode(body.questionForm, 4)
  const sort = readOptionCode(body.sort, 5)
  const hasEqualDigits = isSwitchedOn(body.identical)
  const generateFromDigits = createDigitGenerator(true)

  return generateQuestionList(questionCount, (index) => {
    const operationType = getOperationType(operationTypeCode, index)
    const operands = generateFromDigits((startDraft) => {
      const getDigits = startDraft()
      const generateOperand = (digitCount: number) => {
        const digits = getDigits(digitCount)
        return BigInt(hasEqualDigits ? repeatFirstDigit(digits) : digits)
      }
      return generateExtendableOperands({ digitCounts, sort, operationType, generateOperand }, extendOperand)
    })
    return { list: formatOperands(operands), difficult: formatOperands(operands.map(extendOperand)) }
  })
}

/** Generates operands whose total never falls below 0, not even after `extendOperand` has added digits to them. */
function generateExtendableOperands(settings: AddSubtractSettings, extendOperand: ExtendOperand): bigint[] {
  const isExtendable = (operands: bigint[]) => !hasNegativeTotal(operands.map(extendOperand))
  const operands = generatePreferredValue(() => generateAddSubtractOperands(settings), isExtendable, 50)
  if (isExtendable(operands))
    return operands
  if (settings.operationType === 'minus')
    return lengthenFirstOperand(operands, settings.generateOperand, isExtendable)
  return generateAddSubtractOperands({ ...settings, operationType: 'plus' })
}

/** Replaces the first operand by longer ones until it is large enough to subtract all others from it. */
function lengthenFirstOperand(
  [firstOperand, ...otherOperands]: bigint[],
  generateOperand: (digitCount: number) => bigint,
  isLargeEnough: (operands: bigint[]) => boolean,
): bigint[] {
  for (let digitCount = `${firstOperand}`.length + 1; ; digitCount++) {
    const operands = [generateOperand(digitCount), ...otherOperands]
    if (isLargeEnough(operands))
      return operands
  }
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
