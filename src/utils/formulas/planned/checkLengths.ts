/** Checks whether a formula can be practised with operands of the requested lengths, before a question is generated. */
import type { OperandRequirements } from '../formulaRule'
import { sum } from 'es-toolkit'

/** Start of all error messages about an impossible request. For such a request, another attempt would fail too. */
const messagePrefix = '预检程序提示'

/** Throws an error if the formula can't be practised with operands of these lengths. */
export function assertMixedLengthsAllowed({ param2DigitsLimits, param2AvgLimits }: OperandRequirements, lengths: readonly number[]): void {
  if (!param2DigitsLimits)
    return
  const unusedLengths = [...lengths]
  for (const [digits, count] of [...param2DigitsLimits].sort(([a], [b]) => a - b)) {
    for (let found = 0; found < count; found++) {
      const index = unusedLengths.findIndex(length => length >= digits)
      if (index < 0)
        throw new Error(`${messagePrefix}：参数2下至少有${count}口${digits}位数`)
      unusedLengths.splice(index, 1)
    }
  }
  if (param2AvgLimits && param2AvgLimits > sum(lengths) / lengths.length)
    throw new Error(`${messagePrefix}：在参数2下，位数个数乘位数之和的均值不能小于${param2AvgLimits}`)
}

/** Throws an error if the formula can't be practised with `operandCount` operands of `digits` digits each. */
export function assertEqualLengthsAllowed({ param1DigitsLimits = [] }: OperandRequirements, operandCount: number, digits: number): void {
  if (!operandCount)
    throw new Error(`${messagePrefix}：口数不能为0`)
  for (const [, minOperands] of param1DigitsLimits.filter(([limitedDigits]) => limitedDigits === digits)) {
    if (minOperands < 0)
      throw new Error(`${messagePrefix}：在参数1下，不能用${digits}位出题`)
    if (operandCount < minOperands)
      throw new Error(`${messagePrefix}：在参数1 或者使用同位下，用${digits}位出题至少要有${minOperands}口`)
  }
}
