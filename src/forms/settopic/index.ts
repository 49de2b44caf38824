/**
 * Forms for addition and subtraction, multiplication, and division. The user chooses how many digits the operands have,
 * and the device generates the questions. The student edition has one screen for addition and subtraction, and another
 * for multiplication and division.
 */
import type { FieldPath } from '../fieldTypes'
import type { MultiModeForm } from '../formTypes'
import type { SettopicRecord } from './record'
import type { PlminCfg } from '@/config/dataConfig/generatorSettings'
import { createOperandCountFields, createStudentAddSubtractFields, createTeacherAddSubtractFields, findAddSubtractError } from '../addSubtractFields'
import { clampFirstOperandDigitCount, resetFirstOperandDigitCount } from '../firstOperandDigits'
import { getValueAt, setValueAt } from '../form'
import { createOptionsFromLabels } from '../options'
import { createDivisionFields, equalizeDecimalPlaces, findDivisionError } from './divisionFields'
import { createMultiplicationFields } from './multiplicationFields'
import { createSettopicRecord } from './record'
import { adaptModeSettings, getQuestionProperties } from './trainingModes'

const isSelected = (name: SettopicRecord['calc']) => ({ calc }: SettopicRecord) => calc === name

/** Without decimals, an operand can have 10 digits. With 1 or 2 decimals, it can have 1 or 2 digits more. */
const getMaxDigitCount = ({ frac }: PlminCfg) => 10 + Number(frac.mode)
const operandCountFields = createOperandCountFields(200, getMaxDigitCount)

export function plminCalc(): MultiModeForm<SettopicRecord> {
  return createSettopicForm({
    title: '加减算',
    isTeacher: false,
    initialCalculation: '加减算',
    fields: createStudentAddSubtractFields(operandCountFields),
  })
}

export function multiDivisCalc(): MultiModeForm<SettopicRecord> {
  return createSettopicForm({
    title: '乘除算',
    isTeacher: false,
    initialCalculation: '乘算',
    fields: [
      { path: 'calc', kind: 'choice', look: 'cards', options: createOptionsFromLabels('乘算', '除算') },
      { when: isSelected('乘算'), fields: createMultiplicationFields(false) },
      { when: isSelected('除算'), fields: createDivisionFields(false) },
    ],
  })
}

/** Creates the teacher's homework form. It has all three calculations. */
export function settopic(): MultiModeForm<SettopicRecord> {
  return createSettopicForm({
    title: '综合题型',
    isTeacher: true,
    initialCalculation: '加减算',
    fields: [
      { path: 'calc', row: '算法', kind: 'choice', options: createOptionsFromLabels('加减算', '乘算', '除算') },
      { when: isSelected('加减算'), fields: createTeacherAddSubtractFields(operandCountFields) },
      { when: isSelected('乘算'), fields: createMultiplicationFields(true) },
      { when: isSelected('除算'), fields: createDivisionFields(true) },
    ],
  })
}

interface SettopicFormOptions extends Pick<MultiModeForm<SettopicRecord>, 'title' | 'fields'> {
  isTeacher: boolean
  initialCalculation: SettopicRecord['calc']
}

function createSettopicForm({ title, isTeacher, initialCalculation, fields }: SettopicFormOptions): MultiModeForm<SettopicRecord> {
  return {
    mode: 'settopic',
    title,
    createRecord: () => createSettopicRecord(isTeacher, initialCalculation),
    fields,
    adjustChoices: (record, changed, previousValue) => {
      if (changed === 'calc' || changed === 'multi.mode' || changed === 'divis.mode') {
        // If a teacher selects the same option again, nothing changes. In the student edition, this resets the form.
        const isSameOption = previousValue === getValueAt(record, changed)
        if (!isTeacher || !isSameOption)
          resetOtherChoices(record, changed, isTeacher)
        return
      }
      resetFirstOperandDigitCount(record.plmin, changed)
      clampFirstOperandDigitCount(record.plmin)
      equalizeDecimalPlaces(record, changed)
    },
    questions: record => getQuestionProperties(record, isTeacher),
    adaptModeSettings: (modeSettings, record, changed) => {
      if (changed)
        adaptModeSettings(modeSettings, record, changed)
      else // These are the default settings.
        modeSettings.watchHeartCal.rollupdirect = 'column'
    },
    findError,
    params: record => record,
  }
}

/** Resets the record, but keeps the selected calculation and the value that the user has just changed. */
function resetOtherChoices(record: SettopicRecord, changed: FieldPath<SettopicRecord>, isTeacher: boolean): void {
  const newRecord = createSettopicRecord(isTeacher, record.calc)
  setValueAt(newRecord, changed, getValueAt(record, changed))
  Object.assign(record, newRecord)
}

function findError(record: SettopicRecord): string | undefined {
  switch (record.calc) {
    case '加减算': return findAddSubtractError(record.plmin)
    case '乘算': return undefined
    case '除算': return findDivisionError(record)
  }
}
