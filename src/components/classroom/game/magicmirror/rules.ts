/** 找不同: the child compares two similar pictures and must find all differences. */
import { sample } from '@/utils/random'

/** The number of differences that the child must find in each level. */
export const levels = { primary: 3, intermediate: 5, advanced: 8 }
export type Level = keyof typeof levels

/** Chooses some of the possible differences at random, and remembers which of them the child hasn't found yet. */
export class Search<Difference> {
  readonly #remaining: Set<Difference>

  constructor(possibleDifferences: readonly Difference[], level: Level) {
    this.#remaining = new Set(sample(possibleDifferences, levels[level]))
  }

  get left(): readonly Difference[] {
    return [...this.#remaining]
  }

  /** Marks a difference as found. Returns false if the child has found this difference before. */
  find(difference: Difference): boolean {
    return this.#remaining.delete(difference)
  }

  get isWon(): boolean {
    return !this.#remaining.size
  }
}
