/** Generates 除算综合 questions: divisions whose numbers may have decimals. */
import type { RequestBody } from './requestFields'
import type { DivisionItem } from '@/config/service'
import { toPlainNumberText } from '@/utils/decimal'
import { randomBigInt } from '@/utils/questions/randomDigits'
import { pickRandom, randomInt } from '@/utils/random'
import { rejectRequest, validateObject } from '../validation'
import { findPreferredQuestion, findQuestion } from './findQuestion'
import { generateNumberDigits, getNumberRange, insertDecimalPoint, pickEnabledOption, replaceDivisorOneByTwo } from './numbers'
import { generateQuestionList, readOptionCode, readWholeNumber } from './requestFields'

const findGreatestCommonDivisor = (a: bigint, b: bigint): bigint => b ? findGreatestCommonDivisor(b, a % b) : a

/** Returns whether a fraction has a finite number of decimals: 1/8 is 0.125, but 1/3 is 0.333… */
function hasFiniteDecimals(numerator: bigint, denominator: bigint): boolean {
  let rest = denominator / findGreatestCommonDivisor(numerator, denominator)
  for (const factor of [2n, 5n]) {
    while (rest % factor === 0n)
      rest /= factor
  }
  return rest === 1n
}

const powerOfTen = (exponent: number) => 10n ** BigInt(exponent)

type NumberFormat = ReturnType<typeof readNumberFormat>

/**
 * Reads how many digits and decimals a number must have. Returns functions that generate and format such a number. In
 * these functions, the number has no decimal point: 1.25 is 125.
 */
function readNumberFormat(digitCount: unknown, decimalCount: unknown, label: string) {
  const wholeDigits = readWholeNumber(digitCount, `${label}位数`, 0, 20)
  const decimals = readWholeNumber(decimalCount, `${label}小数位数`, 0, 6)
  if (!wholeDigits && !decimals)
    rejectRequest(`请选择${label}位数`)
  return {
    decimals,
    range: getNumberRange(wholeDigits + decimals),
    generateNumber: () => BigInt(generateNumberDigits(wholeDigits, decimals, 3)),
    formatNumber: (number: bigint) => toPlainNumberText(insertDecimalPoint(number, decimals)),
  }
}

/**
 * Returns a generator for mode 2: the user sets how many digits the divisor and the quotient have, and the dividend is
 * calculated.
 */
function createGeneratorByQuotient(body: RequestBody) {
  const divisorFormat = readNumberFormat(body.cs_count, body.divisor_decimal, '除数')
  const quotientFormat = readNumberFormat(body.quotient_count, body.quotient_decimal, '商')
  return () => {
    const divisor = replaceDivisorOneByTwo(divisorFormat.generateNumber())
    const quotient = quotientFormat.generateNumber()
    const dividendDecimalCount = divisorFormat.decimals + quotientFormat.decimals
    const answer = quotientFormat.formatNumber(quotient)
    return {
      dividend: toPlainNumberText(insertDecimalPoint(divisor * quotient, dividendDecimalCount)),
      divisor: divisorFormat.formatNumber(divisor),
      quotient: answer,
      answer_str: answer,
    }
  }
}

/** The numbers have no decimal point. */
interface Division { dividend: bigint, divisor: bigint }

/** "zc": the quotient is a whole number. "cj" or "cbj": it has a finite or infinite number of decimals. */
type QuotientType = 'zc' | 'cj' | 'cbj'

interface DividendSettings {
  dividendFormat: NumberFormat
  divisorFormat: NumberFormat
  quotientType: QuotientType
  answerDecimalCount: number
}

function getAnswerDecimalCount(
  quotientType: QuotientType,
  selectedCount: number,
  dividendFormat: NumberFormat,
  divisorFormat: NumberFormat,
): number {
  if (quotientType === 'zc')
    return 0
  // A finite quotient must not be rounded. So 0 means here that the user chose no number of decimals, and it is
  // calculated from the dividend and the divisor: 1.25÷0.5 gets 2-1 = 1 decimal.
  if (quotientType === 'cj' && selectedCount === 0)
    return Math.max(0, dividendFormat.decimals - divisorFormat.decimals)
  return selectedCount
}

function readDividendSettings(body: RequestBody): DividendSettings {
  const dividendFormat = readNumberFormat(body.bcs_count, body.dividend_decimal, '被除数')
  const divisorFormat = readNumberFormat(body.cs_count, body.divisor_decimal, '除数')
  const quotientType = pickEnabledOption(validateObject(body.single_choice, '请选择参数'), ['zc', 'cj', 'cbj'])
  const selectedDecimalCount = readWholeNumber(body.answer_decimal, '答案保留', 0, 6)
  const answerDecimalCount = getAnswerDecimalCount(quotientType, selectedDecimalCount, dividendFormat, divisorFormat)
  return { dividendFormat, divisorFormat, quotientType, answerDecimalCount }
}

/**
 * Returns the fraction that turns a dividend into the answer, both without decimal point. For 1.5÷4 with 2 decimals, the
 * fraction is 10/4: 15×10/4 is 37.5, because the answer is 0.375.
 */
function getAnswerFraction(divisor: bigint, settings: DividendSettings): { numerator: bigint, denominator: bigint } {
  const { dividendFormat, divisorFormat, answerDecimalCount } = settings
  const addedZeros = answerDecimalCount + divisorFormat.decimals - dividendFormat.decimals
  return addedZeros >= 0
    ? { numerator: powerOfTen(addedZeros), denominator: divisor }
    : { numerator: 1n, denominator: divisor * powerOfTen(-addedZeros) }
}

/** Returns the rounded answer without its decimal point. */
function calculateAnswer({ dividend, divisor }: Division, settings: DividendSettings): bigint {
  const { numerator, denominator } = getAnswerFraction(divisor, settings)
  return (2n * dividend * numerator + denominator) / (2n * denominator)
}

/** Returns whether the last decimal isn't 0. A 0 wouldn't be displayed, so a decimal would be missing. */
const hasAllDecimals = (number: bigint, { decimals }: NumberFormat) => !decimals || number % 10n !== 0n

/** Finds a dividend with which the quotient needs no more than `answerDecimalCount` decimals. */
function findDivisionWithFiniteQuotient(divisor: bigint, settings: DividendSettings): Division | undefined {
  const { numerator, denominator } = getAnswerFraction(divisor, settings)
  // The quotient has few enough decimals if the dividend is a multiple of `step`.
  const step = denominator / findGreatestCommonDivisor(denominator, numerator)
  const [minDividend, maxDividend] = settings.dividendFormat.range
  const minFactor = (minDividend + step - 1n) / step
  const maxFactor = maxDividend / step
  return minFactor > maxFactor ? undefined : { dividend: randomBigInt(minFactor, maxFactor) * step, divisor }
}

/** Returns a divisor such as 2000 or 3125, with which the quotient often has few decimals. Can fail. */
function generateDivisorWithManyTwosOrFives(divisorFormat: NumberFormat): bigint | undefined {
  const factor = pickRandom([2n, 5n, 10n]) ** BigInt(randomInt(1, 14))
  const [minDivisor, maxDivisor] = divisorFormat.range
  const divisor = randomBigInt(minDivisor / factor, maxDivisor / factor) * factor
  return divisor > 1n && divisor >= minDivisor && hasAllDecimals(divisor, divisorFormat) ? divisor : undefined
}

function generateDivisionWithFiniteQuotient(settings: DividendSettings): Division | undefined {
  const randomDivisor = replaceDivisorOneByTwo(settings.divisorFormat.generateNumber())
  const division = findDivisionWithFiniteQuotient(randomDivisor, settings)
  if (division)
    return division
  // With a random long divisor, the quotient rarely has few decimals.
  const betterDivisor = generateDivisorWithManyTwosOrFives(settings.divisorFormat)
  return betterDivisor === undefined ? undefined : findDivisionWithFiniteQuotient(betterDivisor, settings)
}

function generateDivisionWithInfiniteQuotient(settings: DividendSettings): Division | undefined {
  const divisor = replaceDivisorOneByTwo(settings.divisorFormat.generateNumber())
  const division = { dividend: settings.dividendFormat.generateNumber(), divisor }
  // An answer that is rounded to 0 would make the question useless.
  const isRoundedToZero = calculateAnswer(division, settings) === 0n
  return isRoundedToZero || hasFiniteDecimals(division.dividend, division.divisor) ? undefined : division
}

function findDivision(settings: DividendSettings): Division {
  if (settings.quotientType === 'cbj')
    return findQuestion(() => generateDivisionWithInfiniteQuotient(settings))
  return findPreferredQuestion(
    () => generateDivisionWithFiniteQuotient(settings),
    ({ dividend }) => hasAllDecimals(dividend, settings.dividendFormat),
  )
}

/**
 * Returns a generator for mode 1: the user sets how many digits the dividend and the divisor have, and the type of the
 * quotient.
 */
function createGeneratorByDividend(body: RequestBody) {
  const settings = readDividendSettings(body)
  return () => {
    const division = findDivision(settings)
    const answerDigits = calculateAnswer(division, settings)
    const answer = toPlainNumberText(insertDecimalPoint(answerDigits, settings.answerDecimalCount))
    return {
      dividend: settings.dividendFormat.formatNumber(division.dividend),
      divisor: settings.divisorFormat.formatNumber(division.divisor),
      quotient: answer,
      answer_str: answer,
    }
  }
}

export function generateDecimalDivisions(body: RequestBody, questionCount: number): DivisionItem[] {
  const createGenerator = readOptionCode(body.model, 2) === 1 ? createGeneratorByDividend : createGeneratorByQuotient
  return generateQuestionList(questionCount, createGenerator(body))
}
