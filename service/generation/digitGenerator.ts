/** Generates the digits of the operands in add-subtract questions. */
import { generateRandomDigits } from '@/utils/questions/randomDigits'
import { shuffle } from '@/utils/random'
import { readOptionCode } from './requestFields'

interface DigitGenerator {
  /** Starts a draft of a question. Returns a function that generates the digits of an operand. */
  startDraft: () => (digitCount: number) => string
  /** Counts the digits of a finished question. Must not be called for drafts that are thrown away. */
  countUsedDigits: (operands: readonly bigint[]) => void
}

const oneToNine = [...'123456789']

/** Creates a generator for 均匀 (balanced) question sets: they contain all digits from 1 to 9 about equally often. */
export function createBalancedDigitGenerator(): DigitGenerator {
  const useCounts: Record<string, number> = Object.fromEntries(oneToNine.map(digit => [digit, 0]))
  return {
    startDraft: () => {
      const maxUseCount = Math.max(...oneToNine.map(digit => useCounts[digit]))
      // Start with the digits that were used less often than others. After that, use each digit once per round.
      let remainingDigits = shuffle(oneToNine.flatMap(digit =>
        Array.from<string>({ length: maxUseCount - useCounts[digit] }).fill(digit)))
      return digitCount => Array.from({ length: digitCount }, () => {
        if (!remainingDigits.length)
          remainingDigits = shuffle(oneToNine)
        return remainingDigits.pop()
      }).join('')
    },
    countUsedDigits: (operands) => {
      for (const digit of operands.join('').replace(/[-0]/g, ''))
        useCounts[digit]++
    },
  }
}

const randomDigitGenerator: DigitGenerator = { startDraft: () => digitCount => generateRandomDigits(digitCount, 0), countUsedDigits: () => {} }

/** `distributionCode` 1: 均匀 (all digits from 1 to 9 equally often). 2: 随机 (random digits). */
export const createDigitGenerator = (distributionCode: unknown): DigitGenerator => readOptionCode(distributionCode, 2) === 1 ? createBalancedDigitGenerator() : randomDigitGenerator
