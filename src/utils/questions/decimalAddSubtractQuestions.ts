/**
 * Generates add-subtract questions whose operands can have different numbers of decimals. The formula engine can't do
 * this, because it supports only whole numbers.
 */
import type Big from 'big.js'
import type { PlminCfg, Question } from '@/config/dataConfig/generatorSettings'
import { sumDecimals, toBig } from '@/utils/decimal'
import { formatDecimal } from '@/utils/numbers'
import { draw, randomInt, shuffle } from '@/utils/random'
import { convertDigitCountsToList, getDigitCountOfEachOperand } from './digitCounts'
import { generateUntilAccepted } from './limitedAttempts'
import { getStrokeMinusSetting } from './plmin'
import { generateRandomDigits } from './randomDigits'

/** Number of digits before (`whole`) and after (`places`) the decimal point. */
interface OperandFormat { whole: number, places: number }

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

/** Returns a random number. The last decimal of a number below 1 isn't 0, because the number could be 0 otherwise. */
function generateDecimal({ whole, places }: OperandFormat): string {
  if (whole === 0)
    return `0.${generateRandomDigits(places - 1, 0, 0)}${generateRandomDigits(1)}`
  return `${generateRandomDigits(whole)}.${generateRandomDigits(places, 0, 0)}`
}

/** Returns a random number that differs from the previous operand, unless ten retries don't find another number. */
function generateNewDecimal(format: OperandFormat, previousOperand: string | undefined): string {
  const previousNumber = previousOperand?.replace('-', '')
  let number = generateDecimal(format)
  for (let retries = 0; number === previousNumber && retries < 10; retries++)
    number = generateDecimal(format)
  return number
}

/**
 * Returns `firstOperands` and an additional operand for each format. Returns undefined if the last operand must be
 * subtracted, but no number of its format is small enough.
 */
function tryToAddOperands(firstOperands: string[], formats: OperandFormat[], subtractionCount: number): string[] | undefined {
  const operands = [...firstOperands]
  let total = toBig(sumDecimals(operands))
  let remainingSubtractions = subtractionCount
  for (const [index, format] of formats.entries()) {
    const remainingOperands = formats.length - index
    const mustBeSubtracted = remainingOperands === 1 && remainingSubtractions > 0
    const randomNumber = generateNewDecimal(format, operands.at(-1))
    const number = mustBeSubtracted ? makeSubtractable(randomNumber, total, format) : randomNumber
    if (number === undefined)
      return

    const isSubtracted = total.gte(number) && isNextSubtracted(remainingSubtractions, remainingOperands)
    const operand = isSubtracted ? `-${number}` : number
    operands.push(operand)
    total = total.plus(operand)
    if (isSubtracted)
      remainingSubtractions--
  }
  return operands
}

/**
 * Decides whether to subtract the next operand, so that the subtractions are spread randomly over the operands. Always
 * returns true if all remaining operands must be subtracted.
 */
function isNextSubtracted(remainingSubtractions: number, remainingOperands: number): boolean {
  return remainingSubtractions > 0 && draw() <= remainingSubtractions / remainingOperands
}

/**
 * Returns `number` if it can be subtracted from `total`. Otherwise returns a smaller number, none of whose digits is
 * larger than the digit of `total` in the same place. Returns undefined if `total` doesn't have the required format.
 */
function makeSubtractable(number: string, total: Big, { whole, places }: OperandFormat): string | undefined {
  if (total.gte(number))
    return number
  const maxNumber = formatDecimal(total.toString(), places)
  const hasFormat = whole === 0
    ? /^0.*[1-9]$/.test(maxNumber)
    : maxNumber.indexOf('.') === whole && !maxNumber.startsWith('0')
  if (!hasFormat)
    return
  return maxNumber.replace(/[1-9]/g, maxDigit => `${randomInt(1, Number(maxDigit))}`)
}
