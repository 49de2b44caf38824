/** Formats and parses numbers that are shown on the screen. */
import { addThousandsSeparators, toBig, toPlainNumberText, truncateDecimal } from './decimal'

/** Converts full-width characters, which Chinese input methods produce, to normal digits: "１。５" becomes "1.5". */
export const replaceFullWidthCharacters = (typed: string): string => typed.normalize('NFKC').replaceAll('。', '.')

/** Formats a decimal number: "+01234.50" becomes "1,234.50". Returns undefined if the text isn't a number. */
function formatNumber(text: string): string | undefined {
  const [, sign, whole, decimals = ''] = /^([+-]?)(\d*)(\.\d*)?$/.exec(text) ?? []
  if (!whole && !/\d/.test(decimals))
    return undefined
  return (sign === '-' ? '-' : '') + addThousandsSeparators(whole!.replace(/^0+(?=\d)/, '') || '0') + decimals
}

/** Adds thousands separators and keeps all decimals. Returns "NaN" if the value isn't a number. */
export function numberToFormat(value: number | string): string {
  return formatNumber(Number.isFinite(value) ? toPlainNumberText(value) : String(value)) ?? 'NaN'
}

/** Adds thousands separators to a number. Texts with a remainder, such as "12......3", stay unchanged. */
export function textToFormat(text: string): string {
  // An invalid stored record may contain other types.
  if (typeof text !== 'string' || /余|\.{6}/.test(text))
    return text
  const withoutSeparators = text.replaceAll(',', '')
  return formatNumber(withoutSeparators) ?? withoutSeparators
}

/** Splits an operand such as "x12" into its operator and its number. Without an operator, the operator is "+". */
export function parseOperand(operand: string): { sign: '+' | '-' | 'x' | '÷', magnitude: string } {
  const [sign = '+'] = /^[-x÷]/.exec(operand) ?? []
  return { sign: sign as '+' | '-' | 'x' | '÷', magnitude: operand.replace(/[-+x÷/=]/g, '') }
}

/** Splits and formats an operand: "x1234" gives the operator "x", the number "1234" (`av`) and "1,234" (`value`). */
export function numberFormatInfo(operand: string): { symbol: string, av: string, value: string, text: string } {
  const { sign } = parseOperand(operand)
  const symbol = sign === '+' ? '' : sign
  // Unlike the other operators, a plus sign stays in `av`.
  const av = operand.replace(/[x÷/-]/g, '')
  const value = numberToFormat(av)
  return { symbol, av, value, text: symbol + value }
}

/** Splits an operand into its operator and its formatted number: "÷1234.5" gives "÷" and "1,234.5". */
export function setNumSymbol(operand: string): { symbol: string, number: string } {
  const { sign: symbol, magnitude } = parseOperand(operand)
  return { symbol, number: textToFormat(magnitude) }
}

/**
 * Rounds to a number of decimals. If these are all 0, adds up to four decimals to show the first digit that isn't 0:
 * with two decimals, 3.0012 becomes "3.001". Otherwise, a small result would be shown as 0.
 */
export function parseNdecimals(value: number | string, decimalCount = 0): string {
  const decimals = toPlainNumberText(value).split('.')[1]
  if (!decimals)
    return toPlainNumberText(value)
  const areAllZero = decimals.length > decimalCount && Number(decimals.slice(0, decimalCount)) === 0
  const additionalCount = decimals.slice(decimalCount).search(/[1-9]/) + 1
  return toBig(value).toFixed(areAllZero && additionalCount <= 4 ? decimalCount + additionalCount : decimalCount)
}

/** Removes or adds decimals without rounding: with two decimals, 1.239 becomes "1.23" and 5 becomes "5.00". */
export const formatDecimal = (value: number | string, decimalCount: number): string => toBig(truncateDecimal(value, decimalCount)).toFixed(decimalCount)

/** Rounds in floating point, which isn't exact: 1.005 with two decimals becomes "1" and not "1.01". */
export function toPrecision(value: number | string, decimalCount: number): string {
  return toPlainNumberText(Math.round(Number(value) * 10 ** decimalCount) / 10 ** decimalCount)
}

/** Multiplies two numbers exactly. */
export const numMulti = (a: number | string, b: number | string): string => toBig(a).times(b).toString()
/** Same as `numMulti`, but returns a number. */
export const numMulti1 = (a: number | string, b: number | string): number => Number(numMulti(a, b))

/** Returns a level from 1 to 10 as a Chinese number. Any other level stays as it is. */
export const levelFormat = (level: number | string): string => '一二三四五六七八九十'[Number(level) - 1] ?? String(level)

/** Describes how many operands have how many digits: `{ d1: 2, d3: 1 }` becomes "2个1位数,1个3位数,". */
export function parseDigitsFormas(counts: Record<string, number> = {}): string {
  return Object.entries(counts)
    .filter(([, count]) => count > 0)
    .map(([key, count]) => `${count}个${key.replace(/\D/g, '')}位数,`)
    .join('')
}

/** Adds "0" before a text if all texts of the list begin with "0" and at least one of them is longer. */
export function thisBehindNumberFillZero(list: readonly string[], text: string): string {
  return list.some(other => other.length > text.length) && list.every(other => other.startsWith('0')) ? `0${text}` : text
}

/** Converts an index to a position in Chinese, counted from 1: 0 becomes "一", 10 becomes "十一". */
export function numberToChinese(index: number): string {
  const units = ['', '十', '百', '千', '万']
  return [...String(index + 1)]
    .map((digit, place, { length }) => '零一二三四五六七八九'[Number(digit)]! + (digit === '0' ? '' : units[length - 1 - place]))
    .join('')
    .replace(/零+/g, '零')
    .replace(/零$/, '')
    .replace(/^一十/, '十')
}
