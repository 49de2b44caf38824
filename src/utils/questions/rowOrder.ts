import { shuffle } from '@/utils/random'
import { alternating } from './plmin2'

/** 多笔排序, by its code. The largest number comes first in the second; the last alternates long and short rows as exams do. */
const orders: Record<number, (lengths: number[]) => number[]> = {
  1: shuffle,
  2: (lengths) => {
    const [longest = 0, ...rest] = [...lengths].reverse()
    return [longest, ...shuffle(rest)]
  },
  3: lengths => lengths,
  4: lengths => [...lengths].reverse(),
  5: alternating,
}

/** The lengths of the rows in the order of the sort code; they are given in any order. */
export const ordered = (lengths: readonly number[], sort: number) => orders[sort]!([...lengths].sort((a, b) => a - b))
