/** 除算综合: divisions with decimals, by their dividend or by their quotient. */
import type { Body } from './body'
import { plain } from '@/utils/decimal'
import { between } from '@/utils/questions/digits'
import { pick, randomInt } from '@/utils/random'
import { record, refuse } from '../check'
import { choice, questions, whole } from './body'
import { factorDigits, notOne, pickFlag, pointed, rangeOf } from './numerals'
import { search, searchBest } from './search'

const gcd = (a: bigint, b: bigint): bigint => b ? gcd(b, a % b) : a

/** Whether a fraction can be written with a finite number of decimals. */
function terminates(top: bigint, bottom: bigint) {
  let rest = bottom / gcd(top, bottom)
  for (const factor of [2n, 5n]) {
    while (rest % factor === 0n)
      rest /= factor
  }
  return rest === 1n
}

/** A number's digits, the decimals among them; its last decimal is never 0. */
function operand(digits: unknown, decimals: unknown, name: string) {
  const wholeDigits = whole(digits, `${name}位数`, 0, 20)
  const places = whole(decimals, `${name}小数位数`, 0, 6)
  if (!wholeDigits && !places)
    refuse(`请选择${name}位数`)
  return {
    places,
    range: rangeOf(wholeDigits + places),
    draw: () => BigInt(factorDigits(wholeDigits, places, 3)),
    write: (number: bigint) => plain(pointed(number, places)),
  }
}

const scale = (places: number) => 10n ** BigInt(places)

/** 除算综合, mode 2: the dividend is the product of divisor and quotient. */
function byQuotient(body: Body) {
  const divisor = operand(body.cs_count, body.divisor_decimal, '除数')
  const quotient = operand(body.quotient_count, body.quotient_decimal, '商')
  return () => {
    const [by, result] = [notOne(divisor.draw()), quotient.draw()]
    const answer = quotient.write(result)
    return { dividend: plain(pointed(by * result, divisor.places + quotient.places)), divisor: divisor.write(by), quotient: answer, answer_str: answer }
  }
}

/** 除算综合, mode 1: the quotient is whole (zc), ends (cj) or doesn't (cbj). */
function byDividend(body: Body) {
  const dividend = operand(body.bcs_count, body.dividend_decimal, '被除数')
  const divisor = operand(body.cs_count, body.divisor_decimal, '除数')
  const kind = pickFlag(record(body.single_choice, '请选择参数'), ['zc', 'cj', 'cbj'])
  const kept = whole(body.answer_decimal, '答案保留', 0, 6)
  // A quotient that ends is never rounded: without a wish it has the decimals that the operands bring along.
  const places = kind === 'zc' ? 0 : kind === 'cbj' ? kept : kept || Math.max(0, dividend.places - divisor.places)
  const [low, high] = dividend.range
  const fraction = (number: bigint, by: bigint): [bigint, bigint] => [number * scale(divisor.places), by * scale(dividend.places)]

  const divided = (by: bigint) => {
    // Every multiple of this step gives a quotient of at most so many places.
    const [, bottom] = fraction(0n, by)
    const step = bottom / gcd(bottom, scale(divisor.places + places))
    const [least, most] = [(low + step - 1n) / step, high / step]
    return least > most ? undefined : { number: between(least > 1n ? least : 1n, most) * step, by }
  }
  // Few long divisors leave a quotient that ends soon: most of those have many twos or fives among their factors.
  const smooth = () => {
    const factor = pick([2n, 5n, 10n]) ** BigInt(randomInt(1, 14))
    const [least, most] = divisor.range.map(end => end / factor) as [bigint, bigint]
    const by = between(least, most) * factor
    return by > 1n && by >= divisor.range[0] && (by % 10n || !divisor.places) ? by : undefined
  }
  const make = () => {
    const by = notOne(divisor.draw())
    if (kind === 'cbj')
      return { number: dividend.draw(), by }
    const made = divided(by)
    if (made)
      return made
    const other = smooth()
    return other === undefined ? other : divided(other)
  }
  // An answer that is rounded to 0 asks nothing.
  const isFit = (number: bigint, by: bigint) => {
    const [top, bottom] = fraction(number, by)
    return !terminates(top, bottom) && 2n * top * scale(places) >= bottom
  }
  const hasAllPlaces = ({ number }: { number: bigint }) => !dividend.places || number % 10n !== 0n
  return () => {
    const { number, by } = kind === 'cbj'
      ? search(make, ({ number, by }) => isFit(number, by))
      : searchBest(make, hasAllPlaces)
    const [top, bottom] = fraction(number, by)
    const answer = plain(pointed((2n * top * scale(places) + bottom) / (2n * bottom), places))
    return { dividend: dividend.write(number), divisor: divisor.write(by), quotient: answer, answer_str: answer }
  }
}

export function divisionQuestions(body: Body, count: number) {
  return questions(count, (choice(body.model, 2) === 1 ? byDividend : byQuotient)(body))
}
