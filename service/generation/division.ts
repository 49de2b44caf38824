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
function createDivision(divisor: bigint, quotient: bigint, remainder = 0n): Division {
  return { dividend: divisor * quotient + remainder, divisor, quotient, remainder }
}

const oneToNine = [1, 2, 3, 4, 5, 6, 7, 8, 9]
const findLargest = (...numbers: bigint[]) => numbers.reduce((a, b) => a > b ? a : b)
const findSmallest = (...numbers: bigint[]) => numbers.reduce((a, b) => a < b ? a : b)

/** Generates fill-in questions, such as 12÷3=4 with one number left out. */
function generateFillInQuestions(body: RequestBody, questionCount: number, hasRemainder: boolean): DivisionItem[] {
  const divisors = readSelectedDigits(body.counting_options).filter(digit => !hasRemainder || digit > 1)
  if (!divisors.length)
    rejectRequest('除以1没有余数，请再选一个数字')
  const blanks = readSelectedOptions(body.filling_options, ['bcs', 'cs', 's'], '请选择填空类型')
  const numberPairs = divisors.flatMap(divisor => oneToNine.map(quotient => [divisor, quotient]))
  const getNextNumbers = createNonRepeatingPicker(numberPairs)
  return generateQuestionList(questionCount, () => {
    const [divisor = 1, quotient = 1] = getNextNumbers()
    const remainder = hasRemainder ? randomInt(1, divisor - 1) : 0
    const division = createDivision(BigInt(divisor), BigInt(quotient), BigInt(remainder))
    return {
      ...formatDivision(division),
      type: pickRandom(blanks),
      ...hasRemainder && { remainder: `${remainder}` },
    }
  })
}

/**
 * Returns "big" for divisions such as 75÷3, because the dividend begins with a 7, which is at least 3. Returns "small"
 * for 15÷3. If the divisor has several digits, the same number of digits of the dividend is compared.
 */
function getDivisionType({ dividend, divisor }: Division): 'big' | 'small' {
  const dividendStart = `${dividend}`.slice(0, `${divisor}`.length)
  return BigInt(dividendStart) >= divisor ? 'big' : 'small'
}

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
  divisionType: 'big' | 'small',
): Division | undefined {
  const quotientDigitCount = dividendDigitCount - divisorDigitCount + (divisionType === 'big' ? 1 : 0)
  const placeValue = 10n ** BigInt(quotientDigitCount - 1)
  const minQuotient = BigInt(firstDigit) * placeValue
  const nextQuotient = minQuotient + placeValue
  const [minDividend, maxDividend] = getNumberRange(dividendDigitCount)
  const [minDivisor, maxDivisor] = getNumberRange(divisorDigitCount)
  const lowestDivisor = findLargest(2n, minDivisor, minDividend / nextQuotient + 1n)
  const highestDivisor = findSmallest(maxDivisor, maxDividend / minQuotient)
  if (lowestDivisor > highestDivisor)
    return undefined
  const divisor = randomBigInt(lowestDivisor, highestDivisor)
  const lowestDividend = findLargest(minDividend, divisor * minQuotient)
  const highestDividend = findSmallest(maxDividend, divisor * nextQuotient - 1n)
  const dividend = randomBigInt(lowestDividend, highestDividend)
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
  const getNextFirstDigit = createNonRepeatingPicker(oneToNine)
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
    const division = findQuestion(tryDivision)
    return { ...formatDivision(division), quotient: `${division.quotient}`[0] }
  })
}

/** Generates 错位相减 questions: the child subtracts the partial products of a division. The answer is the remainder. */
function generateStaggeredSubtractions(body: RequestBody, questionCount: number) {
  const isTableDrill = readOptionCode(body.model, 2) === 1
  const subtractionCount = readWholeNumber(body.line_count, '笔数', 1, 50)
  const divisorDigitCount = isTableDrill ? 1 : readWholeNumber(body.cs_count, '位数', 1, 50)
  const selectedDigits = isTableDrill ? readSelectedDigits(body.cs_list) : []
  const dividendDigitCount = subtractionCount + divisorDigitCount
  const generateDivisor = () => isTableDrill
    ? BigInt(pickRandom(selectedDigits))
    : replaceDivisorOneByTwo(generateRandomNumber(divisorDigitCount))
  const generateDivision = () => {
    const divisor = generateDivisor()
    const quotient = BigInt(generateNumberDigits(subtractionCount, 0, 2))
    return createDivision(divisor, quotient, randomBigInt(0n, divisor - 1n))
  }
  return generateQuestionList(questionCount, () => {
    // Prefer a dividend that has a digit in every column, because a shorter one gets a leading zero.
    const division = findPreferredQuestion(generateDivision, ({ dividend }) => `${dividend}`.length === dividendDigitCount)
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

/** The user sets the number of digits of either the dividend or the quotient. */
interface SelectedLength {
  numberName: 'dividend' | 'quotient'
  digitCount: number
}

function readSelectedLength(body: RequestBody, quotientDigitCount: unknown): SelectedLength {
  return readOptionCode(body.model, 2) === 1
    ? { numberName: 'dividend', digitCount: readWholeNumber(body.bcs_count, '被除数位数', 1, 20) }
    : { numberName: 'quotient', digitCount: readWholeNumber(quotientDigitCount, '商的位数', 1, 20) }
}

interface DivisionSettings {
  selectedLength: SelectedLength
  /** Never returns 1 if `hasRemainder` is true. */
  generateDivisor: () => bigint
  hasRemainder: boolean
  /** Options of the form, such as `big` or `no_zero`. The value 1 means that the option is selected. */
  options: Record<string, unknown>
  /** The numbers that are checked for zeros if the option `zero` or `no_zero` is selected. */
  checkedNumbers: ('dividend' | 'divisor' | 'quotient')[]
}

type ZeroOption = 'random' | 'zero' | 'no_zero'

function generateNumberOfLength(digitCount: number, excludesZeros: boolean): bigint {
  return excludesZeros ? BigInt(generateNumberDigits(digitCount, 0, 2)) : generateRandomNumber(digitCount)
}

/** Returns undefined if the dividend can't have `digitCount` digits with this divisor and remainder. */
function tryDivisionByDividend(digitCount: number, divisor: bigint, remainder: bigint): Division | undefined {
  const [minDividend, maxDividend] = getNumberRange(digitCount)
  const minQuotient = findLargest(1n, (minDividend - remainder + divisor - 1n) / divisor)
  const maxQuotient = (maxDividend - remainder) / divisor
  // If even `minQuotient` is too large, the dividend gets too long.
  const division = createDivision(divisor, randomBigInt(minQuotient, maxQuotient), remainder)
  return division.dividend <= maxDividend ? division : undefined
}

function hasSelectedZeros(division: Division, zeroOption: ZeroOption, { checkedNumbers }: DivisionSettings): boolean {
  if (zeroOption === 'random')
    return true
  const hasZero = checkedNumbers.some(name => `${division[name]}`.includes('0'))
  return hasZero === (zeroOption === 'zero')
}

/** Generates a division. Returns undefined if it doesn't match the selected length or `zeroOption`. */
function tryDivision(settings: DivisionSettings, zeroOption: ZeroOption): Division | undefined {
  const { numberName, digitCount } = settings.selectedLength
  const divisor = settings.generateDivisor()
  const remainder = settings.hasRemainder ? randomBigInt(1n, divisor - 1n) : 0n
  const division = numberName === 'dividend'
    ? tryDivisionByDividend(digitCount, divisor, remainder)
    : createDivision(divisor, generateNumberOfLength(digitCount, zeroOption === 'no_zero'), remainder)
  return division && hasSelectedZeros(division, zeroOption, settings) ? division : undefined
}

function findDivision(settings: DivisionSettings): Division {
  const { options } = settings
  const divisionType = pickEnabledOption(options, ['big', 'small'])
  const zeroOption = pickEnabledOption(options, ['random', 'zero', 'no_zero'])
  const findDivisionOfAnyType = () => findQuestion(() => tryDivision(settings, zeroOption))
  const hasPickedType = (division: Division) => getDivisionType(division) === divisionType
  // If the user selected both "big" and "small", or neither, `divisionType` is only preferred, because it can be
  // impossible. For example, one digit divided by one digit is always "big".
  const isTypeRequired = options.big !== options.small
  return isTypeRequired
    ? findQuestion(findDivisionOfAnyType, hasPickedType)
    : findPreferredQuestion(findDivisionOfAnyType, hasPickedType)
}

function generateOneDigitDivisions(body: RequestBody, questionCount: number) {
  const selectedLength = readSelectedLength(body, body.quotient)
  const divisors = readSelectedDigits(body.cs_list)
  const settings: DivisionSettings = {
    selectedLength,
    generateDivisor: () => BigInt(pickRandom(divisors)),
    hasRemainder: false,
    options: validateObject(body.options, '请选择题型'),
    checkedNumbers: [selectedLength.numberName],
  }
  return generateQuestionList(questionCount, () => formatDivision(findDivision(settings)))
}

/** `hasRemainder` is false for 多位数除 questions, and true for 有余除算 questions. */
function generateLongDivisions(body: RequestBody, questionCount: number, hasRemainder: boolean): DivisionItem[] {
  const selectedLength = readSelectedLength(body, body.quotient_count)
  const divisorDigitCount = readWholeNumber(body.cs_count, '除数位数', 1, 20)
  if (selectedLength.numberName === 'dividend' && divisorDigitCount > selectedLength.digitCount)
    rejectRequest('除数位数不能大于被除数位数')
  const options = validateObject(body.options, '请选择题型')
  const excludesZeros = options.no_zero === 1
  const generateDivisor = () => replaceDivisorOneByTwo(generateNumberOfLength(divisorDigitCount, excludesZeros))
  const settings: DivisionSettings = {
    selectedLength,
    generateDivisor,
    hasRemainder,
    options,
    checkedNumbers: ['dividend', 'divisor'],
  }
  return generateQuestionList(questionCount, () => {
    const division = findDivision(settings)
    return { ...formatDivision(division), ...hasRemainder && { remainder: `${division.remainder}` } }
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
