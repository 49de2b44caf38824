/**
 * Generates add-subtract questions whose operands can have different numbers of decimals. The formula engine can't do
 * this, because it supports only whole numbers.
 */
import type { PlminCfg, Question } from '@/config/dataConfig/generatorSettings'
import { sumDecimals, toBig } from '@/utils/decimal'
import { draw, shuffle } from '@/utils/random'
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
export function generateDecimalAddSubtractQuestion({ digits: digitCounts, fdigits, frac, minusStrokes }: PlminCfg): Question {
  const places = Number(frac.mode)
  const operandCounts = convertDigitCountsToList(digitCounts, 10)
  const formats = [
    ...operandCounts.map((count, i) => ({ count, whole: i + 1, places })),
    { count: frac.digits.digit1, whole: 0, places: 1 },
    { count: frac.digits.digit2, whole: 0, places: 2 },
  ]
  const subtractionCount = minusStrokes || getStrokeMinusSetting(getDigitCountOfEachOperand(operandCounts).length)
  const q = generateUntilAccepted(() => {
    const firstOperand = fdigits > 0 ? [generateDecimal({ whole: fdigits, places })] : []
    return addOperands(firstOperand, mixFormats(formats), subtractionCount)
  }, operands => operands !== undefined)
  return { q, a: sumDecimals(q) }
}

/**
 * Returns the format of each operand, in random order. Every format is used once before a format is repeated, so that
 * equal formats don't follow each other too often.
 */
function mixFormats(formats: (OperandFormat & { count: number })[]): OperandFormat[] {
  const maxCount = Math.max(...formats.map(({ count }) => count))
  return Array.from({ length: maxCount }, (_, usedCount) => shuffle(formats.filter(({ count }) => count > usedCount))).flat()
}

/** Returns a random number. The last decimal of a number below 1 isn't 0, because the number could be 0 otherwise. */
function generateDecimal({ whole, places }: OperandFormat): string {
  return whole
    ? `${generateRandomDigits(whole)}.${generateRandomDigits(places, 0, 0)}`
    : `0.${generateRandomDigits(places - 1, 0, 0)}${generateRandomDigits(1)}`
}

/**
 * Adds an operand to `operands` for each format. Returns undefined if the last operand must be subtracted, but no
 * number of its format is small enough.
 */
function addOperands(operands: string[], formats: OperandFormat[], remainingSubtractions: number): string[] | undefined {
  let total = toBig(sumDecimals(operands))
  for (const [index, format] of formats.entries()) {
    const remainingOperands = formats.length - index
    const previous = operands.at(-1)?.replace('-', '')
    let operand = generateDecimal(format)
    for (let retries = 0; operand === previous && retries < 10; retries++)
      operand = generateDecimal(format)
    if (remainingSubtractions && remainingOperands === 1 && total.lt(operand)) {
      const smallerOperand = generateSmallerNumber(total.round(format.places, 0).toFixed(format.places), format)
      if (!smallerOperand)
        return
      operand = smallerOperand
    }
    if (remainingSubtractions && operands.length && total.gte(operand) && draw() <= remainingSubtractions / remainingOperands) {
      remainingSubtractions--
      operand = `-${operand}`
    }
    total = total.plus(operand)
    operands.push(operand)
  }
  return operands
}

/**
 * Returns a number that can be subtracted from `total`, because none of its digits is larger than the digit of `total`
 * in the same place. Returns undefined if `total` doesn't have the required format.
 */
function generateSmallerNumber(total: string, { whole }: OperandFormat): string | undefined {
  if (whole ? total.indexOf('.') === whole && total[0] !== '0' : /^0.*[1-9]$/.test(total))
    return total.replace(/[1-9]/g, maxDigit => `${1 + Math.floor(draw() * Number(maxDigit))}`)
}
