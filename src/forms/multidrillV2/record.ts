/** What the form keeps, what it begins with, and how it stays sound. */
import type { Form, Path } from '../form'
import { bounded } from '@/utils/stepper'
import { setAt, valueAt } from '../form'

/** 1 with zeros, 2 without, 3 either. */
type Zeros = number

/** One block for each family. Chosen digits are texts; the first factor is called `multiplicand`. */
export interface MultidrillV2Params {
  calc: string
  nineNineFormula: { formulas: string[], fill: boolean, fillTypes: string[] }
  offsidePlus: { type: number, strokes: number, formulas: string[], oneProductDigit: number, oneProductStroke: number }
  oneDigitMultiTwoDigit: { multiplier: string[], carry: number }
  oneDigitMulti: Places
  twoDigitMulti: Places
  multiSynthesis: { multiplicand: Factor, multiplier: Factor, alternate: boolean, answerRetain: number }
  unitLastCarry: { multiplicand: { digits: number, type: Zeros, includeZeroNum: number }, multiplier: { value: string[] } }
  onetick: { multiplicand: { digits: number, type: Zeros }, multiplier: { value: string[], includeZeroNum: number } }
}

/** `includeZeroNum` places of the first factor are 0. */
export interface Places { multiplicand: number, multiplicandType: Zeros, multiplier: string[], includeZeroNum: number }
export interface Factor { digits: number, frac: number, type: Zeros }

const oneToNine = [...'123456789']

export function initial(teacher: boolean): MultidrillV2Params {
  const places = () => ({ multiplicand: 2, multiplicandType: 2, includeZeroNum: 1, multiplier: oneToNine })
  const factor = () => ({ digits: 3, frac: 0, type: 2 })
  return {
    calc: '九九口诀',
    nineNineFormula: { formulas: oneToNine, fill: true, fillTypes: ['multiplier', 'multiplicand', 'product'] },
    offsidePlus: { type: 1, strokes: 3, formulas: oneToNine, oneProductDigit: 3, oneProductStroke: 2 },
    oneDigitMultiTwoDigit: { multiplier: oneToNine, carry: 1 },
    oneDigitMulti: { ...places(), ...teacher && { multiplier: oneToNine.slice(1) } },
    twoDigitMulti: places(),
    multiSynthesis: { multiplicand: factor(), multiplier: factor(), alternate: false, answerRetain: 0 },
    unitLastCarry: { multiplicand: { digits: 2, type: 2, includeZeroNum: 0 }, multiplier: { value: ['2', '4', '5', '8'] } },
    onetick: { multiplicand: { digits: 5, type: 2 }, multiplier: { value: teacher ? ['2', '4'] : ['2', '5'], includeZeroNum: 2 } },
  }
}

type At = Path<MultidrillV2Params>

/** The families whose first factor may hold zeros: where its length, its kind and the number of its zeros stand. */
export const zeroed: { calc: string, length: At, kind: At, zeros: At, min: number, max: number, always?: true }[] = [
  { calc: '1位数乘', length: 'oneDigitMulti.multiplicand', kind: 'oneDigitMulti.multiplicandType', zeros: 'oneDigitMulti.includeZeroNum', min: 1, max: 10 },
  { calc: '2位数乘', length: 'twoDigitMulti.multiplicand', kind: 'twoDigitMulti.multiplicandType', zeros: 'twoDigitMulti.includeZeroNum', min: 1, max: 10 },
  { calc: '本个后进', length: 'unitLastCarry.multiplicand.digits', kind: 'unitLastCarry.multiplicand.type', zeros: 'unitLastCarry.multiplicand.includeZeroNum', min: 1, max: 12 },
  // Here a long factor has one zero at least, whatever its kind.
  { calc: '单积一口清', length: 'onetick.multiplicand.digits', kind: 'onetick.multiplicand.type', zeros: 'onetick.multiplier.includeZeroNum', min: 0, max: 10, always: true },
]

export const fewestZeros = (length: number, needed: boolean) => length >= 3 && needed ? 1 : 0

export function settle(teacher: boolean): Form<MultidrillV2Params>['settle'] {
  return (record, changed) => {
    if (changed === 'calc')
      return void Object.assign(record, initial(teacher), { calc: record.calc })
    for (const { length: at, kind, zeros, always } of zeroed) {
      const length = valueAt(record, at) as number
      const held = valueAt(record, zeros) as number
      const withZeros = valueAt(record, kind) === 1
      // A factor of another length keeps what it can of its zeros.
      if (changed === at)
        setAt(record, zeros, bounded(held, { min: fewestZeros(length, true), max: length - 1 }))
      // A child's other kind leaves them as they are where one is always needed.
      if (changed === kind && (teacher || !always))
        setAt(record, zeros, bounded(withZeros ? held : 0, { min: fewestZeros(length, withZeros || !!always), max: length - 1 }))
    }
  }
}
