/**
 * Chains that use all ten digits evenly: neighbouring rows differ at every place, and few rows end in 0.
 * Only stored configurations ask for them.
 */
import type { PlminCfg, Question } from '@/config/dataConfig/params'
import { big } from '@/utils/decimal'
import { draw, pick } from '@/utils/random'
import { attempt } from './attempt'
import { countsOf, lengthsOf } from './counts'
import { chains } from './plmin'

export function plmin2(cfg: PlminCfg, quantity: number): Iterable<Question> {
  if (!cfg.digits)
    return []
  const lengths = alternating(lengthsOf(countsOf(cfg.digits)))
  const inner = Number(cfg.frac?.mode ?? 0) > 0
  return chains(cfg, quantity, {
    rows: mode => attempt(() => evenChain(lengths, mode === 'plmin', inner), rows => rows !== undefined, 400),
    write: (number, places) => big(number).toFixed(places),
  })
}

/** The longest, the shortest, the next longest and so on; the lengths come in rising order. */
export function alternating(lengths: readonly number[]): number[] {
  const rest = [...lengths]
  return lengths.map((_, at) => (at % 2 ? rest.shift() : rest.pop())!)
}

/** A row whose digits come to a dead end is drawn again so often before the whole chain is. */
const redraws = 20

/** Nothing when a row can't be made, or when the total falls below 0. */
function evenChain(lengths: number[], mixed: boolean, noTrailingZero: boolean): string[] | undefined {
  let uses = Array.from<number>({ length: 10 }).fill(0)
  const rows: string[] = []
  const signed: string[] = []
  let total = 0n

  for (const length of lengths) {
    let next: EvenRow | undefined
    for (let draws = 0; !next && draws < redraws; draws++)
      next = evenRow(length, rows, uses, noTrailingZero)
    if (!next)
      return
    const minus = mixed && rows.length > 0 && !signed.at(-1)!.startsWith('-') && draw() < 0.5
    const row = minus ? `-${next.row}` : next.row
    total += BigInt(row)
    if (total < 0n)
      return
    uses = next.uses
    rows.push(next.row)
    signed.push(row)
  }
  return signed
}

/** `uses` counts how often the chain has each digit, this row included. */
interface EvenRow { row: string, uses: number[] }

/** One more row, of the digits that had the fewest turns; nothing when none of those may stand at some place. */
function evenRow(length: number, rows: string[], before: number[], noTrailingZero: boolean): EvenRow | undefined {
  const uses = [...before]
  if (length === 1)
    uses[0]!++
  const last = rows.at(-1)
  const endings = rows.slice(-10).filter(row => row.endsWith('0')).length
  let row = ''
  while (row.length < length) {
    const at = row.length
    const barred = last === undefined
      ? at === 0 ? '0' : ''
      : `${last[at] ?? ''}${row}${at === 0 ? `0${rows.slice(-3).map(earlier => earlier[0]).join('')}` : ''}`
    const noZero = at === length - 1 && ((noTrailingZero && length > 2) || (last !== undefined && endings > 2))
    const least = Math.min(...uses)
    const open = [...uses.keys()].filter(digit => uses[digit] === least && !barred.includes(`${digit}`) && !(noZero && digit === 0))
    if (!open.length)
      return
    const digit = pick(open)
    uses[digit]!++
    row += digit
  }
  return { row, uses }
}
