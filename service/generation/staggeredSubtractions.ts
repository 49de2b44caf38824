/** Generates 错位相减 questions: the child subtracts the partial products of a division. The answer is the remainder. */
import type { Division } from './divisionNumbers'
import type { RequestBody } from './requestFields'
import type { DivisionItem } from '@/config/service'
import { randomBigInt } from '@/utils/questions/randomDigits'
import { pickRandom } from '@/utils/random'
import { createDivision, formatDivision } from './divisionNumbers'
import { generatePreferredQuestion } from './generateAcceptedQuestion'
import { generateNumberDigits, generateRandomNumber, replaceDivisorOneByTwo } from './numbers'
import { generateQuestionList, readOptionCode, readSelectedDigits, readWholeNumber } from './requestFields'

export function generateStaggeredSubtractions(body: RequestBody, questionCount: number): DivisionItem[] {
  const isTableDrill = readOptionCode(body.model, 2) === 1
  // One partial product is subtracted for each digit of the quotient.
  const quotientLength = readWholeNumber(body.line_count, '笔数', 1, 50)
  const generateDivisor = createDivisorGenerator(body, isTableDrill)
  return generateQuestionList(questionCount, () => {
    const division = generatePreferredQuestion(() => generateDivision(generateDivisor(), quotientLength), hasLongDividend)
    return {
      ...formatDivision(division),
      remainder: `${division.remainder}`,
      lines: formatLines(division),
    }
  })
}

/** The divisors are digits that the user selected, or random numbers with the selected number of digits. */
function createDivisorGenerator(body: RequestBody, isTableDrill: boolean): () => bigint {
  if (isTableDrill) {
    const selectedDigits = readSelectedDigits(body.cs_list)
    return () => BigInt(pickRandom(selectedDigits))
  }
  const digitCount = readWholeNumber(body.cs_count, '位数', 1, 50)
  return () => replaceDivisorOneByTwo(generateRandomNumber(digitCount))
}

function generateDivision(divisor: bigint, quotientLength: number): Division {
  const quotient = BigInt(generateNumberDigits(quotientLength, 0, 2))
  const remainder = randomBigInt(0n, divisor - 1n)
  return createDivision(divisor, quotient, remainder)
}

const countDigits = (number: bigint) => `${number}`.length

/** A dividend has as many digits as the divisor and the quotient together, or one digit less. */
const getMaxDividendLength = ({ divisor, quotient }: Division) => countDigits(divisor) + countDigits(quotient)

/** A shorter dividend gets a leading zero, so a dividend with a digit in every column is preferred. */
function hasLongDividend(division: Division): boolean {
  return countDigits(division.dividend) === getMaxDividendLength(division)
}

/** Returns the rows of the calculation: the dividend, and the partial products that are subtracted from it. */
function formatLines(division: Division): string[] {
  const { dividend, divisor, quotient } = division
  const partialProducts = Array.from(`${quotient}`, digit => BigInt(digit) * divisor)
  const productLength = countDigits(divisor) + 1
  return [
    `${dividend}`.padStart(getMaxDividendLength(division), '0'),
    ...partialProducts.map(product => `-${`${product}`.padStart(productLength, '0')}`),
  ]
}
