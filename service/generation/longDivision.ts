/** Generates 1位数除, 多位数除 and 有余除算 questions: the user sets the length of the dividend or the quotient. */
import type { Division } from './divisionNumbers'
import type { RequestBody } from './requestFields'
import type { DivisionItem } from '@/config/service'
import { randomBigInt } from '@/utils/questions/randomDigits'
import { pickRandom } from '@/utils/random'
import { rejectRequest, validateObject } from '../validation'
import { createDivision, formatDivision, getDivisionType } from './divisionNumbers'
import { generateAcceptedQuestion, generatePreferredQuestion } from './generateAcceptedQuestion'
import { findLargest, generateNumberDigits, generateRandomNumber, getNumberRange, pickEnabledOption, replaceDivisorOneByTwo } from './numbers'
import { generateQuestionList, readOptionCode, readSelectedDigits, readWholeNumber } from './requestFields'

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
  // If no quotient fits, `randomBigInt` returns `minQuotient`, and the dividend gets too long.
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
  const generateDivision = () => tryDivision(settings, zeroOption)
  const hasPickedType = (division: Division) => getDivisionType(division) === divisionType

  // If the user selected both "big" and "small", or neither, `divisionType` is only preferred, because it can be
  // impossible. For example, one digit divided by one digit is always "big".
  if (options.big === options.small)
    return generatePreferredQuestion(generateDivision, hasPickedType)

  // Divisions that match `zeroOption` can be rare. So only these count as attempts to get the required type.
  const findDivisionOfAnyType = () => generateAcceptedQuestion(generateDivision)
  return generateAcceptedQuestion(findDivisionOfAnyType, hasPickedType)
}

export function generateOneDigitDivisions(body: RequestBody, questionCount: number): DivisionItem[] {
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
export function generateLongDivisions(body: RequestBody, questionCount: number, hasRemainder: boolean): DivisionItem[] {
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
