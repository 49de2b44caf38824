/** Chooses the digits of the operands in a chain. */
import { generateDigits } from '@/utils/questions/randomDigits'
import { shuffle } from '@/utils/random'
import { readOptionCode } from './requestFields'

interface DigitSource {
  /** Starts a draft of a question. Returns a function that returns the digits of the next operand. */
  startDraft: () => (length: number) => string
  /** Counts the digits of a question. Must not be called for drafts that aren't used as a question. */
  countUsedDigits: (operands: readonly bigint[]) => void
}

const oneToNine = [...'123456789']

/** Creates a digit source for 均匀 (balanced) questions: they use all digits from 1 to 9 about equally often. */
export function createBalancedDigitSource(): DigitSource {
  const useCounts: Record<string, number> = Object.fromEntries(oneToNine.map(digit => [digit, 0]))
  return {
    startDraft: () => {
      const maxUseCount = Math.max(...oneToNine.map(digit => useCounts[digit]))
      // Start with the digits that were used less often than others. After that, use each digit once per round.
      let remainingDigits = shuffle(oneToNine.flatMap(digit =>
        Array.from<string>({ length: maxUseCount - useCounts[digit] }).fill(digit)))
      return length => Array.from({ length }, () => {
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

const randomDigitSource: DigitSource = { startDraft: () => length => generateDigits(length, 0), countUsedDigits: () => {} }

/** Creates the digit source for a code: 1 is 均匀 (all digits equally often), 2 is 随机 (random digits). */
export const createDigitSource = (code: unknown): DigitSource => readOptionCode(code, 2) === 1 ? createBalancedDigitSource() : randomDigitSource
