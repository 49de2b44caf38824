/** Generates the digits of the operands in add-subtract questions. */
import { generateRandomDigits } from '@/utils/questions/randomDigits'
import { shuffle } from '@/utils/random'

/** Returns the digits of an operand. */
export type GetDigits = (digitCount: number) => string

/** Generates the operands of a question. If it compares several drafts, it calls `startDraft` for each of them. */
type GenerateOperands = (startDraft: () => GetDigits) => bigint[]

const oneToNine = [...'123456789']

/**
 * Returns a function that calls `generateOperands` and returns its result. If `isBalanced` is true (均匀), the results
 * together contain all digits from 1 to 9 about equally often. Otherwise, the digits are random (随机).
 */
export function createDigitGenerator(isBalanced: boolean): (generateOperands: GenerateOperands) => bigint[] {
  if (!isBalanced) {
    const getRandomDigits: GetDigits = digitCount => generateRandomDigits(digitCount, 0)
    return generateOperands => generateOperands(() => getRandomDigits)
  }

  const useCounts: Record<string, number> = Object.fromEntries(oneToNine.map(digit => [digit, 0]))
  return (generateOperands) => {
    const operands = generateOperands(() => startBalancedDraft(useCounts))
    for (const digit of operands.join('').replace(/[-0]/g, ''))
      useCounts[digit]++
    return operands
  }
}

/** Begins with the digits that were used less often than others. After that, uses each digit once per round. */
function startBalancedDraft(useCounts: Readonly<Record<string, number>>): GetDigits {
  const maxUseCount = Math.max(...Object.values(useCounts))
  const rareDigits = oneToNine.flatMap(digit => Array.from<string>({ length: maxUseCount - useCounts[digit] }).fill(digit))
  let remainingDigits = shuffle(rareDigits)
  return (digitCount) => {
    let digits = ''
    while (digits.length < digitCount) {
      if (!remainingDigits.length)
        remainingDigits = shuffle(oneToNine)
      digits += remainingDigits.pop()
    }
    return digits
  }
}
