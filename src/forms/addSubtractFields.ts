/**
 * Fields for add-subtract questions such as 12+5-3: how many operands have 1, 2, 3 … digits, the type of question, and
 * the decimals.
 */
import type { Field } from './fieldTypes'
import type { PlminCfg } from '@/config/dataConfig/generatorSettings'
import { sum } from 'es-toolkit'
import { convertDigitCountsToList, possibleDigitCounts } from '@/utils/questions/digitCounts'
import { getFirstOperandDigitCountLimits } from './firstOperandDigits'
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

/** Creates a field for each digit count: how many operands have this number of digits. */
export function createOperandCountFields(
  maxOperandCount: number,
  getMaxDigitCount: (settings: PlminCfg) => number,
): AddSubtractField[] {
  return possibleDigitCounts.slice(1).map(digitCount => ({
    path: `plmin.digits.digit${digitCount}`,
    after: `个${digitCount}位数`,
    kind: 'number',
    min: 0,
    max: maxOperandCount,
    apart: digitCount === 1,
    when: ({ plmin }) => digitCount <= getMaxDigitCount(plmin),
  }))
}

/** Creates a field for each length from 1 to 6 digits: how many operands of a formula question have this length. */
export function createFormulaOperandCountFields<Key extends string>(key: Key) {
  return [1, 2, 3, 4, 5, 6].map(digitCount =>
    ({ path: `${key}.digit${digitCount}`, row: digitCount === 1 ? '' : undefined, after: `个${digitCount}位数`, kind: 'number', min: 0, max: 100 } as const))
}

export function createTeacherAddSubtractFields(operandCountFields: AddSubtractField[]): AddSubtractField[] {
  return [
    ...operandCountFields,
    { path: 'plmin.frac.mode', row: '小数', kind: 'choice', options: decimalCountOptions },
    { path: 'plmin.mode', row: '题型', kind: 'choice', options: typeOptions },
  ]
}

/** `allowsShortFirstOperand`: the child can choose a first operand that is too small for the subtractions. */
export function createStudentAddSubtractFields(
  operandCountFields: AddSubtractField[],
  allowsShortFirstOperand = false,
): AddSubtractField[] {
  return [
    { path: 'plmin.mode', label: '题型', kind: 'cycle', options: typeOptions },
    {
      path: 'plmin.fdigits',
      label: '首笔位数',
      kind: 'number',
      min: ({ plmin }) => allowsShortFirstOperand ? 0 : getFirstOperandDigitCountLimits(plmin).min,
      max: ({ plmin }) => getFirstOperandDigitCountLimits(plmin).max,
    },
    { path: 'plmin.frac.mode', label: '小数点', kind: 'cycle', options: decimalCountOptions },
    ...operandCountFields,
  ]
}
