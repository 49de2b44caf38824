/** Quotients of which the length of one number is chosen, and what its head and its zeros are like. */
import type { Family } from '../families'
import type { Heads } from './common'
import { range } from 'es-toolkit'
import { ask } from '@/config/service/generationCalls'
import { listed, numbers, oneToNine, tables } from '../options'
import { flag, heads, length, mode, onlyBig, tooLong } from './common'

/**
 * `Divisor` is a list of chosen digits (`string[]`) in `oneDigit`, but a number of digits
 * (`number`) in `manyDigits` and `remainder`.
 */
interface Kind<Divisor> { divisor: Divisor, type1: Heads, type2: 'zero' | 'noZero' | 'random' }
/**
 * Both blocks exist at all times. `mode` says which one applies, so switching modes loses nothing
 * that was entered in the other.
 */
interface Modes<Divisor> {
  mode: number
  diy1: Kind<Divisor> & { dividend: number }
  diy2: Kind<Divisor> & { quotient: number }
}

/**
 * Mind the order of the arguments: divisor, dividend, quotient. Spreading `kind` copies only
 * references, so `diy1` and `diy2` begin with the same `type1` array, and the same divisor array
 * if there is one. Changing such an array in place would change both blocks.
 */
function initial<Divisor>(divisor: Divisor, dividend: number, quotient: number, type1: Heads = ['big', 'small']): Modes<Divisor> {
  const kind = { divisor, type1, type2: 'noZero' } as const
  return { mode: 1, diy1: { dividend, ...kind }, diy2: { quotient, ...kind } }
}

const byDividend = ({ mode }: { mode: number }) => mode === 1
const byQuotient = ({ mode }: { mode: number }) => mode === 2

/** Which heads there are, and whether some number of the question holds zeros. */
function kinds(block: 'diy1' | 'diy2', zerosIn: string, teacher: boolean) {
  const quoted = (text: string) => teacher ? `${text}"0"` : `${text}“0”`
  return [
    { at: `${block}.type1`, row: '选择题型', ...heads, all: ['big'], keepsOne: true },
    { at: `${block}.type2`, row: quoted(`${zerosIn}含`), kind: 'choice', options: listed(['zero', quoted('含')], ['noZero', quoted('不含')], ['random', '随机']) },
  ] as const
}

/** The dividend's length is always that of mode 1 and the quotient's that of mode 2; `model` says which one counts. */
function request<Divisor>({ mode, diy1, diy2 }: Modes<Divisor>) {
  // Divisor and kinds come from the block of the current mode, unlike the two lengths below.
  const { divisor, type1, type2 } = mode === 1 ? diy1 : diy2
  const options = {
    big: flag(type1.includes('big')),
    small: flag(type1.includes('small')),
    zero: flag(type2 === 'zero'),
    no_zero: flag(type2 === 'noZero'),
    random: flag(type2 === 'random'),
  }
  // `divisor` and `quotient` stay outside `body` because the APIs take them under different names:
  // `cs_list` and `quotient` for one digit, `cs_count` and `quotient_count` for longer divisors.
  return { divisor, quotient: diy2.quotient, body: { model: mode, bcs_count: diy1.dividend, options } }
}

export function oneDigit(teacher: boolean): Family<Modes<string[]>> {
  return {
    name: '1位数除',
    // `slice(1)` drops the digit 1, so only teachers begin with divisions by 1.
    initial: () => initial(teacher ? oneToNine : oneToNine.slice(1), 3, 2),
    fields: [
      mode,
      { when: byDividend, fields: [
        { at: 'diy1.dividend', label: '被除数', ...length, after: '位，除数1位' },
        { at: 'diy1.divisor', row: '选择除数', ...tables },
        ...kinds('diy1', '被除数', teacher),
      ] },
      { when: byQuotient, fields: [
        { at: 'diy2.quotient', label: '商', ...length, after: '位，除数1位' },
        { at: 'diy2.divisor', row: '选择除数', ...tables },
        ...kinds('diy2', '商', teacher),
      ] },
    ],
    // Refuses only if no chosen digit has enough matching numbers; one sufficient digit is enough
    // to pass. With no digit chosen, `every` is true and the message appears as well. The limit is
    // 9/500 or 90/500 for one or two digits, so a single match suffices, but 900/500 = 1.8 for
    // three digits, so two are needed.
    refusal: ({ mode, diy1, diy2 }) => {
      const [length, { divisor, type1, type2 }] = mode === 1 ? [diy1.dividend, diy1] : [diy2.quotient, diy2]
      // What numbers of three digits don't offer, longer ones don't either.
      const least = 10 ** (Math.min(length, 3) - 1)
      // The end of `range` is exclusive: length 1 gives 1 to 9, length 2 gives 10 to 99, and
      // length 3 or more gives 100 to 999.
      const candidates = range(least, 10 * least)
      // `number` is the dividend in mode 1 and the quotient in mode 2, and zeros are looked for in
      // that number only. For example, quotient 25 by '3' gives dividend 75. Its first digit '7'
      // is at least '3', so it is "big", and 25 has no zero, so it fits 'noZero'. Comparing texts
      // works because both sides are single digits.
      const fits = (number: number, by: string) => {
        const dividend = mode === 1 ? number : number * Number(by)
        return dividend % Number(by) === 0
          && type1.includes(`${dividend}`[0]! >= by ? 'big' : 'small')
          && (type2 === 'random' || `${number}`.includes('0') === (type2 === 'zero'))
      }
      // 111 alone makes no set.
      return divisor.every(by => candidates.filter(number => fits(number, by)).length <= candidates.length / 500) && '没有这样的题目，请增加位数或改选题型'
    },
    request: (choices) => {
      // This calls the function `request` of the module, not the property being defined here.
      const { divisor, quotient, body } = request(choices)
      return ask('oneDigitDivisionApi', { ...body, quotient, cs_list: numbers(divisor) })
    },
  }
}

const noZero = '1位数里没有“0”，请增加位数'

/**
 * Holds what `manyDigits` and `remainder` have in common; they add the name and the initial
 * choices. Here all the numbers chosen are digit counts.
 */
function long(teacher: boolean, apiName: 'multiDigitDivisionApi' | 'remainderDivisionApi'): Omit<Family<Modes<number>>, 'name' | 'initial'> {
  return {
    fields: [
      mode,
      { when: byDividend, fields: [
        { at: 'diy1.dividend', label: '被除数', ...length },
        { at: 'diy1.divisor', label: '除数', ...length },
        ...kinds('diy1', '算式', teacher),
      ] },
      { when: byQuotient, fields: [
        { at: 'diy2.divisor', label: '除数', ...length },
        { at: 'diy2.quotient', label: '商', ...length },
        ...kinds('diy2', '算式', teacher),
      ] },
    ],
    refusal: ({ mode, diy1: { dividend, divisor, type1, type2 }, diy2 }) => {
      // A "big" division with a one-digit divisor and a one-digit quotient has a one-digit
      // dividend, so it can't contain a zero. "small" ones can, such as 10÷5=2, and therefore lift
      // the refusal.
      if (mode === 2)
        return diy2.quotient === 1 && diy2.divisor === 1 && diy2.type2 === 'zero' && !diy2.type1.includes('small') && noZero
      // A dividend with fewer digits than the divisor is smaller than it, as in 45÷123, so the
      // quotient would be 0.
      if (divisor > dividend)
        return tooLong
      // One digit is never 0, and a dividend as long as its divisor always holds it at its head.
      if (dividend === 1 && type2 === 'zero')
        return noZero
      if (dividend === divisor && !type1.includes('big'))
        return onlyBig
    },
    request: (choices) => {
      const { divisor, quotient, body } = request(choices)
      return ask(apiName, { ...body, cs_count: divisor, quotient_count: quotient })
    },
  }
}

export function manyDigits(teacher: boolean): Family<Modes<number>> {
  return {
    name: '多位数除',
    initial: () => initial(2, teacher ? 3 : 4, 2),
    ...long(teacher, 'multiDigitDivisionApi'),
  }
}

export function remainder(teacher: boolean): Family<Modes<number>> {
  return {
    name: '有余除算',
    // `mode: 2` must follow the spread, or the 1 from `initial` would win. Non-teachers thus begin
    // with a chosen quotient length and "big" only.
    initial: () => teacher ? initial(2, 3, 1) : { ...initial(2, 3, 2, ['big']), mode: 2 },
    ...long(teacher, 'remainderDivisionApi'),
  }
}
