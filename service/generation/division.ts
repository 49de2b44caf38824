import type { Body, Generators } from './body'
import { between } from '@/utils/questions/digits'
import { dealer, pick, randomInt } from '@/utils/random'
import { record, refuse } from '../check'
import { choice, digitsOf, questions, some, whole } from './body'
import { divisionQuestions } from './freeDivision'
import { factorDigits, notOne, numberOf, pickFlag, rangeOf } from './numerals'
import { search, searchBest } from './search'

interface Division { dividend: bigint, divisor: bigint, quotient: bigint, remainder: bigint }

const texts = ({ dividend, divisor, quotient }: Division) => ({ dividend: `${dividend}`, divisor: `${divisor}`, quotient: `${quotient}` })
const product = (divisor: bigint, quotient: bigint, remainder = 0n): Division => ({ dividend: divisor * quotient + remainder, divisor, quotient, remainder })

/** The times tables backwards, with one of the three numbers to be filled in. */
function fillGap(withRemainder: boolean) {
  return (body: Body, count: number) => {
    const divisors = digitsOf(body.counting_options).filter(digit => !withRemainder || digit > 1)
    if (!divisors.length)
      refuse('除以1没有余数，请再选一个数字')
    const blanks = some(body.filling_options, ['bcs', 'cs', 's'], '请选择填空类型')
    const next = dealer(divisors.flatMap(divisor => [1, 2, 3, 4, 5, 6, 7, 8, 9].map(quotient => [divisor, quotient])))
    return questions(count, () => {
      const [divisor = 1, quotient = 1] = next()
      const remainder = withRemainder ? randomInt(1, divisor - 1) : 0
      return {
        ...texts(product(BigInt(divisor), BigInt(quotient), BigInt(remainder))),
        type: pick(blanks),
        ...withRemainder && { remainder: `${remainder}` },
      }
    })
  }
}

/** "big": the first digits of the dividend, as many as the divisor has, hold the divisor. */
function headOf({ dividend, divisor }: Pick<Division, 'dividend' | 'divisor'>) {
  return BigInt(`${dividend}`.slice(0, `${divisor}`.length)) >= divisor ? 'big' : 'small'
}

/** The part of the dividend that gives the first digit of the quotient, and what each way of estimating makes of it. */
function estimates({ dividend, divisor }: Division) {
  const length = `${divisor}`.length
  const part = Number(`${dividend}`.slice(0, length + (headOf({ dividend, divisor }) === 'big' ? 0 : 1)).slice(0, -(length - 1) || undefined))
  const first = Number(`${divisor}`[0])
  const next = Number(`${divisor}`[1])
  return { csgs: Math.floor(part / first), csgs_1: Math.floor(part / (first + 1)), csgs_2: Math.floor(10 * part / (10 * first + next)) }
}

/** A division of such lengths whose quotient begins with `first`; none where no dividend is long or short enough for it. */
function beginning(first: number, length: number, divisorLength: number, head: 'big' | 'small'): Division | undefined {
  const place = 10n ** BigInt(length - divisorLength - (head === 'big' ? 0 : 1))
  const [from, to] = [BigInt(first) * place, BigInt(first + 1) * place]
  const [least, most] = rangeOf(length)
  const [shortest, longest] = rangeOf(divisorLength)
  const low = [2n, shortest, least / to + 1n].reduce((a, b) => a > b ? a : b)
  const high = most / from < longest ? most / from : longest
  if (low > high)
    return
  const divisor = between(low, high)
  const dividend = between(divisor * from > least ? divisor * from : least, divisor * to > most ? most : divisor * to - 1n)
  return { dividend, divisor, quotient: dividend / divisor, remainder: 0n }
}

/** Estimating the first digit of a quotient. Of long divisors those are asked for which a chosen way finds the digit. */
function appraiser(body: Body, count: number) {
  const length = whole(body.bcs_count, '被除数位数', 1, 20)
  const divisorLength = whole(body.cs_count, '除数位数', 1, 20)
  if (divisorLength > length)
    refuse('除数位数不能大于被除数位数')
  const options = record(body.options, '请选择题型')
  const heads = length > divisorLength ? ['big', 'small'] as const : ['big'] as const
  const next = dealer([1, 2, 3, 4, 5, 6, 7, 8, 9])
  return questions(count, () => {
    const made = search(() => {
      const first = next()
      if (divisorLength === 1)
        return beginning(first, length, 1, pickFlag(options, heads))
      const made = beginning(first, length, divisorLength, pick(heads))
      return made && estimates(made)[pickFlag(options, ['csgs', 'csgs_1', 'csgs_2'])] === first ? made : undefined
    })
    return { ...texts(made), quotient: `${made.quotient}`[0] }
  })
}

/** A division as the subtractions that it consists of; the answer is what remains. */
function dislocationSubtraction(body: Body, count: number) {
  const tables = choice(body.model, 2) === 1
  const rows = whole(body.line_count, '笔数', 1, 50)
  const length = tables ? 1 : whole(body.cs_count, '位数', 1, 50)
  const digits = tables ? digitsOf(body.cs_list) : []
  const make = () => {
    const divisor = tables ? BigInt(pick(digits)) : notOne(numberOf(length))
    return product(divisor, BigInt(factorDigits(rows, 0, 2)), between(0n, divisor - 1n))
  }
  return questions(count, () => {
    // The first subtraction stands below the first digits; best when it fills them.
    const made = searchBest(make, ({ dividend }) => `${dividend}`.length === rows + length)
    return {
      ...texts(made),
      remainder: `${made.remainder}`,
      lines: [
        `${made.dividend}`.padStart(rows + length, '0'),
        ...Array.from(`${made.quotient}`, digit => `-${`${BigInt(digit) * made.divisor}`.padStart(length + 1, '0')}`),
      ],
    }
  })
}

interface Wish {
  /** Of the number that the mode names: the dividend's in mode 1, the quotient's in mode 2. */
  model: number
  length: number
  divisor: () => bigint
  withRemainder: boolean
  options: Record<string, unknown>
  /** Which numbers are looked through for zeros. */
  zerosIn: (made: Division) => bigint[]
}

function division({ model, length, divisor, withRemainder, options, zerosIn }: Wish): Division {
  const head = pickFlag(options, ['big', 'small'])
  const zeros = pickFlag(options, ['random', 'zero', 'no_zero'])
  const [low, high] = rangeOf(length)
  const make = () => {
    const by = divisor()
    const remainder = withRemainder && by > 1n ? between(1n, by - 1n) : 0n
    if (withRemainder && !remainder)
      return
    if (model === 2)
      return product(by, zeros === 'no_zero' ? BigInt(factorDigits(length, 0, 2)) : numberOf(length), remainder)
    const [least, most] = [(low - remainder + by - 1n) / by, (high - remainder) / by]
    const quotient = between(least > 1n ? least : 1n, most)
    return most < 1n || least > most ? undefined : product(by, quotient, remainder)
  }
  const fits = (made: Division) => zeros === 'random' || zerosIn(made).join('').includes('0') === (zeros === 'zero')
  const fitting = () => search(make, fits)
  // Some lengths leave only one kind of head: one digit by one digit is always "big".
  return options.big === options.small
    ? searchBest(fitting, made => headOf(made) === head)
    : search(fitting, made => headOf(made) === head)
}

function oneDigitDivision(body: Body, count: number) {
  const model = choice(body.model, 2)
  const length = whole(model === 1 ? body.bcs_count : body.quotient, model === 1 ? '被除数位数' : '商的位数', 1, 20)
  const divisors = digitsOf(body.cs_list)
  const options = record(body.options, '请选择题型')
  return questions(count, () => texts(division({
    model,
    length,
    divisor: () => BigInt(pick(divisors)),
    withRemainder: false,
    options,
    zerosIn: ({ dividend, quotient }) => [model === 1 ? dividend : quotient],
  })))
}

function longDivision(withRemainder: boolean) {
  return (body: Body, count: number) => {
    const model = choice(body.model, 2)
    const length = whole(model === 1 ? body.bcs_count : body.quotient_count, model === 1 ? '被除数位数' : '商的位数', 1, 20)
    const divisorLength = whole(body.cs_count, '除数位数', 1, 20)
    if (model === 1 && divisorLength > length)
      refuse('除数位数不能大于被除数位数')
    const options = record(body.options, '请选择题型')
    const clean = options.no_zero === 1
    const divisor = () => notOne(clean ? BigInt(factorDigits(divisorLength, 0, 2)) : numberOf(divisorLength))
    return questions(count, () => {
      const made = division({ model, length, divisor, withRemainder, options, zerosIn: ({ dividend, divisor }) => [dividend, divisor] })
      return { ...texts(made), ...withRemainder && { remainder: `${made.remainder}` } }
    })
  }
}

export const divisions = {
  jiujiuFillGapApi: fillGap(false),
  fillInRemainderApi: fillGap(true),
  appraiserApi: appraiser,
  dislocationMinusApi: dislocationSubtraction,
  oneDigitDivisionApi: oneDigitDivision,
  multiDigitDivisionApi: longDivision(false),
  remainderDivisionApi: longDivision(true),
  divisionQuestionsApi: divisionQuestions,
} satisfies Partial<Generators>
