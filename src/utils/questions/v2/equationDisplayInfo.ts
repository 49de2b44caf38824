import type { QaInfo } from '@/config/exercise'
import { addThousandsSeparators } from '@/utils/decimal'
import { createQuestionDisplayInfo } from '../questionDisplayInfo'

type TermName = 'o' | 't' | 'tt'
const blank = '( )'

/**
 * Returns how a multiplication or division is displayed, such as "7x8=". In a fill-in question, `key` names the missing
 * number, which is shown as "( )". A missing result is shown as `resultBlank` instead.
 */
export function createEquationDisplayInfo(
  operation: 'multi' | 'divis',
  terms: Record<TermName, string> & { /** Remainder. */ f?: string },
  { key = '', resultBlank = '' }: { key?: '' | TermName, resultBlank?: string } = {},
): QaInfo {
  const formatTerm = (name: TermName) => name === key ? blank : addThousandsSeparators(terms[name])
  const result = key === 'tt' ? resultBlank : key && addThousandsSeparators(terms.tt)
  const sign = operation === 'multi' ? 'x' : '÷'
  return createQuestionDisplayInfo(operation, `${formatTerm('o')}${sign}${formatTerm('t')}=${result}`, {
    isFill: key !== '',
    fillCol: { f: '', ...terms, key, fs: key === 'tt' ? resultBlank : key && blank },
  })
}
