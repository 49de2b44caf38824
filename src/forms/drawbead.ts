/** 画珠训练: a chain whose totals are set in beads. */
import type { Side, SingleForm } from './form'
import type { SettopicRecord } from './settopic/record'
import { chainFields, refusalOf, settleFirst } from './chain'
import { initial } from './settopic/record'

export function drawbead(side: Side): SingleForm<SettopicRecord> {
  const teacher = side === 'teacher'
  return {
    mode: 'drawbead',
    title: '画珠训练',
    counted: teacher,
    initial: () => initial(teacher, '加减算'),
    fields: chainFields({ teacher, most: teacher ? 200 : 500, longest: () => 10, drawn: true }),
    settle: ({ plmin }, changed) => settleFirst(plmin, changed, teacher),
    refusal: ({ plmin }) => refusalOf(plmin),
    drill: params => ({ calcType: 'drawbead', options: { duration: 0 }, params }),
  }
}
