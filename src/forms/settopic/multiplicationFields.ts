/*
 * Describes the fields for three kinds of multiplication. The first field selects `multi.mode`,
 * and conditions on the record then show the group of that mode. In `onetick`, a second condition
 * inside the group selects the order of the factors. The form's `findError` accepts every
 * multiplication, so the limits on these fields have to keep the choices valid.
 */
import type { Fields } from '../fieldTypes'
import type { SettopicRecord } from './record'
import type { MultiCfg } from '@/config/dataConfig/generatorSettings'
import { createOptions, createOptionsFromLabels, yesNoOptions } from '../options'
import { createDecimalPlacesFieldFactory, digitCountSettings } from './operandFields'

export function createMultiplicationFields(isTeacher: boolean): Fields<SettopicRecord> {
  const createDecimalsField = createDecimalPlacesFieldFactory(isTeacher)
  // The parameter has the type of the stored mode, so a misspelled name is a type error instead of
  // a group that never appears.
  const isMode = (name: MultiCfg['mode']) => ({ multi }: SettopicRecord) => multi.mode === name
  // In `repeat`, `min` must come after the spread of `digitCountSettings`, which would otherwise
  // set it back to 1. With a `mindigits` of 4, `maxdigits` ranges from 4 to 10. Changing
  // `multi.onetick.mode` doesn't reset the form, so the values of the other order are still there
  // when the user swaps back.
  return [
    { path: 'multi.mode', row: '类型', apart: isTeacher, kind: 'choice', options: createOptions(['diy', '自助乘算'], ['onetick', '一口清'], ['repeat', '多笔乘数']) },
    { when: isMode('diy'), fields: [
      { path: 'multi.diy.multiplicand.digits', row: '乘数1', apart: true, ...digitCountSettings },
      createDecimalsField('multi.diy.multiplicand.frac', '乘数1'),
      { path: 'multi.diy.multiplier.digits', row: '乘数2', ...digitCountSettings },
      createDecimalsField('multi.diy.multiplier.frac', '乘数2'),
      { path: 'multi.diy.isMultiSwitch', row: '交替互换', kind: 'cycle', options: yesNoOptions },
    ] },
    // The user can swap the two factors. The fields have the same order as the factors in the question. Each order has
    // its own stored values.
    { when: isMode('onetick'), fields: [
      { when: ({ multi }) => multi.onetick.mode === 'multiplicand', fields: [
        { path: 'multi.onetick.multiplicand.digits', row: '乘数1', apart: true, ...digitCountSettings },
        createDecimalsField('multi.onetick.multiplicand.frac', '乘数1'),
        { path: 'multi.onetick.multiplier.value', row: '乘数2', kind: 'digits' },
      ] },
      { when: ({ multi }) => multi.onetick.mode === 'multiplier', fields: [
        { path: 'multi.onetick.multiplicand.value', row: '乘数2', apart: true, kind: 'digits' },
        { path: 'multi.onetick.multiplier.digits', row: '乘数1', ...digitCountSettings },
        createDecimalsField('multi.onetick.multiplier.frac', '乘数1'),
      ] },
      { path: 'multi.onetick.mode', row: '', label: '乘数1和乘数2转换', kind: 'cycle', isSingleButton: true, options: createOptionsFromLabels('multiplicand', 'multiplier') },
    ] },
    { when: isMode('repeat'), fields: [
      { path: 'multi.repeat.mindigits', row: isTeacher ? '最小' : '最小位数', apart: true, ...digitCountSettings },
      { path: 'multi.repeat.maxdigits', row: isTeacher ? '最大' : '最大位数', ...digitCountSettings, min: ({ multi }) => multi.repeat.mindigits },
      { path: 'multi.repeat.strokes', row: '笔数', after: '笔', kind: 'number', min: 3, max: 10 },
      createDecimalsField('multi.repeat.frac'),
    ] },
  ]
}
