/** Reads and marks the number that a child sets on an abacus as an answer. */
import type { BeadStates } from './beads'
import { toPlainNumberText } from '../decimal'
import { convertBeadsToDigit, convertDigitToBeads, decimalRodCount, hasUnitPoint } from './beads'

/** Mark of one bead: 0 = correctly not set, 2 = set by mistake, 3 = missing, 4 = correctly set. */
type BeadMark = 0 | 2 | 3 | 4

/**
 * Returns the indexes of the rods with a unit point (定位点): the last rod or the third rod from the right, and every
 * third rod to its left.
 */
export function findUnitPointRods(rodCount: number, hasPointOnLastRod = false): number[] {
  return Array.from({ length: rodCount }, (_, rod) => rod).filter(rod => hasUnitPoint(rod, rodCount, hasPointOnLastRod ? 0 : decimalRodCount))
}

const readDigits = (rods: BeadStates[]) => rods.map(rod => convertBeadsToDigit(rod) ?? 0).join('')

/** Returns the number that the rods show. The last `decimalCount` rods are decimals. */
export const readNumberFromRods = (rods: BeadStates[], decimalCount: number): string => toPlainNumberText(`${readDigits(rods)}e-${decimalCount}`)

/**
 * Returns every number that the rods can mean: each rod with a unit point can be the units rod, and the child may
 * ignore the decimal point. For example, the digits 000012300 can mean 0.000123, 0.123, 123 or 12300.
 */
export function readPossibleNumbers(rods: BeadStates[], hasPointOnLastRod = false): string[] {
  if (!rods.length)
    return []
  const digits = readDigits(rods)
  const values = findUnitPointRods(rods.length, hasPointOnLastRod).flatMap((unitRod) => {
    const value = toPlainNumberText(`${digits.slice(0, unitRod + 1)}.${digits.slice(unitRod + 1)}0`)
    return [value, toPlainNumberText(value.replace('.', ''))]
  })
  return [...new Set([...values, toPlainNumberText(digits)])]
}

/**
 * Compares the beads with the correct answer and returns one mark for each bead. With `hasDecimals`, the last three
 * rods are decimals. Returns an empty list if the answer doesn't fit on the rods.
 */
export function markRightAndWrongBeads(answer: string | number, rods: BeadStates[], hasDecimals = false): BeadMark[][] {
  const [whole, fraction = ''] = String(answer).split('.') as [string, string?]
  const digits = (hasDecimals ? whole + fraction.padEnd(3, '0') : String(answer)).padStart(rods.length, '0')
  if (digits.length !== rods.length || /\D/.test(digits))
    return []
  return rods.map((rod, index) => convertDigitToBeads(+digits[index]!).map((shouldCount, bead) => shouldCount ? (rod[bead] ? 4 : 3) : (rod[bead] ? 2 : 0)))
}
