/** 定数加减: one fixed number, added or taken away again and again. */
import type { Fields, Side, SingleForm } from './form'
import type { DsjjOptions, Repetition } from '@/config/drills'
import { speedList } from '@/utils/questions/dsjj'
import { pace, paceFields, presentation, sign } from './counting'

const total = ({ destiny, count }: Repetition) => destiny * count

function repetition(name: DsjjOptions['plminus']): Fields<DsjjOptions> {
  const number = { kind: 'number', jumps: true } as const
  return [
    { at: `${name}.destiny`, row: '定数', ...number, min: 1, max: 9999 },
    { at: `${name}.count`, row: '次数', ...number, min: 1, max: 999 },
    { at: `${name}.startNumber`, row: '起始数', ...number, min: record => name === 'minus' ? total(record.minus) : 0, max: Number.MAX_SAFE_INTEGER },
  ]
}

export function dsjj(side: Side): SingleForm<DsjjOptions> {
  const teacher = side === 'teacher'
  return {
    mode: 'dsjj',
    title: '定数加减',
    initial: () => ({
      bType: 'td',
      plminus: 'plus',
      plus: { destiny: 1, count: 1, startNumber: 0 },
      minus: { destiny: 1, count: 1, startNumber: 1 },
      ...pace(teacher),
    }),
    fields: [
      presentation(teacher ? '类型' : undefined),
      { ...sign, apart: teacher },
      { when: ({ plminus }) => plminus === 'plus', fields: repetition('plus') },
      { when: ({ plminus }) => plminus === 'minus', fields: repetition('minus') },
      ...paceFields(teacher, '语速', speedList),
    ],
    drill: options => ({ calcType: 'dsjj', options }),
  }
}
