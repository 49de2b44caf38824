/** 找不同 (find the differences): the child compares two similar pictures and must find all differences. */
import { pickRandomItems } from '@/utils/random'

/** The number of differences that the child must find in each level. */
export const differenceCounts = { primary: 3, intermediate: 5, advanced: 8 }
export type Level = keyof typeof differenceCounts

/** Chooses some of the possible differences at random, and remembers which of them the child hasn't found yet. */
export class DifferenceSearch<Difference> {
  readonly #remaining: Set<Difference>

  constructor(possibleDifferences: readonly Difference[], level: Level) {
    this.#remaining = new Set(pickRandomItems(possibleDifferences, differenceCounts[level]))
  }

  get remainingDifferences(): readonly Difference[] {
    return [...this.#remaining]
  }

  /** Marks a difference as found. Returns whether it was one of the remaining differences. */
  markAsFound(difference: Difference): boolean {
    return this.#remaining.delete(difference)
  }

  get areAllDifferencesFound(): boolean {
    return !this.#remaining.size
  }
}
