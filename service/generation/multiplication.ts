import type { Body, Generators } from './body'
import type { Zeros } from './numerals'
import { range } from 'es-toolkit'
import { big, plain, round } from '@/utils/decimal'
import { dealer, pick } from '@/utils/random'
import { record, refuse } from '../check'
import { choice, digitsOf, isOn, questions, some, whole } from './body'
import { factorDigits, pointed } from './numerals'
import { search } from './search'

function product(multiplier: string, multiplicand: string) {
  const result = plain(big(multiplier).times(multiplicand))
  return { multiplier, multiplicand, product: result, answer: result }
}

/** The times tables of the chosen digits, on request with one of the three numbers left out. 3×7 and 7×3 are one and the same there. */
function jiujiuFormula(body: Body, count: number) {
  const digits = digitsOf(body.formula)
  const next = dealer(digits.flatMap((digit, at) => range(1, 10).filter(other => !digits.slice(0, at).includes(other)).map(other => [digit, other] as const)))
  const blanks = isOn(body.isFill) ? some(body.fillValue, ['multiplier', 'multiplicand', 'product'], '请选择填空类型') : []
  return questions(count, () => {
    const [digit, other] = next()
    const item = pick([true, false]) ? product(`${digit}`, `${other}`) : product(`${other}`, `${digit}`)
    if (!blanks.length)
      return item
    const blank = pick(blanks)
    return { ...item, [blank]: '', answer: item[blank] }
  })
}

/** The partial products of a multiplication, each one column further right than the one above. */
function dislocationAdd(body: Body, count: number) {
  const tables = choice(body.questionType, 2) === 1
  const digits = dealer(digitsOf(body.formula))
  const rows = whole(tables ? body.questionCount : body.penCount, '笔数', 2, 12)
  const length = tables ? 2 : whole(body.placeCount, '单积位数', 2, 7)
  return questions(count, () => {
    const upper = factorDigits(rows, 0, 2)
    const factor = tables ? `${digits()}` : factorDigits(length - 1, 0, 2)
    const item = tables ? product(upper, factor) : product(factor, upper)
    return { ...item, topic: Array.from(upper, digit => `${BigInt(digit) * BigInt(factor)}`.padStart(length, '0')) }
  })
}

/** Whether the product of the tens digit and that of the units digit have two digits. */
const carries: Record<number, [tens: boolean, units: boolean]> = { 1: [true, true], 2: [true, false], 3: [false, true], 4: [false, false] }

function oneMultipliTwo(body: Body, count: number) {
  const wanted = carries[choice(body.carryType, 5)]
  const fits = (number: number, digit: number) => !wanted
    || ((Math.floor(number / 10) * digit >= 10) === wanted[0] && (number % 10 * digit >= 10) === wanted[1])
  // The digits take turns: without carries most numbers go with 1.
  const factors = digitsOf(body.formula)
    .map(digit => ({ digit, numbers: range(10, 100).filter(number => fits(number, digit)) }))
    .filter(({ numbers }) => numbers.length)
    .map(({ digit, numbers }) => ({ digit, number: dealer(numbers) }))
  if (!factors.length)
    refuse('所选数字没有这种进位，请调整选项')
  const next = dealer(factors)
  return questions(count, () => {
    const { digit, number } = next()
    return product(`${number()}`, `${digit}`)
  })
}

/** A factor of a given length, and one of one or two digits that were ticked. */
function placeMultipli(body: Body, count: number) {
  const length = whole(body.multiplierCount, '乘数1位数', 1, 12)
  const zeros = zerosOf(body.keepZero, length)
  const zeroCount = whole(body.zeroCount, '含零档数', 0, 12)
  const places = choice(body.placeType, 2)
  const allowed = digitsOf(body.formula, 0)
  const first = allowed.filter(digit => digit > 0)
  if (!first.length)
    refuse('乘数2的首位不能是0，请再选一个数字')
  const short = dealer(first.flatMap(digit => places === 1 ? [`${digit}`] : allowed.map(other => `${digit}${other}`)))
  return questions(count, () => product(factorDigits(length, 0, zeros, zeroCount), short()))
}

/** A number of one digit has no place for a zero. */
function zerosOf(value: unknown, places: number): Zeros {
  const zeros = choice(value, 3) as Zeros
  return zeros === 1 && places < 2 ? 2 : zeros
}

function factorMaker(value: unknown, name: string) {
  const config = record(value, `${name}有误，请重新设置`)
  const digits = whole(config.numberCount, `${name}位数`, 0, 12)
  const decimals = whole(config.decimalCount, `${name}小数`, 0, 12)
  if (!digits && !decimals)
    refuse(`请选择${name}位数`)
  const zeros = zerosOf(config.keepZero, digits + decimals)
  const zeroCount = whole(config.zeroCount, '含零档数', 0, 12)
  return () => pointed(factorDigits(digits, decimals, zeros, zeroCount), decimals)
}

function synthesisMultipli(body: Body, count: number) {
  const first = factorMaker(body.multiplierConfig, '乘数1')
  const second = factorMaker(body.multiplicandConfig, '乘数2')
  const places = whole(body.answerDecimalCount, '答案保留', 0, 4)
  const swaps = isOn(body.isInterchange)
  return questions(count, at => search(() => {
    const item = swaps && at % 2 ? product(second(), first()) : product(first(), second())
    const answer = round(item.product, places)
    return { ...item, product: answer, answer }
    // Of small decimals the rounding may leave nothing.
  }, ({ answer }) => answer !== '0'))
}

/**
 * 本个后进: the product of a long number and a digit, place by place. The first part holds what a place gives itself,
 * the second what the places behind it hand over; their sum at each place, without its ten, is the product.
 */
function behindMultipli(body: Body, count: number) {
  const length = whole(body.multiplierCount, '乘数1位数', 1, 12)
  const zeros = zerosOf(body.keepZero, length)
  const zeroCount = whole(body.zeroCount, '含零档数', 0, 12)
  const digits = dealer(digitsOf(body.formula))
  return questions(count, () => {
    const number = factorDigits(length, 0, zeros, zeroCount)
    const digit = digits()
    return {
      ...product(number, `${digit}`),
      thisNumber: `0${Array.from(number, place => Number(place) * digit % 10).join('')}`,
      behindNumber: `${Array.from(number, (_, at) => `${BigInt(number.slice(at)) * BigInt(digit)}`.padStart(length - at + 1, '0')[0]).join('')}0`,
    }
  })
}

export const multiplication = {
  jiujiuFormulaApi: jiujiuFormula,
  dislocationAddApi: dislocationAdd,
  oneMultipliTwoApi: oneMultipliTwo,
  placeMultipliApi: placeMultipli,
  synthesisMultipliApi: synthesisMultipli,
  behindMultipliApi: behindMultipli,
} satisfies Partial<Generators>
