/** Generates 除算综合 questions: divisions whose numbers may have decimals. */
import type { DecimalNumber } from './decimalNumbers'
import type { RequestBody } from './requestFields'
import type { DivisionItem } from '@/config/service'
import { randomBigInt } from '@/utils/questions/randomDigits'
import { pickRandom, randomInt } from '@/utils/random'
import { rejectRequest, validateObject } from '../validation'
import { divideAndRound, findSmallestExactDividend, formatDecimalNumber, hasFiniteQuotient, multiply } from './decimalNumbers'
import { findPreferredQuestion, findQuestion } from './findQuestion'
import { generateNumberDigits, getNumberRange, pickEnabledOption, replaceDivisorOneByTwo } from './numbers'
import { generateQuestionList, readOptionCode, readWholeNumber } from './requestFields'

/** How many digits a number has before and after its decimal point. */
interface NumberFormat {
  wholeDigits: number
  decimals: number
}

function readNumberFormat(digitCount: unknown, decimalCount: unknown, label: string): NumberFormat {
  const wholeDigits = readWholeNumber(digitCount, `${label}位数`, 0, 20)
  const decimals = readWholeNumber(decimalCount, `${label}小数位数`, 0, 6)
  if (!wholeDigits && !decimals)
    rejectRequest(`请选择${label}位数`)
  return { wholeDigits, decimals }
}

function generateNumber({ wholeDigits, decimals }: NumberFormat): DecimalNumber {
  return { digits: BigInt(generateNumberDigits(wholeDigits, decimals, 3)), decimals }
}

function generateDivisor(format: NumberFormat): DecimalNumber {
  const { digits, decimals } = generateNumber(format)
  return { digits: replaceDivisorOneByTwo(digits), decimals }
}

function formatQuestion(dividend: DecimalNumber, divisor: DecimalNumber, quotient: DecimalNumber): DivisionItem {
  const answer = formatDecimalNumber(quotient)
  return {
    dividend: formatDecimalNumber(dividend),
    divisor: formatDecimalNumber(divisor),
    quotient: answer,
    answer_str: answer,
  }
}

/**
 * Generates questions for mode 2: the user sets how many digits the divisor and the quotient have, and the dividend is
 * calculated.
 */
function generateDivisionsByQuotient(body: RequestBody, questionCount: number): DivisionItem[] {
  const divisorFormat = readNumberFormat(body.cs_count, body.divisor_decimal, '除数')
  const quotientFormat = readNumberFormat(body.quotient_count, body.quotient_decimal, '商')
  return generateQuestionList(questionCount, () => {
    const divisor = generateDivisor(divisorFormat)
    const quotient = generateNumber(quotientFormat)
    return formatQuestion(multiply(divisor, quotient), divisor, quotient)
  })
}

interface DividendSettings {
  dividendFormat: NumberFormat
  divisorFormat: NumberFormat
  /** Whether the quotient has an infinite number of decimals. Otherwise, the answer is the exact quotient. */
  isAnswerRounded: boolean
  answerDecimals: number
}

function readDividendSettings(body: RequestBody): DividendSettings {
  const dividendFormat = readNumberFormat(body.bcs_count, body.dividend_decimal, '被除数')
  const divisorFormat = readNumberFormat(body.cs_count, body.divisor_decimal, '除数')
  // "zc": the quotient is a whole number. "cj" or "cbj": it has a finite or infinite number of decimals.
  const quotientType = pickEnabledOption(validateObject(body.single_choice, '请选择参数'), ['zc', 'cj', 'cbj'])
  const selectedDecimals = readWholeNumber(body.answer_decimal, '答案保留', 0, 6)
  // 1.25÷0.5 usually gets 2-1 = 1 decimal.
  const usualDecimals = Math.max(0, dividendFormat.decimals - divisorFormat.decimals)
  const answerDecimals = {
    zc: 0,
    // A finite quotient isn't rounded. So 0 only means that the user has chosen no number of decimals.
    cj: selectedDecimals || usualDecimals,
    cbj: selectedDecimals,
  }[quotientType]
  return { dividendFormat, divisorFormat, isAnswerRounded: quotientType === 'cbj', answerDecimals }
}

interface Division {
  dividend: DecimalNumber
  divisor: DecimalNumber
}

/** Returns whether the last decimal is 0. This 0 wouldn't be displayed, so a decimal would be missing. */
const hasHiddenZero = ({ digits, decimals }: DecimalNumber) => decimals > 0 && digits % 10n === 0n

/** Generates a dividend whose quotient needs no rounding. Returns undefined if no dividend has the selected length. */
function tryExactDivision(divisor: DecimalNumber, { dividendFormat, answerDecimals }: DividendSettings): Division | undefined {
  const { wholeDigits, decimals } = dividendFormat
  const [minDividend, maxDividend] = getNumberRange(wholeDigits + decimals)
  const smallestExactDividend = findSmallestExactDividend(divisor, decimals, answerDecimals)
  const minFactor = (minDividend + smallestExactDividend - 1n) / smallestExactDividend
  const maxFactor = maxDividend / smallestExactDividend
  if (minFactor > maxFactor)
    return undefined
  const digits = smallestExactDividend * randomBigInt(minFactor, maxFactor)
  return { dividend: { digits, decimals }, divisor }
}

/** Generates a divisor such as 2000 or 3125, with which the quotient often has few decimals. Can fail. */
function tryDivisorWithManyTwosOrFives({ wholeDigits, decimals }: NumberFormat): DecimalNumber | undefined {
  const factor = pickRandom([2n, 5n, 10n]) ** BigInt(randomInt(1, 14))
  const [minDivisor, maxDivisor] = getNumberRange(wholeDigits + decimals)
  const digits = randomBigInt(minDivisor / factor, maxDivisor / factor) * factor
  const divisor = { digits, decimals }
  const isUsable = digits > 1n && digits >= minDivisor && !hasHiddenZero(divisor)
  return isUsable ? divisor : undefined
}

function tryDivisionWithFiniteQuotient(settings: DividendSettings): Division | undefined {
  const division = tryExactDivision(generateDivisor(settings.divisorFormat), settings)
  if (division)
    return division
  // With a random long divisor, the quotient rarely has few decimals.
  const betterDivisor = tryDivisorWithManyTwosOrFives(settings.divisorFormat)
  return betterDivisor && tryExactDivision(betterDivisor, settings)
}

function tryDivisionWithInfiniteQuotient({ dividendFormat, divisorFormat, answerDecimals }: DividendSettings): Division | undefined {
  const divisor = generateDivisor(divisorFormat)
  const dividend = generateNumber(dividendFormat)
  // An answer that is rounded to 0 would make the question useless.
  const isRoundedToZero = divideAndRound(dividend, divisor, answerDecimals).digits === 0n
  return isRoundedToZero || hasFiniteQuotient(dividend, divisor) ? undefined : { dividend, divisor }
}

function findDivision(settings: DividendSettings): Division {
  if (settings.isAnswerRounded)
    return findQuestion(() => tryDivisionWithInfiniteQuotient(settings))
  return findPreferredQuestion(
    () => tryDivisionWithFiniteQuotient(settings),
    ({ dividend }) => !hasHiddenZero(dividend),
  )
}

/**
 * Generates questions for mode 1: the user sets how many digits the dividend and the divisor have, and the type of the
 * quotient.
 */
function generateDivisionsByDividend(body: RequestBody, questionCount: number): DivisionItem[] {
  const settings = readDividendSettings(body)
  return generateQuestionList(questionCount, () => {
    const { dividend, divisor } = findDivision(settings)
    return formatQuestion(dividend, divisor, divideAndRound(dividend, divisor, settings.answerDecimals))
  })
}

export function generateDecimalDivisions(body: RequestBody, questionCount: number): DivisionItem[] {
  const isDividendMode = readOptionCode(body.model, 2) === 1
  return isDividendMode ? generateDivisionsByDividend(body, questionCount) : generateDivisionsByQuotient(body, questionCount)
}
