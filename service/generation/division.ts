import type { QuestionGenerators, RequestBody } from './requestFields'
import type { DivisionItem } from '@/config/service'
import { randomBigInt } from '@/utils/questions/randomDigits'
import { createNonRepeatingPicker, pickRandom, randomInt } from '@/utils/random'
import { rejectRequest, validateObject } from '../validation'
import { generateDecimalDivisions } from './decimalDivision'
import { findPreferredQuestion, findQuestion } from './findQuestion'
import { generateNumberDigits, generateRandomNumber, getNumberRange, pickEnabledOption, replaceDivisorOneByTwo } from './numbers'
import { generateQuestionList, readOptionCode, readSelectedDigits, readSelectedOptions, readWholeNumber } from './requestFields'

interface Division { dividend: bigint, divisor: bigint, quotient: bigint, remainder: bigint }

const formatDivision = ({ dividend, divisor, quotient }: Division) => ({ dividend: `${dividend}`, divisor: `${divisor}`, quotient: `${quotient}` })
const createDivision = (divisor: bigint, quotient: bigint, remainder = 0n): Division => ({ dividend: divisor * quotient + remainder, divisor, quotient, remainder })

/** Returns a function that generates fill-in questions, such as 12÷3=4 with one number left out. */
function createFillInGenerator(hasRemainder: boolean) {
  return (body: RequestBody, questionCount: number): DivisionItem[] => {
    const divisors = readSelectedDigits(body.counting_options).filter(digit => !hasRemainder || digit > 1)
    if (!divisors.length)
      rejectRequest('除以1没有余数，请再选一个数字')
    const blanks = readSelectedOptions(body.filling_options, ['bcs', 'cs', 's'], '请选择填空类型')
    const getNextNumbers = createNonRepeatingPicker(divisors.flatMap(divisor => [1, 2, 3, 4, 5, 6, 7, 8, 9].map(quotient => [divisor, quotient])))
    return generateQuestionList(questionCount, () => {
      const [divisor = 1, quotient = 1] = getNextNumbers()
      const remainder = hasRemainder ? randomInt(1, divisor - 1) : 0
      return {
        ...formatDivision(createDivision(BigInt(divisor), BigInt(quotient), BigInt(remainder))),
        type: pickRandom(blanks),
        ...hasRemainder && { remainder: `${remainder}` },
      }
    })
  }
}

/**
 * Returns "big" for divisions such as 75÷3, because the dividend begins with a 7, which is at least 3. Returns "small"
 * for 15÷3. If the divisor has several digits, the same number of digits of the dividend is compared.
 */
function getDivisionType({ dividend, divisor }: Pick<Division, 'dividend' | 'divisor'>) {
  return BigInt(`${dividend}`.slice(0, `${divisor}`.length)) >= divisor ? 'big' : 'small'
}

/**
 * Estimates the first digit of the quotient with three methods. They divide by the first digit of the divisor (`csgs`),
 * by the first digit plus 1 (`csgs_1`), or by the first two digits (`csgs_2`).
 */
function estimateFirstQuotientDigit({ dividend, divisor }: Division) {
  const divisorDigitCount = `${divisor}`.length
  const dividendStart = Number(`${dividend}`.slice(0, divisorDigitCount + (getDivisionType({ dividend, divisor }) === 'big' ? 0 : 1)).slice(0, -(divisorDigitCount - 1) || undefined))
  const firstDigit = Number(`${divisor}`[0])
  const secondDigit = Number(`${divisor}`[1])
  return {
    csgs: Math.floor(dividendStart / firstDigit),
    csgs_1: Math.floor(dividendStart / (firstDigit + 1)),
    csgs_2: Math.floor(10 * dividendStart / (10 * firstDigit + secondDigit)),
  }
}

/** Generates a division whose quotient begins with `firstDigit`. Returns undefined if that is impossible. */
function generateDivisionByFirstQuotientDigit(firstDigit: number, dividendDigitCount: number, divisorDigitCount: number, divisionType: 'big' | 'small'): Division | undefined {
  const placeValue = 10n ** BigInt(dividendDigitCount - divisorDigitCount - (divisionType === 'big' ? 0 : 1))
  const [minQuotient, nextQuotient] = [BigInt(firstDigit) * placeValue, BigInt(firstDigit + 1) * placeValue]
  const [minDividend, maxDividend] = getNumberRange(dividendDigitCount)
  const [minDivisor, maxDivisor] = getNumberRange(divisorDigitCount)
  const lowestDivisor = [2n, minDivisor, minDividend / nextQuotient + 1n].reduce((a, b) => a > b ? a : b)
  const highestDivisor = maxDividend / minQuotient < maxDivisor ? maxDividend / minQuotient : maxDivisor
  if (lowestDivisor > highestDivisor)
    return
  const divisor = randomBigInt(lowestDivisor, highestDivisor)
  const dividend = randomBigInt(
    divisor * minQuotient > minDividend ? divisor * minQuotient : minDividend,
    divisor * nextQuotient > maxDividend ? maxDividend : divisor * nextQuotient - 1n,
  )
  return { dividend, divisor, quotient: dividend / divisor, remainder: 0n }
}

/**
 * Generates 估商训练 questions: the child estimates the first digit of the quotient. If the divisor has several digits,
 * one of the selected estimating methods gives the right answer.
 */
function generateEstimateQuestions(body: RequestBody, questionCount: number) {
  const dividendDigitCount = readWholeNumber(body.bcs_count, '被除数位数', 1, 20)
  const divisorDigitCount = readWholeNumber(body.cs_count, '除数位数', 1, 20)
  if (divisorDigitCount > dividendDigitCount)
    rejectRequest('除数位数不能大于被除数位数')
  const options = validateObject(body.options, '请选择题型')
  const divisionTypes = dividendDigitCount > divisorDigitCount ? ['big', 'small'] as const : ['big'] as const
  const getNextFirstDigit = createNonRepeatingPicker([1, 2, 3, 4, 5, 6, 7, 8, 9])
  return generateQuestionList(questionCount, () => {
    const question = findQuestion(() => {
      const firstDigit = getNextFirstDigit()
      if (divisorDigitCount === 1)
        return generateDivisionByFirstQuotientDigit(firstDigit, dividendDigitCount, 1, pickEnabledOption(options, divisionTypes))
      const division = generateDivisionByFirstQuotientDigit(firstDigit, dividendDigitCount, divisorDigitCount, pickRandom(divisionTypes))
      return division && estimateFirstQuotientDigit(division)[pickEnabledOption(options, ['csgs', 'csgs_1', 'csgs_2'])] === firstDigit ? division : undefined
    })
    return { ...formatDivision(question), quotient: `${question.quotient}`[0] }
  })
}

/** Generates 错位相减 questions: the child subtracts the partial products of a division. The answer is the remainder. */
function generateStaggeredSubtractions(body: RequestBody, questionCount: number) {
  const isTableDrill = readOptionCode(body.model, 2) === 1
  const subtractionCount = readWholeNumber(body.line_count, '笔数', 1, 50)
  const divisorDigitCount = isTableDrill ? 1 : readWholeNumber(body.cs_count, '位数', 1, 50)
  const selectedDigits = isTableDrill ? readSelectedDigits(body.cs_list) : []
  const generateDivision = () => {
    const divisor = isTableDrill ? BigInt(pickRandom(selectedDigits)) : replaceDivisorOneByTwo(generateRandomNumber(divisorDigitCount))
    return createDivision(divisor, BigInt(generateNumberDigits(subtractionCount, 0, 2)), randomBigInt(0n, divisor - 1n))
  }
  return generateQuestionList(questionCount, () => {
    // Prefer a dividend that has a digit in every column, because a shorter one gets a leading zero.
    const division = findPreferredQuestion(generateDivision, ({ dividend }) => `${dividend}`.length === subtractionCount + divisorDigitCount)
    return {
      ...formatDivision(division),
      remainder: `${division.remainder}`,
      lines: [
        `${division.dividend}`.padStart(subtractionCount + divisorDigitCount, '0'),
        ...Array.from(`${division.quotient}`, digit => `-${`${BigInt(digit) * division.divisor}`.padStart(divisorDigitCount + 1, '0')}`),
      ],
    }
  })
}

interface DivisionSettings {
  /** Decides which number has `length` digits. 1: the dividend. 2: the quotient. */
  model: number
  length: number
  generateDivisor: () => bigint
  hasRemainder: boolean
  /** Options of the form, such as `big` or `no_zero`. The value 1 means that the option is selected. */
  options: Record<string, unknown>
  /** Returns the numbers that are checked for zeros if the option `zero` or `no_zero` is selected. */
  getCheckedNumbers: (division: Division) => bigint[]
}

function generateDivision({ model, length, generateDivisor, hasRemainder, options, getCheckedNumbers }: DivisionSettings): Division {
  const divisionType = pickEnabledOption(options, ['big', 'small'])
  const zeroOption = pickEnabledOption(options, ['random', 'zero', 'no_zero'])
  const [minDividend, maxDividend] = getNumberRange(length)
  const generateCandidate = () => {
    const divisor = generateDivisor()
    const remainder = hasRemainder && divisor > 1n ? randomBigInt(1n, divisor - 1n) : 0n
    if (hasRemainder && !remainder)
      return
    if (model === 2)
      return createDivision(divisor, zeroOption === 'no_zero' ? BigInt(generateNumberDigits(length, 0, 2)) : generateRandomNumber(length), remainder)
    const [minQuotient, maxQuotient] = [(minDividend - remainder + divisor - 1n) / divisor, (maxDividend - remainder) / divisor]
    const quotient = randomBigInt(minQuotient > 1n ? minQuotient : 1n, maxQuotient)
    return maxQuotient < 1n || minQuotient > maxQuotient ? undefined : createDivision(divisor, quotient, remainder)
  }
  const matchesZeroOption = (division: Division) => zeroOption === 'random' || getCheckedNumbers(division).join('').includes('0') === (zeroOption === 'zero')
  const findDivision = () => findQuestion(generateCandidate, matchesZeroOption)
  // If the user selected both "big" and "small", or neither, `divisionType` is only preferred, because it can be
  // impossible. For example, one digit divided by one digit is always "big".
  return options.big === options.small
    ? findPreferredQuestion(findDivision, division => getDivisionType(division) === divisionType)
    : findQuestion(findDivision, division => getDivisionType(division) === divisionType)
}

function generateOneDigitDivisions(body: RequestBody, questionCount: number) {
  const model = readOptionCode(body.model, 2)
  const length = readWholeNumber(model === 1 ? body.bcs_count : body.quotient, model === 1 ? '被除数位数' : '商的位数', 1, 20)
  const divisors = readSelectedDigits(body.cs_list)
  const options = validateObject(body.options, '请选择题型')
  return generateQuestionList(questionCount, () => formatDivision(generateDivision({
    model,
    length,
    generateDivisor: () => BigInt(pickRandom(divisors)),
    hasRemainder: false,
    options,
    getCheckedNumbers: ({ dividend, quotient }) => [model === 1 ? dividend : quotient],
  })))
}

/** `hasRemainder` is false for 多位数除 questions, and true for 有余除算 questions. */
function createLongDivisionGenerator(hasRemainder: boolean) {
  return (body: RequestBody, questionCount: number) => {
    const model = readOptionCode(body.model, 2)
    const length = readWholeNumber(model === 1 ? body.bcs_count : body.quotient_count, model === 1 ? '被除数位数' : '商的位数', 1, 20)
    const divisorDigitCount = readWholeNumber(body.cs_count, '除数位数', 1, 20)
    if (model === 1 && divisorDigitCount > length)
      rejectRequest('除数位数不能大于被除数位数')
    const options = validateObject(body.options, '请选择题型')
    const excludesZeros = options.no_zero === 1
    const generateDivisor = () => replaceDivisorOneByTwo(excludesZeros ? BigInt(generateNumberDigits(divisorDigitCount, 0, 2)) : generateRandomNumber(divisorDigitCount))
    return generateQuestionList(questionCount, () => {
      const division = generateDivision({
        model,
        length,
        generateDivisor,
        hasRemainder,
        options,
        getCheckedNumbers: ({ dividend, divisor }) => [dividend, divisor],
      })
      return { ...formatDivision(division), ...hasRemainder && { remainder: `${division.remainder}` } }
    })
  }
}

export const divisionGenerators = {
  jiujiuFillGapApi: createFillInGenerator(false),
  fillInRemainderApi: createFillInGenerator(true),
  appraiserApi: generateEstimateQuestions,
  dislocationMinusApi: generateStaggeredSubtractions,
  oneDigitDivisionApi: generateOneDigitDivisions,
  multiDigitDivisionApi: createLongDivisionGenerator(false),
  remainderDivisionApi: createLongDivisionGenerator(true),
  divisionQuestionsApi: generateDecimalDivisions,
} satisfies Partial<QuestionGenerators>
