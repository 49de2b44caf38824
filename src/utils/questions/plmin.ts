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

interface OperandFunctions {
  /** Generates the operands as whole numbers. Decimal points and, in mode "minus", signs are added later. */
  generateOperands: (mode: QuestionMode) => string[]
  /** Formats an operand. By default, an operand has no zeros at the end of its decimals. */
  formatOperand?: (number: string, decimalCount: number) => string
}

/** Generates operands with the given functions and creates questions from them. Avoids repeated questions. */
export function* generateAddSubtractQuestions(settings: PlminCfg, quantity: number, operandFunctions: OperandFunctions): Iterable<Question> {
  const { mode, fdigits, frac } = settings
  const { generateOperands, formatOperand = number => number } = operandFunctions
  const decimalCount = Number(frac?.mode ?? 0)
  const addDecimals = (number: string) => formatOperand(moveDecimalPointLeft(number, decimalCount), decimalCount)
  function generateAllOperands(questionMode: QuestionMode): string[] {
    const operands = generateOperands(questionMode).map(addDecimals)
    if (questionMode === 'minus') {
      const startNumber = generateStartNumber(sumDecimals(operands), fdigits)
      return [formatOperand(startNumber, decimalCount), ...operands.map(number => `-${number}`)]
    }
    if (fdigits > 0)
      return [addDecimals(generateRandomDigits(fdigits)), ...operands]
    return operands
  }
  const usedQuestions = new Set<string>()
  for (let index = 0; index < quantity; index++) {
    const questionMode = getQuestionMode(mode, index)
    yield generateUnusedValue(usedQuestions, () => {
      const q = generateAllOperands(questionMode)
      return { q, a: sumDecimals(q) }
    })
  }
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
  const generateAddedOperands = () => shuffle(getDigitCountOfEachOperand(operandCounts)).map(generateNumber)
  return generateAddSubtractQuestions(settings, quantity, {
    generateOperands: mode => mode === 'plmin' ? generateMixedOperands(operandCounts, settings) : generateAddedOperands(),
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
