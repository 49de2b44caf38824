/** 除算训练: quotients of many kinds, from the gaps of the times table to remainders and decimals. */
import type { OpenForm, Side } from '../form'
import type { DividedrillV2Params } from './record'
import { arrangeWhole } from '../arrange'
import { allModes, wholeModes } from '../questions'
import { requestOf } from '../request'
import { fields } from './fields'
import { initial, settle } from './record'
import { refusals } from './refusals'
import { requests } from './requests'

export function dividedrillV2(side: Side): OpenForm<DividedrillV2Params> {
  const teacher = side === 'teacher'
  return {
    mode: 'dividedrillV2',
    title: '除算训练',
    initial: () => initial(teacher),
    fields: fields(teacher),
    settle: settle(teacher),
    questions: ({ calc }) => ({
      kind: 'whole',
      modes: calc !== '九九填空' && calc !== '有余填空' ? wholeModes : teacher ? ['看心算', '看珠算'] : ['看心算', '看珠算', '听珠算'],
      written: allModes,
      strokes: 0,
      // Subtractions below each other always stand upright.
      layouts: calc === '错位相减' ? [] : undefined,
    }),
    arrange: (asking, { calc }, changed = 'calc') => changed === 'calc' && arrangeWhole(asking, calc === '错位相减'),
    refusal: record => refusals[record.calc]?.(record) || undefined,
    params: (record, { numberOfQuestion }) => requestOf(record.calc, requests[record.calc]!(record), numberOfQuestion, record),
  }
}
