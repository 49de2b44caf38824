/** 找不同: two pictures that look alike, but for some places. */
import { sample } from '@/utils/random'

/** So many differences there are to find. */
export const levels = { primary: 3, intermediate: 5, advanced: 8 }
export type Level = keyof typeof levels

/** Of all places where a picture can differ, those where it does this time. */
export class Search<Place> {
  readonly #left: Set<Place>

  constructor(places: readonly Place[], level: Level) {
    this.#left = new Set(sample(places, levels[level]))
  }

  get left(): readonly Place[] {
    return [...this.#left]
  }

  /** Whether there was still a difference. */
  find(place: Place) {
    return this.#left.delete(place)
  }

  get isWon() {
    return !this.#left.size
  }
}
