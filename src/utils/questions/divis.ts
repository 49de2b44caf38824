/** Division questions, with or without a remainder; the divisor is never 0. */
import type { DivisCfg, OperandCfg, Question } from '@/config/dataConfig/params'
import { big, plain, round } from '@/utils/decimal'
import { attempt } from './attempt'
import { between, digits, notOne, oneDigitOf, shifted } from './digits'
import { usualPlaces } from './rounding'

type Operands = [dividend: string, divisor: string]

export function divis(cfg: DivisCfg): Question {
  // Of a quotient that is far below 1 the rounding leaves nothing; its first digit is asked for all the same.
  return attempt(() => {
    const [dividend, divisor] = operandsOf(cfg)
    return { q: [dividend, `÷${divisor}`], a: answerOf(cfg, dividend, divisor) }
  }, ({ a }) => a !== '0' || cfg.mode === 'guessfisrtquotient')
}

function answerOf({ mode, diy1 }: DivisCfg, dividend: string, divisor: string) {
  const rest = big(dividend).mod(divisor)
  const whole = big(dividend).minus(rest).div(divisor).toString()
  if (mode === 'guessfisrtquotient')
    return whole.charAt(0)
  if (mode === 'diy1' && diy1?.quotient === 'indivisible' && diy1.visibleType === 'rem')
    return `${whole}余${round(rest, 2)}`
  return round(big(dividend).div(divisor), usualPlaces)
}

function operandsOf({ mode, diy1, diy2, onetick, guessfisrtquotient, nengshou }: DivisCfg): Operands {
  if (mode === 'nengshou' && nengshou)
    return expertOperands(nengshou)
  if (mode === 'diy1' && diy1)
    return freeOperands(diy1)
  if (mode === 'diy2' && diy2) {
    const divisor = attempt(() => operand('divisor', diy2.divisor), drawn => drawn !== '1')
    return [plain(big(divisor).times(operand('quotient', diy2.quotient))), divisor]
  }
  if (mode === 'onetick' && onetick)
    return [operand('dividend', onetick.dividend), oneDigitOf(onetick.divisor)]
  if (mode === 'guessfisrtquotient' && guessfisrtquotient) {
    const { dividend, divisor } = guessfisrtquotient
    const by = operand('divisor', { ...divisor, frac: '0' })
    return [operand('dividend', { ...dividend, frac: '0' }), divisor.first1 ? `1${by.slice(1)}` : by]
  }
  throw new Error('数据异常')
}

const missing = { dividend: '请选择被除数位数！', divisor: '请选择除数位数！', quotient: '请选择商位数！' }

function checkDigits(part: keyof typeof missing, count: number) {
  if (!(count > 0))
    throw new Error(missing[part])
}

/** Decimals of modes 1 and 2 are counted among the digits, and always written with two places. */
function operand(part: keyof typeof missing, { digits: count, frac }: OperandCfg): string {
  switch (frac) {
    case '0':
    case '1':
    case '2': {
      checkDigits(part, count)
      const drawn = digits(count, 0)
      return frac === '0' ? drawn : big(shifted(drawn, Number(frac))).toFixed(2)
    }
    case '****': return `${count > 0 ? digits(count, 0) : '0'}.${digits(4)}`
    case '4': return `0.0${digits(1)}`
    case '5': return `0.${digits(1)}`
  }
  throw new Error('数据异常')
}

const below1 = ['4', '5']

function freeOperands({ dividend, divisor, quotient }: NonNullable<DivisCfg['diy1']>): Operands {
  if (below1.includes(dividend.frac) && !below1.includes(divisor.frac))
    throw new Error('没有此配置！')
  if (quotient === 'divisible') {
    const [product, by] = wholeQuotient(dividend.digits, divisor.digits)
    return [shifted(product, Number(dividend.frac)), shifted(by, Number(divisor.frac))]
  }
  return attempt<Operands>(
    () => [operand('dividend', dividend), operand('divisor', divisor)],
    ([number, by]) => !big(by).eq(1) && !big(number).mod(by).eq(0),
  )
}

/** In the tables of the junior experts the decimals follow the digits, and stars count them too. */
function expertOperands({ dividend, divisor }: NonNullable<DivisCfg['nengshou']>): Operands {
  const places = ({ frac }: OperandCfg) => frac.startsWith('*') ? frac.length : Number(frac)
  const write = (number: string, cfg: OperandCfg) => big(shifted(number, places(cfg))).toFixed(places(cfg))
  const [product, by] = wholeQuotient(dividend.digits + places(dividend), divisor.digits + places(divisor))
  return [write(product, dividend), write(by, divisor)]
}

/** Whole numbers of the given lengths whose quotient is a whole number of at least 2. */
function wholeQuotient(length: number, divisorLength: number): Operands {
  checkDigits('dividend', length)
  checkDigits('divisor', divisorLength)
  if (length < divisorLength)
    throw new Error('除数大于被除数，不能生成出得尽的数')
  const ones = BigInt('1'.repeat(length))
  const nines = ones * 9n
  const divisor = length > divisorLength ? BigInt(notOne(digits(divisorLength, 0))) : between(ones + 1n, nines / 2n)
  const least = (ones + divisor - 1n) / divisor
  const quotient = between(least > 2n ? least : 2n, nines / divisor)
  return [`${divisor * quotient}`, `${divisor}`]
}
