/** Chooses which operands are subtracted in add-subtract questions with both operations (加减). */
import { getStrokeMinusSetting } from '@/utils/questions/plmin'
import { randomFraction } from '@/utils/random'
import { generatePreferredValue } from './generateAcceptedQuestion'

/**
 * Generates positive operands, and makes some of them negative. If all stay positive, tries again up to 50 times,
 * because other operands or another order may allow a subtraction.
 */
export function generateOperandsWithMixedSigns(generatePositiveOperands: () => bigint[]): bigint[] {
  const generateOperands = () => makeSomeOperandsNegative(generatePositiveOperands())
  const hasSubtraction = (operands: bigint[]) => operands.some(operand => operand < 0n)
  return generatePreferredValue(generateOperands, hasSubtraction, 50)
}

/** Makes up to about 30 % of the operands negative. An operand stays positive if the total before it is too small. */
function makeSomeOperandsNegative(operands: bigint[]): bigint[] {
  const [firstOperand = 0n, ...otherOperands] = operands
  const signedOperands = [firstOperand]
  let total = firstOperand
  let remainingSubtractions = getStrokeMinusSetting(operands.length)
  for (const [index, operand] of otherOperands.entries()) {
    const remainingOperands = otherOperands.length - index
    // The total may be 0 between two operands, but not at the end.
    const minTotal = remainingOperands === 1 ? 1n : 0n
    const canBeSubtracted = remainingSubtractions > 0 && total - operand >= minTotal
    const isSubtracted = canBeSubtracted && randomFraction() < remainingSubtractions / remainingOperands
    if (isSubtracted)
      remainingSubtractions--
    const signedOperand = isSubtracted ? -operand : operand
    signedOperands.push(signedOperand)
    total += signedOperand
  }
  return signedOperands
}
