/** 舒尔特方格 (Schulte table): the child taps shuffled numbers in order, beginning with 1, as fast as possible. */
import { shuffle } from '@/utils/random'

/** The number of rows, which is also the number of columns. */
export const tableSizes = [3, 4, 5] as const
export type TableSize = typeof tableSizes[number]

export class NumberTable {
  readonly numbers: readonly number[]
  #lastFoundNumber = 0

  constructor(size: TableSize) {
    this.numbers = shuffle(Array.from({ length: size * size }, (_, index) => index + 1))
  }

  /** Marks a number as found, but only if it is the next number in ascending order. Returns whether it was. */
  markAsFound(number: number): boolean {
    const isNext = number === this.#lastFoundNumber + 1
    if (isNext)
      this.#lastFoundNumber = number
    return isNext
  }

  get areAllNumbersFound(): boolean {
    return this.#lastFoundNumber === this.numbers.length
  }
}
