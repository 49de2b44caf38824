/** A first factor of so many places, some of which may be 0, and a second one of chosen digits. */
import type { Family } from '../families'
import type { Option, Path } from '../form'
import { ask } from '@/config/service/generationCalls'
import { bounded } from '@/utils/stepper'
import { setAt, valueAt } from '../form'
import { counted, digits, named, numbers, oneToNine, tables } from '../options'

export const zeros = { kind: 'choice', options: counted('含“0”', '不含“0”', '随机') } as const

interface Factors<Choices> {
  /** Where the first factor's length stands, its kind, the number of its zeros, and the digits of the second. */
  at: Record<'length' | 'kind' | 'zeros' | 'digits', Path<Choices>>
  min: number
  max: number
  label?: string
  /** The second factor may hold a 0. */
  offered?: Option[]
  /** A long first factor has one zero at least, whatever its kind; a child's other kind then leaves their number as it is. */
  always?: true
}

/** The fields of both factors, and how the number of zeros follows. */
function factors<Choices extends object>(teacher: boolean, { at, min, max, label, offered = digits, always }: Factors<Choices>): Pick<Family<Choices>, 'fields' | 'settle'> {
  const length = (choices: Choices) => valueAt(choices, at.length) as number
  const withZeros = (choices: Choices) => valueAt(choices, at.kind) === 1
  const fewest = (choices: Choices, needed = true) => needed && length(choices) >= 3 ? 1 : 0
  const most = (choices: Choices) => length(choices) - 1
  return {
    fields: [
      { at: at.length, row: '乘数1', label, after: '位', kind: 'number', min, max },
      { at: at.kind, ...zeros },
      { at: at.zeros, label: '含零档数', kind: 'number', min: choices => fewest(choices), max: most, when: withZeros },
      { at: at.digits, row: '乘数2', ...tables, options: offered },
    ],
    settle: (choices, changed) => {
      const hold = (count: number, min: number) => setAt(choices, at.zeros, bounded(count, { min, max: most(choices) }))
      const before = valueAt(choices, at.zeros) as number
      // A factor of another length keeps what it can of its zeros.
      if (changed === at.length)
        hold(before, fewest(choices))
      if (changed === at.kind && (teacher || !always))
        hold(withZeros(choices) ? before : 0, fewest(choices, withZeros(choices) || !!always))
    },
  }
}

interface Places { multiplicand: number, multiplicandType: number, includeZeroNum: number, multiplier: string[] }

/** The second factor has one or two places. */
export function places(name: string, placeType: 1 | 2, teacher: boolean): Family<Places> {
  return {
    name,
    initial: () => ({ multiplicand: 2, multiplicandType: 2, includeZeroNum: 1, multiplier: teacher && placeType === 1 ? oneToNine.slice(1) : oneToNine }),
    ...factors<Places>(teacher, {
      at: { length: 'multiplicand', kind: 'multiplicandType', zeros: 'includeZeroNum', digits: 'multiplier' },
      min: 1,
      max: 10,
      offered: placeType === 1 ? digits : [...digits, ...named('0')],
    }),
    refusal: ({ multiplier }) => multiplier.join() === '0' && '乘数2的首位不能是0，请再选一个数字',
    request: ({ multiplier, multiplicand, multiplicandType, includeZeroNum }) =>
      ask('placeMultipliApi', { formula: numbers(multiplier), multiplierCount: multiplicand, keepZero: multiplicandType, zeroCount: includeZeroNum, placeType }),
  }
}

interface UnitLastCarry { multiplicand: { digits: number, type: number, includeZeroNum: number }, multiplier: { value: string[] } }

export function unitLastCarry(teacher: boolean): Family<UnitLastCarry> {
  return {
    name: '本个后进',
    hidden: teacher,
    initial: () => ({ multiplicand: { digits: 2, type: 2, includeZeroNum: 0 }, multiplier: { value: ['2', '4', '5', '8'] } }),
    ...factors<UnitLastCarry>(teacher, {
      at: { length: 'multiplicand.digits', kind: 'multiplicand.type', zeros: 'multiplicand.includeZeroNum', digits: 'multiplier.value' },
      min: 1,
      max: 12,
    }),
    request: ({ multiplicand, multiplier }) =>
      ask('behindMultipliApi', { formula: numbers(multiplier.value), multiplierCount: multiplicand.digits, keepZero: multiplicand.type, zeroCount: multiplicand.includeZeroNum }),
  }
}

/** The zeros are those of the first factor here too. */
interface Onetick { multiplicand: { digits: number, type: number }, multiplier: { value: string[], includeZeroNum: number } }

export function onetick(teacher: boolean): Family<Onetick> {
  return {
    name: '单积一口清',
    initial: () => ({ multiplicand: { digits: 5, type: 2 }, multiplier: { value: teacher ? ['2', '4'] : ['2', '5'], includeZeroNum: 2 } }),
    ...factors<Onetick>(teacher, {
      at: { length: 'multiplicand.digits', kind: 'multiplicand.type', zeros: 'multiplier.includeZeroNum', digits: 'multiplier.value' },
      min: 0,
      max: 10,
      label: teacher ? '整数' : undefined,
      always: true,
    }),
    refusal: ({ multiplicand }) => !multiplicand.digits && '请选择乘数1的位数',
    request: ({ multiplicand, multiplier }) =>
      ask('placeMultipliApi', { formula: numbers(multiplier.value), multiplierCount: multiplicand.digits, keepZero: multiplicand.type, zeroCount: multiplier.includeZeroNum, placeType: 1 }),
  }
}
