/**
 * Question types for multiplications such as 4706×35. The user sets how many digits and zeros the first factor has, and
 * selects the digits of the second factor.
 */
import type { QuestionType } from '../questionTypeForm'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { clampToRange } from '@/utils/stepper'
import { convertToNumbers, createNumberedOptions, createOptionsFromLabels, digitOptions, digitSelection, oneToNine } from '../options'

export const zeroSelection = { kind: 'choice', options: createNumberedOptions('含“0”', '不含“0”', '随机') } as const
/** Value of 含“0” in `zeroSelection`. */
const withZeros = 1

const digitCountField = { row: '乘数1', after: '位', kind: 'number' } as const
const secondFactorField = { row: '乘数2', ...digitSelection } as const

/** Returns the lowest number of zeros that the user can choose for a factor with this many digits. */
const getMinZeros = (digitCount: number) => digitCount >= 3 ? 1 : 0
/** Returns the highest number of zeros. The first digit is never 0. */
const getMaxZeros = (digitCount: number) => digitCount - 1

function limitZeroCount(zeroCount: number, digitCount: number): number {
  return clampToRange(zeroCount, { min: getMinZeros(digitCount), max: getMaxZeros(digitCount) })
}

/** `digits` is the number of digits, and `type` the option of `zeroSelection`. */
interface FirstFactor { digits: number, type: number }

/** Creates the settings of the field for the number of zeros. The field is visible only with the option 含“0”. */
function createZeroCountField<Choices>(getFirstFactor: (choices: Choices) => FirstFactor) {
  return {
    label: '含零档数',
    kind: 'number',
    min: (choices: Choices) => getMinZeros(getFirstFactor(choices).digits),
    max: (choices: Choices) => getMaxZeros(getFirstFactor(choices).digits),
    when: (choices: Choices) => getFirstFactor(choices).type === withZeros,
  } as const
}

interface ShortFactorChoices { multiplicand: number, multiplicandType: number, includeZeroNum: number, multiplier: string[] }

/** Creates the question type 1位数乘 or 2位数乘: multiplications by a factor with one digit, or with two digits. */
export function createShortFactorMultiplicationQuestionType(
  name: string,
  secondFactorDigitCount: 1 | 2,
  isTeacher: boolean,
): QuestionType<ShortFactorChoices> {
  const hasOneDigit = secondFactorDigitCount === 1
  const defaultDigits = isTeacher && hasOneDigit ? oneToNine.slice(1) : oneToNine
  const secondFactorOptions = hasOneDigit ? digitOptions : [...digitOptions, ...createOptionsFromLabels('0')]
  const getFirstFactor = ({ multiplicand, multiplicandType }: ShortFactorChoices) => ({ digits: multiplicand, type: multiplicandType })
  return {
    name,
    initial: () => ({ multiplicand: 2, multiplicandType: 2, includeZeroNum: 1, multiplier: defaultDigits }),
    fields: [
      { at: 'multiplicand', ...digitCountField, min: 1, max: 10 },
      { at: 'multiplicandType', ...zeroSelection },
      { at: 'includeZeroNum', ...createZeroCountField(getFirstFactor) },
      { at: 'multiplier', ...secondFactorField, options: secondFactorOptions },
    ],
    correctChoices: (choices, changed) => {
      if (changed === 'multiplicand')
        choices.includeZeroNum = limitZeroCount(choices.includeZeroNum, choices.multiplicand)
      if (changed === 'multiplicandType' && choices.multiplicandType !== withZeros)
        choices.includeZeroNum = 0
    },
    refusal: ({ multiplier }) => multiplier.join() === '0' && '乘数2的首位不能是0，请再选一个数字',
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
  multiplicand: FirstFactor & { includeZeroNum: number }
  multiplier: { value: string[] }
}

/**
 * Creates the question type 本个后进: the child calculates each digit of the product from the ones digit of this place and
 * the carry from the place behind it. In 47×3, the middle digit is 2 (from 4×3=12) plus 2 (from 7×3=21).
 */
export function createOnesAndCarryMultiplicationQuestionType(isTeacher: boolean): QuestionType<OnesAndCarryChoices> {
  return {
    name: '本个后进',
    isHidden: isTeacher,
    initial: () => ({
      multiplicand: { digits: 2, type: 2, includeZeroNum: 0 },
      multiplier: { value: ['2', '4', '5', '8'] },
    }),
    fields: [
      { at: 'multiplicand.digits', ...digitCountField, min: 1, max: 12 },
      { at: 'multiplicand.type', ...zeroSelection },
      { at: 'multiplicand.includeZeroNum', ...createZeroCountField(({ multiplicand }: OnesAndCarryChoices) => multiplicand) },
      { at: 'multiplier.value', ...secondFactorField },
    ],
    correctChoices: ({ multiplicand }, changed) => {
      if (changed === 'multiplicand.digits')
        multiplicand.includeZeroNum = limitZeroCount(multiplicand.includeZeroNum, multiplicand.digits)
      if (changed === 'multiplicand.type' && multiplicand.type !== withZeros)
        multiplicand.includeZeroNum = 0
    },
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
  multiplicand: FirstFactor
  multiplier: { value: string[], includeZeroNum: number }
}

/** Creates the question type 单积一口清: the child multiplies a long number by one digit in a single pass. */
export function createSinglePassMultiplicationQuestionType(isTeacher: boolean): QuestionType<SinglePassChoices> {
  return {
    name: '单积一口清',
    initial: () => ({
      multiplicand: { digits: 5, type: 2 },
      multiplier: { value: isTeacher ? ['2', '4'] : ['2', '5'], includeZeroNum: 2 },
    }),
    fields: [
      { at: 'multiplicand.digits', ...digitCountField, min: 0, max: 10, label: isTeacher ? '整数' : undefined },
      { at: 'multiplicand.type', ...zeroSelection },
      { at: 'multiplier.includeZeroNum', ...createZeroCountField(({ multiplicand }: SinglePassChoices) => multiplicand) },
      { at: 'multiplier.value', ...secondFactorField },
    ],
    correctChoices: ({ multiplicand, multiplier }, changed) => {
      if (changed === 'multiplicand.digits')
        multiplier.includeZeroNum = limitZeroCount(multiplier.includeZeroNum, multiplicand.digits)
      // In the student edition, the number of zeros stays as it is.
      if (isTeacher && changed === 'multiplicand.type' && multiplicand.type !== withZeros)
        multiplier.includeZeroNum = getMinZeros(multiplicand.digits)
    },
    refusal: ({ multiplicand }) => !multiplicand.digits && '请选择乘数1的位数',
    request: ({ multiplicand, multiplier }) => createQuestionRequest('placeMultipliApi', {
      formula: convertToNumbers(multiplier.value),
      multiplierCount: multiplicand.digits,
      keepZero: multiplicand.type,
      zeroCount: multiplier.includeZeroNum,
      placeType: 1,
    }),
  }
}
