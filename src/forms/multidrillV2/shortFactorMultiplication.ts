/**
 * Question types for multiplications such as 4706×35. The user sets how many digits and zeros the first factor has, and
 * selects the digits of the second factor.
 */
import type { FieldPath, Option } from '../form'
import type { QuestionType } from '../questionTypeForm'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { clampToRange } from '@/utils/stepper'
import { setValueAt, valueAt } from '../form'
import { convertToNumbers, createNumberedOptions, createOptionsFromLabels, digitOptions, digitSelection, oneToNine } from '../options'

export const zeroSelection = { kind: 'choice', options: createNumberedOptions('含“0”', '不含“0”', '随机') } as const

interface FactorOptions<Choices> {
  /**
   * Paths of the edited values: the number of digits of the first factor, whether the first factor contains zeros
   * (kind), the number of these zeros, and the digits of the second factor.
   */
  paths: Record<'length' | 'kind' | 'zeros' | 'digits', FieldPath<Choices>>
  /** Minimum number of digits of the first factor. */
  min: number
  /** Maximum number of digits of the first factor. */
  max: number
  label?: string
  /** Digits that the user can select for the second factor. Default: 1 to 9. */
  secondFactorDigits?: Option[]
  /**
   * If the user selects "no zeros" or "random", the number of zeros becomes 0. But if this option is true and the first
   * factor has 3 or more digits, the number becomes 1. In the student edition, it then doesn't change at all.
   */
  alwaysNeedsZero?: true
}

/** Creates the fields for both factors, and the function that corrects the number of zeros after a change. */
function createFactorFields<Choices extends object>(
  isTeacher: boolean,
  { paths, min, max, label, secondFactorDigits = digitOptions, alwaysNeedsZero }: FactorOptions<Choices>,
): Pick<QuestionType<Choices>, 'fields' | 'correctChoices'> {
  const getDigitCount = (choices: Choices) => valueAt(choices, paths.length) as number
  const hasZeros = (choices: Choices) => valueAt(choices, paths.kind) === 1
  const getMinZeros = (choices: Choices) => getDigitCount(choices) >= 3 ? 1 : 0
  const getMaxZeros = (choices: Choices) => getDigitCount(choices) - 1
  return {
    fields: [
      { at: paths.length, row: '乘数1', label, after: '位', kind: 'number', min, max },
      { at: paths.kind, ...zeroSelection },
      { at: paths.zeros, label: '含零档数', kind: 'number', min: getMinZeros, max: getMaxZeros, when: hasZeros },
      { at: paths.digits, row: '乘数2', ...digitSelection, options: secondFactorDigits },
    ],
    correctChoices: (choices, changed) => {
      // The field for the number of zeros is visible now, and the form corrects visible numbers automatically.
      if (hasZeros(choices))
        return
      if (changed === paths.length) {
        const zeroCount = valueAt(choices, paths.zeros) as number
        const limits = { min: getMinZeros(choices), max: getMaxZeros(choices) }
        setValueAt(choices, paths.zeros, clampToRange(zeroCount, limits))
      }
      if (changed === paths.kind && (isTeacher || !alwaysNeedsZero))
        setValueAt(choices, paths.zeros, alwaysNeedsZero ? getMinZeros(choices) : 0)
    },
  }
}

interface ShortFactorChoices { multiplicand: number, multiplicandType: number, includeZeroNum: number, multiplier: string[] }

/** Creates the question type 1位数乘 or 2位数乘: multiplications by a factor with one digit, or with two digits. */
export function createShortFactorMultiplicationQuestionType(name: string, secondFactorDigitCount: 1 | 2, isTeacher: boolean): QuestionType<ShortFactorChoices> {
  const hasOneDigit = secondFactorDigitCount === 1
  const defaultDigits = isTeacher && hasOneDigit ? oneToNine.slice(1) : oneToNine
  return {
    name,
    initial: () => ({ multiplicand: 2, multiplicandType: 2, includeZeroNum: 1, multiplier: defaultDigits }),
    ...createFactorFields<ShortFactorChoices>(isTeacher, {
      paths: { length: 'multiplicand', kind: 'multiplicandType', zeros: 'includeZeroNum', digits: 'multiplier' },
      min: 1,
      max: 10,
      secondFactorDigits: hasOneDigit ? digitOptions : [...digitOptions, ...createOptionsFromLabels('0')],
    }),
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

interface OnesAndCarryChoices { multiplicand: { digits: number, type: number, includeZeroNum: number }, multiplier: { value: string[] } }

/**
 * Creates the question type 本个后进: the child calculates each digit of the product from the ones digit of this place and
 * the carry from the place behind it. In 47×3, the middle digit is 2 (from 4×3=12) plus 2 (from 7×3=21).
 */
export function createOnesAndCarryMultiplicationQuestionType(isTeacher: boolean): QuestionType<OnesAndCarryChoices> {
  return {
    name: '本个后进',
    isHidden: isTeacher,
    initial: () => ({ multiplicand: { digits: 2, type: 2, includeZeroNum: 0 }, multiplier: { value: ['2', '4', '5', '8'] } }),
    ...createFactorFields<OnesAndCarryChoices>(isTeacher, {
      paths: { length: 'multiplicand.digits', kind: 'multiplicand.type', zeros: 'multiplicand.includeZeroNum', digits: 'multiplier.value' },
      min: 1,
      max: 12,
    }),
    request: ({ multiplicand, multiplier }) => createQuestionRequest('behindMultipliApi', {
      formula: convertToNumbers(multiplier.value),
      multiplierCount: multiplicand.digits,
      keepZero: multiplicand.type,
      zeroCount: multiplicand.includeZeroNum,
    }),
  }
}

/** `includeZeroNum` is the number of zeros in the first factor (`multiplicand`), although `multiplier` contains it. */
interface SinglePassChoices { multiplicand: { digits: number, type: number }, multiplier: { value: string[], includeZeroNum: number } }

/** Creates the question type 单积一口清: the child multiplies a long number by one digit in a single pass. */
export function createSinglePassMultiplicationQuestionType(isTeacher: boolean): QuestionType<SinglePassChoices> {
  return {
    name: '单积一口清',
    initial: () => ({ multiplicand: { digits: 5, type: 2 }, multiplier: { value: isTeacher ? ['2', '4'] : ['2', '5'], includeZeroNum: 2 } }),
    ...createFactorFields<SinglePassChoices>(isTeacher, {
      paths: { length: 'multiplicand.digits', kind: 'multiplicand.type', zeros: 'multiplier.includeZeroNum', digits: 'multiplier.value' },
      min: 0,
      max: 10,
      label: isTeacher ? '整数' : undefined,
      alwaysNeedsZero: true,
    }),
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
