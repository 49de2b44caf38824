/** What can be chosen, family by family. */
import type { Fields } from '../form'
import type { MultidrillV2Params } from './record'
import { valueAt } from '../form'
import { counted, digits, listed, named } from '../options'
import { fewestZeros, zeroed } from './record'

/**
 * Builds the whole field list once for each edition. `teacher` changes only some labels and
 * whether the 本个后进 card is offered; which group applies is decided later, when the `when`
 * functions read the current record.
 */
export function fields(teacher: boolean): Fields<MultidrillV2Params> {
  // The name must equal the stored `calc` exactly, because the comparison is the only link between
  // a card and its group of fields.
  const family = (name: string) => ({ calc }: MultidrillV2Params) => calc === name
  const tables = { kind: 'several', options: digits, all: ['1'], keepsOne: true } as const
  const length = { after: '位', kind: 'number' } as const
  // The order matters: the first option has to stand for 1, since `first` tests the stored kind
  // against 1 to show the number of zeros.
  const kinds = { kind: 'choice', options: counted('含“0”', '不含“0”', '随机') } as const

  // Takes its paths and limits from `zeroed`, which `settle` also loops over, so the fields shown
  // and the values corrected after a change stay the same ones.
  const first = (calc: string): Fields<MultidrillV2Params> => {
    // The `!` holds only for names listed in `zeroed`. With another name, `find` returns undefined
    // and destructuring it throws while the list is being built.
    const { length: at, kind, zeros, min, max, always } = zeroed.find(family => family.calc === calc)!
    // Reads the length at each call, so the limits for the zeros follow the user's edits. With 5
    // digits they are 1 to 4, with 2 digits 0 to 1.
    const digitsOf = (record: MultidrillV2Params) => valueAt(record, at) as number
    return [
      { at, row: '乘数1', label: teacher && always ? '整数' : undefined, ...length, min, max },
      { at: kind, ...kinds },
      { at: zeros, label: '含零档数', kind: 'number', min: record => fewestZeros(digitsOf(record), true), max: record => digitsOf(record) - 1, when: record => valueAt(record, kind) === 1 },
    ]
  }
  // These factors are not in `zeroed`, so `settle` leaves them alone when one of their fields
  // changes. Zero whole digits are allowed, for factors such as 0.05 with `digits` 0 and `frac` 2.
  const factor = (name: 'multiplicand' | 'multiplier', row: string): Fields<MultidrillV2Params> => [
    { at: `multiSynthesis.${name}.digits`, row, label: teacher ? '整数' : undefined, ...length, min: 0, max: 10 },
    { at: `multiSynthesis.${name}.frac`, label: '小数', ...length, min: 0, max: 4 },
    { at: `multiSynthesis.${name}.type`, ...kinds },
  ]

  // Choosing another card changes `calc`, upon which `settle` resets every block to its initial
  // values. The 本个后进 group stays in the list for teachers too, but its condition isn't met unless
  // the record already holds that `calc`.
  return [
    { at: 'calc', kind: 'choice', look: 'cards', options: named('九九口诀', '错位相加', '1位乘2位', '1位数乘', '2位数乘', '乘算综合', ...teacher ? [] : ['本个后进'], '单积一口清') },

    { when: family('九九口诀'), fields: [
      { at: 'nineNineFormula.formulas', row: '口诀', ...tables },
      { at: 'nineNineFormula.fill', row: '填空', kind: 'switch', off: '否', on: '是' },
      { at: 'nineNineFormula.fillTypes', kind: 'several', options: listed(['multiplier', '乘数一'], ['multiplicand', '乘数二'], ['product', '积']), keepsOne: true, when: ({ nineNineFormula }) => nineNineFormula.fill },
    ] },

    { when: family('错位相加'), fields: [
      { at: 'offsidePlus.type', row: '题型', kind: 'choice', options: counted('九九口诀错位加', '错位加综合') },
      { when: ({ offsidePlus }) => offsidePlus.type === 1, fields: [
        { at: 'offsidePlus.strokes', label: '笔数', kind: 'number', min: 2, max: 12 },
        { at: 'offsidePlus.formulas', row: '口诀', ...tables },
      ] },
      { when: ({ offsidePlus }) => offsidePlus.type === 2, fields: [
        { at: 'offsidePlus.oneProductDigit', row: '选项', label: '单积位数', ...length, min: 2, max: 7 },
        { at: 'offsidePlus.oneProductStroke', label: '单积笔数', after: '笔', kind: 'number', min: 2, max: 7 },
      ] },
    ] },

    { when: family('1位乘2位'), fields: [
      { at: 'oneDigitMultiTwoDigit.multiplier', row: '乘数2', ...tables },
      { at: 'oneDigitMultiTwoDigit.carry', row: '进位', kind: 'choice', options: counted('进位，进位', '进位，不进位', '不进位，进位', '不进位，不进位', '随机') },
    ] },

    { when: family('1位数乘'), fields: [...first('1位数乘'), { at: 'oneDigitMulti.multiplier', row: '乘数2', ...tables }] },
    { when: family('2位数乘'), fields: [...first('2位数乘'), { at: 'twoDigitMulti.multiplier', row: '乘数2', ...tables, options: [...digits, ...named('0')] }] },

    { when: family('乘算综合'), fields: [
      ...factor('multiplicand', '乘数1'),
      ...factor('multiplier', '乘数2'),
      { at: 'multiSynthesis.alternate', row: '', label: '乘数交替互换位置', kind: 'switch' },
      { at: 'multiSynthesis.answerRetain', label: '答案保留', after: '位小数', kind: 'number', min: 0, max: 4 },
    ] },

    { when: family('本个后进'), fields: [...first('本个后进'), { at: 'unitLastCarry.multiplier.value', row: '乘数2', ...tables }] },
    { when: family('单积一口清'), fields: [...first('单积一口清'), { at: 'onetick.multiplier.value', row: '乘数2', ...tables }] },
  ]
}
