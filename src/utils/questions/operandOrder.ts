import { shuffle } from '@/utils/random'

/** Returns the largest number, the smallest, the second largest, and so on: [1, 2, 3, 4] becomes [4, 1, 3, 2]. */
export function alternateLargestAndSmallest(ascendingNumbers: readonly number[]): number[] {
  const remainingNumbers = [...ascendingNumbers]
  return ascendingNumbers.map((_, index) => (index % 2 ? remainingNumbers.shift() : remainingNumbers.pop())!)
}

/**
 * Functions that sort operands by their number of digits. The key is the option of 多笔排序 (operand order) in the form.
 * Option 2 begins with the longest operand. Option 5 is the order in exams.
 */
const sortFunctions: Record<number, (ascendingDigitCounts: number[]) => number[]> = {
  1: shuffle,
  2: (ascendingDigitCounts) => {
    const [longest = 0, ...otherDigitCounts] = [...ascendingDigitCounts].reverse()
    return [longest, ...shuffle(otherDigitCounts)]
  },
  3: ascendingDigitCounts => ascendingDigitCounts,
  4: ascendingDigitCounts => [...ascendingDigitCounts].reverse(),
  5: alternateLargestAndSmallest,
}

export const sortOperandDigitCounts = (digitCounts: readonly number[], sortOrder: number): number[] => sortFunctions[sortOrder]!([...digitCounts].sort((a, b) => a - b))
