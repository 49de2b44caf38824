/**
 * Fields for add-subtract questions such as 12+5-3: how many operands have 1, 2, 3 … digits, the type of question, and
 * the decimals.
 */
import type { Field } from './form'
import type { DigitCounts, PlminCfg } from '@/config/dataConfig/generatorSettings'
import { sum } from 'es-toolkit'
import { convertDigitCountsToList, possibleDigitCounts } from '@/utils/questions/digitCounts'
import { clampToRange } from '@/utils/stepper'
import { createTooFewOperandsMessage, noOperandsMessage } from './modesAndMessages'
import { createOptions } from './options'

export const decimalCountOptions = createOptions(['0', '整'], ['1', '1'], ['2', '2'])
const typeOptions = createOptions(['plus', '连加'], ['plmin', '加减'], ['com', '综合'], ['minus', '连减'])

export type AddSubtractField = Field<{ plmin: PlminCfg }>

export const countOperands = ({ digits }: PlminCfg): number => sum(convertDigitCountsToList(digits))

/** Returns an error message if there are too few operands. */
export function findAddSubtractError(settings: PlminCfg): string | undefined {
  const count = countOperands(settings)
  if (!count)
    return noOperandsMessage
  if (settings.mode === 'plmin' && count < 2)
    return createTooFewOperandsMessage('减法', 2)
}

/** Returns how many digits the sum of the operands has if all their digits are 9. */
function countDigitsOfLargestSum(operandCounts: readonly number[]): number {
  let largestSum = 0n
  for (const [index, operandCount] of operandCounts.entries()) {
    const largestOperand = 10n ** BigInt(index + 1) - 1n
    largestSum += BigInt(operandCount) * largestOperand
  }
  return String(largestSum).length
}

/** Estimates how many digits the sum of the operands has. */
function estimateDigitsOfSum(operandCounts: readonly number[]): number {
  const sumDigitCounts: number[] = []
  for (const [index, operandCount] of operandCounts.entries()) {
    if (operandCount > 0)
      sumDigitCounts.push(index + 1 + Math.log10(operandCount))
  }
  const [shortest = 0, ...others] = sumDigitCounts
  let estimate = shortest
  for (const digitCount of others) {
    // A longer sum that is added to the sum of the shorter operands can get one more digit.
    if (digitCount > estimate)
      estimate = digitCount + 1
  }
  return Math.ceil(estimate)
}

/** Returns how many digits the first operand needs, so that all other operands can be subtracted from it. */
function calculateMinFirstDigitCount(digits: DigitCounts): number {
  const operandCounts = convertDigitCountsToList(digits)
  if (!sum(operandCounts))
    return 0
  // The estimate often leaves a spare digit. If the estimate is too low, the exact number is used.
  return Math.max(estimateDigitsOfSum(operandCounts), countDigitsOfLargestSum(operandCounts))
}

/** Returns how many digits the first operand can have. */
function getFirstDigitCountLimits({ mode, digits }: PlminCfg) {
  const min = mode === 'minus' ? calculateMinFirstDigitCount(digits) : 0
  return { min, max: Math.max(8, min) }
}

/**
 * Corrects the number of digits of the first operand (`fdigits`) after a change. In 连减 (only subtractions), the first
 * operand gets more digits when the other operands need it, unless `allowsShortFirstOperand` is true. When the user
 * selects another type of question than 连减, the number is reset to 0.
 */
export function correctFirstOperandDigitCount(
  settings: PlminCfg,
  changedPath: string,
  allowsShortFirstOperand = false,
): void {
  if (settings.mode !== 'minus') {
    if (changedPath === 'plmin.mode')
      settings.fdigits = 0
    return
  }
  if (!allowsShortFirstOperand)
    settings.fdigits = clampToRange(settings.fdigits, getFirstDigitCountLimits(settings))
}

/** Creates a field for each digit count: how many operands have this number of digits. */
export function createOperandCountFields(
  maxOperandCount: number,
  getMaxDigitCount: (settings: PlminCfg) => number,
): AddSubtractField[] {
  return possibleDigitCounts.slice(1).map(digitCount => ({
    at: `plmin.digits.digit${digitCount}`,
    after: `个${digitCount}位数`,
    kind: 'number',
    min: 0,
    max: maxOperandCount,
    apart: digitCount === 1,
    when: ({ plmin }) => digitCount <= getMaxDigitCount(plmin),
  }))
}

export function createTeacherAddSubtractFields(operandCountFields: AddSubtractField[]): AddSubtractField[] {
  return [
    ...operandCountFields,
    { at: 'plmin.frac.mode', row: '小数', kind: 'choice', options: decimalCountOptions },
    { at: 'plmin.mode', row: '题型', kind: 'choice', options: typeOptions },
  ]
}

/** `allowsShortFirstOperand`: the child can choose a first operand that is too small for the subtractions. */
export function createStudentAddSubtractFields(
  operandCountFields: AddSubtractField[],
  allowsShortFirstOperand = false,
): AddSubtractField[] {
  return [
    { at: 'plmin.mode', label: '题型', kind: 'cycle', options: typeOptions },
    {
      at: 'plmin.fdigits',
      label: '首笔位数',
      kind: 'number',
      min: ({ plmin }) => allowsShortFirstOperand ? 0 : getFirstDigitCountLimits(plmin).min,
      max: ({ plmin }) => getFirstDigitCountLimits(plmin).max,
    },
    { at: 'plmin.frac.mode', label: '小数点', kind: 'cycle', options: decimalCountOptions },
    ...operandCountFields,
  ]
}
