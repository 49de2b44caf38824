import type { AddSubtractSettings, OperationType } from './addSubtractOperands'
import type { QuestionGenerators, RequestBody } from './requestFields'
import { getDigitCountOfEachOperand } from '@/utils/questions/digitCounts'
import { randomBigInt } from '@/utils/questions/randomDigits'
import { pickRandom, randomInt, shuffle } from '@/utils/random'
import { rejectRequest, validateList } from '../validation'
import {
  chooseOperandsByCarryCount,
  formatOperands,
  generateAddSubtractOperands,
  getAbsoluteValue,
  getOperationType,
  makeSomeOperandsNegative,
  retryIfSubtractionIsMissing,
  sumOperands,
} from './addSubtractOperands'
import { generateCarryAndBorrowQuestions } from './carryAndBorrowQuestions'
import { createThreeOperandQuestionGenerator, createTwoOperandQuestionGenerator } from './confusableBeadMoves'
import { createBalancedDigitGenerator, createDigitGenerator } from './digitGenerator'
import { generatePreferredValue } from './findQuestion'
import { getNumberRange } from './numbers'
import { generateQuestionList, isSwitchedOn, readOperandDigitCounts, readOptionCode, readWholeNumber, rejectInvalidOperandCount } from './requestFields'

/** Changes the digits of an operand. For example, 4726 becomes 4444. */
type DigitPattern = (digits: string) => string

const keepDigits: DigitPattern = digits => digits
const repeatFirstDigit: DigitPattern = digits => digits.charAt(0).repeat(digits.length)
/** Used for decimals, because a 0 at the end wouldn't be displayed. */
const replaceLastZero: DigitPattern = digits => digits.endsWith('0') ? `${digits.slice(0, -1)}${randomInt(1, 9)}` : digits

/** Digit patterns (多档设数) by their code. */
const digitPatterns: Record<number, DigitPattern> = {
  1: keepDigits,
  2: repeatFirstDigit,
  3: digits => digits.length > 1 ? `${digits.slice(0, -1)}0` : digits,
  4: digits => digits.length > 2 ? `${digits[0]}${'0'.repeat(digits.length - 2)}${digits.at(-1)}` : digits,
  5: digits => digits.charAt(0).padEnd(digits.length, '0'),
}

interface OperandSettings {
  /** Number of digits before the decimal point, for each operand. */
  digitCounts: number[]
  decimalCount: number
  /** Chooses the pattern of the next operand. */
  choosePattern: () => DigitPattern
}

/** Generates add-subtract questions with few carries (基础, basic) or many carries (进阶, advanced), as the user chose. */
function generateQuestionsByDifficulty(body: RequestBody, questionCount: number, settings: OperandSettings) {
  const { digitCounts, decimalCount, choosePattern } = settings
  const operationTypeCode = readOptionCode(body.question_type, 4)
  const sort = readOptionCode(body.sort, 5)
  const digitGenerator = createDigitGenerator(body.uniform_random)
  const prefersManyCarries = isSwitchedOn(body.basic_advanced)

  const generateDraft = (operationType: OperationType) => {
    const getDigits = digitGenerator.startDraft()
    const generateOperand = (digitCount: number) => {
      const applyPattern = choosePattern()
      return BigInt(applyPattern(getDigits(digitCount + decimalCount)))
    }
    return generateAddSubtractOperands({ digitCounts, sort, operationType, generateOperand })
  }
  return generateQuestionList(questionCount, (index) => {
    const operationType = getOperationType(operationTypeCode, index)
    const drafts = Array.from({ length: 8 }, () => generateDraft(operationType))
    const operands = chooseOperandsByCarryCount(drafts, prefersManyCarries)
    digitGenerator.countUsedDigits(operands)
    return { list: formatOperands(operands, decimalCount) }
  })
}

/** Generates 均匀题型 questions (digits 1 to 9 equally often) and 随机题型 questions (random digits). */
function generateWholeNumberQuestions(body: RequestBody, questionCount: number) {
  const operandCounts = validateList(body.several, operandCount => readWholeNumber(operandCount, '笔数', 0, 200), '请设置笔数', 12)
  const digitCounts = getDigitCountOfEachOperand(operandCounts)
  rejectInvalidOperandCount(digitCounts.length, questionCount)
  const selectedCodes = validateList(body.multiple_gear, code => readOptionCode(code, 5), '请选择多档设数', 5)
  const patterns = selectedCodes.length ? selectedCodes.map(code => digitPatterns[code]!) : [keepDigits]
  const choosePattern = () => pickRandom(patterns)
  return generateQuestionsByDifficulty(body, questionCount, { digitCounts, decimalCount: 0, choosePattern })
}

function generateDecimalQuestions(body: RequestBody, questionCount: number) {
  const digitCounts = readOperandDigitCounts(body, 0, questionCount)
  const decimalCount = readWholeNumber(body.radix_point, '小数位数', 0, 12)
  if (!decimalCount && digitCounts.includes(0))
    rejectRequest('没有小数时，位数不能是0')
  const pattern = decimalCount ? replaceLastZero : keepDigits
  return generateQuestionsByDifficulty(body, questionCount, { digitCounts, decimalCount, choosePattern: () => pattern })
}

/** Generates 易混动珠 questions, which practise bead moves that are easily confused. */
function generateConfusableMoveQuestions(body: RequestBody, questionCount: number) {
  const hasThreeOperands = readWholeNumber(body.strokes_num, '笔数', 2, 3) === 3
  const isComplementary = readOptionCode(body.type, 2) === 2
  const combinationCodes = validateList(body.groups_and, code => readOptionCode(code, 8), '请选择组合', 8)
  if (!combinationCodes.length)
    rejectRequest('请选择组合')
  const createQuestionGenerator = hasThreeOperands ? createThreeOperandQuestionGenerator : createTwoOperandQuestionGenerator
  const getNextOperands = createQuestionGenerator(combinationCodes, isComplementary)
  // Two similar questions must follow each other. `generateQuestionList` would separate them, because it replaces
  // repeated questions.
  return Array.from({ length: questionCount }, () => ({ list: formatOperands(getNextOperands()) }))
}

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

/** Generates 扩位提速 questions. Each question has two versions: `list`, and `difficult` with extra digits. */
function generateExtraDigitQuestions(body: RequestBody, questionCount: number) {
  const digitCounts = readOperandDigitCounts(body, 1, questionCount)
  const insertDigits = digitInserters[readOptionCode(body.question_type, 3)]!
  const addedDigit = `${readWholeNumber(body.add_number, '添数', 0, 9)}`
  const addedCount = readWholeNumber(body.how_many, '档数', 0, 9)
  const operationTypeCode = readOptionCode(body.questionForm, 4)
  const sort = readOptionCode(body.sort, 5)
  const applyPattern = isSwitchedOn(body.identical) ? repeatFirstDigit : keepDigits
  const digitGenerator = createBalancedDigitGenerator()
  const extendOperand = (operand: bigint) => {
    const extendedNumber = BigInt(insertDigits(`${getAbsoluteValue(operand)}`, addedDigit, addedCount))
    return operand < 0n ? -extendedNumber : extendedNumber
  }
  return generateQuestionList(questionCount, (index) => {
    const operationType = getOperationType(operationTypeCode, index)
    const getDigits = digitGenerator.startDraft()
    const generateOperand = (digitCount: number) => BigInt(applyPattern(getDigits(digitCount)))
    const operands = generateExtendableOperands({ digitCounts, sort, operationType, generateOperand }, extendOperand)
    digitGenerator.countUsedDigits(operands)
    return { list: formatOperands(operands), difficult: formatOperands(operands.map(extendOperand)) }
  })
}

/** Generates operands whose total never falls below 0, not even after `extendOperand` has added digits to them. */
function generateExtendableOperands(settings: AddSubtractSettings, extendOperand: (operand: bigint) => bigint): bigint[] {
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

/** Generates 定数循环 questions: the user's numbers are repeated, in the given order or shuffled again in each round. */
function generateRepeatedNumberQuestions(body: RequestBody, questionCount: number) {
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
  const generateOperands = (operationType: OperationType) => operationType === 'minus'
    ? subtractFromFirst(repeatNumbers())
    : retryIfSubtractionIsMissing(operationType, () => makeSomeOperandsNegative(repeatNumbers(), operationType))
  return generateQuestionList(questionCount, index => ({ list: formatOperands(generateOperands(getOperationType(operationTypeCode, index))) }))
}

/** Subtracts all other operands from the first one. If the first one is too small, a larger number is put before it. */
function subtractFromFirst(operands: bigint[]): bigint[] {
  const [firstOperand = 0n, ...otherOperands] = operands
  if (firstOperand >= sumOperands(otherOperands))
    return [firstOperand, ...otherOperands.map(operand => -operand)]
  const total = sumOperands(operands)
  const [, largestNumber] = getNumberRange(`${total}`.length)
  return [randomBigInt(total, largestNumber), ...operands.map(operand => -operand)]
}

export const addSubtractGenerators = {
  comprehensiveApi: generateWholeNumberQuestions,
  smallTrainingApi: generateDecimalQuestions,
  easyWrongMixApi: generateCarryAndBorrowQuestions,
  easyMixBeadsApi: generateConfusableMoveQuestions,
  increaseSpeedApi: generateExtraDigitQuestions,
  fixedLoopApi: generateRepeatedNumberQuestions,
} satisfies Partial<QuestionGenerators>
