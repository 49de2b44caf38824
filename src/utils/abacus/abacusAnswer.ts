/** Reads and marks the number that a child sets on an abacus as an answer. */
import type { BeadStates } from './beads'
import { toPlainNumberText } from '../decimal'
import { convertBeadsToDigit, convertDigitToBeads, decimalRodCount, hasUnitPoint } from './beads'

/** `clear`: correctly not set. `right`: correctly set. `extra`: set by mistake. */
type BeadMark = 'clear' | 'right' | 'missing' | 'extra'

/**
 * Returns the indexes of the rods with a unit point (定位点): the last rod or the third rod from the right, and every
 * third rod to its left.
 */
export function findUnitPointRods(rodCount: number, hasPointOnLastRod = false): number[] {
  return Array.from({ length: rodCount }, (_, rod) => rod).filter(rod => hasUnitPoint(rod, rodCount, hasPointOnLastRod ? 0 : decimalRodCount))
}

/** Returns the number that the rods show. The last `decimalCount` rods are decimals. */
export function readNumberFromRods(rods: BeadStates[], decimalCount: number): string {
  const digits = rods.map(rod => convertBeadsToDigit(rod) ?? 0).join('')
  return toPlainNumberText(`${digits}e-${decimalCount}`)
}

/**
 * Returns every number that the rods can mean: each rod with a unit point can be the units rod, and the child may
 * ignore the decimal point. For example, the digits 000012300 can mean 0.000123, 0.123, 123 or 12300.
 */
export function readPossibleNumbers(rods: BeadStates[], hasPointOnLastRod = false): string[] {
  if (!rods.length)
    return []
  const numbers = findUnitPointRods(rods.length, hasPointOnLastRod).flatMap((unitRod) => {
    const number = readNumberFromRods(rods, rods.length - 1 - unitRod)
    return [number, toPlainNumberText(number.replace('.', ''))]
  })
  return [...new Set([...numbers, readNumberFromRods(rods, 0)])]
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
  return rods.map((beads, rod) => {
    const correctBeads = convertDigitToBeads(Number(digits[rod]))
    return beads.map((isSet, bead) => markBead(isSet, correctBeads[bead]!))
  })
}

function markBead(isSet: 0 | 1, shouldBeSet: 0 | 1): BeadMark {
  if (isSet)
    return shouldBeSet ? 'right' : 'extra'
  return shouldBeSet ? 'missing' : 'clear'
}
