/*
 * Lists the fields for three kinds of products. The choice at `multi.mode` decides which group is
 * shown, since each group tests the record with a condition from `type`. Lengths and decimals come
 * from `common.ts`, so their limits and layout are the same as for quotients.
 */
import type { Fields } from '../form'
import type { SettopicRecord } from './record'
import type { MultiCfg } from '@/config/dataConfig/params'
import { listed, named, yesNo } from '../options'
import { decimals, length } from './common'

export function products(teacher: boolean): Fields<SettopicRecord> {
  // Fixes the edition once, so that the calls below pass only a path and a name. Without a name,
  // as in `repeat`, the teacher's row is just 小数.
  const point = decimals(teacher)
  const type = (name: MultiCfg['mode']) => ({ multi }: SettopicRecord) => multi.mode === name
  // The upper length in `repeat` takes its minimum from the record: with a `mindigits` of 3, it
  // can be 3 to 10. This `min` stands behind `...length`, because the later property wins.
  return [
    { at: 'multi.mode', row: '类型', apart: teacher, kind: 'choice', options: listed(['diy', '自助乘算'], ['onetick', '一口清'], ['repeat', '多笔乘数']) },
    { when: type('diy'), fields: [
      { at: 'multi.diy.multiplicand.digits', row: '乘数1', apart: true, ...length },
      point('multi.diy.multiplicand.frac', '乘数1'),
      { at: 'multi.diy.multiplier.digits', row: '乘数2', ...length },
      point('multi.diy.multiplier.frac', '乘数2'),
      { at: 'multi.diy.isMultiSwitch', row: '交替互换', kind: 'cycle', options: yesNo },
    ] },
    // The long factor and the digits that it is multiplied by stand in the order of the question; each side keeps its own.
    { when: type('onetick'), fields: [
      { when: ({ multi }) => multi.onetick.mode === 'multiplicand', fields: [
        { at: 'multi.onetick.multiplicand.digits', row: '乘数1', apart: true, ...length },
        point('multi.onetick.multiplicand.frac', '乘数1'),
        { at: 'multi.onetick.multiplier.value', row: '乘数2', kind: 'digits' },
      ] },
      { when: ({ multi }) => multi.onetick.mode === 'multiplier', fields: [
        { at: 'multi.onetick.multiplicand.value', row: '乘数2', apart: true, kind: 'digits' },
        { at: 'multi.onetick.multiplier.digits', row: '乘数1', ...length },
        point('multi.onetick.multiplier.frac', '乘数1'),
      ] },
      { at: 'multi.onetick.mode', row: '', label: '乘数1和乘数2转换', kind: 'cycle', button: true, options: named('multiplicand', 'multiplier') },
    ] },
    { when: type('repeat'), fields: [
      { at: 'multi.repeat.mindigits', row: teacher ? '最小' : '最小位数', apart: true, ...length },
      { at: 'multi.repeat.maxdigits', row: teacher ? '最大' : '最大位数', ...length, min: ({ multi }) => multi.repeat.mindigits },
      { at: 'multi.repeat.strokes', row: '笔数', after: '笔', kind: 'number', min: 3, max: 10 },
      point('multi.repeat.frac'),
    ] },
  ]
}
