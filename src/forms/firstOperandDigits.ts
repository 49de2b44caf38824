/**
 * The number of digits of the first operand (`fdigits`) in add-subtract questions. In 连减 (only subtractions), all other
 * operands are subtracted from the first operand, so it must be large enough.
 */
import type { PlminCfg } from '@/config/dataConfig/generatorSettings'
import { sum } from 'es-toolkit'
import { convertDigitCountsToList } from '@/utils/questions/digitCounts'
import { clampToRange } from '@/utils/stepper'

/** Returns how many digits the sum of the operands has if all their digits are 9. */
function countDigitsOfLargestSum(operandCounts: readonly number[]): number {
  let largestSum = 0n
  for (const [index, operandCount] of operandCounts.entries()) {
    const largestOperand = 10n ** BigInt(index + 1) - 1n
    largestSum += BigInt(operandCount) * largestOperand
  }
  return String(largestSum).length
}

/** Estimates how many digits the sum of the operands has. The estimate often contains a spare digit. */
function estimateDigitsOfSum(operandCounts: readonly number[]): number {
  let estimate = 0
  for (const [index, operandCount] of operandCounts.entries()) {
    if (!operandCount)
      continue
    // About 1.7 for five one-digit operands, because their sum is below 50.
    const digitCount = index + 1 + Math.log10(operandCount)
    // If there are shorter operands too, their sum can add one more digit.
    if (digitCount > estimate)
      estimate = estimate ? digitCount + 1 : digitCount
  }
  return Math.ceil(estimate)
}

/** Returns how many digits the first operand can have. */
export function getFirstOperandDigitCountLimits({ mode, digits }: PlminCfg): { min: number, max: number } {
  const operandCounts = convertDigitCountsToList(digits)
  if (mode !== 'minus' || !sum(operandCounts))
    return { min: 0, max: 8 }
  // The estimate can be too low, for example for one operand with 1, one with 2 and one with 3 digits.
  const min = Math.max(estimateDigitsOfSum(operandCounts), countDigitsOfLargestSum(operandCounts))
  return { min, max: Math.max(8, min) }
}

/** Resets the number when the user selects another type of question than 连减. */
export function resetFirstOperandDigitCount(settings: PlminCfg, changedPath: string): void {
  if (changedPath === 'plmin.mode' && settings.mode !== 'minus')
    settings.fdigits = 0
}

/** In 连减, keeps the number within its limits. So it grows if the other operands need a larger first operand. */
export function clampFirstOperandDigitCount(settings: PlminCfg): void {
  if (settings.mode === 'minus')
    settings.fdigits = clampToRange(settings.fdigits, getFirstOperandDigitCountLimits(settings))
}
