/**
 * An abacus rod holds one heaven bead, worth five, above the beam and four earth beads, worth one each, below it.
 * A layout tells of the five whether they lie against the beam and count: heaven first, then the earth beads from
 * the beam outward.
 */
export type Layout = (0 | 1)[]

export const beads = (digit: number): Layout => [digit >= 5, ...[1, 2, 3, 4].map(bead => digit % 5 >= bead)].map(set => set ? 1 : 0)

/** The digit that a layout shows; none when a bead counts while one nearer the beam does not. */
export function digitOf(layout: Layout): number | undefined {
  const digit = layout.reduce<number>((sum, set, bead) => sum + set * (bead ? 1 : 5), 0)
  return beads(digit).every((set, bead) => set === layout[bead]) ? digit : undefined
}

/** The rods to the right of the units, where an abacus has room for decimals. */
export const decimalRods = 2

/** Unit points mark the units rod and every third one to its left. `places` rods stand to the right of the units. */
export function isUnitRod(rod: number, count: number, places: number) {
  const left = count - 1 - places - rod
  return left >= 0 && left % 3 === 0
}

/** The layout after a tap on a bead: the heaven bead turns, an earth bead becomes the last that counts or, if it was that, none does. */
export function tapped(layout: Layout, bead: number): Layout {
  const digit = digitOf(layout) ?? 0
  const ones = digit % 5
  return beads(bead === 0 ? (digit + 5) % 10 : digit - ones + (bead === ones ? 0 : bead))
}

/** The beads that move with a dragged one: itself and those it pushes. */
export function pushed(digit: number, bead: number): number[] {
  const ones = digit % 5
  if (bead === 0)
    return [0]
  return [1, 2, 3, 4].filter(other => bead > ones ? other > ones && other <= bead : other >= bead && other <= ones)
}
