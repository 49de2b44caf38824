/** Generates add-subtract questions, such as 12+5-3. The running total is never negative. */
import type { PlminCfg, Question } from '@/config/dataConfig/generatorSettings'
import type { StrokeData } from '@/utils/formulas/addSubtract/operandSettings'
import { sumDecimals, toBig, truncateDecimal } from '@/utils/decimal'
import { NewFormulas } from '@/utils/formulas/addSubtract'
import { createNonRepeatingPicker, draw, shuffle } from '@/utils/random'
import { convertDigitCountsToList, getDigitCountOfEachOperand } from './digitCounts'
import { generateUntilAccepted, generateUnusedValue, noQuestionFoundMessage } from './limitedAttempts'
import { generateRandomDigits, moveDecimalPointLeft } from './randomDigits'

/** Mode of a single question. With mode "com", the questions alternate between "plus" and "plmin". */
type QuestionMode = Exclude<PlminCfg['mode'], 'com'>

/** Generates whole numbers. If `hasSubtractions` is true, some of them are subtracted and begin with a minus sign. */
type OperandGenerator = (hasSubtractions: boolean) => string[]

/** Generates operands with the given function and creates questions from them. Avoids repeated questions. */
export function* generateAddSubtractQuestions(settings: PlminCfg, quantity: number, generateOperands: OperandGenerator): Iterable<Question> {
  const usedQuestions = new Set<string>()
  for (let index = 0; index < quantity; index++) {
    const questionMode = getQuestionMode(settings.mode, index)
    yield generateUnusedValue(usedQuestions, () => {
      const q = generateAllOperands(questionMode, settings, generateOperands)
      return { q, a: sumDecimals(q) }
    })
  }
}

/** Generates the operands with their decimals and signs, and the additional first operand if there is one. */
function generateAllOperands(mode: QuestionMode, { fdigits, frac }: PlminCfg, generateOperands: OperandGenerator): string[] {
  const decimalCount = Number(frac?.mode ?? 0)
  const wholeNumbers = generateOperands(mode === 'plmin')
  const operands = wholeNumbers.map(number => moveDecimalPointLeft(number, decimalCount))
  if (mode === 'minus') {
    const startNumber = generateStartNumber(sumDecimals(operands), fdigits)
    return [startNumber, ...operands.map(number => `-${number}`)]
  }
  if (fdigits > 0) {
    const firstOperand = moveDecimalPointLeft(generateRandomDigits(fdigits), decimalCount)
    return [firstOperand, ...operands]
  }
  return operands
}

function getQuestionMode(mode: PlminCfg['mode'], questionIndex: number): QuestionMode {
  if (mode !== 'com')
    return mode
  return questionIndex % 2 === 0 ? 'plus' : 'plmin'
}

/** Returns a random whole number that is at least `total` and has at most `maxDigits` digits. */
function generateStartNumber(total: string, maxDigits: number): string {
  const maxNumber = toBig('9'.repeat(maxDigits) || '0')
  const minNumber = toBig(total).round(0, 3) // 3 rounds up.
  if (minNumber.gt(maxNumber))
    throw new Error('首笔位数不够大，请把首笔调大')
  const randomNumber = maxNumber.minus(total).times(draw()).plus(total)
  const startNumber = toBig(truncateDecimal(randomNumber, 0))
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
  const operandCounts = convertDigitCountsToList(settings.digits)
  const generateNumber = createNumberGenerator()
  return generateAddSubtractQuestions(settings, quantity, (hasSubtractions) => {
    if (hasSubtractions)
      return generateMixedOperands(operandCounts, settings)
    const digitCounts = shuffle(getDigitCountOfEachOperand(operandCounts))
    return digitCounts.map(generateNumber)
  })
}

/**
 * Generates operands with plus and minus signs. Uses the formula engine, so that the child needs only the bead formulas
 * (口诀) up to `formulasIndex`.
 */
function generateMixedOperands(operandCounts: number[], { minusStrokes, formulasIndex = 45 }: PlminCfg): string[] {
  const subtractionCount = minusStrokes || getStrokeMinusSetting(getDigitCountOfEachOperand(operandCounts).length)
  const generateOperands = () => {
    const engine = new NewFormulas(0, formulasIndex, { type: 2, param2: operandCounts }, false, -1, subtractionCount)
    engine.getQA()
    if (!engine.strokeResult.length)
      throw new Error(noQuestionFoundMessage)
    return engine.strokeResult
  }
  return generateUntilAccepted(generateOperands, areOperandsSuitable).map(({ num }) => `${num}`)
}

/** Returns false if the running total is 0 after an operand, or if two operands in a row are subtracted. */
function areOperandsSuitable(operands: readonly StrokeData[]): boolean {
  return operands.every(({ result, symb }, index) => {
    const isSecondSubtraction = symb === -1 && operands[index - 1]?.symb === -1
    return result !== 0 && !isSecondSubtraction
  })
}
