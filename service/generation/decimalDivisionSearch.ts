/** Finds decimal divisions whose quotient has a finite or an infinite number of decimals. */
import type { DecimalNumber, NumberFormat } from './decimalNumbers'
import { randomBigInt } from '@/utils/questions/randomDigits'
import { pickRandom, randomInt } from '@/utils/random'
import { divideAndRound, findSmallestExactDividend, generateDecimalNumber, generateDivisor, hasFiniteQuotient } from './decimalNumbers'
import { generateAcceptedQuestion, generatePreferredQuestion } from './generateAcceptedQuestion'
import { getNumberRange } from './numbers'

interface DivisionSettings {
  dividendFormat: NumberFormat
  divisorFormat: NumberFormat
  answerDecimals: number
}

interface Division {
  dividend: DecimalNumber
  divisor: DecimalNumber
}

/** Finds a division such as 1÷3. Its answer is rounded to `answerDecimals` decimals. */
export function findInexactDivision({ dividendFormat, divisorFormat, answerDecimals }: DivisionSettings): Division {
  const generateDivision = () => {
    const divisor = generateDivisor(divisorFormat)
    const dividend = generateDecimalNumber(dividendFormat)
    return { dividend, divisor }
  }
  return generateAcceptedQuestion(generateDivision, ({ dividend, divisor }) => {
    // An answer that is rounded to 0 would make the question useless.
    const isRoundedToZero = divideAndRound(dividend, divisor, answerDecimals).digits === 0n
    return !isRoundedToZero && !hasFiniteQuotient(dividend, divisor)
  })
}

/** Finds a division whose quotient has at most `answerDecimals` decimals, so that it needs no rounding. */
export function findExactDivision(settings: DivisionSettings): Division {
  return generatePreferredQuestion(() => tryExactDivision(settings), ({ dividend }) => !hasHiddenZero(dividend))
}

/** Returns whether the last decimal is 0. This 0 wouldn't be displayed, so a decimal would be missing. */
function hasHiddenZero({ digits, decimals }: DecimalNumber): boolean {
  return decimals > 0 && digits % 10n === 0n
}

function tryExactDivision(settings: DivisionSettings): Division | undefined {
  const division = tryExactDivisionBy(generateDivisor(settings.divisorFormat), settings)
  if (division)
    return division
  // With a random long divisor, the quotient rarely has few decimals.
  const betterDivisor = tryDivisorWithManyTwosOrFives(settings.divisorFormat)
  return betterDivisor && tryExactDivisionBy(betterDivisor, settings)
}

/** Returns undefined if no dividend with the selected number of digits has an exact quotient. */
function tryExactDivisionBy(divisor: DecimalNumber, { dividendFormat, answerDecimals }: DivisionSettings): Division | undefined {
  const { wholeDigits, decimals } = dividendFormat
  const smallestExactDividend = findSmallestExactDividend(divisor, decimals, answerDecimals)
  const digits = pickRandomMultiple(smallestExactDividend, wholeDigits + decimals)
  return digits === undefined ? undefined : { dividend: { digits, decimals }, divisor }
}

/** Returns a random multiple of `number` that has `digitCount` digits. Returns undefined if there is none. */
function pickRandomMultiple(number: bigint, digitCount: number): bigint | undefined {
  const [min, max] = getNumberRange(digitCount)
  const minFactor = (min + number - 1n) / number
  const maxFactor = max / number
  return minFactor <= maxFactor ? number * randomBigInt(minFactor, maxFactor) : undefined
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
