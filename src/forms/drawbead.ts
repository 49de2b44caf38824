/** 画珠训练: a chain whose totals are set in beads. */
import type { Side, SingleForm } from './form'
import type { SettopicParams } from './settopic'
import { chainFields, noneOf, settleFirst } from './chain'
import { initial } from './settopic'

export function drawbead(side: Side): SingleForm<SettopicParams> {
  const teacher = side === 'teacher'
  return {
    mode: 'drawbead',
    title: '画珠训练',
    counted: teacher,
    initial: () => initial(teacher, '加减算'),
    fields: [
      ...chainFields({ first: teacher ? undefined : 'free', most: teacher ? 200 : 500, longest: () => 10 }),
      // They travel with the record; no question is made from them.
      { at: 'plmin.frac.digits.digit1', after: '个1位小数', kind: 'number', min: 0, max: 500, when: ({ plmin }) => plmin.frac.mode !== '0' },
      { at: 'plmin.frac.digits.digit2', after: '个2位小数', kind: 'number', min: 0, max: 500, when: ({ plmin }) => plmin.frac.mode === '2' },
    ],
    settle: ({ plmin }, changed) => settleFirst(plmin, changed, teacher),
    refusal: ({ plmin }) => noneOf(plmin),
    drill: params => ({ calcType: 'drawbead', options: { duration: 0 }, params }),
  }
}
