/*
 * Maps the add/subtract service calls to their question generators and implements two of them, for
 * whole numbers and for decimals. Both read the request fields, turn them into a digit count per
 * operand plus a digit pattern, and leave the drawing of questions to
 * `generateQuestionsByDifficulty`. A pattern rewrites the digit string of an operand without
 * changing its length.
 */
import type { DigitPattern } from './operandGenerator'
import type { QuestionGenerators, RequestBody } from './requestFields'
import { identity } from 'es-toolkit'
import { getDigitCountOfEachOperand } from '@/utils/questions/digitCounts'
import { pickRandom, randomInt } from '@/utils/random'
import { rejectRequest, validateList } from '../validation'
import { generateCarryAndBorrowQuestions } from './carryAndBorrowQuestions'
import { generateConfusableMoveQuestions } from './confusableBeadMoves'
import { generateEnteredNumberQuestions } from './enteredNumberQuestions'
import { generateExtraDigitQuestions } from './extraDigitQuestions'
import { repeatFirstDigit } from './numbers'
import { generateQuestionsByDifficulty } from './questionsByDifficulty'
import { readOperandDigitCounts, readOptionCode, readWholeNumber, rejectInvalidOperandCount } from './requestFields'

/** Digit patterns (多档设数) by their code. */
const digitPatterns: Record<number, DigitPattern> = {
  1: identity,
  2: repeatFirstDigit,
  // 472 becomes 470. A single digit stays, because it would turn into 0.
  3: digits => digits.length > 1 ? `${digits.slice(0, -1)}0` : digits,
  // 4729 becomes 4009. One or two digits have nothing in between to clear.
  4: digits => digits.length > 2 ? `${digits[0]}${'0'.repeat(digits.length - 2)}${digits.at(-1)}` : digits,
  5: digits => digits.charAt(0).padEnd(digits.length, '0'),
}

/** Generates 均匀题型 questions (digits 1 to 9 equally often) and 随机题型 questions (random digits). */
function generateWholeNumberQuestions(body: RequestBody, questionCount: number) {
  const operandCounts = validateList(body.several, operandCount => readWholeNumber(operandCount, '笔数', 0, 200), '请设置笔数', 12)
  const digitCounts = getDigitCountOfEachOperand(operandCounts)
  rejectInvalidOperandCount(digitCounts.length, questionCount)
  const selectedPatterns = validateList(body.multiple_gear, code => digitPatterns[readOptionCode(code, 5)]!, '请选择多档设数', 5)
  // Without a selection the digits stay as drawn, so `pickRandom` has at least one pattern to pick
  // from.
  const patterns = selectedPatterns.length ? selectedPatterns : [identity]
  return generateQuestionsByDifficulty(body, questionCount, {
    digitCounts,
    decimalCount: 0,
    choosePattern: () => pickRandom(patterns),
  })
}

/**
 * 350 becomes 351 to 359; digits with another ending are returned unchanged.
 */
const replaceLastZero: DigitPattern = digits => digits.endsWith('0') ? `${digits.slice(0, -1)}${randomInt(1, 9)}` : digits

function generateDecimalQuestions(body: RequestBody, questionCount: number) {
  const wholeDigitCounts = readOperandDigitCounts(body, 0, questionCount)
  const decimalCount = readWholeNumber(body.radix_point, '小数位数', 0, 12)
  // An operand with neither whole digits nor decimals would have no digits at all.
  if (!decimalCount && wholeDigitCounts.includes(0))
    rejectRequest('没有小数时，位数不能是0')
  // A decimal that ends in 0 would be displayed without this 0.
  const pattern = decimalCount ? replaceLastZero : identity
  // Whole digits and decimals are generated as one digit string: 2 whole digits and 2 decimals
  // need 4 digits, so 1234 stands for 12.34.
  return generateQuestionsByDifficulty(body, questionCount, {
    digitCounts: wholeDigitCounts.map(wholeDigitCount => wholeDigitCount + decimalCount),
    decimalCount,
    choosePattern: () => pattern,
  })
}

/**
 * `satisfies` checks each generator against its call but keeps the exact keys in the type, so
 * these entries aren't optional for importers.
 */
export const addSubtractGenerators = {
  comprehensiveApi: generateWholeNumberQuestions,
  smallTrainingApi: generateDecimalQuestions,
  easyWrongMixApi: generateCarryAndBorrowQuestions,
  easyMixBeadsApi: generateConfusableMoveQuestions,
  increaseSpeedApi: generateExtraDigitQuestions,
  fixedLoopApi: generateEnteredNumberQuestions,
} satisfies Partial<QuestionGenerators>
