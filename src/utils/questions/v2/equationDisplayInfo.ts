/** Creates the records that describe how multiplications and divisions are displayed. */
import type { QaInfo } from '@/config/exercise'
import { addThousandsSeparators } from '@/utils/decimal'
import { createQuestionDisplayInfo } from '../questionDisplayInfo'

const signs = { multi: 'x', divis: '÷' }
type Operation = keyof typeof signs

type TermName = 'o' | 't' | 'tt'
/** `o` and `t` are the operands, `tt` is the result, and `f` is the remainder. */
type Terms = Record<TermName, string> & { f?: string }

/** `key` names the missing term, and `fs` is the text in its place. Both are empty if no term is missing. */
function createFillCol(terms: Terms, missingTerm: TermName | '' = '', blank = ''): QaInfo['fillCol'] {
  return { f: '', ...terms, key: missingTerm, fs: blank }
}

/** Describes a question that asks for the result, such as "7x8=". */
export function createEquationDisplayInfo(operation: Operation, terms: Terms): QaInfo {
  const format = `${addThousandsSeparators(terms.o)}${signs[operation]}${addThousandsSeparators(terms.t)}=`
  return createQuestionDisplayInfo(operation, format, { fillCol: createFillCol(terms) })
}

/**
 * Describes a fill-in question, such as "7x( )=56". A missing operand is displayed as "( )", and a missing result as
 * `resultBlank`.
 */
export function createFillInDisplayInfo(operation: Operation, terms: Terms, missingTerm: TermName, resultBlank = ''): QaInfo {
  const blank = missingTerm === 'tt' ? resultBlank : '( )'
  const formatTerm = (name: TermName) => name === missingTerm ? blank : addThousandsSeparators(terms[name])
  const format = `${formatTerm('o')}${signs[operation]}${formatTerm('t')}=${formatTerm('tt')}`
  const fillCol = createFillCol(terms, missingTerm, blank)
  return createQuestionDisplayInfo(operation, format, { isFill: true, fillCol })
}
