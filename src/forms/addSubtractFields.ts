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

interface AddSubtractRecord { plmin: PlminCfg }

export const countOperands = ({ digits }: PlminCfg): number => sum(convertDigitCountsToList(digits))

/** Returns an error message if there are too few operands. */
export function findAddSubtractError(settings: PlminCfg): string | undefined {
  const count = countOperands(settings)
  if (!count)
    return noOperandsMessage
  if (settings.mode === 'plmin' && count < 2)
    return createTooFewOperandsMessage('减法', 2)
}

/**
 * Estimates how many digits the sum of all operands has. `operandCounts` begins with the number of one-digit operands.
 * The result isn't rounded.
 */
function estimateSumDigitCount(operandCounts: readonly number[]): number {
  const sumDigitCounts: number[] = []
  for (const [index, operandCount] of operandCounts.entries()) {
    if (operandCount > 0)
      sumDigitCounts.push(index + 1 + Math.log10(operandCount))
  }
  // A longer sum that is added to the sum of the shorter operands can get one more digit.
  const [shortest = 0, ...others] = sumDigitCounts
  return others.reduce((estimate, digitCount) => digitCount > estimate ? digitCount + 1 : estimate, shortest)
}

/**
 * Returns how many digits the first operand needs, so that all other operands can be subtracted from it. The result is
 * often one digit more than necessary.
 */
function calculateMinFirstDigitCount(digits: DigitCounts): number {
  const operandCounts = convertDigitCountsToList(digits)
  const largestSum = operandCounts.reduce((total, operandCount, index) => {
    const largestOperand = 10n ** BigInt(index + 1) - 1n
    return total + BigInt(operandCount) * largestOperand
  }, 0n)
  if (!largestSum)
    return 0
  return Math.max(String(largestSum).length, Math.ceil(estimateSumDigitCount(operandCounts)))
}

/** Returns how many digits the first operand can have. */
function getFirstDigitCountLimits({ mode, digits }: PlminCfg) {
  const min = mode === 'minus' ? calculateMinFirstDigitCount(digits) : 0
  return { min, max: Math.max(8, min) }
}

/**
 * Corrects the number of digits of the first operand (`fdigits`) after a change. In 连减 (only subtractions), the first
 * operand gets more digits when the other operands need it, unless `followsOtherOperands` is false. When the user
 * selects another type of question than 连减, the number is reset to 0.
 */
export function correctFirstOperandDigitCount(settings: PlminCfg, changedPath: string, followsOtherOperands = true): void {
  if (changedPath === 'plmin.mode' && settings.mode !== 'minus')
    settings.fdigits = 0
  if (settings.mode === 'minus' && followsOtherOperands)
    settings.fdigits = clampToRange(settings.fdigits, getFirstDigitCountLimits(settings))
}

interface AddSubtractFieldOptions {
  /** True for the teacher edition. It shows all types of questions below the other fields. */
  isTeacher: boolean
  /** How many operands can have the same number of digits. */
  maxOperandsPerDigitCount: number
  /** Returns how many digits an operand can have. */
  getMaxDigitCount: (settings: PlminCfg) => number
  /** True for 画珠训练 (drawing beads). The user can choose a first operand that is too small for the subtractions. */
  isBeadDrawing?: boolean
}

/** Only for 画珠训练. The values are stored, but they don't change the questions. */
const decimalOperandFields: Field<AddSubtractRecord>[] = ([1, 2] as const).map(decimalCount => ({
  at: `plmin.frac.digits.digit${decimalCount}`,
  after: `个${decimalCount}位小数`,
  kind: 'number',
  min: 0,
  max: 500,
  when: ({ plmin }) => Number(plmin.frac.mode) >= decimalCount,
}))

export function createAddSubtractFields({ isTeacher, maxOperandsPerDigitCount, getMaxDigitCount, isBeadDrawing }: AddSubtractFieldOptions): Field<AddSubtractRecord>[] {
  const wholeOperandFields: Field<AddSubtractRecord>[] = possibleDigitCounts.slice(1).map(digitCount => ({
    at: `plmin.digits.digit${digitCount}`,
    after: `个${digitCount}位数`,
    kind: 'number',
    min: 0,
    max: maxOperandsPerDigitCount,
    apart: digitCount === 1,
    when: ({ plmin }) => digitCount <= getMaxDigitCount(plmin),
  }))
  const countFields = isBeadDrawing ? [...wholeOperandFields, ...decimalOperandFields] : wholeOperandFields

  if (isTeacher) {
    return [
      ...countFields,
      { at: 'plmin.frac.mode', row: '小数', kind: 'choice', options: decimalCountOptions },
      { at: 'plmin.mode', row: '题型', kind: 'choice', options: typeOptions },
    ]
  }
  return [
    { at: 'plmin.mode', label: '题型', kind: 'cycle', options: typeOptions },
    {
      at: 'plmin.fdigits',
      label: '首笔位数',
      kind: 'number',
      min: ({ plmin }) => isBeadDrawing ? 0 : getFirstDigitCountLimits(plmin).min,
      max: ({ plmin }) => getFirstDigitCountLimits(plmin).max,
    },
    { at: 'plmin.frac.mode', label: '小数点', kind: 'cycle', options: decimalCountOptions },
    ...countFields,
  ]
}
