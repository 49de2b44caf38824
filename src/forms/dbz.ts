/** 打百子, the hundred numbers: a run of whole numbers, each added or each taken away. */
import type { Fields, Side, SingleForm } from './form'
import type { DbzOptions, Run } from '@/config/drills'
import { nMenu, speedList } from '@/utils/questions/dbz'
import { pace, paceFields, presentation, sign, tabsOr } from './counting'

/** From so much all numbers of a run can be taken. */
const total = ({ start, end }: Run) => (start + end) / 2 * (end - start + 1)

function run(name: DbzOptions['plminus']): Fields<DbzOptions> {
  const number = { kind: 'number', jumps: true } as const
  return [
    { at: `${name}.basics`, row: '基础数', ...number, min: record => name === 'minus' ? total(record.minus) : 0, max: 9999 },
    { at: `${name}.start`, row: '百子开始数', ...number, min: 1, max: 999 },
    { at: `${name}.end`, row: '百子终止数', ...number, min: record => record[name].start + 4, max: 999 },
  ]
}

export function dbz(side: Side): SingleForm<DbzOptions> {
  const teacher = side === 'teacher'
  return {
    mode: 'dbz',
    title: '打百子',
    initial: () => ({
      bType: 'td',
      nType: 'sbz',
      plminus: 'plus',
      plus: { basics: 0, start: 1, end: 5 },
      minus: { basics: 15, start: 1, end: 5 },
      ...pace(teacher),
    }),
    fields: [
      presentation(teacher ? '类型1' : undefined),
      { at: 'nType', ...tabsOr(teacher ? '类型2' : undefined), apart: true, options: nMenu },
      sign,
      { when: ({ plminus }) => plminus === 'plus', fields: run('plus') },
      { when: ({ plminus }) => plminus === 'minus', fields: run('minus') },
      ...paceFields(teacher, teacher ? '语速' : '速度', speedList),
    ],
    drill: options => ({ calcType: 'dbz', options }),
  }
}
