/** Generates division questions, with or without a remainder. The divisor is never 0. */
import type { DivisCfg, OperandCfg, Question } from '@/config/dataConfig/generatorSettings'
import { roundDecimal, toBig, toPlainNumberText } from '@/utils/decimal'
import { generateUntilAccepted } from './limitedAttempts'
import { checkDigitCount, generateRandomDigits, moveDecimalPointLeft, pickRandomDigit, randomBigInt, replaceOneByTwo } from './randomDigits'
import { defaultAnswerDecimalCount } from './rounding'

type Operands = [dividend: string, divisor: string]

export function divis(divisionSettings: DivisCfg): Question {
  // Skip questions whose answer is rounded to 0, unless the child answers only the first digit of the quotient.
  return generateUntilAccepted(() => {
    const [dividend, divisor] = generateOperands(divisionSettings)
    return { q: [dividend, `÷${divisor}`], a: calculateAnswer(divisionSettings, dividend, divisor) }
  }, ({ a }) => a !== '0' || divisionSettings.mode === 'guessfisrtquotient')
}

function calculateAnswer({ mode, diy1 }: DivisCfg, dividend: string, divisor: string): string {
  const remainder = toBig(dividend).mod(divisor)
  const wholeQuotient = toBig(dividend).minus(remainder).div(divisor).toString()
  if (mode === 'guessfisrtquotient')
    return wholeQuotient.charAt(0)
  if (mode === 'diy1' && diy1?.quotient === 'indivisible' && diy1.visibleType === 'rem')
    return `${wholeQuotient}余${roundDecimal(remainder, 2)}`
  return roundDecimal(toBig(dividend).div(divisor), defaultAnswerDecimalCount)
}

function generateOperands({ mode, diy1, diy2, onetick, guessfisrtquotient, nengshou }: DivisCfg): Operands {
  if (mode === 'nengshou' && nengshou)
    return generateExpertExamOperands(nengshou)
  if (mode === 'diy1' && diy1)
    return generateCustomOperands(diy1)
  if (mode === 'diy2' && diy2) {
    const divisor = generateUntilAccepted(() => generateNumber('divisor', diy2.divisor), number => number !== '1')
    return [toPlainNumberText(toBig(divisor).times(generateNumber('quotient', diy2.quotient))), divisor]
  }
  if (mode === 'onetick' && onetick)
    return [generateNumber('dividend', onetick.dividend), pickRandomDigit(onetick.divisor)]
  if (mode === 'guessfisrtquotient' && guessfisrtquotient) {
    const { dividend, divisor } = guessfisrtquotient
    const divisorText = generateNumber('divisor', { ...divisor, frac: '0' })
    return [generateNumber('dividend', { ...dividend, frac: '0' }), divisor.first1 ? `1${divisorText.slice(1)}` : divisorText]
  }
  throw new Error('数据异常')
}

/**
 * Generates the dividend, the divisor or the quotient. If `frac` is "1" or "2", the last one or two digits are
 * decimals. Such a number is always written with two decimals: 12.50.
 */
function generateNumber(role: 'dividend' | 'divisor' | 'quotient', { digits: digitCount, frac }: OperandCfg): string {
  switch (frac) {
    case '0':
    case '1':
    case '2': {
      checkDigitCount(role, digitCount)
      const number = generateRandomDigits(digitCount, 0)
      return frac === '0' ? number : toBig(moveDecimalPointLeft(number, Number(frac))).toFixed(2)
    }
    case '****': return `${digitCount > 0 ? generateRandomDigits(digitCount, 0) : '0'}.${generateRandomDigits(4)}`
    case '4': return `0.0${generateRandomDigits(1)}`
    case '5': return `0.${generateRandomDigits(1)}`
  }
  throw new Error('数据异常')
}

/** Values of `frac` for numbers below 1: "4" means a number such as 0.07, "5" a number such as 0.7. */
const fracsBelowOne = ['4', '5']

function generateCustomOperands({ dividend, divisor, quotient }: NonNullable<DivisCfg['diy1']>): Operands {
  if (fracsBelowOne.includes(dividend.frac) && !fracsBelowOne.includes(divisor.frac))
    throw new Error('没有此配置！')
  if (quotient === 'divisible') {
    const [wholeDividend, wholeDivisor] = generateDivisibleNumbers(dividend.digits, divisor.digits)
    return [moveDecimalPointLeft(wholeDividend, Number(dividend.frac)), moveDecimalPointLeft(wholeDivisor, Number(divisor.frac))]
  }
  return generateUntilAccepted<Operands>(
    () => [generateNumber('dividend', dividend), generateNumber('divisor', divisor)],
    ([dividendText, divisorText]) => !toBig(divisorText).eq(1) && !toBig(dividendText).mod(divisorText).eq(0),
  )
}

/**
 * Generates the operands for a junior expert exam. Here, `digits` counts only the digits before the decimal point. The
 * number of decimals is written as a number or as stars: "2" or "**".
 */
function generateExpertExamOperands({ dividend, divisor }: NonNullable<DivisCfg['nengshou']>): Operands {
  const countDecimals = ({ frac }: OperandCfg) => frac.startsWith('*') ? frac.length : Number(frac)
  const insertDecimalPoint = (number: string, cfg: OperandCfg) => toBig(moveDecimalPointLeft(number, countDecimals(cfg))).toFixed(countDecimals(cfg))
  const [wholeDividend, wholeDivisor] = generateDivisibleNumbers(dividend.digits + countDecimals(dividend), divisor.digits + countDecimals(divisor))
  return [insertDecimalPoint(wholeDividend, dividend), insertDecimalPoint(wholeDivisor, divisor)]
}

/** Generates whole numbers with the given numbers of digits. Their quotient is a whole number of at least 2. */
function generateDivisibleNumbers(dividendDigits: number, divisorDigits: number): Operands {
  checkDigitCount('dividend', dividendDigits)
  checkDigitCount('divisor', divisorDigits)
  if (dividendDigits < divisorDigits)
    throw new Error('除数大于被除数，不能生成出得尽的数')
  const minDividend = BigInt('1'.repeat(dividendDigits))
  const maxDividend = minDividend * 9n
  const divisor = dividendDigits > divisorDigits ? BigInt(replaceOneByTwo(generateRandomDigits(divisorDigits, 0))) : randomBigInt(minDividend + 1n, maxDividend / 2n)
  const minQuotient = (minDividend + divisor - 1n) / divisor
  const quotient = randomBigInt(minQuotient > 2n ? minQuotient : 2n, maxDividend / divisor)
  return [`${divisor * quotient}`, `${divisor}`]
}
