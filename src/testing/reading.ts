/** Reads back what a drill asks, from its drawn screen and from what it says: the measure by which tests judge its answers. */
import type { draw } from './page'
import { digitOf } from '@/utils/abacus/beads'
import { big, plain } from '@/utils/decimal'

export type Element = ReturnType<typeof draw>['page']

/** Whether an element has one of these classes. */
export const is = (...names: string[]) => ({ attributes }: Element) => String(attributes.get('class') ?? '').split(' ').some(name => names.includes(name))
export const textOf = (element: Element) => element.textContent.replace(/\s/g, '')

/** The number that an abacus shows. Without a unit point nobody can tell where its decimals begin. */
export function beadsOf(abacus: Element) {
  const rods = abacus.all(is('bead-rod'))
  const digits = rods.map(rod => digitOf(rod.all(is('bead')).map(bead => is('unseen')(bead) ? 0 : 1)))
  const units = rods.map(rod => rod.all(is('point')).length > 0).lastIndexOf(true) + 1 || rods.length
  return plain(`${digits.slice(0, units).join('') || 0}.${digits.slice(units).join('')}0`)
}

const signed = (number: string) => /^[-+x×÷=]/.test(number) ? number : `+${number}`
export const joined = (numbers: readonly string[]) => numbers.map((number, at) => at ? signed(number) : number).join('')

/** Staggered rows on one line, each with the zeros of its place. */
export function placed(rows: readonly string[], columns: readonly number[]) {
  const ends = rows.map((row, at) => columns[at]! + row.replace(/^[-+]/, '').length)
  return joined(rows.map((row, at) => row + '0'.repeat(Math.max(...ends) - ends[at]!)))
}

/** A question that stands there as a whole, on one line. */
export function wholeOf(view: Element): string {
  const [division] = view.all(({ tag }) => tag === 'div').filter(is('division'))
  if (division) {
    const part = (name: string) => division.all(is(name)).map(textOf).join('')
    // A quotient that is asked for isn't written, also where a remainder is.
    return `${part('dividend')}÷${part('divisor')}=${part('remainder') ? `${part('quotient') || '( )'}......${part('remainder')}` : part('quotient')}`
  }
  const rows = view.all(is('writtenRow', 'numberContainer', 'abacusBox'))
  if (!rows.length)
    return textOf(view)
  if (is('isStaggered')(view)) {
    const columns = rows.map(({ attributes }) => Math.round(Number.parseFloat(/[\d.]+/.exec(JSON.stringify(attributes.get('style')))![0]) / 120))
    return placed(rows.map(row => textOf(row).replace('—', '-')), columns)
  }
  const numbers = rows.map(row => textOf(row) + row.all(is('abacus')).map(beadsOf).join(''))
  // What stands below the rule is the result.
  const siblings = rows[0]!.parent!.children
  const rule = siblings.findIndex(is('rule'))
  return joined(numbers.map((number, at) => rule >= 0 && siblings.indexOf(rows[at]!) > rule ? `=${number}` : number))
}

const units: Record<string, bigint> = { 千: 1000n, 百: 100n, 十: 10n }

function whole(text: string): bigint {
  for (const [mark, value] of [['亿', 100_000_000n], ['万', 10_000n]] as const) {
    const at = text.lastIndexOf(mark)
    if (at >= 0)
      return whole(text.slice(0, at)) * value + whole(text.slice(at + 1))
  }
  return [...text.matchAll(/(\d*)([千百十]?)/g)].reduce((sum, [all, digits, unit]) => all ? sum + BigInt(digits || 1) * (units[unit!] ?? 1n) : sum, 0n)
}

/** The number that a spoken text means. */
function heard(spoken: string) {
  const text = spoken.replace(/[零一二三四五六七八九]/g, digit => `${'零一二三四五六七八九'.indexOf(digit)}`)
  const [before = '', decimals] = text.split('点')
  // Digit by digit, with every zero.
  return (/[千百十万亿]/.test(before) ? `${whole(before)}` : before) + (decimals ? `.${decimals}` : '')
}

/** A spoken part of a question: "-十2", "x几", "等于6余1". */
export function saidAs(text: string) {
  const [, sign = '', number = ''] = /^(等于|[-+x÷]?)(.*)$/.exec(text)!
  return sign.replace('等于', '=') + number.split('余').map(part => part === '几' ? '( )' : heard(part)).join('......')
}

/** What a line comes to, from left to right. */
export function worth(line: string) {
  return [...line.matchAll(/(^|[-+×÷])([\d.]+)/g)].reduce((total, [, sign, number]) => {
    switch (sign) {
      case '-': return total.minus(number!)
      case '×': return total.times(number!)
      case '÷': return total.div(number!)
      default: return total.plus(number!)
    }
  }, big(0))
}

export const bare = (line: string) => line.replace(/[,\s]/g, '').replaceAll('x', '×')

/** Whether an answer is right for a question as it reads. */
export function holds(question: string, answer: string): boolean {
  const line = bare(question)
  // What is estimated has one digit, and may be another one than that of the result.
  if (line.startsWith('估商'))
    return /^\d$/.test(answer)
  const [left = '', right = ''] = (line.includes('()') ? line.replace('()', answer) : `${line.replace(/=$/, '')}=${answer}`).replaceAll(',', '').split('=')
  const [result = '', rest] = right.split(/余|\.{6}/)
  if (rest !== undefined) {
    const [dividend, divisor] = left.split('÷')
    return big(result).times(divisor!).plus(rest).eq(dividend!)
  }
  const off = worth(left).minus(result).abs()
  // Rounded to its last place.
  return /[×÷]/.test(left) ? off.lte(big(`0.5e-${result.split('.')[1]?.length ?? 0}`)) : off.eq(0)
}
