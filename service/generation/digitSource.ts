/** Generates the digits of the operands in add-subtract questions. */
import { generateRandomDigits } from '@/utils/questions/randomDigits'
import { shuffle } from '@/utils/random'

/** Returns the digits of an operand. */
export type GetDigits = (digitCount: number) => string

/** The digits for all questions of a request. */
interface DigitSource {
  /** Returns the function that generates the digits for one draft of a question. */
  startDraft: () => GetDigits
  /** Counts the digits of a finished question, so that the next questions prefer other digits. */
  countUsedDigits: (operands: readonly bigint[]) => void
}

/** 均匀 (balanced): all digits from 1 to 9 are used about equally often. 随机 (random): each digit is random. */
type DigitDistribution = 'balanced' | 'random'

const oneToNine = [...'123456789']

const getRandomDigits: GetDigits = digitCount => generateRandomDigits(digitCount, 0)

export function createDigitSource(distribution: DigitDistribution): DigitSource {
  const useCounts: Record<string, number> = Object.fromEntries(oneToNine.map(digit => [digit, 0]))
  return {
    startDraft: () => distribution === 'balanced' ? startBalancedDraft(useCounts) : getRandomDigits,
    countUsedDigits: (operands) => {
      for (const digit of operands.join('').replace(/[-0]/g, ''))
        useCounts[digit]++
    },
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
