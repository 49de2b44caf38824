/** Checks whether a formula can be practised with the requested numbers of digits, before a question is generated. */
import type { OperandRequirements } from '../formulaRule'
import { sum } from 'es-toolkit'

/** Start of all error messages about an impossible request. For such a request, another attempt would fail too. */
const messagePrefix = '预检程序提示'

/**
 * Throws an error if the formula can't be practised with these operands. `digitCounts` is the number of digits of each
 * operand.
 */
export function assertMixedDigitCountsAllowed({ param2DigitsLimits, param2AvgLimits }: OperandRequirements, digitCounts: readonly number[]): void {
  if (!param2DigitsLimits)
    return
  const unusedDigitCounts = [...digitCounts]
  for (const [digits, count] of [...param2DigitsLimits].sort(([a], [b]) => a - b)) {
    for (let found = 0; found < count; found++) {
      const index = unusedDigitCounts.findIndex(digitCount => digitCount >= digits)
      if (index < 0)
        throw new Error(`${messagePrefix}：参数2下至少有${count}口${digits}位数`)
      unusedDigitCounts.splice(index, 1)
    }
  }
  if (param2AvgLimits && param2AvgLimits > sum(digitCounts) / digitCounts.length)
    throw new Error(`${messagePrefix}：在参数2下，位数个数乘位数之和的均值不能小于${param2AvgLimits}`)
}

/** Throws an error if the formula can't be practised with `operandCount` operands of `digitsPerOperand` digits each. */
export function assertEqualDigitCountsAllowed({ param1DigitsLimits = [] }: OperandRequirements, operandCount: number, digitsPerOperand: number): void {
  if (!operandCount)
    throw new Error(`${messagePrefix}：口数不能为0`)
  for (const [, minOperands] of param1DigitsLimits.filter(([digits]) => digits === digitsPerOperand)) {
    if (minOperands < 0)
      throw new Error(`${messagePrefix}：在参数1下，不能用${digitsPerOperand}位出题`)
    if (operandCount < minOperands)
      throw new Error(`${messagePrefix}：在参数1 或者使用同位下，用${digitsPerOperand}位出题至少要有${minOperands}口`)
  }
}
