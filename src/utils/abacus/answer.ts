/** Numbers that a student sets bead by bead: what they can mean, and which beads are right. */
import type { Layout } from './beads'
import { plain } from '../decimal'
import { beads, decimalRods, digitOf, isUnitRod } from './beads'

/** Of one bead: neither wanted nor set, set without need, wanted but not set, right. */
type Mark = 0 | 2 | 3 | 4

/** The rods that may be the units rod. A student who sets decimals leaves two rods for them. */
export function unitRods(count: number, singleDigitActive = false): number[] {
  return Array.from({ length: count }, (_, rod) => rod).filter(rod => isUnitRod(rod, count, singleDigitActive ? 0 : decimalRods))
}

const digitsOf = (rods: Layout[]) => rods.map(rod => digitOf(rod) ?? 0).join('')

/** The number that the beads stand for when `places` rods stand to the right of the units. */
export const reading = (rods: Layout[], places: number) => plain(`${digitsOf(rods)}e-${places}`)

/** Every number that the beads can stand for, as texts: for each possible units rod with its point and without, and last without any. */
export function readings(rods: Layout[], singleDigitActive = false): string[] {
  if (!rods.length)
    return []
  const digits = digitsOf(rods)
  const values = unitRods(rods.length, singleDigitActive).flatMap((unit) => {
    const value = plain(`${digits.slice(0, unit + 1)}.${digits.slice(unit + 1)}0`)
    return [value, plain(value.replace('.', ''))]
  })
  return [...new Set([...values, plain(digits)])]
}

/**
 * The marks of every bead of an answer row. With `decimal` three rods stand to the right of the units.
 * None when the wanted number does not fit on the rods.
 */
export function marks(wanted: string | number, rods: Layout[], decimal = false): Mark[][] {
  const [whole, fraction = ''] = String(wanted).split('.') as [string, string?]
  const digits = (decimal ? whole + fraction.padEnd(3, '0') : String(wanted)).padStart(rods.length, '0')
  if (digits.length !== rods.length || /\D/.test(digits))
    return []
  return rods.map((rod, at) => beads(+digits[at]!).map((want, bead) => want ? (rod[bead] ? 4 : 3) : (rod[bead] ? 2 : 0)))
}
