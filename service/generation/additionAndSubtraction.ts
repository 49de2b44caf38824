import type { GetDigits } from './digitSource'
import type { QuestionGenerators, RequestBody } from './requestFields'
import { getDigitCountOfEachOperand } from '@/utils/questions/digitCounts'
import { pickRandom, randomInt } from '@/utils/random'
import { rejectRequest, validateList } from '../validation'
import { chooseOperandsByCarryCount, formatOperands, generateAddSubtractOperands, getOperationType } from './addSubtractOperands'
import { generateCarryAndBorrowQuestions } from './carryAndBorrowQuestions'
import { generateConfusableMoveQuestions } from './confusableBeadMoves'
import { createDigitSource } from './digitSource'
import { generateExtraDigitQuestions } from './extraDigitQuestions'
import { repeatFirstDigit } from './numbers'
import { generateRepeatedNumberQuestions } from './repeatedNumberQuestions'
import { generateQuestionList, isSwitchedOn, readOperandDigitCounts, readOptionCode, readWholeNumber, rejectInvalidOperandCount } from './requestFields'

/** Digit patterns (多档设数) by their code. They change the digits of an operand. */
const digitPatterns: Record<number, (digits: string) => string> = {
  1: digits => digits,
  2: repeatFirstDigit,
  3: digits => digits.length > 1 ? `${digits.slice(0, -1)}0` : digits,
  4: digits => digits.length > 2 ? `${digits[0]}${'0'.repeat(digits.length - 2)}${digits.at(-1)}` : digits,
  5: digits => digits.charAt(0).padEnd(digits.length, '0'),
}

interface OperandSettings {
  /** Number of digits before the decimal point, for each operand. */
  digitCounts: number[]
  decimalCount: number
  /** Generates a positive operand from random digits. Its last `decimalCount` digits are its decimals. */
  generateOperand: (digitCount: number, getDigits: GetDigits) => bigint
}

const draftsPerQuestion = 8

/** Generates add-subtract questions with few carries (基础, basic) or many carries (进阶, advanced), as the user chose. */
function generateQuestionsByDifficulty(body: RequestBody, questionCount: number, settings: OperandSettings) {
  const { digitCounts, decimalCount, generateOperand } = settings
  const operationTypeCode = readOptionCode(body.question_type, 4)
  const sort = readOptionCode(body.sort, 5)
  const hasBalancedDigits = readOptionCode(body.uniform_random, 2) === 1
  const prefersManyCarries = isSwitchedOn(body.basic_advanced)
  const digitSource = createDigitSource(hasBalancedDigits ? 'balanced' : 'random')

  return generateQuestionList(questionCount, (index) => {
    const operationType = getOperationType(operationTypeCode, index)
    const drafts: bigint[][] = []
    while (drafts.length < draftsPerQuestion) {
      const getDigits = digitSource.startDraft()
      const generateDraftOperand = (digitCount: number) => generateOperand(digitCount, getDigits)
      drafts.push(generateAddSubtractOperands({ digitCounts, sort, operationType, generateOperand: generateDraftOperand }))
    }
    const operands = chooseOperandsByCarryCount(drafts, prefersManyCarries)
    digitSource.countUsedDigits(operands)
    return { list: formatOperands(operands, decimalCount) }
  })
}

/** Generates 均匀题型 questions (digits 1 to 9 equally often) and 随机题型 questions (random digits). */
function generateWholeNumberQuestions(body: RequestBody, questionCount: number) {
  const operandCounts = validateList(body.several, operandCount => readWholeNumber(operandCount, '笔数', 0, 200), '请设置笔数', 12)
  const digitCounts = getDigitCountOfEachOperand(operandCounts)
  rejectInvalidOperandCount(digitCounts.length, questionCount)
  const selectedCodes = validateList(body.multiple_gear, code => readOptionCode(code, 5), '请选择多档设数', 5)
  const patternCodes = selectedCodes.length ? selectedCodes : [1]
  const generateOperand = (digitCount: number, getDigits: GetDigits) => {
    const applyPattern = digitPatterns[pickRandom(patternCodes)]!
    return BigInt(applyPattern(getDigits(digitCount)))
  }
  return generateQuestionsByDifficulty(body, questionCount, { digitCounts, decimalCount: 0, generateOperand })
}

function generateDecimalQuestions(body: RequestBody, questionCount: number) {
  const digitCounts = readOperandDigitCounts(body, 0, questionCount)
  const decimalCount = readWholeNumber(body.radix_point, '小数位数', 0, 12)
  if (!decimalCount && digitCounts.includes(0))
    rejectRequest('没有小数时，位数不能是0')
  const generateOperand = (digitCount: number, getDigits: GetDigits) => {
    const digits = getDigits(digitCount + decimalCount)
    // A decimal that ends in 0 would be displayed without this 0.
    const hasHiddenZero = decimalCount > 0 && digits.endsWith('0')
    return BigInt(hasHiddenZero ? `${digits.slice(0, -1)}${randomInt(1, 9)}` : digits)
  }
  return generateQuestionsByDifficulty(body, questionCount, { digitCounts, decimalCount, generateOperand })
}

export const addSubtractGenerators = {
  comprehensiveApi: generateWholeNumberQuestions,
  smallTrainingApi: generateDecimalQuestions,
  easyWrongMixApi: generateCarryAndBorrowQuestions,
  easyMixBeadsApi: generateConfusableMoveQuestions,
  increaseSpeedApi: generateExtraDigitQuestions,
  fixedLoopApi: generateRepeatedNumberQuestions,
} satisfies Partial<QuestionGenerators>
