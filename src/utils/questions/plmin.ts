/** Generates add-subtract questions, such as 12+5-3. The running total is never negative. */
import type { PlminCfg, Question } from '@/config/dataConfig/generatorSettings'
import { sumDecimals, toBig, truncateDecimal } from '@/utils/decimal'
import { NewFormulas } from '@/utils/formulas/addSubtract'
import { createNonRepeatingPicker, draw, shuffle } from '@/utils/random'
import { convertDigitCountsToList, getDigitCountOfEachOperand } from './digitCounts'
import { generateUntilAccepted, generateUnusedValue, noQuestionFoundMessage } from './limitedAttempts'
import { generateRandomDigits, moveDecimalPointLeft } from './randomDigits'

/** Mode of a single question. With mode "com", the questions alternate between "plus" and "plmin". */
type QuestionMode = Exclude<PlminCfg['mode'], 'com'>

interface OperandFunctions {
  /** Generates the operands as whole numbers. Decimal points and, in mode "minus", signs are added later. */
  generateOperands: (mode: QuestionMode) => string[]
  /** Formats an operand. By default, an operand has no zeros at the end of its decimals. */
  formatOperand?: (number: string, decimalCount: number) => string
}

/** Generates operands with the given functions and creates questions from them. Avoids repeated questions. */
export function* generateAddSubtractQuestions({ mode, fdigits, frac }: PlminCfg, quantity: number, { generateOperands, formatOperand = number => number }: OperandFunctions): Iterable<Question> {
  const decimalCount = Number(frac?.mode ?? 0)
  function generateQuestion(questionMode: QuestionMode) {
    const q = generateOperands(questionMode).map(number => formatOperand(moveDecimalPointLeft(number, decimalCount), decimalCount))
    if (questionMode === 'minus')
      q.splice(0, q.length, formatOperand(generateStartNumber(sumDecimals(q), fdigits), decimalCount), ...q.map(number => `-${number}`))
    else if (fdigits > 0)
      q.unshift(formatOperand(moveDecimalPointLeft(generateRandomDigits(fdigits), decimalCount), decimalCount))
    return { q, a: sumDecimals(q) }
  }
  const usedQuestions = new Set<string>()
  for (let index = 0; index < quantity; index++)
    yield generateUnusedValue(usedQuestions, () => generateQuestion(mode === 'com' ? index % 2 ? 'plmin' : 'plus' : mode))
}

/** Returns a random whole number that is at least `total` and has at most `maxDigits` digits. */
function generateStartNumber(total: string, maxDigits: number): string {
  const maxNumber = '9'.repeat(maxDigits) || '0'
  const minNumber = toBig(total).round(0, 3) // 3 rounds up.
  if (minNumber.gt(maxNumber))
    throw new Error('首笔位数不够大，请把首笔调大')
  const startNumber = toBig(truncateDecimal(toBig(maxNumber).minus(total).times(draw()).plus(total), 0))
  return (startNumber.lt(minNumber) ? minNumber : startNumber).toString()
}

/** Returns how many operands are subtracted by default in a question with additions and subtractions: 30 %, rounded. */
export const getStrokeMinusSetting = (operandCount: number): number => Math.floor((3 * operandCount + 5) / 10)

/** Returns a function that generates random numbers. All digits from 1 to 9 are used equally often. */
function createNumberGenerator() {
  const getNextDigit = createNonRepeatingPicker([...'123456789'])
  return (digitCount: number) => Array.from({ length: digitCount }, getNextDigit).join('')
}

export function plmin(settings: PlminCfg, quantity: number): Iterable<Question> {
  if (!settings.digits)
    return []
  const generateNumber = createNumberGenerator()
  const operandCounts = convertDigitCountsToList(settings.digits)
  return generateAddSubtractQuestions(settings, quantity, {
    generateOperands: mode => mode === 'plmin' ? generateMixedOperands(operandCounts, settings) : shuffle(getDigitCountOfEachOperand(operandCounts)).map(generateNumber),
  })
}

/**
 * Generates operands with plus and minus signs. Uses the formula engine, so that the child needs only the bead formulas
 * (口诀) up to `formulasIndex`.
 */
function generateMixedOperands(operandCounts: number[], { minusStrokes, formulasIndex = 45 }: Pick<PlminCfg, 'minusStrokes' | 'formulasIndex'>): string[] {
  const subtractionCount = minusStrokes || getStrokeMinusSetting(getDigitCountOfEachOperand(operandCounts).length)
  // The running total must never be 0, and two operands in a row must not be subtracted.
  const acceptedOperands = generateUntilAccepted(() => {
    const engine = new NewFormulas(0, formulasIndex, { type: 2, param2: operandCounts }, false, -1, subtractionCount)
    engine.getQA()
    if (!engine.strokeResult.length)
      throw new Error(noQuestionFoundMessage)
    return engine.strokeResult
  }, operands => operands.every(({ result, symb }, index) => result !== 0 && (symb > 0 || operands[index - 1]?.symb !== -1)))
  return acceptedOperands.map(({ num }) => `${num}`)
}
