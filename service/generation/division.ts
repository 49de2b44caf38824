import type { Division } from './divisionNumbers'
import type { QuestionGenerators, RequestBody } from './requestFields'
import type { DivisionItem } from '@/config/service'
import { randomBigInt } from '@/utils/questions/randomDigits'
import { createNonRepeatingPicker, pickRandom, randomInt } from '@/utils/random'
import { rejectRequest } from '../validation'
import { generateDecimalDivisions } from './decimalDivision'
import { createDivision, formatDivision } from './divisionNumbers'
import { generateEstimateQuestions } from './estimateQuestions'
import { findPreferredQuestion } from './findQuestion'
import { generateLongDivisions, generateOneDigitDivisions } from './longDivision'
import { generateNumberDigits, generateRandomNumber, replaceDivisorOneByTwo } from './numbers'
import { generateQuestionList, readOptionCode, readSelectedDigits, readSelectedOptions, readWholeNumber } from './requestFields'

const oneToNine = [1, 2, 3, 4, 5, 6, 7, 8, 9]

/** Generates fill-in questions, such as 12÷3=4 with one number left out. */
function generateFillInQuestions(body: RequestBody, questionCount: number, hasRemainder: boolean): DivisionItem[] {
  const divisors = readSelectedDigits(body.counting_options).filter(digit => !hasRemainder || digit > 1)
  if (!divisors.length)
    rejectRequest('除以1没有余数，请再选一个数字')
  const blanks = readSelectedOptions(body.filling_options, ['bcs', 'cs', 's'], '请选择填空类型')
  const numberPairs = divisors.flatMap(divisor => oneToNine.map(quotient => ({ divisor, quotient })))
  const getNextNumbers = createNonRepeatingPicker(numberPairs)
  return generateQuestionList(questionCount, () => {
    const { divisor, quotient } = getNextNumbers()
    const remainder = hasRemainder ? randomInt(1, divisor - 1) : 0
    const division = createDivision(BigInt(divisor), BigInt(quotient), BigInt(remainder))
    return {
      ...formatDivision(division),
      type: pickRandom(blanks),
      ...hasRemainder && { remainder: `${remainder}` },
    }
  })
}

interface DivisorSettings {
  divisorDigitCount: number
  generateDivisor: () => bigint
}

/** Reads the digits that the user selected as divisors. */
function readSelectedDivisors(body: RequestBody): DivisorSettings {
  const selectedDigits = readSelectedDigits(body.cs_list)
  return { divisorDigitCount: 1, generateDivisor: () => BigInt(pickRandom(selectedDigits)) }
}

/** Reads the number of digits of random divisors. */
function readDivisorLength(body: RequestBody): DivisorSettings {
  const divisorDigitCount = readWholeNumber(body.cs_count, '位数', 1, 50)
  return { divisorDigitCount, generateDivisor: () => replaceDivisorOneByTwo(generateRandomNumber(divisorDigitCount)) }
}

/** Generates 错位相减 questions: the child subtracts the partial products of a division. The answer is the remainder. */
function generateStaggeredSubtractions(body: RequestBody, questionCount: number) {
  const isTableDrill = readOptionCode(body.model, 2) === 1
  const subtractionCount = readWholeNumber(body.line_count, '笔数', 1, 50)
  const { divisorDigitCount, generateDivisor } = isTableDrill ? readSelectedDivisors(body) : readDivisorLength(body)
  const dividendDigitCount = subtractionCount + divisorDigitCount

  const generateDivision = () => {
    const divisor = generateDivisor()
    const quotient = BigInt(generateNumberDigits(subtractionCount, 0, 2))
    return createDivision(divisor, quotient, randomBigInt(0n, divisor - 1n))
  }
  // A shorter dividend gets a leading zero, so a dividend with a digit in every column is preferred.
  const hasFullLength = ({ dividend }: Division) => `${dividend}`.length === dividendDigitCount
  return generateQuestionList(questionCount, () => {
    const division = findPreferredQuestion(generateDivision, hasFullLength)
    const partialProducts = Array.from(`${division.quotient}`, digit => `${BigInt(digit) * division.divisor}`)
    return {
      ...formatDivision(division),
      remainder: `${division.remainder}`,
      lines: [
        `${division.dividend}`.padStart(dividendDigitCount, '0'),
        ...partialProducts.map(product => `-${product.padStart(divisorDigitCount + 1, '0')}`),
      ],
    }
  })
}

export const divisionGenerators = {
  jiujiuFillGapApi: (body, questionCount) => generateFillInQuestions(body, questionCount, false),
  fillInRemainderApi: (body, questionCount) => generateFillInQuestions(body, questionCount, true),
  appraiserApi: generateEstimateQuestions,
  dislocationMinusApi: generateStaggeredSubtractions,
  oneDigitDivisionApi: generateOneDigitDivisions,
  multiDigitDivisionApi: (body, questionCount) => generateLongDivisions(body, questionCount, false),
  remainderDivisionApi: (body, questionCount) => generateLongDivisions(body, questionCount, true),
  divisionQuestionsApi: generateDecimalDivisions,
} satisfies Partial<QuestionGenerators>
