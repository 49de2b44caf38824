/** A first factor of so many places, some of which may be 0, and a second one of chosen digits. */
import type { Family } from '../families'
import type { Fields, Path } from '../form'
import { ask } from '@/config/service/generationCalls'
import { bounded } from '@/utils/stepper'
import { setAt, valueAt } from '../form'
import { counted, digits, named, numbers, oneToNine, tables } from '../options'

export const zeros = { kind: 'choice', options: counted('含“0”', '不含“0”', '随机') } as const

/** Where the first factor's length, its kind and the number of its zeros stand. */
interface First<Choices> {
  length: Path<Choices>
  kind: Path<Choices>
  zeros: Path<Choices>
  min: number
  max: number
  label?: string
  /** A long factor has one zero at least, whatever its kind; a child's other kind then leaves their number as it is. */
  always?: true
}

/** The fields of the first factor, and how the number of its zeros follows. */
function first<Choices extends object>({ length: at, kind, zeros: held, min, max, label, always }: First<Choices>, teacher: boolean) {
  const length = (choices: Choices) => valueAt(choices, at) as number
  const withZeros = (choices: Choices) => valueAt(choices, kind) === 1
  const fewest = (choices: Choices, needed = true) => needed && length(choices) >= 3 ? 1 : 0
  const fields = [
    { at, row: '乘数1', label, after: '位', kind: 'number', min, max },
    { at: kind, ...zeros },
    { at: held, label: '含零档数', kind: 'number', min: (choices: Choices) => fewest(choices), max: (choices: Choices) => length(choices) - 1, when: withZeros },
  ] as Fields<Choices>
  function settle(choices: Choices, changed: Path<Choices>) {
    const hold = (count: number, min: number) => setAt(choices, held, bounded(count, { min, max: length(choices) - 1 }))
    const before = valueAt(choices, held) as number
    // A factor of another length keeps what it can of its zeros.
    if (changed === at)
      hold(before, fewest(choices))
    if (changed === kind && (teacher || !always))
      hold(withZeros(choices) ? before : 0, fewest(choices, withZeros(choices) || !!always))
  }
  return { fields, settle }
}

interface Places { multiplicand: number, multiplicandType: number, includeZeroNum: number, multiplier: string[] }

function placesRequest(placeType: 1 | 2, { multiplier, multiplicand, multiplicandType, includeZeroNum }: Places) {
  return ask('placeMultipliApi', {
    formula: numbers(multiplier),
    multiplierCount: multiplicand,
    keepZero: multiplicandType,
    zeroCount: includeZeroNum,
    placeType,
  })
}

/** The second factor has one or two places. */
export function places(name: string, placeType: 1 | 2, teacher: boolean): Family<Places> {
  const { fields, settle } = first<Places>({ length: 'multiplicand', kind: 'multiplicandType', zeros: 'includeZeroNum', min: 1, max: 10 }, teacher)
  return {
    name,
    initial: () => ({ multiplicand: 2, multiplicandType: 2, includeZeroNum: 1, multiplier: teacher && placeType === 1 ? oneToNine.slice(1) : oneToNine }),
    fields: [...fields, { at: 'multiplier', row: '乘数2', ...tables, options: placeType === 1 ? digits : [...digits, ...named('0')] }],
    settle,
    refusal: ({ multiplier }) => multiplier.join() === '0' && '乘数2的首位不能是0，请再选一个数字',
    request: choices => placesRequest(placeType, choices),
  }
}

interface UnitLastCarry { multiplicand: { digits: number, type: number, includeZeroNum: number }, multiplier: { value: string[] } }

export function unitLastCarry(teacher: boolean): Family<UnitLastCarry> {
  const { fields, settle } = first<UnitLastCarry>({ length: 'multiplicand.digits', kind: 'multiplicand.type', zeros: 'multiplicand.includeZeroNum', min: 1, max: 12 }, teacher)
  return {
    name: '本个后进',
    hidden: teacher,
    initial: () => ({ multiplicand: { digits: 2, type: 2, includeZeroNum: 0 }, multiplier: { value: ['2', '4', '5', '8'] } }),
    fields: [...fields, { at: 'multiplier.value', row: '乘数2', ...tables }],
    settle,
    request: ({ multiplicand, multiplier }) =>
      ask('behindMultipliApi', { formula: numbers(multiplier.value), multiplierCount: multiplicand.digits, keepZero: multiplicand.type, zeroCount: multiplicand.includeZeroNum }),
  }
}

interface Onetick { multiplicand: { digits: number, type: number }, multiplier: { value: string[], /** Of the first factor. */ includeZeroNum: number } }

export function onetick(teacher: boolean): Family<Onetick> {
  const { fields, settle } = first<Onetick>({ length: 'multiplicand.digits', kind: 'multiplicand.type', zeros: 'multiplier.includeZeroNum', min: 0, max: 10, label: teacher ? '整数' : undefined, always: true }, teacher)
  return {
    name: '单积一口清',
    initial: () => ({ multiplicand: { digits: 5, type: 2 }, multiplier: { value: teacher ? ['2', '4'] : ['2', '5'], includeZeroNum: 2 } }),
    fields: [...fields, { at: 'multiplier.value', row: '乘数2', ...tables }],
    settle,
    refusal: ({ multiplicand }) => !multiplicand.digits && '请选择乘数1的位数',
    request: ({ multiplicand, multiplier }) =>
      placesRequest(1, { multiplier: multiplier.value, multiplicand: multiplicand.digits, multiplicandType: multiplicand.type, includeZeroNum: multiplier.includeZeroNum }),
  }
}
