/** Fields for an addition and subtraction chain: how many operands of each length it has, its type and its decimals. */
import type { Field } from './form'
import type { DigitCounts, PlminCfg } from '@/config/dataConfig/params'
import { sum } from 'es-toolkit'
import { countsOf, lengths } from '@/utils/questions/counts'
import { bounded } from '@/utils/stepper'
import { listed } from './options'
import { noNumbers, tooFew } from './questions'

export const places = listed(['0', '整'], ['1', '1'], ['2', '2'])
const typeOptions = listed(['plus', '连加'], ['plmin', '加减'], ['com', '综合'], ['minus', '连减'])

interface ChainRecord { plmin: PlminCfg }

export const countOf = ({ digits }: PlminCfg): number => sum(countsOf(digits))

export function refusalOf(chain: PlminCfg): string | undefined {
  const count = countOf(chain)
  if (!count)
    return noNumbers
  if (chain.mode === 'plmin' && count < 2)
    return tooFew('减法', 2)
}

/** Returns how many digits the first operand needs, so that all other operands can be subtracted from it. */
function calculateFirstOperandLength(digits: DigitCounts): number {
  const counts = countsOf(digits)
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
export function settleFirst(chain: PlminCfg, changed: string, growsWithOthers = true): void {
  if (changed === 'plmin.mode' && chain.mode !== 'minus')
    chain.fdigits = 0
  if (chain.mode === 'minus' && growsWithOthers)
    chain.fdigits = bounded(chain.fdigits, getFirstOperandLimits(chain))
}

interface ChainFieldOptions {
  /** True for the teacher edition. It shows the chain types as a list below the operand counts. */
  teacher: boolean
  /** The maximum number of operands of each length. */
  most: number
  /** Returns the maximum length of an operand, in digits. */
  longest: (chain: PlminCfg) => number
  /** True for 画珠训练. The first operand may be too short for a subtraction, and decimals are counted separately. */
  drawn?: boolean
}

const decimalCountFields: Field<ChainRecord>[] = ([1, 2] as const).map(length => ({
  at: `plmin.frac.digits.digit${length}`,
  after: `个${length}位小数`,
  kind: 'number',
  min: 0,
  max: 500,
  when: ({ plmin }) => Number(plmin.frac.mode) >= length,
}))

export function chainFields({ teacher: isTeacher, most: maxCountPerLength, longest: getMaxOperandLength, drawn: isBeadDrawing }: ChainFieldOptions): Field<ChainRecord>[] {
  const createLimitGetter = (end: 'min' | 'max') => ({ plmin }: ChainRecord) => isBeadDrawing && end === 'min' ? 0 : getFirstOperandLimits(plmin)[end]
  const countFields = [
    ...lengths.slice(1).map(length => ({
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
        { at: 'plmin.frac.mode', row: '小数', kind: 'choice', options: places },
        { at: 'plmin.mode', row: '题型', kind: 'choice', options: typeOptions },
      ]
    : [
        { at: 'plmin.mode', label: '题型', kind: 'cycle', options: typeOptions },
        { at: 'plmin.fdigits', label: '首笔位数', kind: 'number', min: createLimitGetter('min'), max: createLimitGetter('max') },
        { at: 'plmin.frac.mode', label: '小数点', kind: 'cycle', options: places },
        ...countFields,
      ]
}
