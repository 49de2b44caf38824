/** What the page abacus shows of a number. */
import type Big from 'big.js'
import type { Decimal } from '../decimal'
import type { Layout } from './beads'
import { big, cut, plain, round } from '../decimal'
import { beads, isUnitRod } from './beads'

export interface PictureRod {
  beads: Layout
  isPoint: boolean
}

/** The bead pictures that a drill may choose, as names below `classroom/`. */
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

interface Places {
  /** Without it only the whole part shows. */
  isDecimals?: boolean
  isDecimalsRound?: boolean
  /** All decimals unless it is given. */
  precision?: number
}

function read(value: Decimal): Big | undefined {
  try {
    return big(String(value).replaceAll(',', '').trim() || 0)
  }
  catch {
    return undefined
  }
}

/** The rods from the first digit other than 0, yet with the units before decimals, and the number that they show; nothing for a text that is no number. */
export function picture(value: Decimal, { isDecimals, isDecimalsRound, precision }: Places = {}): { shown: number, rods: PictureRod[] } | undefined {
  const exact = read(value)
  if (!exact)
    return undefined
  // An abacus has no rod for a sign.
  const size = exact.abs()
  const places = isDecimals ? precision : 0
  const kept = places === undefined ? plain(size) : (isDecimals && isDecimalsRound ? round : cut)(size, places)
  const [whole, fraction = ''] = kept.split('.') as [string, string?]
  const decimals = fraction && fraction.padEnd(2, '0')
  const digits = whole + decimals
  const rods = Array.from(digits, (digit, rod) => ({ beads: beads(+digit), isPoint: isUnitRod(rod, digits.length, decimals.length) }))
  return { shown: Number(kept), rods: Number(kept) ? rods.slice(Math.min(digits.search(/[1-9]/), whole.length - 1)) : [] }
}
