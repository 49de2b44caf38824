/** Form of 画珠训练 (drawing beads): the child adds and subtracts numbers, and sets each total as beads. */
import type { Role, SingleDrillForm } from './form'
import type { SettopicRecord } from './settopic/record'
import { correctFirstOperandLength, createChainFields, findChainError } from './chainFields'
import { createSettopicRecord } from './settopic/record'

export function drawbead(role: Role): SingleDrillForm<SettopicRecord> {
  const isTeacher = role === 'teacher'
  return {
    mode: 'drawbead',
    title: '画珠训练',
    hasQuestionCount: isTeacher,
    initial: () => createSettopicRecord(isTeacher, '加减算'),
    fields: createChainFields({ isTeacher, maxCountPerLength: isTeacher ? 200 : 500, getMaxOperandLength: () => 10, isBeadDrawing: true }),
    correctChoices: ({ plmin }, changed) => correctFirstOperandLength(plmin, changed, isTeacher),
    refusal: ({ plmin }) => findChainError(plmin),
    drill: params => ({ calcType: 'drawbead', options: { duration: 0 }, params }),
  }
}
