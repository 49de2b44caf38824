/** Generates add-subtract questions, such as 12+5-3. This file chooses the numbers and their signs. */
import type { PlminCfg, Question } from '@/config/dataConfig/generatorSettings'
import type { StrokeData } from '@/utils/formulas/addSubtract/operandSettings'
import { generateQuestionWithTaughtFormulas } from '@/utils/formulas/addSubtract/generateQuestion'
import { createNonRepeatingPicker, shuffle } from '@/utils/random'
import { generateAddSubtractQuestions } from './addSubtractQuestions'
import { convertDigitCountsToList, getDigitCountOfEachOperand } from './digitCounts'
import { generateUntilAccepted, noQuestionFoundMessage } from './limitedAttempts'

/** Returns how many operands are subtracted by default in a question with additions and subtractions: 30 %, rounded. */
export const getStrokeMinusSetting = (operandCount: number): number => Math.floor((3 * operandCount + 5) / 10)

export function plmin(settings: PlminCfg, quantity: number): Iterable<Question> {
  if (!settings.digits)
    return []
  const operandCounts = convertDigitCountsToList(settings.digits)
  const digitCounts = getDigitCountOfEachOperand(operandCounts)
  const { minusStrokes, formulasIndex = 45 } = settings
  const subtractionCount = minusStrokes || getStrokeMinusSetting(digitCounts.length)

  const generateNumber = createNumberGenerator()
  return generateAddSubtractQuestions(settings, quantity, (hasSubtractions) => {
    if (hasSubtractions)
      return generateMixedOperands(operandCounts, subtractionCount, formulasIndex)
    return shuffle(digitCounts).map(generateNumber)
  })
}

/** Returns a function that generates random numbers. All digits from 1 to 9 are used equally often. */
function createNumberGenerator(): (digitCount: number) => string {
  const getNextDigit = createNonRepeatingPicker([...'123456789'])
  return digitCount => Array.from({ length: digitCount }, getNextDigit).join('')
}

/** Generates numbers to add and to subtract. `operandCounts` says how many operands have 1, 2, 3 … digits. */
function generateMixedOperands(operandCounts: number[], subtractionCount: number, formulasIndex: number): string[] {
  const operands = generateUntilAccepted(
    () => generateWithEngine(operandCounts, subtractionCount, formulasIndex),
    areOperandsSuitable,
  )
  return operands.map(({ num }) => `${num}`)
}

/** Uses the formula engine, so that the child needs only the bead formulas (口诀) up to `formulasIndex`. */
function generateWithEngine(operandCounts: number[], subtractionCount: number, formulasIndex: number): readonly StrokeData[] {
  const operands = generateQuestionWithTaughtFormulas(formulasIndex, { type: 2, param2: operandCounts }, subtractionCount)
  if (!operands.length)
    throw new Error(noQuestionFoundMessage)
  return operands
}

/** Returns false if the running total is 0 after an operand, or if two operands in a row are subtracted. */
function areOperandsSuitable(operands: readonly StrokeData[]): boolean {
  return operands.every(({ result, symb }, index) => {
    const isSecondSubtraction = symb === -1 && operands[index - 1]?.symb === -1
    return result !== 0 && !isSecondSubtraction
  })
}
