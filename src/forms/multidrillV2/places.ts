/**
 * Question families for multiplications such as 4706×35. The user sets the number of digits and zeros of the first
 * factor, and selects the digits of the second factor.
 */
import type { Family } from '../families'
import type { Option, Path } from '../form'
import { ask } from '@/config/service/generationCalls'
import { bounded } from '@/utils/stepper'
import { setAt, valueAt } from '../form'
import { counted, digits, named, numbers, oneToNine, tables } from '../options'

export const zeros = { kind: 'choice', options: counted('含“0”', '不含“0”', '随机') } as const

interface FactorOptions<Choices> {
  /**
   * Paths of the edited values: the number of digits of the first factor, whether the first factor contains zeros
   * (kind), the number of these zeros, and the digits of the second factor.
   */
  at: Record<'length' | 'kind' | 'zeros' | 'digits', Path<Choices>>
  /** Minimum number of digits of the first factor. */
  min: number
  /** Maximum number of digits of the first factor. */
  max: number
  label?: string
  /** Digits that the user can select for the second factor. Default: 1 to 9. */
  offered?: Option[]
  /**
   * If true, the number of zeros is at least 1 for a first factor with 3 or more digits, even if the user has selected
   * no zeros. In the student edition, selecting another `kind` then doesn't change the number of zeros.
   */
  always?: true
}

/** Creates the fields for both factors, and the function that corrects the number of zeros after a change. */
function createFactorFields<Choices extends object>(
  isTeacher: boolean,
  { at: paths, min, max, label, offered: secondFactorDigits = digits, always: alwaysNeedsZero }: FactorOptions<Choices>,
): Pick<Family<Choices>, 'fields' | 'settle'> {
  const getLength = (choices: Choices) => valueAt(choices, paths.length) as number
  const hasZeros = (choices: Choices) => valueAt(choices, paths.kind) === 1
  const getMinZeros = (choices: Choices, needsZero = true) => needsZero && getLength(choices) >= 3 ? 1 : 0
  const getMaxZeros = (choices: Choices) => getLength(choices) - 1
  return {
    fields: [
      { at: paths.length, row: '乘数1', label, after: '位', kind: 'number', min, max },
      { at: paths.kind, ...zeros },
      { at: paths.zeros, label: '含零档数', kind: 'number', min: choices => getMinZeros(choices), max: getMaxZeros, when: hasZeros },
      { at: paths.digits, row: '乘数2', ...tables, options: secondFactorDigits },
    ],
    settle: (choices, changed) => {
      const setZeroCount = (count: number, minCount: number) => setAt(choices, paths.zeros, bounded(count, { min: minCount, max: getMaxZeros(choices) }))
      const previousCount = valueAt(choices, paths.zeros) as number
      if (changed === paths.length)
        setZeroCount(previousCount, getMinZeros(choices))
      if (changed === paths.kind && (isTeacher || !alwaysNeedsZero))
        setZeroCount(hasZeros(choices) ? previousCount : 0, getMinZeros(choices, hasZeros(choices) || !!alwaysNeedsZero))
    },
  }
}

interface ShortFactorChoices { multiplicand: number, multiplicandType: number, includeZeroNum: number, multiplier: string[] }

/** Creates the question family 1位数乘 or 2位数乘. `secondFactorLength` is the number of digits of the second factor. */
export function places(name: string, secondFactorLength: 1 | 2, isTeacher: boolean): Family<ShortFactorChoices> {
  return {
    name,
    initial: () => ({ multiplicand: 2, multiplicandType: 2, includeZeroNum: 1, multiplier: isTeacher && secondFactorLength === 1 ? oneToNine.slice(1) : oneToNine }),
    ...createFactorFields<ShortFactorChoices>(isTeacher, {
      at: { length: 'multiplicand', kind: 'multiplicandType', zeros: 'includeZeroNum', digits: 'multiplier' },
      min: 1,
      max: 10,
      offered: secondFactorLength === 1 ? digits : [...digits, ...named('0')],
    }),
    refusal: ({ multiplier }) => multiplier.join() === '0' && '乘数2的首位不能是0，请再选一个数字',
    request: ({ multiplier, multiplicand, multiplicandType, includeZeroNum }) =>
      ask('placeMultipliApi', { formula: numbers(multiplier), multiplierCount: multiplicand, keepZero: multiplicandType, zeroCount: includeZeroNum, placeType: secondFactorLength }),
  }
}

interface OnesAndCarryChoices { multiplicand: { digits: number, type: number, includeZeroNum: number }, multiplier: { value: string[] } }

/**
 * Creates the question family 本个后进: the child calculates each digit of the product from the ones digit of this place
 * and the carry from the place behind it.
 */
export function unitLastCarry(isTeacher: boolean): Family<OnesAndCarryChoices> {
  return {
    name: '本个后进',
    hidden: isTeacher,
    initial: () => ({ multiplicand: { digits: 2, type: 2, includeZeroNum: 0 }, multiplier: { value: ['2', '4', '5', '8'] } }),
    ...createFactorFields<OnesAndCarryChoices>(isTeacher, {
      at: { length: 'multiplicand.digits', kind: 'multiplicand.type', zeros: 'multiplicand.includeZeroNum', digits: 'multiplier.value' },
      min: 1,
      max: 12,
    }),
    request: ({ multiplicand, multiplier }) =>
      ask('behindMultipliApi', { formula: numbers(multiplier.value), multiplierCount: multiplicand.digits, keepZero: multiplicand.type, zeroCount: multiplicand.includeZeroNum }),
  }
}

/** `includeZeroNum` is the number of zeros in the first factor (`multiplicand`), although `multiplier` contains it. */
interface OnePassChoices { multiplicand: { digits: number, type: number }, multiplier: { value: string[], includeZeroNum: number } }

/** Creates the question family 单积一口清: the child multiplies a long number by one digit in a single pass. */
export function onetick(isTeacher: boolean): Family<OnePassChoices> {
  return {
    name: '单积一口清',
    initial: () => ({ multiplicand: { digits: 5, type: 2 }, multiplier: { value: isTeacher ? ['2', '4'] : ['2', '5'], includeZeroNum: 2 } }),
    ...createFactorFields<OnePassChoices>(isTeacher, {
      at: { length: 'multiplicand.digits', kind: 'multiplicand.type', zeros: 'multiplier.includeZeroNum', digits: 'multiplier.value' },
      min: 0,
      max: 10,
      label: isTeacher ? '整数' : undefined,
      always: true,
    }),
    refusal: ({ multiplicand }) => !multiplicand.digits && '请选择乘数1的位数',
    request: ({ multiplicand, multiplier }) =>
      ask('placeMultipliApi', { formula: numbers(multiplier.value), multiplierCount: multiplicand.digits, keepZero: multiplicand.type, zeroCount: multiplier.includeZeroNum, placeType: 1 }),
  }
}
