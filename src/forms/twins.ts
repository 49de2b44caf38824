/** Form of 一脑双算: the child solves two add-subtract questions at the same time and gives two answers. */
import type { SingleDrillForm } from './formTypes'
import type { TwinsOptions } from '@/config/drills'
import { decimalCountOptions } from './addSubtractFields'

export function twins(): SingleDrillForm<TwinsOptions> {
  return {
    mode: 'twins',
    title: '一脑双算',
    createRecord: () => ({ min: 1, max: 1, mode: '0', strokes: 1, speed: 1 }),
    fields: [
      { path: 'min', label: '最小位', kind: 'number', min: 1, max: 10 },
      { path: 'max', label: '最大位', kind: 'number', min: ({ min }) => min, max: 10 },
      { path: 'mode', label: '小数点', kind: 'cycle', options: decimalCountOptions },
      { path: 'strokes', row: '笔数', kind: 'number', jumps: true, min: 1, max: 9999 },
      { path: 'speed', row: '间隔速度', kind: 'number', min: 0.1, max: 15, step: 0.1 },
    ],
    drill: options => ({ calcType: 'twins', options }),
  }
}
