/**
 * Question types for multiplications such as 4706×35. The user sets how many digits and zeros the first factor has, and
 * selects the digits of the second factor.
 */
import type { FieldPath, Fields } from '../form'
import type { QuestionType } from '../questionTypeForm'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { clampToRange } from '@/utils/stepper'
import { setValueAt, valueAt } from '../form'
import { convertToNumbers, createNumberedOptions, createOptionsFromLabels, digitOptions, digitSelection, oneToNine } from '../options'

export const zeroSelection = { kind: 'choice', options: createNumberedOptions('含“0”', '不含“0”', '随机') } as const
/** Value of 含“0” in `zeroSelection`. */
const withZeros = 1

const secondFactorField = { row: '乘数2', ...digitSelection } as const

/** Returns the minimum number of zeros in a factor with this many digits. */
const getMinZeros = (digitCount: number) => digitCount >= 3 ? 1 : 0

interface FirstFactorSettings<Choices> {
  /** Where the question type stores its choices about the first factor. `zeroOption` is the option of `zeroSelection`. */
  paths: Record<'digitCount' | 'zeroOption' | 'zeroCount', FieldPath<Choices>>
  digitCountField: { min: number, max: number, label?: string }
  /**
   * Returns the new number of zeros when the user selects another option than 含“0”. If missing, the number stays as it
   * is.
   */
  resetZeroCount?: (digitCount: number) => number
}

/** Creates the fields for the first factor, and the function that corrects its number of zeros. */
function createFirstFactorForm<Choices extends object>({ paths, digitCountField, resetZeroCount }: FirstFactorSettings<Choices>) {
  const getDigitCount = (choices: Choices) => valueAt(choices, paths.digitCount) as number
  const hasZeros = (choices: Choices) => valueAt(choices, paths.zeroOption) === withZeros
  const getMin = (choices: Choices) => getMinZeros(getDigitCount(choices))
  const getMax = (choices: Choices) => getDigitCount(choices) - 1

  const fields: Fields<Choices> = [
    { at: paths.digitCount, row: '乘数1', after: '位', kind: 'number', ...digitCountField },
    { at: paths.zeroOption, ...zeroSelection },
    { at: paths.zeroCount, label: '含零档数', kind: 'number', min: getMin, max: getMax, when: hasZeros },
  ]

  function correctChoices(choices: Choices, changed: FieldPath<Choices>): void {
    if (changed === paths.digitCount) {
      const zeroCount = valueAt(choices, paths.zeroCount) as number
      setValueAt(choices, paths.zeroCount, clampToRange(zeroCount, { min: getMin(choices), max: getMax(choices) }))
    }
    if (changed === paths.zeroOption && !hasZeros(choices) && resetZeroCount)
      setValueAt(choices, paths.zeroCount, resetZeroCount(getDigitCount(choices)))
  }

  return { fields, correctChoices }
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
  const firstFactorForm = createFirstFactorForm<ShortFactorChoices>({
    paths: { digitCount: 'multiplicand', zeroOption: 'multiplicandType', zeroCount: 'includeZeroNum' },
    digitCountField: { min: 1, max: 10 },
    resetZeroCount: () => 0,
  })
  return {
    name,
    initial: () => ({ multiplicand: 2, multiplicandType: 2, includeZeroNum: 1, multiplier: defaultDigits }),
    fields: [
      ...firstFactorForm.fields,
      { at: 'multiplier', ...secondFactorField, options: secondFactorOptions },
    ],
    correctChoices: firstFactorForm.correctChoices,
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
  multiplicand: { digits: number, type: number, includeZeroNum: number }
  multiplier: { value: string[] }
}

/**
 * Creates the question type 本个后进: the child calculates each digit of the product from the ones digit of this place and
 * the carry from the place behind it. In 47×3, the middle digit is 2 (from 4×3=12) plus 2 (from 7×3=21).
 */
export function createOnesAndCarryMultiplicationQuestionType(isTeacher: boolean): QuestionType<OnesAndCarryChoices> {
  const firstFactorForm = createFirstFactorForm<OnesAndCarryChoices>({
    paths: { digitCount: 'multiplicand.digits', zeroOption: 'multiplicand.type', zeroCount: 'multiplicand.includeZeroNum' },
    digitCountField: { min: 1, max: 12 },
    resetZeroCount: () => 0,
  })
  return {
    name: '本个后进',
    isHidden: isTeacher,
    initial: () => ({
      multiplicand: { digits: 2, type: 2, includeZeroNum: 0 },
      multiplier: { value: ['2', '4', '5', '8'] },
    }),
    fields: [
      ...firstFactorForm.fields,
      { at: 'multiplier.value', ...secondFactorField },
    ],
    correctChoices: firstFactorForm.correctChoices,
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

/** Creates the question type 单积一口清: the child multiplies a long number by one digit in a single pass. */
export function createSinglePassMultiplicationQuestionType(isTeacher: boolean): QuestionType<SinglePassChoices> {
  const firstFactorForm = createFirstFactorForm<SinglePassChoices>({
    paths: { digitCount: 'multiplicand.digits', zeroOption: 'multiplicand.type', zeroCount: 'multiplier.includeZeroNum' },
    digitCountField: { min: 0, max: 10, label: isTeacher ? '整数' : undefined },
    resetZeroCount: isTeacher ? getMinZeros : undefined,
  })
  return {
    name: '单积一口清',
    initial: () => ({
      multiplicand: { digits: 5, type: 2 },
      multiplier: { value: isTeacher ? ['2', '4'] : ['2', '5'], includeZeroNum: 2 },
    }),
    fields: [
      ...firstFactorForm.fields,
      { at: 'multiplier.value', ...secondFactorField },
    ],
    correctChoices: firstFactorForm.correctChoices,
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
