/** Converts a number into the rods that the `Abacus` component displays. */
import type Big from 'big.js'
import type { Decimal } from '../decimal'
import type { BeadStates } from './beads'
import { roundDecimal, toBig, toPlainNumberText, truncateDecimal } from '../decimal'
import { convertDigitToBeads, hasUnitPoint } from './beads'

export interface DisplayedRod {
  beads: BeadStates
  /** Whether the rod is marked with a unit point. */
  isPoint: boolean
}

/** Bead pictures that the user can choose for a drill. `icon` is the path below `classroom/`. */
export const iconOptions = Object.entries({
  bead: 'basic_set_ic_bead',
  bead2: 'basic_set_ic_bead-2',
  bead3: 'basic_set_ic_bead-3',
  bead4: 'basic_set_ic_bead-4',
  ananas: 'ananas_1',
  strawberry: 'strawberry',
  dinosaur: 'dinosaur',
  basketball: 'basketball',
  grape: 'grape',
  peach: 'peach',
  cherry: 'cherry',
  football: 'football',
}).map(([value, picture]) => ({ label: value, value, icon: `zhuzi/${picture}` }))

/** Returns the picture for a bead shape, such as "cherry". Unknown shapes get the default picture. */
export const getBeadIcon = (beadShape: string): string => iconOptions.find(({ value }) => value === beadShape)?.icon ?? 'zhuzi/ananas'

interface DecimalOptions {
  /** If false, only the integer part is displayed. */
  isDecimals?: boolean
  /** If true, the last decimal is rounded. Otherwise further decimals are cut off. */
  isDecimalsRound?: boolean
  /** Number of decimals. If undefined, all decimals are displayed. */
  precision?: number
}

function parseNumber(value: Decimal): Big | undefined {
  try {
    return toBig(String(value).replaceAll(',', '').trim() || 0)
  }
  catch {
    return undefined
  }
}

/** Returns the part of the number that is displayed, as text. */
function limitDecimals(value: Big, { isDecimals, isDecimalsRound, precision }: DecimalOptions): string {
  if (!isDecimals)
    return truncateDecimal(value, 0)
  if (precision === undefined)
    return toPlainNumberText(value)
  return isDecimalsRound ? roundDecimal(value, precision) : truncateDecimal(value, precision)
}

/**
 * Returns the rods for a number, and the number that they show. A number such as 0.05 has a rod for its units, but the
 * number 0 has no rods at all. Returns undefined if `value` isn't a number.
 */
export function convertNumberToRods(value: Decimal, options: DecimalOptions = {}): { shownNumber: number, rods: DisplayedRod[] } | undefined {
  const exact = parseNumber(value)
  if (!exact)
    return undefined
  // An abacus can't show a minus sign.
  const shownText = limitDecimals(exact.abs(), options)
  const shownNumber = Number(shownText)
  if (shownNumber === 0)
    return { shownNumber, rods: [] }
  const [whole, fraction] = shownText.split('.') as [string, string?]
  // Decimals always have at least two rods.
  const decimals = fraction ? fraction.padEnd(2, '0') : ''
  const digits = whole + decimals
  const rods = Array.from(digits, (digit, rod): DisplayedRod => ({
    beads: convertDigitToBeads(Number(digit)),
    isPoint: hasUnitPoint(rod, digits.length, decimals.length),
  }))
  return { shownNumber, rods }
}
