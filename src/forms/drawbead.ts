/** Form of 画珠训练 (drawing beads): the child adds and subtracts numbers, and sets each total as beads. */
import type { Role, SingleDrillForm } from './form'
import type { SettopicRecord } from './settopic/record'
import { correctFirstOperandDigitCount, createAddSubtractFields, findAddSubtractError } from './addSubtractFields'
import { createSettopicRecord } from './settopic/record'

export function drawbead(role: Role): SingleDrillForm<SettopicRecord> {
  const isTeacher = role === 'teacher'
  return {
    mode: 'drawbead',
    title: '画珠训练',
    hasQuestionCount: isTeacher,
    initial: () => createSettopicRecord(isTeacher, '加减算'),
    fields: createAddSubtractFields({ isTeacher, maxOperandsPerDigitCount: isTeacher ? 200 : 500, getMaxDigitCount: () => 10, isBeadDrawing: true }),
    correctChoices: ({ plmin }, changed) => correctFirstOperandDigitCount(plmin, changed, isTeacher),
    refusal: ({ plmin }) => findAddSubtractError(plmin),
    drill: params => ({ calcType: 'drawbead', options: { duration: 0 }, params }),
  }
}
