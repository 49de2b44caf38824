/*
 * Lists the fields for four kinds of quotients, and holds two rules for `diy1` that matter only
 * while 除得尽 is selected. `settleDecimals` changes the record so that both numbers have as many
 * decimals. `indivisible` changes nothing and returns a message, or undefined if the choices can
 * stay. Once the decimals are settled, only the lengths can still fail.
 */
import type { Fields } from '../form'
import type { SettopicRecord } from './record'
import type { DivisCfg } from '@/config/dataConfig/params'
import { listed } from '../options'
import { decimals, length } from './common'

export function quotients(teacher: boolean): Fields<SettopicRecord> {
  const point = decimals(teacher)
  // Gives a test for one mode, which reads `divis.mode` from the record that it is passed.
  const type = (name: DivisCfg['mode']) => ({ divis }: SettopicRecord) => divis.mode === name
  // `visibleType` needs both a teacher and 除不尽, because there is no remainder to show otherwise. A
  // teacher answers `first1` with a choice of true or false, a child with a switch, and both write
  // to the same path.
  return [
    { at: 'divis.mode', row: '类型', apart: teacher, kind: 'choice', options: listed(['diy1', '综合题型1'], ['diy2', '综合题型2'], ['onetick', '一口清'], ['guessfisrtquotient', '估首商']) },
    { when: type('diy1'), fields: [
      { at: 'divis.diy1.dividend.digits', row: '被除数', apart: true, ...length },
      point('divis.diy1.dividend.frac', '被除数'),
      { at: 'divis.diy1.divisor.digits', row: '除数', ...length },
      point('divis.diy1.divisor.frac', '除数'),
      { at: 'divis.diy1.quotient', row: '商', kind: 'choice', options: listed(['divisible', '除得尽'], ['indivisible', '除不尽']) },
      { at: 'divis.diy1.visibleType', label: '显示', kind: 'cycle', options: listed(['frac', '小数'], ['rem', '余数']), when: ({ divis }) => teacher && divis.diy1.quotient === 'indivisible' },
    ] },
    { when: type('diy2'), fields: [
      { at: 'divis.diy2.divisor.digits', row: '除数', apart: true, ...length },
      point('divis.diy2.divisor.frac', '除数'),
      { at: 'divis.diy2.quotient.digits', row: '商', ...length },
      point('divis.diy2.quotient.frac', '商'),
    ] },
    { when: type('onetick'), fields: [
      { at: 'divis.onetick.dividend.digits', row: '被除数', apart: true, ...length },
      point('divis.onetick.dividend.frac', '被除数'),
      { at: 'divis.onetick.divisor', row: '除数', kind: 'digits' },
    ] },
    { when: type('guessfisrtquotient'), fields: [
      { at: 'divis.guessfisrtquotient.dividend.digits', row: '被除数', apart: true, ...length },
      { at: 'divis.guessfisrtquotient.divisor.digits', row: '除数', ...length },
      teacher
        ? { at: 'divis.guessfisrtquotient.divisor.first1', row: '除数1开头', kind: 'choice', options: listed([true, '是'], [false, '否']) }
        : { at: 'divis.guessfisrtquotient.divisor.first1', label: '除数是1开头', kind: 'switch' },
    ] },
  ]
}

/** Only numbers with as many decimals go into each other; the one that was just chosen stays. */
export function settleDecimals({ divis: { diy1: { dividend, divisor, quotient } } }: SettopicRecord, changed: string) {
  // With 除不尽, the two numbers may have different decimals, so nothing is changed.
  if (quotient !== 'divisible')
    return
  // Only a change of the dividend's decimals makes the dividend lead. If it goes from 0 to 1, the
  // divisor gets 1 too. After any other change, the dividend follows the divisor.
  if (changed === 'divis.diy1.dividend.frac')
    divisor.frac = dividend.frac
  else
    dividend.frac = divisor.frac
}

/** Why no dividend can be found that the divisor goes into. */
export function indivisible({ divis: { diy1: { dividend, divisor, quotient } } }: SettopicRecord) {
  if (quotient !== 'divisible')
    return
  if (dividend.frac !== divisor.frac)
    return '商除得尽必须让除算小数位数必须等于被除算小数位数'
  // Lengths can be compared only after the decimals are known to be equal. A dividend of 1 digit
  // is then smaller than a divisor of 2 digits, so no whole quotient above zero exists. Equal
  // lengths pass.
  if (dividend.digits < divisor.digits)
    return '除数大于被除数，不能生成出得尽的数'
}
