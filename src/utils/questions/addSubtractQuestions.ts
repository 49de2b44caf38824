/**
 * Creates add-subtract questions such as 12+5-3 from random whole numbers. This file adds the decimal points, and the
 * first operand if the settings ask for an additional one.
 */
import type { PlminCfg, Question } from '@/config/dataConfig/generatorSettings'
import { sumDecimals, toBig, truncateDecimal } from '@/utils/decimal'
import { randomFraction } from '@/utils/random'
import { generateUnusedValue } from './limitedAttempts'
import { generateRandomDigits, moveDecimalPointLeft } from './randomDigits'

/** Mode of a single question. With mode "com", the questions alternate between "plus" and "plmin". */
type QuestionMode = Exclude<PlminCfg['mode'], 'com'>

/** Generates whole numbers. If `hasSubtractions` is true, some of them are subtracted and begin with a minus sign. */
type NumberGenerator = (hasSubtractions: boolean) => string[]

/** Generates different questions. Calls `generateNumbers` for each question, and again if a question is repeated. */
export function* generateAddSubtractQuestions(settings: PlminCfg, quantity: number, generateNumbers: NumberGenerator): Iterable<Question> {
  const usedQuestions = new Set<string>()
  for (let index = 0; index < quantity; index++) {
    const mode = getQuestionMode(settings.mode, index)
    yield generateUnusedValue(usedQuestions, () => {
      const wholeNumbers = generateNumbers(mode === 'plmin')
      return createQuestion(mode, settings, wholeNumbers)
    })
  }
}

function getQuestionMode(mode: PlminCfg['mode'], questionIndex: number): QuestionMode {
  if (mode !== 'com')
    return mode
  return questionIndex % 2 === 0 ? 'plus' : 'plmin'
}

/** Creates a question from its numbers. Some stored drills lack `fdigits`, which means that it is 0. */
function createQuestion(mode: QuestionMode, { fdigits = 0, frac }: PlminCfg, wholeNumbers: string[]): Question {
  const decimalCount = Number(frac?.mode ?? 0)
  const operands = wholeNumbers.map(number => moveDecimalPointLeft(number, decimalCount))
  const q = mode === 'minus'
    ? subtractFromStartNumber(operands, fdigits)
    : addFirstOperand(operands, fdigits, decimalCount)
  return { q, a: sumDecimals(q) }
}

/** Adds a random operand at the beginning. Returns the operands unchanged if `digitCount` is 0. */
function addFirstOperand(operands: string[], digitCount: number, decimalCount: number): string[] {
  if (digitCount <= 0)
    return operands
  const firstOperand = moveDecimalPointLeft(generateRandomDigits(digitCount), decimalCount)
  return [firstOperand, ...operands]
}

/** Adds a random whole number at the beginning, from which all operands are subtracted. */
function subtractFromStartNumber(operands: string[], maxStartDigits: number): string[] {
  const startNumber = generateStartNumber(sumDecimals(operands), maxStartDigits)
  return [startNumber, ...operands.map(operand => `-${operand}`)]
}

/** Returns a random whole number that is at least `total` and has at most `maxDigits` digits. */
function generateStartNumber(total: string, maxDigits: number): string {
  const maxNumber = toBig('9'.repeat(maxDigits) || '0')
  const minNumber = toBig(total).round(0, 3) // 3 rounds up.
  if (minNumber.gt(maxNumber))
    throw new Error('首笔位数不够大，请把首笔调大')
  const randomNumber = maxNumber.minus(total).times(randomFraction()).plus(total)
  const startNumber = toBig(truncateDecimal(randomNumber, 0))
  return (startNumber.lt(minNumber) ? minNumber : startNumber).toString()
}
