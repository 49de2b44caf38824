/**
 * What the abacus is to work, one operand after the other. A product becomes the sum of its partial products and a
 * quotient a long division, each on rods of its own, so that everything on the abacus is adding and taking away.
 */
import type { Calculation } from './expression'
import type { Operand } from './plan'
import type { AbacusConfig } from '@/config/exercise'
import { big, cut } from '../decimal'
import { decimalRods } from './beads'
import { readCalculation } from './expression'

export const rodCount = 11

const digitsOf = (text: string) => Array.from(text, Number)

/** The digits of a number on the rods. */
export function rodsOf(value: string): number[] {
  const [whole, fraction = ''] = cut(value, decimalRods).split('.') as [string, string?]
  return digitsOf(whole.padStart(rodCount - decimalRods, '0') + fraction.padEnd(decimalRods, '0'))
}

/** Some digits on otherwise empty rods, the first of them on rod `at`. */
const placed = (digits: string, at: number) => digitsOf('0'.repeat(at) + digits.padEnd(rodCount - at, '0'))

/** With `ignoreTens` additions don't tell of round numbers. */
export function toChain({ kind, operands }: Calculation, order: AbacusConfig['abacusMulti'], ignoreTens = false): Operand[] {
  const [first, second] = operands as [string, string]
  if (kind === 'x')
    return product(first, second, order)
  if (kind === '÷')
    return quotient(first, second)
  return operands.map((text, at) => {
    const value = text.replace(/^[+-]/, '') || '0'
    // The first number is set by what follows it.
    const adds = operands[Math.max(1, at)]?.startsWith('+')
    return {
      sign: at ? text[0] as '+' | '-' : undefined,
      rods: rodsOf(value),
      tens: !(ignoreTens && adds) && /\d0$/.test(value.replace('.', '')),
    }
  })
}

/** Why a text can't be demonstrated, for the user; nothing where it can. */
export function refusal(text: string): string | undefined {
  try {
    toChain(readCalculation(text), 'frontMulti')
  }
  catch (error) {
    return (error as Error).message
  }
}

/** Every digit of the second factor times every digit of the first. The point is not shown. */
function product(first: string, second: string, order: AbacusConfig['abacusMulti']): Operand[] {
  const [a, b] = [first, second].map(text => digitsOf(text.replace('.', ''))) as [number[], number[]]
  if (a.length + b.length > rodCount)
    throw new Error('乘算超过了算盘运算范围')
  const front = order === 'frontMulti'
  // Back multiplication begins with the last digits and ends on the last rod.
  const walk = (digits: number[]) => front ? digits : [...digits].reverse()
  return walk(b).flatMap((times, i) => walk(a).map((digit, j) => ({
    sign: i + j ? '+' : undefined,
    rods: placed(String(digit * times).padStart(2, '0'), front ? i + j : rodCount - 2 - i - j),
    tens: false,
  })))
}

/**
 * Long division to two decimals. The dividend begins on the third rod; each digit of the quotient is set to the
 * left of what it is taken from, always by the right hand.
 */
function quotient(dividend: string, divisor: string): Operand[] {
  const precision = 2
  const decimals = Math.max(...[dividend, divisor].map(value => big(value).toString().split('.')[1]?.length ?? 0))
  const digits = big(dividend).times(`1e${decimals + precision}`).toString()
  const by = big(divisor).times(`1e${decimals}`)
  const width = by.toString().length
  const whole = cut(dividend, 0)
  const end = (whole === '0' ? 0 : whole.length) + decimals + precision
  if (end > rodCount - 2)
    throw new Error('除算超过了算盘运算范围')

  /** Written with two decimals, which end in 0 unless the last rod counts. */
  const strip = (value: string, at: number) => {
    const rods = placed(value, at)
    return { rods, tens: rods.at(-1) === 0 }
  }
  const steps: Operand[] = []
  let rest = big(digits.slice(0, width))
  for (let position = width - 1; position < end && digits.length >= width; position++) {
    if (position >= width)
      rest = rest.times(10).plus(digits[position] ?? 0)
    const times = rest.div(by).round(0, 0)
    if (times.eq(0))
      continue
    const taken = times.times(by)
    rest = rest.minus(taken)
    steps.push(
      { sign: '+', ...strip(times.toString(), position - width + 1), hand: 'right' },
      { sign: '-', ...strip(taken.toString(), position + 3 - taken.toString().length) },
    )
  }
  if (!steps.length)
    throw new Error('商小于0.01，无法在算盘上演示')
  return [strip(digits, 2), ...steps]
}
