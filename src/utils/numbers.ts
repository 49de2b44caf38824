/** Number texts as the screens write them. */
import { big, cut, grouped, plain } from './decimal'

/** A number as it was meant, whose digits and point an input method has written in full width: "１。５" is 1.5. */
export const halfWidth = (typed: string) => typed.normalize('NFKC').replaceAll('。', '.')

/**
 * A decimal number as it is shown: no superfluous "+" or zeros in front, a comma between every three digits of the
 * integer part, the decimals as written. Undefined when the text is no number.
 */
function shown(text: string): string | undefined {
  const [, sign, whole, decimals = ''] = /^([+-]?)(\d*)(\.\d*)?$/.exec(text) ?? []
  if (!whole && !/\d/.test(decimals))
    return undefined
  return (sign === '-' ? '-' : '') + grouped(whole!.replace(/^0+(?=\d)/, '') || '0') + decimals
}

/** With separators, all decimals kept; "NaN" for what is no number. */
export function numberToFormat(value: number | string) {
  return shown(Number.isFinite(value) ? plain(value) : String(value)) ?? 'NaN'
}

/**
 * The same for texts that may already have separators, hold a remainder ("12......3") or be no number. What is no text
 * at all, as in a damaged record, stays as it is.
 */
export function textToFormat(text: string): string {
  if (typeof text !== 'string' || /余|\.{6}/.test(text))
    return text
  const bare = text.replaceAll(',', '')
  return shown(bare) ?? bare
}

/** An operand's operator and its bare number; without an operator it is added. */
export function parseOperand(operand: string) {
  const [sign = '+'] = /^[-x÷]/.exec(operand) ?? []
  return { sign: sign as '+' | '-' | 'x' | '÷', magnitude: operand.replace(/[-+x÷/=]/g, '') }
}

export function numberFormatInfo(operand: string) {
  const { sign } = parseOperand(operand)
  const symbol = sign === '+' ? '' : sign
  // A plus stays with its number.
  const av = operand.replace(/[x÷/-]/g, '')
  const value = numberToFormat(av)
  return { symbol, av, value, text: symbol + value }
}

export function setNumSymbol(operand: string) {
  const { sign: symbol, magnitude } = parseOperand(operand)
  return { symbol, number: textToFormat(magnitude) }
}

/**
 * Rounded to `places` decimals; a fraction that would vanish keeps its first digit that isn't 0 when that is one of
 * the next four, so a small quotient is never shown as 0.
 */
export function parseNdecimals(value: number | string, places = 0): string {
  const fraction = plain(value).split('.')[1]
  if (!fraction)
    return plain(value)
  const vanishes = fraction.length > places && Number(fraction.slice(0, places)) === 0
  const first = fraction.slice(places).search(/[1-9]/) + 1
  return big(value).toFixed(vanishes && first <= 4 ? places + first : places)
}

/** Cut, not rounded, and written with exactly so many decimals. */
export const formatDecimal = (value: number | string, places: number) => big(cut(value, places)).toFixed(places)

/** Rounded in floating point, halves upwards, in the shortest form. */
export function toPrecision(value: number | string, places: number) {
  return plain(Math.round(Number(value) * 10 ** places) / 10 ** places)
}

export const numMulti = (a: number | string, b: number | string) => big(a).times(b).toString()
/** The same as a number, for who goes on computing. */
export const numMulti1 = (a: number | string, b: number | string) => Number(numMulti(a, b))

/** Grades 1 to 10 in Chinese. */
export const levelFormat = (level: number | string) => '一二三四五六七八九十'[Number(level) - 1] ?? String(level)

/** How many operands of which length: "2个1位数,1个3位数,". */
export function parseDigitsFormas(counts: Record<string, number> = {}) {
  return Object.entries(counts)
    .filter(([, count]) => count > 0)
    .map(([key, count]) => `${count}个${key.replace(/\D/g, '')}位数,`)
    .join('')
}

/** Fills a text up with one "0" where the list's longer texts all begin with one. */
export function thisBehindNumberFillZero(list: readonly string[], text: string) {
  return list.some(other => other.length > text.length) && list.every(other => other.startsWith('0')) ? `0${text}` : text
}

/** The place of an entry, counted from 0, as its number in Chinese: 十一, 一百零一. */
export function numberToChinese(position: number): string {
  const units = ['', '十', '百', '千', '万']
  return [...String(position + 1)]
    .map((digit, at, { length }) => '零一二三四五六七八九'[Number(digit)]! + (digit === '0' ? '' : units[length - 1 - at]))
    .join('')
    .replace(/零+/g, '零')
    .replace(/零$/, '')
    .replace(/^一十/, '十')
}
