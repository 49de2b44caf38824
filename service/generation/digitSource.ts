/** Where the digits of a chain's numbers come from. */
import { digits } from '@/utils/questions/digits'
import { shuffle } from '@/utils/random'
import { choice } from './body'

interface DigitSource {
  /** So many digits, for one draft of a question. */
  draft: () => (length: number) => string
  /** This draft is asked. */
  asked: (rows: readonly bigint[]) => void
}

const oneToNine = [...'123456789']

/** 均匀: over a whole set every digit from 1 to 9 comes as often as the others, whatever drafts are thrown away. */
export function evenly(): DigitSource {
  const used: Record<string, number> = Object.fromEntries(oneToNine.map(digit => [digit, 0]))
  return {
    draft: () => {
      const most = Math.max(...oneToNine.map(digit => used[digit]))
      // First those that are behind, then all in rounds.
      let bag = shuffle(oneToNine.flatMap(digit => Array.from<string>({ length: most - used[digit] }).fill(digit)))
      return length => Array.from({ length }, () => {
        if (!bag.length)
          bag = shuffle(oneToNine)
        return bag.pop()
      }).join('')
    },
    asked: (rows) => {
      for (const digit of rows.join('').replace(/[-0]/g, ''))
        used[digit]++
    },
  }
}

/** 随机: any digits. */
const anyhow: DigitSource = { draft: () => length => digits(length, 0), asked: () => {} }

export const digitSource = (code: unknown) => choice(code, 2) === 1 ? evenly() : anyhow
