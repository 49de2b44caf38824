/** 舒尔特方格: numbers in disorder, to be found from 1 upwards as fast as a child can. */
import { shuffle } from '@/utils/random'

/** Numbers in a row, and rows. */
export const sizes = [3, 4, 5] as const
export type Size = typeof sizes[number]

export class Table {
  readonly numbers: readonly number[]
  #found = 0

  constructor(size: Size) {
    this.numbers = shuffle(Array.from({ length: size * size }, (_, i) => i + 1))
  }

  /** Whether this number is the next one. */
  find(number: number) {
    const isNext = number === this.#found + 1
    if (isNext)
      this.#found = number
    return isNext
  }

  get isWon() {
    return this.#found === this.numbers.length
  }
}
