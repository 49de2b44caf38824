/** 乘算训练: products of many kinds, from the times table to decimals. */
import type { OpenForm, Side } from '../form'
import type { MultidrillV2Params } from './record'
import { arrangeWhole } from '../arrange'
import { allModes, wholeModes } from '../questions'
import { requestOf } from '../request'
import { fields } from './fields'
import { initial, settle } from './record'
import { refusals } from './refusals'
import { requests } from './requests'

export function multidrillV2(side: Side): OpenForm<MultidrillV2Params> {
  const teacher = side === 'teacher'
  return {
    mode: 'multidrillV2',
    title: '乘算训练',
    initial: () => initial(teacher),
    fields: fields(teacher),
    settle: settle(teacher),
    questions: ({ calc }) => ({ kind: 'whole', modes: teacher && calc === '九九口诀' ? ['看心算', '看珠算'] : wholeModes, written: allModes, strokes: 0 }),
    arrange: (asking, { calc }, changed = 'calc') => changed === 'calc' && arrangeWhole(asking, calc === '错位相加'),
    refusal: record => refusals[record.calc]?.(record) || undefined,
    params: (record, { numberOfQuestion }) => requestOf(record.calc, requests[record.calc]!(record), numberOfQuestion, record),
  }
}
