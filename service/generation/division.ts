import type { Body, Generators } from './body'
import { between } from '@/utils/questions/digits'
import { dealer, pick, randomInt } from '@/utils/random'
import { record, refuse } from '../check'
import { choice, digitsOf, questions, some, whole } from './body'
import { divisionQuestions } from './freeDivision'
import { factorDigits, notOne, numberOf, pickFlag, rangeOf } from './numerals'
import { search, searchBest } from './search'

interface Division { dividend: bigint, divisor: bigint, quotient: bigint, remainder: bigint }

const formatDivision = ({ dividend, divisor, quotient }: Division) => ({ dividend: `${dividend}`, divisor: `${divisor}`, quotient: `${quotient}` })
const createDivision = (divisor: bigint, quotient: bigint, remainder = 0n): Division => ({ dividend: divisor * quotient + remainder, divisor, quotient, remainder })

/** Returns a function that generates fill-in questions, such as 12÷3=4 with one number left out. */
function createFillInGenerator(hasRemainder: boolean) {
  return (body: Body, questionCount: number) => {
    const divisors = digitsOf(body.counting_options).filter(digit => !hasRemainder || digit > 1)
    if (!divisors.length)
      refuse('除以1没有余数，请再选一个数字')
    const blanks = some(body.filling_options, ['bcs', 'cs', 's'], '请选择填空类型')
    const getNextNumbers = dealer(divisors.flatMap(divisor => [1, 2, 3, 4, 5, 6, 7, 8, 9].map(quotient => [divisor, quotient])))
    return questions(questionCount, () => {
      const [divisor = 1, quotient = 1] = getNextNumbers()
      const remainder = hasRemainder ? randomInt(1, divisor - 1) : 0
      return {
        ...formatDivision(createDivision(BigInt(divisor), BigInt(quotient), BigInt(remainder))),
        type: pick(blanks),
        ...hasRemainder && { remainder: `${remainder}` },
      }
    })
  }
}

/**
 * Returns whether the first digits of the dividend are at least as large as the divisor: 75÷3 is "big", because 7 ≥ 3.
 * 15÷3 is "small". As many digits are compared as the divisor has.
 */
function getHeadType({ dividend, divisor }: Pick<Division, 'dividend' | 'divisor'>) {
  return BigInt(`${dividend}`.slice(0, `${divisor}`.length)) >= divisor ? 'big' : 'small'
}

/**
 * Estimates the first digit of the quotient with three methods. Instead of the whole divisor, they use its first digit
 * (`csgs`), its first digit plus 1 (`csgs_1`), or its first two digits (`csgs_2`).
 */
function estimateFirstQuotientDigit({ dividend, divisor }: Division) {
  const length = `${divisor}`.length
  const dividendStart = Number(`${dividend}`.slice(0, length + (getHeadType({ dividend, divisor }) === 'big' ? 0 : 1)).slice(0, -(length - 1) || undefined))
  const firstDigit = Number(`${divisor}`[0])
  const secondDigit = Number(`${divisor}`[1])
  return {
    csgs: Math.floor(dividendStart / firstDigit),
    csgs_1: Math.floor(dividendStart / (firstDigit + 1)),
    csgs_2: Math.floor(10 * dividendStart / (10 * firstDigit + secondDigit)),
  }
}

/** Generates a division whose quotient begins with `firstDigit`. Returns undefined if the lengths don't allow one. */
function generateDivisionByFirstQuotientDigit(firstDigit: number, dividendLength: number, divisorLength: number, headType: 'big' | 'small'): Division | undefined {
  const placeValue = 10n ** BigInt(dividendLength - divisorLength - (headType === 'big' ? 0 : 1))
  const [minQuotient, nextQuotient] = [BigInt(firstDigit) * placeValue, BigInt(firstDigit + 1) * placeValue]
  const [minDividend, maxDividend] = rangeOf(dividendLength)
  const [minDivisor, maxDivisor] = rangeOf(divisorLength)
  const lowestDivisor = [2n, minDivisor, minDividend / nextQuotient + 1n].reduce((a, b) => a > b ? a : b)
  const highestDivisor = maxDividend / minQuotient < maxDivisor ? maxDividend / minQuotient : maxDivisor
  if (lowestDivisor > highestDivisor)
    return
  const divisor = between(lowestDivisor, highestDivisor)
  const dividend = between(
    divisor * minQuotient > minDividend ? divisor * minQuotient : minDividend,
    divisor * nextQuotient > maxDividend ? maxDividend : divisor * nextQuotient - 1n,
  )
  return { dividend, divisor, quotient: dividend / divisor, remainder: 0n }
}

/**
 * Generates 估商训练 questions: the child estimates the first digit of the quotient. If the divisor has several digits,
 * the estimating method that the user selected gives the right answer.
 */
function generateEstimateQuestions(body: Body, questionCount: number) {
  const dividendLength = whole(body.bcs_count, '被除数位数', 1, 20)
  const divisorLength = whole(body.cs_count, '除数位数', 1, 20)
  if (divisorLength > dividendLength)
    refuse('除数位数不能大于被除数位数')
  const options = record(body.options, '请选择题型')
  const headTypes = dividendLength > divisorLength ? ['big', 'small'] as const : ['big'] as const
  const getNextFirstDigit = dealer([1, 2, 3, 4, 5, 6, 7, 8, 9])
  return questions(questionCount, () => {
    const question = search(() => {
      const firstDigit = getNextFirstDigit()
      if (divisorLength === 1)
        return generateDivisionByFirstQuotientDigit(firstDigit, dividendLength, 1, pickFlag(options, headTypes))
      const division = generateDivisionByFirstQuotientDigit(firstDigit, dividendLength, divisorLength, pick(headTypes))
      return division && estimateFirstQuotientDigit(division)[pickFlag(options, ['csgs', 'csgs_1', 'csgs_2'])] === firstDigit ? division : undefined
    })
    return { ...formatDivision(question), quotient: `${question.quotient}`[0] }
  })
}

/** Generates 错位相减 questions: the child subtracts the partial products of a division. The answer is the remainder. */
function generateStaggeredSubtractions(body: Body, questionCount: number) {
  const isTableDrill = choice(body.model, 2) === 1
  const subtractionCount = whole(body.line_count, '笔数', 1, 50)
  const divisorLength = isTableDrill ? 1 : whole(body.cs_count, '位数', 1, 50)
  const selectedDigits = isTableDrill ? digitsOf(body.cs_list) : []
  const generateDivision = () => {
    const divisor = isTableDrill ? BigInt(pick(selectedDigits)) : notOne(numberOf(divisorLength))
    return createDivision(divisor, BigInt(factorDigits(subtractionCount, 0, 2)), between(0n, divisor - 1n))
  }
  return questions(questionCount, () => {
    // Prefer a dividend that has a digit in every column, because a shorter one gets a leading zero.
    const division = searchBest(generateDivision, ({ dividend }) => `${dividend}`.length === subtractionCount + divisorLength)
    return {
      ...formatDivision(division),
      remainder: `${division.remainder}`,
      lines: [
        `${division.dividend}`.padStart(subtractionCount + divisorLength, '0'),
        ...Array.from(`${division.quotient}`, digit => `-${`${BigInt(digit) * division.divisor}`.padStart(divisorLength + 1, '0')}`),
      ],
    }
  })
}

interface DivisionSettings {
  /** 1: `length` is the number of digits of the dividend. 2: `length` is the number of digits of the quotient. */
  model: number
  length: number
  divisor: () => bigint
  withRemainder: boolean
  /** Options that the user switched on, such as "big" or "no_zero". */
  options: Record<string, unknown>
  /** Returns the numbers to which the options "zero" (contains zeros) and "no_zero" apply. */
  zerosIn: (division: Division) => bigint[]
}

function generateDivision({ model, length, divisor: generateDivisor, withRemainder: hasRemainder, options, zerosIn: getCheckedNumbers }: DivisionSettings): Division {
  const headType = pickFlag(options, ['big', 'small'])
  const zeroOption = pickFlag(options, ['random', 'zero', 'no_zero'])
  const [minDividend, maxDividend] = rangeOf(length)
  const generateCandidate = () => {
    const divisor = generateDivisor()
    const remainder = hasRemainder && divisor > 1n ? between(1n, divisor - 1n) : 0n
    if (hasRemainder && !remainder)
      return
    if (model === 2)
      return createDivision(divisor, zeroOption === 'no_zero' ? BigInt(factorDigits(length, 0, 2)) : numberOf(length), remainder)
    const [minQuotient, maxQuotient] = [(minDividend - remainder + divisor - 1n) / divisor, (maxDividend - remainder) / divisor]
    const quotient = between(minQuotient > 1n ? minQuotient : 1n, maxQuotient)
    return maxQuotient < 1n || minQuotient > maxQuotient ? undefined : createDivision(divisor, quotient, remainder)
  }
  const matchesZeroOption = (division: Division) => zeroOption === 'random' || getCheckedNumbers(division).join('').includes('0') === (zeroOption === 'zero')
  const findDivision = () => search(generateCandidate, matchesZeroOption)
  // If the user selected both "big" and "small", or neither, the other type is also accepted. Some numbers allow only
  // one type. For example, one digit divided by one digit is always "big".
  return options.big === options.small
    ? searchBest(findDivision, division => getHeadType(division) === headType)
    : search(findDivision, division => getHeadType(division) === headType)
}

function generateOneDigitDivisions(body: Body, questionCount: number) {
  const model = choice(body.model, 2)
  const length = whole(model === 1 ? body.bcs_count : body.quotient, model === 1 ? '被除数位数' : '商的位数', 1, 20)
  const divisors = digitsOf(body.cs_list)
  const options = record(body.options, '请选择题型')
  return questions(questionCount, () => formatDivision(generateDivision({
    model,
    length,
    divisor: () => BigInt(pick(divisors)),
    withRemainder: false,
    options,
    zerosIn: ({ dividend, quotient }) => [model === 1 ? dividend : quotient],
  })))
}

function createLongDivisionGenerator(hasRemainder: boolean) {
  return (body: Body, questionCount: number) => {
    const model = choice(body.model, 2)
    const length = whole(model === 1 ? body.bcs_count : body.quotient_count, model === 1 ? '被除数位数' : '商的位数', 1, 20)
    const divisorLength = whole(body.cs_count, '除数位数', 1, 20)
    if (model === 1 && divisorLength > length)
      refuse('除数位数不能大于被除数位数')
    const options = record(body.options, '请选择题型')
    const isWithoutZeros = options.no_zero === 1
    const generateDivisor = () => notOne(isWithoutZeros ? BigInt(factorDigits(divisorLength, 0, 2)) : numberOf(divisorLength))
    return questions(questionCount, () => {
      const division = generateDivision({
        model,
        length,
        divisor: generateDivisor,
        withRemainder: hasRemainder,
        options,
        zerosIn: ({ dividend, divisor }) => [dividend, divisor],
      })
      return { ...formatDivision(division), ...hasRemainder && { remainder: `${division.remainder}` } }
    })
  }
}

export const divisions = {
  jiujiuFillGapApi: createFillInGenerator(false),
  fillInRemainderApi: createFillInGenerator(true),
  appraiserApi: generateEstimateQuestions,
  dislocationMinusApi: generateStaggeredSubtractions,
  oneDigitDivisionApi: generateOneDigitDivisions,
  multiDigitDivisionApi: createLongDivisionGenerator(false),
  remainderDivisionApi: createLongDivisionGenerator(true),
  divisionQuestionsApi: divisionQuestions,
} satisfies Partial<Generators>
