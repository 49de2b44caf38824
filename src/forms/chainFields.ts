/** Fields for an addition and subtraction chain: how many operands of each length it has, its type and its decimals. */
import type { Field } from './form'
import type { DigitCounts, PlminCfg } from '@/config/dataConfig/generatorSettings'
import { sum } from 'es-toolkit'
import { convertDigitCountsToList, operandLengths } from '@/utils/questions/digitCounts'
import { clampToRange } from '@/utils/stepper'
import { noOperandsMessage, tooFewOperandsMessage } from './modesAndMessages'
import { createOptions } from './options'

export const decimalPlaceOptions = createOptions(['0', '整'], ['1', '1'], ['2', '2'])
const typeOptions = createOptions(['plus', '连加'], ['plmin', '加减'], ['com', '综合'], ['minus', '连减'])

interface ChainRecord { plmin: PlminCfg }

export const countOperands = ({ digits }: PlminCfg): number => sum(convertDigitCountsToList(digits))

export function findChainError(chain: PlminCfg): string | undefined {
  const count = countOperands(chain)
  if (!count)
    return noOperandsMessage
  if (chain.mode === 'plmin' && count < 2)
    return tooFewOperandsMessage('减法', 2)
}

/** Returns how many digits the first operand needs, so that all other operands can be subtracted from it. */
function calculateFirstOperandLength(digits: DigitCounts): number {
  const counts = convertDigitCountsToList(digits)
  const largestSum = counts.reduce((total, count, index) => total + BigInt(count) * (10n ** BigInt(index + 1) - 1n), 0n)
  // The sum of all operands of one length has `sumLength` digits. Shorter operands can add one more digit.
  let estimatedLength = 0
  for (const [index, count] of counts.entries()) {
    const sumLength = index + 1 + Math.log10(count)
    if (sumLength > estimatedLength)
      estimatedLength = estimatedLength ? sumLength + 1 : sumLength
  }
  return Math.max(largestSum ? `${largestSum}`.length : 0, Math.ceil(estimatedLength))
}

/** Returns the minimum and the maximum number of digits of the first operand. */
function getFirstOperandLimits({ mode, digits }: PlminCfg) {
  const min = mode === 'minus' ? calculateFirstOperandLength(digits) : 0
  return { min, max: Math.max(8, min) }
}

/**
 * Corrects the length of the first operand after a change. In 连减 (subtraction only) the first operand grows with the
 * other operands. When the user selects another chain type, the length is reset to 0.
 */
export function correctFirstOperandLength(chain: PlminCfg, changed: string, growsWithOthers = true): void {
  if (changed === 'plmin.mode' && chain.mode !== 'minus')
    chain.fdigits = 0
  if (chain.mode === 'minus' && growsWithOthers)
    chain.fdigits = clampToRange(chain.fdigits, getFirstOperandLimits(chain))
}

interface ChainFieldOptions {
  /** True for the teacher edition. It shows the chain types as a list below the operand counts. */
  isTeacher: boolean
  /** The maximum number of operands of each length. */
  maxCountPerLength: number
  /** Returns the maximum length of an operand, in digits. */
  getMaxOperandLength: (chain: PlminCfg) => number
  /** True for 画珠训练. The first operand may be too short for a subtraction, and decimals are counted separately. */
  isBeadDrawing?: boolean
}

const decimalCountFields: Field<ChainRecord>[] = ([1, 2] as const).map(length => ({
  at: `plmin.frac.digits.digit${length}`,
  after: `个${length}位小数`,
  kind: 'number',
  min: 0,
  max: 500,
  when: ({ plmin }) => Number(plmin.frac.mode) >= length,
}))

export function createChainFields({ isTeacher, maxCountPerLength, getMaxOperandLength, isBeadDrawing }: ChainFieldOptions): Field<ChainRecord>[] {
  const createLimitGetter = (end: 'min' | 'max') => ({ plmin }: ChainRecord) => isBeadDrawing && end === 'min' ? 0 : getFirstOperandLimits(plmin)[end]
  const countFields = [
    ...operandLengths.slice(1).map(length => ({
      at: `plmin.digits.digit${length}`,
      after: `个${length}位数`,
      kind: 'number',
      min: 0,
      max: maxCountPerLength,
      apart: length === 1,
      when: ({ plmin }: ChainRecord) => length <= getMaxOperandLength(plmin),
    } as const)),
    ...isBeadDrawing ? decimalCountFields : [],
  ]
  return isTeacher
    ? [
        ...countFields,
        { at: 'plmin.frac.mode', row: '小数', kind: 'choice', options: decimalPlaceOptions },
        { at: 'plmin.mode', row: '题型', kind: 'choice', options: typeOptions },
      ]
    : [
        { at: 'plmin.mode', label: '题型', kind: 'cycle', options: typeOptions },
        { at: 'plmin.fdigits', label: '首笔位数', kind: 'number', min: createLimitGetter('min'), max: createLimitGetter('max') },
        { at: 'plmin.frac.mode', label: '小数点', kind: 'cycle', options: decimalPlaceOptions },
        ...countFields,
      ]
}
