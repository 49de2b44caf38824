/**
 * Generates add-subtract questions whose operands can have different numbers of decimals. The formula engine can't do
 * this, because it supports only whole numbers.
 */
import type Big from 'big.js'
import type { OperandFormat } from './randomDecimals'
import type { PlminCfg, Question } from '@/config/dataConfig/generatorSettings'
import { sumDecimals, toBig } from '@/utils/decimal'
import { randomFraction, shuffle } from '@/utils/random'
import { convertDigitCountsToList, getDigitCountOfEachOperand } from './digitCounts'
import { generateUntilAccepted } from './limitedAttempts'
import { getStrokeMinusSetting } from './plmin'
import { generateDecimal, generateDecimalUpTo, generateDifferentDecimal } from './randomDecimals'

/**
 * Generates one question. `digits` says how many operands have 1, 2, 3 … digits before the decimal point. `frac.digits`
 * is the number of additional operands below 1.
 */
export function generateDecimalAddSubtractQuestion({ digits, fdigits, frac, minusStrokes }: PlminCfg): Question {
  const places = Number(frac.mode)
  const operandCounts = convertDigitCountsToList(digits, 10)
  const formats = [
    ...operandCounts.map((count, i) => ({ count, whole: i + 1, places })),
    { count: frac.digits.digit1, whole: 0, places: 1 },
    { count: frac.digits.digit2, whole: 0, places: 2 },
  ]
  const subtractionCount = minusStrokes || getStrokeMinusSetting(getDigitCountOfEachOperand(operandCounts).length)
  const generateOperands = () => {
    const firstOperands = fdigits > 0 ? [generateDecimal({ whole: fdigits, places })] : []
    return tryToAddOperands(firstOperands, mixFormats(formats), subtractionCount)
  }
  const q = generateUntilAccepted(generateOperands, operands => operands !== undefined)
  return { q, a: sumDecimals(q) }
}

/**
 * Returns the format of each operand, in random order. Every format is used once before a format is repeated, so that
 * equal formats don't follow each other too often.
 */
function mixFormats(formats: (OperandFormat & { count: number })[]): OperandFormat[] {
  const maxCount = Math.max(...formats.map(({ count }) => count))
  const mixedFormats: OperandFormat[] = []
  for (let usedCount = 0; usedCount < maxCount; usedCount++) {
    const remainingFormats = formats.filter(({ count }) => count > usedCount)
    mixedFormats.push(...shuffle(remainingFormats))
  }
  return mixedFormats
}

/** Returns `firstOperands` and an additional operand for each format. Returns undefined if an operand isn't possible. */
function tryToAddOperands(firstOperands: string[], formats: OperandFormat[], subtractionCount: number): string[] | undefined {
  const operands = [...firstOperands]
  let total = toBig(sumDecimals(operands))
  let remainingSubtractions = subtractionCount
  for (const [index, format] of formats.entries()) {
    const operand = tryToGenerateOperand(format, operands.at(-1), total, remainingSubtractions, formats.length - index)
    if (operand === undefined)
      return undefined
    operands.push(operand)
    total = total.plus(operand)
    if (operand.startsWith('-'))
      remainingSubtractions--
  }
  return operands
}

/**
 * Returns an operand with its sign, such as "-1.5". Returns undefined if this is the last operand and must be subtracted,
 * but no number of its format is small enough.
 */
function tryToGenerateOperand(
  format: OperandFormat,
  previousOperand: string | undefined,
  total: Big,
  remainingSubtractions: number,
  remainingOperands: number,
): string | undefined {
  const previousNumber = previousOperand?.replace('-', '')
  const mustBeSubtracted = remainingOperands === 1 && remainingSubtractions > 0
  const number = mustBeSubtracted
    ? generateDecimalUpTo(total, format, previousNumber)
    : generateDifferentDecimal(format, previousNumber)
  if (number === undefined)
    return undefined

  // Spread the subtractions randomly over the operands. The chance is at least 1 if `mustBeSubtracted` is true.
  const subtractionChance = remainingSubtractions / remainingOperands
  const isSubtracted = total.gte(number) && subtractionChance > 0 && randomFraction() <= subtractionChance
  return isSubtracted ? `-${number}` : number
}
