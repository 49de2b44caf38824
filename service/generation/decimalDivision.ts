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

const powerOfTen = (exponent: number) => 10n ** BigInt(exponent)

/**
 * Returns a generator for mode 2: the user sets how many digits the divisor and the quotient have, and the dividend is
 * calculated.
 */
function createGeneratorByQuotient(body: RequestBody) {
  const divisorFormat = readNumberFormat(body.cs_count, body.divisor_decimal, '除数')
  const quotientFormat = readNumberFormat(body.quotient_count, body.quotient_decimal, '商')
  return () => {
    const [divisor, quotient] = [replaceDivisorOneByTwo(divisorFormat.generateNumber()), quotientFormat.generateNumber()]
    const answer = quotientFormat.formatNumber(quotient)
    return {
      dividend: toPlainNumberText(insertDecimalPoint(divisor * quotient, divisorFormat.decimals + quotientFormat.decimals)),
      divisor: divisorFormat.formatNumber(divisor),
      quotient: answer,
      answer_str: answer,
    }
  }
}

/**
 * Returns a generator for mode 1: the user sets how many digits the dividend and the divisor have, and the type of the
 * quotient. The quotient is a whole number ("zc"), or it has a finite ("cj") or infinite ("cbj") number of decimals.
 */
function createGeneratorByDividend(body: RequestBody) {
  const dividendFormat = readNumberFormat(body.bcs_count, body.dividend_decimal, '被除数')
  const divisorFormat = readNumberFormat(body.cs_count, body.divisor_decimal, '除数')
  const quotientType = pickEnabledOption(validateObject(body.single_choice, '请选择参数'), ['zc', 'cj', 'cbj'])
  const selectedDecimalCount = readWholeNumber(body.answer_decimal, '答案保留', 0, 6)
  // A finite quotient must not be rounded. If the user chose no decimals for the answer, their number is calculated from
  // the dividend and the divisor: 1.25÷0.5 gets 2-1 = 1 decimal.
  const answerDecimalCount = quotientType === 'zc' ? 0 : quotientType === 'cbj' ? selectedDecimalCount : selectedDecimalCount || Math.max(0, dividendFormat.decimals - divisorFormat.decimals)
  const [minDividend, maxDividend] = dividendFormat.range
  const getFraction = (dividend: bigint, divisor: bigint): [numerator: bigint, denominator: bigint] => [dividend * powerOfTen(divisorFormat.decimals), divisor * powerOfTen(dividendFormat.decimals)]

  const findDividend = (divisor: bigint) => {
    // If the dividend is a multiple of `step`, the quotient has at most `answerDecimalCount` decimals.
    const [, denominator] = getFraction(0n, divisor)
    const step = denominator / findGreatestCommonDivisor(denominator, powerOfTen(divisorFormat.decimals + answerDecimalCount))
    const [minFactor, maxFactor] = [(minDividend + step - 1n) / step, maxDividend / step]
    return minFactor > maxFactor ? undefined : { dividend: randomBigInt(minFactor > 1n ? minFactor : 1n, maxFactor) * step, divisor }
  }
  // With a random long divisor, the quotient rarely has few decimals. A divisor such as 2000 or 3125 is better.
  const generateDivisorWithManyTwosOrFives = () => {
    const factor = pickRandom([2n, 5n, 10n]) ** BigInt(randomInt(1, 14))
    const [min, max] = divisorFormat.range.map(end => end / factor) as [bigint, bigint]
    const divisor = randomBigInt(min, max) * factor
    return divisor > 1n && divisor >= divisorFormat.range[0] && (divisor % 10n || !divisorFormat.decimals) ? divisor : undefined
  }
  const generateDivision = () => {
    const divisor = replaceDivisorOneByTwo(divisorFormat.generateNumber())
    if (quotientType === 'cbj')
      return { dividend: dividendFormat.generateNumber(), divisor }
    const division = findDividend(divisor)
    if (division)
      return division
    const otherDivisor = generateDivisorWithManyTwosOrFives()
    return otherDivisor === undefined ? otherDivisor : findDividend(otherDivisor)
  }
  // An answer that is rounded to 0 would make the question useless.
  const isInfiniteAndNotZero = (dividend: bigint, divisor: bigint) => {
    const [numerator, denominator] = getFraction(dividend, divisor)
    return !hasFiniteDecimals(numerator, denominator) && 2n * numerator * powerOfTen(answerDecimalCount) >= denominator
  }
  const hasAllDecimals = ({ dividend }: { dividend: bigint }) => !dividendFormat.decimals || dividend % 10n !== 0n
  return () => {
    const { dividend, divisor } = quotientType === 'cbj'
      ? findQuestion(generateDivision, ({ dividend, divisor }) => isInfiniteAndNotZero(dividend, divisor))
      : findPreferredQuestion(generateDivision, hasAllDecimals)
    const [numerator, denominator] = getFraction(dividend, divisor)
    const answer = toPlainNumberText(insertDecimalPoint((2n * numerator * powerOfTen(answerDecimalCount) + denominator) / (2n * denominator), answerDecimalCount))
    return { dividend: dividendFormat.formatNumber(dividend), divisor: divisorFormat.formatNumber(divisor), quotient: answer, answer_str: answer }
  }
}

export function generateDecimalDivisions(body: RequestBody, questionCount: number): DivisionItem[] {
  return generateQuestionList(questionCount, (readOptionCode(body.model, 2) === 1 ? createGeneratorByDividend : createGeneratorByQuotient)(body))
}
