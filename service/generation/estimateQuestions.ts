/** Generates 估商训练 questions: the child estimates the first digit of a quotient. */
import type { Division, DivisionType } from './divisionNumbers'
import type { RequestBody } from './requestFields'
import type { DivisionItem } from '@/config/service'
import { randomBigInt } from '@/utils/questions/randomDigits'
import { createNonRepeatingPicker, pickRandom } from '@/utils/random'
import { rejectRequest, validateObject } from '../validation'
import { formatDivision, getDivisionType } from './divisionNumbers'
import { generateAcceptedQuestion } from './generateAcceptedQuestion'
import { findLargest, findSmallest, getNumberRange, pickEnabledOption } from './numbers'
import { generateQuestionList, readWholeNumber } from './requestFields'

/**
 * Estimates the first digit of the quotient with three methods. They divide by the first digit of the divisor (`csgs`),
 * by the first digit plus 1 (`csgs_1`), or by the first two digits (`csgs_2`).
 */
function estimateFirstQuotientDigit(division: Division) {
  const dividendStart = Number(`${division.dividend}`.slice(0, getDivisionType(division) === 'big' ? 1 : 2))
  const [firstDigit = 0, secondDigit = 0] = Array.from(`${division.divisor}`, Number)
  return {
    csgs: Math.floor(dividendStart / firstDigit),
    csgs_1: Math.floor(dividendStart / (firstDigit + 1)),
    csgs_2: Math.floor(10 * dividendStart / (10 * firstDigit + secondDigit)),
  }
}

/** Generates a division whose quotient begins with `firstDigit`. Returns undefined if that is impossible. */
function tryDivisionByFirstQuotientDigit(
  firstDigit: number,
  dividendDigitCount: number,
  divisorDigitCount: number,
  divisionType: DivisionType,
): Division | undefined {
  const quotientDigitCount = dividendDigitCount - divisorDigitCount + (divisionType === 'big' ? 1 : 0)
  const placeValue = 10n ** BigInt(quotientDigitCount - 1)
  const minQuotient = BigInt(firstDigit) * placeValue
  const nextQuotient = minQuotient + placeValue

  // Any other divisor is 1 or has the wrong length, or every dividend would be too short or too long.
  const [minDividend, maxDividend] = getNumberRange(dividendDigitCount)
  const [minDivisor, maxDivisor] = getNumberRange(divisorDigitCount)
  const lowestDivisor = findLargest(2n, minDivisor, minDividend / nextQuotient + 1n)
  const highestDivisor = findSmallest(maxDivisor, maxDividend / minQuotient)
  if (lowestDivisor > highestDivisor)
    return undefined
  const divisor = randomBigInt(lowestDivisor, highestDivisor)

  // With any dividend in this range, the quotient is at least `minQuotient` and less than `nextQuotient`.
  const lowestDividend = findLargest(minDividend, divisor * minQuotient)
  const highestDividend = findSmallest(maxDividend, divisor * nextQuotient - 1n)
  const dividend = randomBigInt(lowestDividend, highestDividend)
  return { dividend, divisor, quotient: dividend / divisor, remainder: 0n }
}

/** If the divisor has several digits, one of the selected estimating methods gives the right answer. */
export function generateEstimateQuestions(body: RequestBody, questionCount: number): DivisionItem[] {
  const dividendDigitCount = readWholeNumber(body.bcs_count, '被除数位数', 1, 20)
  const divisorDigitCount = readWholeNumber(body.cs_count, '除数位数', 1, 20)
  if (divisorDigitCount > dividendDigitCount)
    rejectRequest('除数位数不能大于被除数位数')
  const options = validateObject(body.options, '请选择题型')
  const divisionTypes = dividendDigitCount > divisorDigitCount ? ['big', 'small'] as const : ['big'] as const
  const getNextFirstDigit = createNonRepeatingPicker([1, 2, 3, 4, 5, 6, 7, 8, 9])
  const hasOneDigitDivisor = divisorDigitCount === 1
  const tryDivision = () => {
    const firstDigit = getNextFirstDigit()
    const divisionType = hasOneDigitDivisor ? pickEnabledOption(options, divisionTypes) : pickRandom(divisionTypes)
    const division = tryDivisionByFirstQuotientDigit(firstDigit, dividendDigitCount, divisorDigitCount, divisionType)
    if (!division || hasOneDigitDivisor)
      return division
    const method = pickEnabledOption(options, ['csgs', 'csgs_1', 'csgs_2'])
    return estimateFirstQuotientDigit(division)[method] === firstDigit ? division : undefined
  }
  return generateQuestionList(questionCount, () => {
    const division = generateAcceptedQuestion(tryDivision)
    return { ...formatDivision(division), quotient: `${division.quotient}`.charAt(0) }
  })
}
