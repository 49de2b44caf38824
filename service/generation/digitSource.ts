/** Where the digits of a chain's numbers come from. */
import { range } from 'es-toolkit'
import { digits } from '@/utils/questions/digits'
import { pick } from '@/utils/random'
import { choice } from './body'

interface DigitSource {
  /** So many digits, for one draft of a question. */
  draft: () => (length: number) => string
  /** This draft is asked. */
  asked: (rows: readonly bigint[]) => void
}

/** 均匀: over a whole set every digit from 1 to 9 comes as often as the others, whatever drafts are thrown away. */
export function evenly(): DigitSource {
  const used = range(10).map(() => 0)
  return {
    draft: () => {
      const counts = [...used]
      return length => range(length).map(() => {
        const least = Math.min(...counts.slice(1))
        const digit = pick(range(1, 10).filter(digit => counts[digit] === least))
        counts[digit]!++
        return digit
      }).join('')
    },
    asked: rows => [...rows.join('').replaceAll('-', '')].forEach(digit => used[Number(digit)]!++),
  }
}

/** 随机: any digits. */
const anyhow: DigitSource = { draft: () => length => digits(length, 0), asked: () => {} }

export const digitSource = (code: unknown) => choice(code, 2) === 1 ? evenly() : anyhow
