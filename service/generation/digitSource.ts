/** Chooses the digits of the operands in a chain. */
import { digits } from '@/utils/questions/digits'
import { shuffle } from '@/utils/random'
import { choice } from './body'

interface DigitSource {
  /** Starts a draft of a question. Returns a function that returns the digits of the next operand. */
  draft: () => (length: number) => string
  /** Counts the digits of a question. Must not be called for drafts that aren't used as a question. */
  asked: (operands: readonly bigint[]) => void
}

const oneToNine = [...'123456789']

/** Creates a digit source for 均匀 (balanced) questions: they use all digits from 1 to 9 about equally often. */
export function evenly(): DigitSource {
  const useCounts: Record<string, number> = Object.fromEntries(oneToNine.map(digit => [digit, 0]))
  return {
    draft: () => {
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
    asked: (operands) => {
      for (const digit of operands.join('').replace(/[-0]/g, ''))
        useCounts[digit]++
    },
  }
}

const randomDigitSource: DigitSource = { draft: () => length => digits(length, 0), asked: () => {} }

/** Creates the digit source for a code: 1 is 均匀 (all digits equally often), 2 is 随机 (random digits). */
export const digitSource = (code: unknown): DigitSource => choice(code, 2) === 1 ? evenly() : randomDigitSource
