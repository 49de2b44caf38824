/** The chains of 加减算 and 画珠训练: so many numbers of every length, and perhaps one in front of them. */
import type { Field } from './form'
import type { DigitCounts, PlminCfg } from '@/config/dataConfig/params'
import { sum } from 'es-toolkit'
import { countsOf, lengths } from '@/utils/questions/counts'
import { bounded } from '@/utils/stepper'
import { listed } from './options'
import { noNumbers, tooFew } from './questions'

export const places = listed(['0', '整'], ['1', '1'], ['2', '2'])
const signs = listed(['plus', '连加'], ['plmin', '加减'], ['com', '综合'], ['minus', '连减'])

/** A record with such a chain. */
interface Chained { plmin: PlminCfg }

export const countOf = ({ digits }: PlminCfg) => sum(countsOf(digits))

export function refusalOf(chain: PlminCfg) {
  const count = countOf(chain)
  if (!count)
    return noNumbers
  if (chain.mode === 'plmin' && count < 2)
    return tooFew('减法', 2)
}

/** So many digits has a number from which all of these can be taken, with some room to spare. */
function covering(digits: DigitCounts) {
  const counts = countsOf(digits)
  const largest = counts.reduce((total, count, at) => total + BigInt(count) * (10n ** BigInt(at + 1) - 1n), 0n)
  // So long is what all numbers of one length come to; with shorter ones beside them it gets a digit more.
  let roomy = 0
  for (const [at, count] of counts.entries()) {
    const together = at + 1 + Math.log10(count)
    if (together > roomy)
      roomy = roomy ? together + 1 : together
  }
  return Math.max(largest ? `${largest}`.length : 0, Math.ceil(roomy))
}

/** How long the first number may be. */
function firstNumber({ mode, digits }: PlminCfg) {
  const min = mode === 'minus' ? covering(digits) : 0
  return { min, max: Math.max(8, min) }
}

/** Where everything is subtracted, the first number grows with the others; elsewhere it begins anew. */
export function settleFirst(chain: PlminCfg, changed: string, follows = true) {
  if (changed === 'plmin.mode' && chain.mode !== 'minus')
    chain.fdigits = 0
  if (chain.mode === 'minus' && follows)
    chain.fdigits = bounded(chain.fdigits, firstNumber(chain))
}

interface Look {
  /** Chooses the kinds from lists below the numbers; a child steps through them above. */
  teacher: boolean
  /** Most numbers of a length. */
  most: number
  longest: (chain: PlminCfg) => number
  /** For totals that are set in beads: the first number may be too short for the others, and decimals have counts of their own. */
  drawn?: boolean
}

const decimals: Field<Chained>[] = ([1, 2] as const).map(length => ({
  at: `plmin.frac.digits.digit${length}`,
  after: `个${length}位小数`,
  kind: 'number',
  min: 0,
  max: 500,
  when: ({ plmin }) => Number(plmin.frac.mode) >= length,
}))

export function chainFields({ teacher, most, longest, drawn }: Look): Field<Chained>[] {
  const bound = (end: 'min' | 'max') => ({ plmin }: Chained) => drawn && end === 'min' ? 0 : firstNumber(plmin)[end]
  const numbers = [
    ...lengths.slice(1).map(length => ({
      at: `plmin.digits.digit${length}`,
      after: `个${length}位数`,
      kind: 'number',
      min: 0,
      max: most,
      apart: length === 1,
      when: ({ plmin }: Chained) => length <= longest(plmin),
    } as const)),
    ...drawn ? decimals : [],
  ]
  return teacher
    ? [
        ...numbers,
        { at: 'plmin.frac.mode', row: '小数', kind: 'choice', options: places },
        { at: 'plmin.mode', row: '题型', kind: 'choice', options: signs },
      ]
    : [
        { at: 'plmin.mode', label: '题型', kind: 'cycle', options: signs },
        { at: 'plmin.fdigits', label: '首笔位数', kind: 'number', min: bound('min'), max: bound('max') },
        { at: 'plmin.frac.mode', label: '小数点', kind: 'cycle', options: places },
        ...numbers,
      ]
}
