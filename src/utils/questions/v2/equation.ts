import type { QaInfo } from '@/config/exercise'
import { grouped } from '@/utils/decimal'
import { qaInfo } from '../qaInfo'

type Part = 'o' | 't' | 'tt'
const blank = '( )'

/**
 * A multiplication or division on one line, one of its parts left blank if `key` names it. A result that is asked
 * for is not written at all, unless `resultBlank` wants its place shown.
 */
export function equation(
  type: 'multi' | 'divis',
  terms: Record<Part, string> & { /** What remains. */ f?: string },
  { key = '', resultBlank = '' }: { key?: '' | Part, resultBlank?: string } = {},
): QaInfo {
  const show = (part: Part) => part === key ? blank : grouped(terms[part])
  const result = key === 'tt' ? resultBlank : key && grouped(terms.tt)
  const sign = type === 'multi' ? 'x' : '÷'
  return qaInfo(type, `${show('o')}${sign}${show('t')}=${result}`, {
    isFill: key !== '',
    fillCol: { f: '', ...terms, key, fs: key === 'tt' ? resultBlank : key && blank },
  })
}
