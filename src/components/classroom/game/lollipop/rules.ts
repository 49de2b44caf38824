/** 贝壳找珍珠: shells change places, and a child follows the one with the pearl. */
import type { Grid } from '../kit/grid'
import { pick } from '@/utils/random'
import { randomNumBoth } from '@/utils/randomNumbers'

export interface Level extends Grid {
  rows: number
  /** Of one step. */
  seconds: number
}

const level = (perRow: number, rows: number, left: number, top: number, ...seconds: number[]) => seconds.map((seconds): Level => ({ perRow, rows, left, top, seconds }))

export const levels = {
  simple: [
    ...level(3, 1, 280, 300, 1),
    ...level(3, 1, 280, 350, 0.8),
    ...level(4, 1, 280, 350, 0.8),
  ],
  medium: [
    ...level(3, 1, 280, 300, 0.8),
    ...level(3, 1, 280, 350, 0.6),
    ...level(4, 1, 280, 350, 0.6),
    ...level(5, 1, 280, 350, 0.6),
  ],
  difficulties: [
    ...level(3, 1, 280, 300, 0.6),
    ...level(3, 1, 280, 350, 0.55),
    ...level(4, 1, 280, 350, 0.55),
    ...level(5, 1, 280, 350, 0.55, 0.5),
    ...level(3, 2, 450, 200, 0.5, 0.45, 0.4),
    ...level(3, 3, 550, 180, 0.4, 0.35, 0.3, 0.25),
    ...level(4, 3, 480, 200, 0.25, 0.2, 0.18, 0.16),
    ...level(4, 4, 520, 140, 0.16, 0.14, 0.12, 0.1),
    ...level(5, 4, 510, 180, 0.16, 0.14, 0.12, 0.1),
  ],
}
export type Difficulty = keyof typeof levels

export const places = ({ perRow, rows }: Pick<Level, 'perRow' | 'rows'>) => Array.from({ length: perRow * rows }, (_, at) => at)

type Pair = readonly [lower: number, higher: number]

/** Places beside each other, also across a corner. */
export function neighbours({ perRow, rows }: Pick<Level, 'perRow' | 'rows'>): Pair[] {
  const all = places({ perRow, rows })
  const distance = (one: number, other: number) => Math.max(Math.abs(one % perRow - other % perRow), Math.abs(Math.floor(one / perRow) - Math.floor(other / perRow)))
  return all.flatMap(one => all.filter(other => other > one && distance(one, other) === 1).map(other => [one, other] as const))
}

/** The pairs that share no place with an earlier one. */
function apart(pairs: readonly Pair[]) {
  const taken = new Set<number>()
  return pairs.filter((pair) => {
    const isFree = !pair.some(place => taken.has(place))
    if (isFree)
      pair.forEach(place => taken.add(place))
    return isFree
  })
}

/** One step: the result says for each place from where its shell comes. The one at `pearl` always takes part. */
export function mix(level: Pick<Level, 'perRow' | 'rows'>, pearl: number, draws: number): number[] {
  const from = places(level)
  const pairs = neighbours(level)
  const drawn = Array.from({ length: draws }, () => randomNumBoth(0, from.length - 1))
  const pairAt = (place: number) => pick(pairs.filter(pair => pair.includes(place)))
  // In a single row one shell may be handed on over several places, but never back.
  const moves = level.rows > 1 ? apart([...new Set([pearl, ...drawn])].map(pairAt)) : [...new Set([...drawn, pearl])].map(pairAt)
  for (const [lower, higher] of moves) {
    if (from[lower]! < higher)
      [from[lower], from[higher]] = [from[higher]!, from[lower]!]
  }
  return from
}

/** The number of steps, and of draws in each of them. */
export const drawSteps = () => randomNumBoth(10, 16)
