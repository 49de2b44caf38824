/** How a question stands on the screen: its operands in a chain, or a multiplication or division as on paper. */
import type { QaInfo } from '@/config/exercise'
import { plain } from '../decimal'
import { setNumSymbol } from '../numbers'

/** Level drills may carry an operand as a number. */
export type Operands = readonly (string | number)[]

/** Each operand's operator and its number with separators. */
export const readOperands = (question: Operands) => question.map(operand => setNumSymbol(String(operand)))

/** A chain on one line: "12,345-3+5". */
export function chainLine(question: Operands) {
  return readOperands(question).map(({ symbol, number }, at) => at ? symbol + number : number).join('')
}

/** The parts of a line, which goes on below only before a sign: "12", "-3", "×5=". */
export const lineParts = (line: string) => line.replace(/([\d)])([-+×÷x]|=(?=.))/g, '$1\n$2').split('\n')

export type WrittenLayout = 'MultiCol' | 'MultiRow' | 'DivisCol' | 'DivisRow'

interface WrittenRow {
  text: string
  sign?: '×' | '—'
  /** In a staggered question: how many digits the row is moved to the right. */
  column?: number
}

export type Written
  = | { form: 'line', text: string }
    /** Rows above a rule; `result` stands below it. */
    | { form: 'rows', rows: WrittenRow[], result?: string }
    /** The quotient stands above the dividend, the remainder below it; an empty text is left out. */
    | { form: 'division', dividend: string, divisor: string, quotient: string, remainder: string }

/** Decimals without the zeros at their end. */
const shortest = (number: string) => number.includes('.') ? number.replace(/\.?0*$/, '') : number

function equationLine(question: Operands) {
  const parts = readOperands(question).map(({ symbol, number }, at) => (at ? symbol.replace('x', '×') : '') + shortest(number))
  return `${parts.join('')}=`
}

/** The parts of an equation with its blank in place. */
function withBlank({ fillCol }: QaInfo) {
  const { key, fs, tt } = fillCol
  // A result that is asked for shows nothing: the child writes it on the keypad.
  return { ...fillCol, ...key && { [key]: fs }, tt: key === 'tt' ? '' : tt }
}

function product(question: Operands, info?: QaInfo): Written {
  if (info?.isFill) {
    const { o, t, tt } = withBlank(info)
    return { form: 'rows', rows: [{ text: o }, { text: t, sign: '×' }], result: tt }
  }
  if (info?.isDislocation)
    return { form: 'rows', rows: info.disCol.map((text, column) => ({ text, column })) }
  return {
    form: 'rows',
    rows: question.map(String).map((operand, at) => ({
      text: operand.replaceAll('x', ''),
      sign: at === question.length - 1 && operand.includes('x') ? '×' : undefined,
    })),
  }
}

function division(question: Operands, info?: QaInfo): Written {
  if (info?.isFill) {
    const { o, t, tt, f } = withBlank(info)
    return { form: 'division', dividend: o, divisor: t, quotient: tt, remainder: f }
  }
  if (info?.isDislocation) {
    // The first column holds the minus signs, so the dividend stands level with what is taken from it first.
    return { form: 'rows', rows: info.disCol.map((text, at) => ({ text: text.replaceAll('-', ''), column: Math.max(1, at), sign: at ? '—' : undefined })) }
  }
  const [dividend = '', divisor = ''] = question.map(operand => String(operand).replaceAll('÷', ''))
  return { form: 'division', dividend, divisor, quotient: '', remainder: '' }
}

/**
 * A staggered subtraction asks for what remains, not for the quotient. Its rows with the zeros of their places:
 * 4096 -3600 -490.
 */
export function subtractions(info?: QaInfo): string[] | undefined {
  if (!info?.isDislocation || info.type !== 'divis' || !info.fillCol.f || !info.disCol.length)
    return
  const [from, ...rows] = info.disCol as [string, ...string[]]
  return [plain(from), ...rows.map((row, at) => {
    const digits = row.replaceAll('-', '')
    return `-${plain(digits.padEnd(from.length - at, '0'))}`
  })]
}

function lineOf(question: Operands, info?: QaInfo) {
  if (info?.isFill)
    return info.format.replace('x', '×')
  return equationLine(subtractions(info) ?? question)
}

/** How a question is written in a layout; `info` makes it a fill-in or a staggered one. */
export function writeOut(layout: WrittenLayout, question: Operands, info?: QaInfo): Written {
  if (layout === 'MultiCol')
    return product(question, info)
  if (layout === 'DivisCol')
    return division(question, info)
  return { form: 'line', text: lineOf(question, info) }
}
