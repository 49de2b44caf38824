/** Form of 画珠训练 (drawing beads): the child adds and subtracts numbers, and sets each total as beads. */
import type { AddSubtractField } from './addSubtractFields'
import type { Role, SingleDrillForm } from './formTypes'
import type { SettopicRecord } from './settopic/record'
import { createOperandCountFields, createStudentAddSubtractFields, createTeacherAddSubtractFields, findAddSubtractError } from './addSubtractFields'
import { clampFirstOperandDigitCount, resetFirstOperandDigitCount } from './firstOperandDigits'
import { createSettopicRecord } from './settopic/record'

/** The values are stored, but they don't change the questions. */
const decimalOperandFields: AddSubtractField[] = ([1, 2] as const).map(decimalCount => ({
  path: `plmin.frac.digits.digit${decimalCount}`,
  after: `个${decimalCount}位小数`,
  kind: 'number',
  min: 0,
  max: 500,
  when: ({ plmin }) => Number(plmin.frac.mode) >= decimalCount,
}))

export function drawbead(role: Role): SingleDrillForm<SettopicRecord> {
  const isTeacher = role === 'teacher'
  // A child can choose a first operand that is too small for the subtractions.
  const allowsShortFirstOperand = !isTeacher
  const operandCountFields = [...createOperandCountFields(isTeacher ? 200 : 500, () => 10), ...decimalOperandFields]
  return {
    mode: 'drawbead',
    title: '画珠训练',
    hasQuestionCount: isTeacher,
    createRecord: () => createSettopicRecord(isTeacher, '加减算'),
    fields: isTeacher
      ? createTeacherAddSubtractFields(operandCountFields)
      : createStudentAddSubtractFields(operandCountFields, allowsShortFirstOperand),
    adjustChoices: ({ plmin }, changed) => {
      resetFirstOperandDigitCount(plmin, changed)
      if (!allowsShortFirstOperand)
        clampFirstOperandDigitCount(plmin)
    },
    findError: ({ plmin }) => findAddSubtractError(plmin),
    drill: params => ({ calcType: 'drawbead', options: { duration: 0 }, params }),
  }
}
