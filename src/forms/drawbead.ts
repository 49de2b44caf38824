/** Form of 画珠训练 (drawing beads): the child adds and subtracts several numbers and sets each result as beads. */
import type { Side, SingleForm } from './form'
import type { SettopicRecord } from './settopic/record'
import { chainFields, refusalOf, settleFirst } from './chain'
import { initial } from './settopic/record'

export function drawbead(role: Side): SingleForm<SettopicRecord> {
  const isTeacher = role === 'teacher'
  return {
    mode: 'drawbead',
    title: '画珠训练',
    counted: isTeacher,
    initial: () => initial(isTeacher, '加减算'),
    fields: chainFields({ teacher: isTeacher, most: isTeacher ? 200 : 500, longest: () => 10, drawn: true }),
    settle: ({ plmin }, changed) => settleFirst(plmin, changed, isTeacher),
    refusal: ({ plmin }) => refusalOf(plmin),
    drill: params => ({ calcType: 'drawbead', options: { duration: 0 }, params }),
  }
}
