/** Generates the operands of add-subtract questions from random or balanced digits. */
import { generateRandomDigits } from '@/utils/questions/randomDigits'
import { shuffle } from '@/utils/random'

/** Changes the digits of an operand, for example to make them all equal. */
export type DigitPattern = (digits: string) => string

/** The operands for all questions of a request. */
interface OperandGenerator {
  /** Returns the function that generates the positive operands for one draft of a question. */
  startDraft: () => (digitCount: number) => bigint
  /** Counts the digits of a finished question, so that the next questions prefer other digits. */
  countUsedDigits: (operands: readonly bigint[]) => void
}

/** 均匀 (balanced): all digits from 1 to 9 are used about equally often. 随机 (random): each digit is random. */
type DigitDistribution = 'balanced' | 'random'

const oneToNine = [...'123456789']

const getRandomDigits = (digitCount: number) => generateRandomDigits(digitCount, 0)

/** `choosePattern` is called for each operand. */
export function createOperandGenerator(distribution: DigitDistribution, choosePattern: () => DigitPattern): OperandGenerator {
  const useCounts: Record<string, number> = Object.fromEntries(oneToNine.map(digit => [digit, 0]))
  return {
    startDraft: () => {
      const getDigits = distribution === 'balanced' ? startBalancedDigits(useCounts) : getRandomDigits
      return (digitCount) => {
        const applyPattern = choosePattern()
        return BigInt(applyPattern(getDigits(digitCount)))
      }
    },
    countUsedDigits: (operands) => {
      for (const digit of operands.join('').replace(/[-0]/g, ''))
        useCounts[digit]!++
    },
  }
}

/**
 * Returns a function that returns the next digits. It begins with the digits that were used less often than others.
 * After that, it uses each digit once per round.
 */
function startBalancedDigits(useCounts: Readonly<Record<string, number>>): (digitCount: number) => string {
  const maxUseCount = Math.max(...Object.values(useCounts))
  const rareDigits = oneToNine.flatMap(digit => Array.from<string>({ length: maxUseCount - useCounts[digit]! }).fill(digit))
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
