/** The source of all random numbers of the application. A test can replace it to get predictable results. */
let randomSource: () => number = Math.random

/** Returns a random number from 0 to 1. 0 is included, 1 isn't. */
export const randomFraction = (): number => randomSource()

/** Replaces the source of random numbers. Without an argument, restores `Math.random`. */
export function setRandomSource(newSource: () => number = Math.random): void {
  randomSource = newSource
}

/** Returns a random whole number from `min` to `max`, both included. */
export const randomInt = (min: number, max: number): number => min + Math.floor(randomFraction() * (max - min + 1))

/** Returns a random entry, or undefined if the list is empty. */
export const pickRandomOrUndefined = <T>(list: readonly T[]): T | undefined => list[Math.floor(randomFraction() * list.length)]

/** Returns a random entry. The list must not be empty. */
export const pickRandom = <T>(list: readonly T[]): T => pickRandomOrUndefined(list)!

export function shuffle<T>(list: readonly T[]): T[] {
  const shuffled = [...list]
  for (let last = shuffled.length - 1; last > 0; last--) {
    const other = Math.floor(randomFraction() * (last + 1));
    [shuffled[last], shuffled[other]] = [shuffled[other]!, shuffled[last]!]
  }
  return shuffled
}

/** Returns `count` different random entries, or all entries if the list is shorter. */
export const pickRandomItems = <T>(list: readonly T[], count: number): T[] => shuffle(list).slice(0, count)

/** Returns a function that returns a random entry. No entry is repeated until all entries have been returned. */
export function createNonRepeatingPicker<T>(entries: readonly T[]): () => T {
  let remaining: T[] = []
  return () => {
    if (!remaining.length)
      remaining = shuffle(entries)
    return remaining.pop()!
  }
}

/** Returns a random source that always produces the same numbers for the same seed. */
export function createSeededRandom(seed: number): () => number {
  return () => {
    seed = (seed + 0x6D2B79F5) | 0
    let t = Math.imul(seed ^ (seed >>> 15), 1 | seed)
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296
  }
}
