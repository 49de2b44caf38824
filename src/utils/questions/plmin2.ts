/**
 * Chains that use all ten digits evenly: neighbouring rows differ at every place, and few rows end in 0.
 * Only stored configurations ask for them.
 */
import type { PlminCfg, Question } from '@/config/dataConfig/params'
import { big } from '@/utils/decimal'
import { draw, pick } from '@/utils/random'
import { attempt } from './attempt'
import { chains, countsOf, lengthsOf } from './plmin'

export function plmin2(cfg: PlminCfg, quantity: number): Question[] {
  if (!cfg.digits)
    return []
  const lengths = alternating(lengthsOf(countsOf(cfg.digits)))
  const inner = Number(cfg.frac?.mode ?? 0) > 0
  return chains(cfg, quantity, {
    rows: mode => attempt(() => evenChain(lengths, mode === 'plmin', inner), rows => rows !== undefined, 20000),
    write: (number, places) => big(number).toFixed(places),
  })
}

/** The longest, the shortest, the next longest and so on; the lengths come in rising order. */
export function alternating(lengths: readonly number[]): number[] {
  const rest = [...lengths]
  return lengths.map((_, at) => (at % 2 ? rest.shift() : rest.pop())!)
}

/** Nothing when no digit is left for a place, or when the total falls below 0. */
function evenChain(lengths: number[], mixed: boolean, noTrailingZero: boolean): string[] | undefined {
  const uses = Array.from<number>({ length: 10 }).fill(0)
  const rows: string[] = []
  const signed: string[] = []
  let total = 0n

  for (const length of lengths) {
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
    const minus = mixed && rows.length > 0 && !signed.at(-1)!.startsWith('-') && draw() < 0.5
    total += BigInt(minus ? `-${row}` : row)
    if (total < 0n)
      return
    rows.push(row)
    signed.push(minus ? `-${row}` : row)
  }
  return signed
}
