/**
 * Question types for multiplications such as 4706×35. The user sets how many digits and zeros the first factor has, and
 * selects the digits of the second factor.
 */
import type { QuestionType } from '../questionTypeForm'
import type { FactorPaths } from './factorForm'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { convertToNumbers, createOptionsFromLabels, digitOptions, oneToNine } from '../options'
import { createFactorForm } from './factorForm'

interface ShortFactorChoices { multiplicand: number, multiplicandType: number, includeZeroNum: number, multiplier: string[] }

const shortFactorPaths: FactorPaths<ShortFactorChoices> = {
  digitCount: 'multiplicand',
  zeroOption: 'multiplicandType',
  zeroCount: 'includeZeroNum',
  selectedDigits: 'multiplier',
}

/** Creates the question type 1位数乘 or 2位数乘: multiplications by a factor with one digit, or with two digits. */
export function createShortFactorMultiplicationQuestionType(
  name: string,
  secondFactorDigitCount: 1 | 2,
  isTeacher: boolean,
): QuestionType<ShortFactorChoices> {
  const hasOneDigit = secondFactorDigitCount === 1
  const defaultDigits = isTeacher && hasOneDigit ? oneToNine.slice(1) : oneToNine
  const secondFactorOptions = hasOneDigit ? digitOptions : [...digitOptions, ...createOptionsFromLabels('0')]
  return {
    name,
    createChoices: () => ({ multiplicand: 2, multiplicandType: 2, includeZeroNum: 1, multiplier: defaultDigits }),
    ...createFactorForm(shortFactorPaths, { digitCountRange: { min: 1, max: 10 }, secondFactorOptions, hiddenZeroCount: 'zero' }),
    findError: ({ multiplier }) => multiplier.join() === '0' && '乘数2的首位不能是0，请再选一个数字',
    request: ({ multiplier, multiplicand, multiplicandType, includeZeroNum }) => createQuestionRequest('placeMultipliApi', {
      formula: convertToNumbers(multiplier),
      multiplierCount: multiplicand,
      keepZero: multiplicandType,
      zeroCount: includeZeroNum,
      placeType: secondFactorDigitCount,
    }),
  }
}

interface OnesAndCarryChoices {
  multiplicand: { digits: number, type: number, includeZeroNum: number }
  multiplier: { value: string[] }
}

const onesAndCarryPaths: FactorPaths<OnesAndCarryChoices> = {
  digitCount: 'multiplicand.digits',
  zeroOption: 'multiplicand.type',
  zeroCount: 'multiplicand.includeZeroNum',
  selectedDigits: 'multiplier.value',
}

/**
 * Creates the question type 本个后进: the child calculates each digit of the product from the ones digit of this place and
 * the carry from the place behind it. In 47×3, the middle digit is 2 (from 4×3=12) plus 2 (from 7×3=21).
 */
export function createOnesAndCarryMultiplicationQuestionType(isTeacher: boolean): QuestionType<OnesAndCarryChoices> {
  return {
    name: '本个后进',
    isHidden: isTeacher,
    createChoices: () => ({
      multiplicand: { digits: 2, type: 2, includeZeroNum: 0 },
      multiplier: { value: ['2', '4', '5', '8'] },
    }),
    ...createFactorForm(onesAndCarryPaths, { digitCountRange: { min: 1, max: 12 }, hiddenZeroCount: 'zero' }),
    request: ({ multiplicand, multiplier }) => createQuestionRequest('behindMultipliApi', {
      formula: convertToNumbers(multiplier.value),
      multiplierCount: multiplicand.digits,
      keepZero: multiplicand.type,
      zeroCount: multiplicand.includeZeroNum,
    }),
  }
}

/** `includeZeroNum` is the number of zeros in the first factor (`multiplicand`), although `multiplier` contains it. */
interface SinglePassChoices {
  multiplicand: { digits: number, type: number }
  multiplier: { value: string[], includeZeroNum: number }
}

const singlePassPaths: FactorPaths<SinglePassChoices> = {
  digitCount: 'multiplicand.digits',
  zeroOption: 'multiplicand.type',
  zeroCount: 'multiplier.includeZeroNum',
  selectedDigits: 'multiplier.value',
}

/** Creates the question type 单积一口清: the child multiplies a long number by one digit in a single pass. */
export function createSinglePassMultiplicationQuestionType(isTeacher: boolean): QuestionType<SinglePassChoices> {
  return {
    name: '单积一口清',
    createChoices: () => ({
      multiplicand: { digits: 5, type: 2 },
      multiplier: { value: isTeacher ? ['2', '4'] : ['2', '5'], includeZeroNum: 2 },
    }),
    ...createFactorForm(singlePassPaths, {
      digitCountRange: { min: 0, max: 10 },
      digitCountLabel: isTeacher ? '整数' : undefined,
      hiddenZeroCount: isTeacher ? 'minimum' : 'unchanged',
    }),
    findError: ({ multiplicand }) => !multiplicand.digits && '请选择乘数1的位数',
    request: ({ multiplicand, multiplier }) => createQuestionRequest('placeMultipliApi', {
      formula: convertToNumbers(multiplier.value),
      multiplierCount: multiplicand.digits,
      keepZero: multiplicand.type,
      zeroCount: multiplier.includeZeroNum,
      placeType: 1,
    }),
  }
}
