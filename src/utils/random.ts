/** Every random choice of the program starts here, so that a test can fix them all. */
let source: () => number = Math.random

/** A number from 0 up to, not including, 1. */
export const draw = () => source()

/** Replaces the source of random numbers; without an argument the platform's own comes back. */
export function drawFrom(next: () => number = Math.random) {
  source = next
}

/** A whole number from `low` to `high`, both included. */
export const randomInt = (low: number, high: number) => low + Math.floor(draw() * (high - low + 1))

/** One entry of a list that is not empty. */
export const pick = <T>(list: readonly T[]): T => list[Math.floor(draw() * list.length)]!

export function shuffle<T>(list: readonly T[]): T[] {
  const mixed = [...list]
  for (let last = mixed.length - 1; last > 0; last--) {
    const other = Math.floor(draw() * (last + 1));
    [mixed[last], mixed[other]] = [mixed[other]!, mixed[last]!]
  }
  return mixed
}

/** `count` different entries, or all of them when there are fewer. */
export const sample = <T>(list: readonly T[], count: number): T[] => shuffle(list).slice(0, count)

/** Deals the entries in random order, and all of them before any comes again. */
export function dealer<T>(entries: readonly T[]) {
  let deck: T[] = []
  return () => {
    if (!deck.length)
      deck = shuffle(entries)
    return deck.pop()!
  }
}

/** A repeatable source for tests and benchmarks. */
export function seeded(seed: number) {
  return () => {
    seed = (seed + 0x6D2B79F5) | 0
    let t = Math.imul(seed ^ (seed >>> 15), 1 | seed)
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296
  }
}
