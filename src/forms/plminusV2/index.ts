/** 加减综合: chains of additions and subtractions. One number of a chain is a 笔, one place of a number a 位. */
import type { OpenForm, Side } from '../form'
import type { PlminusV2Params } from './record'
import { sum } from 'es-toolkit'
import { countsOf } from '@/utils/questions/plmin'
import { allModes, wholeModes } from '../questions'
import { requestOf } from '../request'
import { fields } from './fields'
import { initial, settle } from './record'
import { refusals } from './refusals'
import { requests } from './requests'

export function plminusV2(side: Side): OpenForm<PlminusV2Params> {
  const teacher = side === 'teacher'
  return {
    mode: 'plminusV2',
    title: '加减综合',
    initial: () => initial(teacher),
    fields: fields(teacher),
    settle: settle(teacher),
    questions: ({ calc, uniformity, random, extendDigit }) => {
      const even = { 均匀题型: uniformity, 随机题型: random }[calc]
      const extended = calc !== '扩位提速' ? undefined : extendDigit.option === 4 ? 'loop' : 'pairs'
      return {
        kind: 'chain',
        modes: even ? allModes : extended === 'pairs' || (teacher && extended) ? wholeModes : ['看心算', '听心算', '闪电算', '马拉松', '看珠算', '听珠算'],
        layouts: ['看心算', '马拉松'],
        written: ['画珠训练'],
        strokes: even ? sum(countsOf(even.digits)) : 0,
        twins: !extended,
        extended,
      }
    },
    refusal: record => refusals[record.calc]?.(record, teacher),
    params: (record, { numberOfQuestion }) => requestOf(record.calc, requests[record.calc]!(record), numberOfQuestion, record),
  }
}
