import { shuffle } from '@/utils/random'
import { alternateLongAndShort } from './evenDigitChains'

/** Functions that sort operands by length. The key is the option 多笔排序 in the form. Exams use option 5. */
const sortFunctions: Record<number, (ascendingLengths: number[]) => number[]> = {
  1: shuffle,
  2: (ascendingLengths) => {
    const [longest = 0, ...otherLengths] = [...ascendingLengths].reverse()
    return [longest, ...shuffle(otherLengths)]
  },
  3: ascendingLengths => ascendingLengths,
  4: ascendingLengths => [...ascendingLengths].reverse(),
  5: alternateLongAndShort,
}

export const sortOperandLengths = (lengths: readonly number[], sortOrder: number): number[] => sortFunctions[sortOrder]!([...lengths].sort((a, b) => a - b))
