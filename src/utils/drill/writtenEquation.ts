/** Converts a question to the texts of a written equation: on one line, in rows, or as a long division. */
import type { QaInfo } from '@/config/exercise'
import { toPlainNumberText } from '../decimal'
import { setNumSymbol } from '../numbers'

/** In some questions of grading levels, operands are numbers instead of texts. */
export type Operands = readonly (string | number)[]

/** Splits each operand into its operator and its number. The numbers get thousands separators. */
export const splitOperatorsFromNumbers = (question: Operands): { symbol: string, number: string }[] => question.map(operand => setNumSymbol(String(operand)))

/** Joins the operands to one line with thousands separators: "12,345-3+5". */
export function formatQuestionOnOneLine(question: Operands): string {
  return splitOperatorsFromNumbers(question).map(({ symbol, number }, index) => index ? symbol + number : number).join('')
}

/** Splits an equation before each operator, where a line can break: "12-3×5=" becomes "12", "-3" and "×5=". */
export const splitBeforeOperators = (line: string): string[] => line.replace(/([\d)])([-+×÷x]|=(?=.))/g, '$1\n$2').split('\n')

/** "Row": the equation is on one line. "Col": the numbers are below each other, or a division is a long division. */
export type WrittenLayout = 'MultiCol' | 'MultiRow' | 'DivisCol' | 'DivisRow'

interface WrittenRow {
  text: string
  sign?: '×' | '—'
  /** In a staggered (错位) question: number of digits by which the row is moved to the right. */
  column?: number
}

export type WrittenEquation
  = | { form: 'line', text: string }
    /** The numbers are above a horizontal line, and `result` is below the line. "sum" is an add-subtract question. */
    | { form: 'rows', kind: 'sum' | 'product' | 'staggered', rows: WrittenRow[], result?: string }
    /** A long division. If the quotient or the remainder is empty, the division is shown without this number. */
    | { form: 'division', dividend: string, divisor: string, quotient: string, remainder: string }

/** Removes zeros at the end of decimals: "1.50" becomes "1.5". */
const removeTrailingZeros = (number: string) => number.includes('.') ? number.replace(/\.?0*$/, '') : number

function writeOnOneLine(question: Operands) {
  const parts = splitOperatorsFromNumbers(question).map(({ symbol, number }, index) => (index ? symbol.replace('x', '×') : '') + removeTrailingZeros(number))
  return `${parts.join('')}=`
}

/** Returns the numbers of a fill-in question, with "( )" in place of the missing number. */
function getFillInNumbers({ fillCol }: QaInfo) {
  const { key, fs, tt } = fillCol
  // A missing result stays empty, because the child types it on the keypad.
  return { ...fillCol, ...key && { [key]: fs }, tt: key === 'tt' ? '' : tt }
}

/** Writes a multiplication or an add-subtract question with its numbers below each other. */
function writeInRows(question: Operands, info?: QaInfo): WrittenEquation {
  if (info?.isFill) {
    const { o, t, tt } = getFillInNumbers(info)
    return { form: 'rows', kind: 'product', rows: [{ text: o }, { text: t, sign: '×' }], result: tt }
  }
  if (info?.isDislocation)
    return { form: 'rows', kind: 'staggered', rows: info.disCol.map((text, index) => ({ text, column: index })) }

  const operands = question.map(String)
  const isProduct = !!operands.at(-1)?.includes('x')
  const rows = operands.map((operand, index): WrittenRow => ({
    text: operand.replaceAll('x', ''),
    sign: isProduct && index === operands.length - 1 ? '×' : undefined,
  }))
  return { form: 'rows', kind: isProduct ? 'product' : 'sum', rows }
}

function writeDivision(question: Operands, info?: QaInfo): WrittenEquation {
  if (info?.isFill) {
    const { o, t, tt, f } = getFillInNumbers(info)
    return { form: 'division', dividend: o, divisor: t, quotient: tt, remainder: f }
  }
  if (info?.isDislocation) {
    // The minus signs need the first column. So the dividend begins in the second column, like the row below it.
    const rows = info.disCol.map((text, index): WrittenRow => ({
      text: text.replaceAll('-', ''),
      column: Math.max(1, index),
      sign: index ? '—' : undefined,
    }))
    return { form: 'rows', kind: 'staggered', rows }
  }
  const [dividend = '', divisor = ''] = question.map(operand => String(operand).replaceAll('÷', ''))
  return { form: 'division', dividend, divisor, quotient: '', remainder: '' }
}

/**
 * Returns the operands of a staggered subtraction (错位相减) with all their zeros: "4096", "-3600", "-490". Returns
 * undefined for any other question, and if the answer is the quotient instead of the remainder.
 */
export function getStaggeredSubtractionOperands(info?: QaInfo): string[] | undefined {
  if (!info?.isDislocation || info.type !== 'divis' || !info.fillCol.f || !info.disCol.length)
    return
  const [dividend, ...rows] = info.disCol as [string, ...string[]]
  return [toPlainNumberText(dividend), ...rows.map((row, index) => {
    const digits = row.replaceAll('-', '')
    return `-${toPlainNumberText(digits.padEnd(dividend.length - index, '0'))}`
  })]
}

function getEquationText(question: Operands, info?: QaInfo) {
  if (info?.isFill)
    return info.format.replace('x', '×')
  return writeOnOneLine(getStaggeredSubtractionOperands(info) ?? question)
}

/** Converts a question to a written equation. Fill-in questions and staggered questions need `info`. */
export function createWrittenEquation(layout: WrittenLayout, question: Operands, info?: QaInfo): WrittenEquation {
  if (layout === 'MultiCol')
    return writeInRows(question, info)
  if (layout === 'DivisCol')
    return writeDivision(question, info)
  return { form: 'line', text: getEquationText(question, info) }
}
