/*
 * Describes the fields for four kinds of division, and keeps the numbers of `diy1` such that a
 * division without remainder is possible. After a change that doesn't reset the form,
 * `settopic/index.ts` calls `equalizeDecimalPlaces`, which corrects the record in place.
 * `findDivisionError` then reports what this can't correct. Both look at `diy1` without checking
 * `divis.mode`: a change of mode resets `diy1` to default values that pass.
 */
import type { Fields } from '../fieldTypes'
import type { SettopicRecord } from './record'
import type { DivisCfg } from '@/config/dataConfig/generatorSettings'
import { createOptions } from '../options'
import { createDecimalPlacesFieldFactory, digitCountSettings } from './operandFields'

/**
 * Both editions write to the same paths, so one record type serves them. They differ in layout,
 * and only teachers can choose how a remainder is displayed.
 */
export function createDivisionFields(isTeacher: boolean): Fields<SettopicRecord> {
  const createDecimalsField = createDecimalPlacesFieldFactory(isTeacher)
  // Returns a condition that reads the record when it is called, so the visible group follows the
  // selected mode.
  const isMode = (name: DivisCfg['mode']) => ({ divis }: SettopicRecord) => divis.mode === name
  // The students' form has no field for `visibleType`, so it keeps the default 'frac' there.
  return [
    { path: 'divis.mode', row: '类型', apart: isTeacher, kind: 'choice', options: createOptions(['diy1', '综合题型1'], ['diy2', '综合题型2'], ['onetick', '一口清'], ['guessfisrtquotient', '估首商']) },
    { when: isMode('diy1'), fields: [
      { path: 'divis.diy1.dividend.digits', row: '被除数', apart: true, ...digitCountSettings },
      createDecimalsField('divis.diy1.dividend.frac', '被除数'),
      { path: 'divis.diy1.divisor.digits', row: '除数', ...digitCountSettings },
      createDecimalsField('divis.diy1.divisor.frac', '除数'),
      { path: 'divis.diy1.quotient', row: '商', kind: 'choice', options: createOptions(['divisible', '除得尽'], ['indivisible', '除不尽']) },
      { path: 'divis.diy1.visibleType', label: '显示', kind: 'cycle', options: createOptions(['frac', '小数'], ['rem', '余数']), when: ({ divis }) => isTeacher && divis.diy1.quotient === 'indivisible' },
    ] },
    { when: isMode('diy2'), fields: [
      { path: 'divis.diy2.divisor.digits', row: '除数', apart: true, ...digitCountSettings },
      createDecimalsField('divis.diy2.divisor.frac', '除数'),
      { path: 'divis.diy2.quotient.digits', row: '商', ...digitCountSettings },
      createDecimalsField('divis.diy2.quotient.frac', '商'),
    ] },
    { when: isMode('onetick'), fields: [
      { path: 'divis.onetick.dividend.digits', row: '被除数', apart: true, ...digitCountSettings },
      createDecimalsField('divis.onetick.dividend.frac', '被除数'),
      { path: 'divis.onetick.divisor', row: '除数', kind: 'digits' },
    ] },
    { when: isMode('guessfisrtquotient'), fields: [
      { path: 'divis.guessfisrtquotient.dividend.digits', row: '被除数', apart: true, ...digitCountSettings },
      { path: 'divis.guessfisrtquotient.divisor.digits', row: '除数', ...digitCountSettings },
      isTeacher
        ? { path: 'divis.guessfisrtquotient.divisor.first1', row: '除数1开头', kind: 'choice', options: createOptions([true, '是'], [false, '否']) }
        : { path: 'divis.guessfisrtquotient.divisor.first1', label: '除数是1开头', kind: 'switch' },
    ] },
  ]
}

/**
 * Gives dividend and divisor the same number of decimals, because 除得尽 (no remainder) requires this. The number that the
 * user has just changed keeps its decimals. Does nothing if 除得尽 isn't selected.
 */
export function equalizeDecimalPlaces({ divis: { diy1: { dividend, divisor, quotient } } }: SettopicRecord, changedPath: string): void {
  if (quotient !== 'divisible')
    return
  // Any other change makes the divisor decide, including the selection of 除得尽 itself. If the
  // dividend has 2 decimals and the divisor has none, selecting 除得尽 leaves both with none. For
  // unrelated changes, the two are normally equal already, and the assignment has no effect.
  if (changedPath === 'divis.diy1.dividend.frac')
    divisor.frac = dividend.frac
  else
    dividend.frac = divisor.frac
}

/** Returns an error message if the user has selected 除得尽 (no remainder), but the numbers don't allow it. */
export function findDivisionError({ divis: { diy1: { dividend, divisor, quotient } } }: SettopicRecord): string | undefined {
  if (quotient !== 'divisible')
    return
  // This can only apply to a record that `equalizeDecimalPlaces` hasn't corrected since its last
  // change.
  if (dividend.frac !== divisor.frac)
    return '商除得尽必须让除算小数位数必须等于被除算小数位数'
  // The decimals are equal here, so a dividend with fewer digits is smaller than the divisor and
  // can't be a multiple of it. With 2 and 3 digits there is an error. Equal lengths are allowed,
  // as in 84 ÷ 21 = 4.
  if (dividend.digits < divisor.digits)
    return '除数大于被除数，不能生成出得尽的数'
}
