/**
 * Forms for addition and subtraction, multiplication, and division. The user chooses how many digits the operands have,
 * and the device generates the questions. The student edition has one screen for addition and subtraction, and another
 * for multiplication and division.
 */
import type { FieldPath, Form, MultiModeForm, QuestionProperties } from '../form'
import type { SettopicRecord } from './record'
import type { PlminCfg } from '@/config/dataConfig/generatorSettings'
import type { TrainingMode } from '@/config/trainingModes'
import { resetSettingsForMultiplicationOrDivision } from '../adaptModeSettings'
import { correctFirstOperandDigitCount, countOperands, createOperandCountFields, createStudentAddSubtractFields, createTeacherAddSubtractFields, findAddSubtractError } from '../addSubtractFields'
import { setValueAt, valueAt } from '../form'
import { allTrainingModes, deviceQuestionModes } from '../modesAndMessages'
import { createOptionsFromLabels } from '../options'
import { createDivisionFields, equalizeDecimals, findDivisionError } from './divisionFields'
import { createMultiplicationFields } from './multiplicationFields'
import { createSettopicRecord } from './record'

const isSelected = (name: SettopicRecord['calc']) => ({ calc }: SettopicRecord) => calc === name
const isAddSubtract = isSelected('加减算')

/** Returns whether an add-subtract question has too many operands for one line. */
const isTooLongForLine = (record: SettopicRecord) => isAddSubtract(record) && countOperands(record.plmin) > 10

const hasManyFactors = ({ calc, multi }: SettopicRecord) => calc === '乘算' && multi.mode === 'repeat'

function createCorrection(isTeacher: boolean): Form<SettopicRecord>['correctChoices'] {
  return (record, changed, previousValue) => {
    if (changed === 'calc' || changed === 'multi.mode' || changed === 'divis.mode') {
      // If the user selects the same option again, the student edition resets the form. The teacher edition doesn't.
      if (!isTeacher || previousValue !== valueAt(record, changed))
        resetOtherChoices(record, changed, isTeacher)
      return
    }
    correctFirstOperandDigitCount(record.plmin, changed)
    equalizeDecimals(record, changed)
  }
}

/** Resets the record, but keeps the selected calculation and the value that the user has just changed. */
function resetOtherChoices(record: SettopicRecord, changed: FieldPath<SettopicRecord>, isTeacher: boolean): void {
  const newRecord = createSettopicRecord(isTeacher, record.calc)
  setValueAt(newRecord, changed, valueAt(record, changed))
  Object.assign(record, newRecord)
}

const adaptModeSettings: MultiModeForm<SettopicRecord>['arrange'] = (modeSettings, record, changed) => {
  const { watchHeartCal, listenHeartCal, lightningCal, watchBeadCal } = modeSettings
  const isDefault = !changed
  if (isDefault) {
    watchHeartCal.rollupdirect = 'column'
    return
  }
  if (changed === 'calc' && !isAddSubtract(record))
    resetSettingsForMultiplicationOrDivision(modeSettings)
  if (changed === 'multi.mode' && hasManyFactors(record)) {
    watchHeartCal.rollupdirect = 'row'
    for (const settings of [listenHeartCal, lightningCal, watchBeadCal])
      settings.columnRow = 'row'
  }
  if (changed.startsWith('plmin') && isTooLongForLine(record))
    watchHeartCal.rollupdirect = 'column'
}

function getAddSubtractProperties(record: SettopicRecord, isTeacher: boolean): QuestionProperties {
  return {
    kind: 'chain',
    modes: deviceQuestionModes,
    written: isTeacher ? [] : ['看心算'],
    layouts: isTeacher ? [] : ['看心算', '看珠算'],
    strokes: countOperands(record.plmin),
    scrolling: isTooLongForLine(record) ? 'must' : 'may',
    twins: true,
  }
}

function getMultiplicationOrDivisionProperties(record: SettopicRecord, isTeacher: boolean): QuestionProperties {
  const modes: TrainingMode[] = isTeacher ? deviceQuestionModes : ['看心算', '听心算', '看珠算']
  if (hasManyFactors(record))
    return { kind: 'factors', modes, written: [], layouts: [], strokes: 0, scrolling: 'may' }
  const written: TrainingMode[] = isTeacher ? allTrainingModes : ['看心算']
  return { kind: 'whole', modes, written, layouts: ['看心算', '看珠算'], strokes: 0, scrolling: 'may' }
}

function validateRecord(record: SettopicRecord) {
  if (isAddSubtract(record))
    return findAddSubtractError(record.plmin)
  if (record.calc === '除算')
    return findDivisionError(record)
}

function createSettopicForm(
  isTeacher: boolean,
  defaultCalculation: SettopicRecord['calc'],
  titleAndFields: Pick<MultiModeForm<SettopicRecord>, 'title' | 'fields'>,
): MultiModeForm<SettopicRecord> {
  return {
    ...titleAndFields,
    mode: 'settopic',
    initial: () => createSettopicRecord(isTeacher, defaultCalculation),
    correctChoices: createCorrection(isTeacher),
    questions: record => isAddSubtract(record)
      ? getAddSubtractProperties(record, isTeacher)
      : getMultiplicationOrDivisionProperties(record, isTeacher),
    arrange: adaptModeSettings,
    refusal: validateRecord,
    params: record => record,
  }
}

/** Without decimals, an operand can have 10 digits. With 1 or 2 decimals, it can have 1 or 2 digits more. */
const getMaxDigitCount = ({ frac }: PlminCfg) => 10 + Number(frac.mode)
const operandCountFields = createOperandCountFields(200, getMaxDigitCount)

export function plminCalc(): MultiModeForm<SettopicRecord> {
  return createSettopicForm(false, '加减算', { title: '加减算', fields: createStudentAddSubtractFields(operandCountFields) })
}

export function multiDivisCalc(): MultiModeForm<SettopicRecord> {
  return createSettopicForm(false, '乘算', {
    title: '乘除算',
    fields: [
      { at: 'calc', kind: 'choice', look: 'cards', options: createOptionsFromLabels('乘算', '除算') },
      { when: isSelected('乘算'), fields: createMultiplicationFields(false) },
      { when: isSelected('除算'), fields: createDivisionFields(false) },
    ],
  })
}

/** Creates the teacher's homework form. It has all three calculations. */
export function settopic(): MultiModeForm<SettopicRecord> {
  return createSettopicForm(true, '加减算', {
    title: '综合题型',
    fields: [
      { at: 'calc', row: '算法', kind: 'choice', options: createOptionsFromLabels('加减算', '乘算', '除算') },
      { when: isAddSubtract, fields: createTeacherAddSubtractFields(operandCountFields) },
      { when: isSelected('乘算'), fields: createMultiplicationFields(true) },
      { when: isSelected('除算'), fields: createDivisionFields(true) },
    ],
  })
}
