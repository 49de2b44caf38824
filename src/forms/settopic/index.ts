/**
 * Forms for addition and subtraction, multiplication, and division. The user chooses how many digits the operands have,
 * and the device generates the questions. The student edition has one screen for addition and subtraction, and another
 * for multiplication and division.
 */
import type { FieldPath, Form, MultiModeForm, QuestionProperties } from '../form'
import type { SettopicRecord } from './record'
import type { PlminCfg } from '@/config/dataConfig/generatorSettings'
import type { TrainingModeSettings } from '@/config/trainingModes'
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

/** The differences between the forms of the student edition and of the teacher edition. */
interface EditionSettings {
  isTeacher: boolean
  /** True if the form is also reset when the user selects the same option again. */
  resetsForSameOption: boolean
  addSubtract: Pick<QuestionProperties, 'written' | 'layouts'>
  multiplicationOrDivision: Pick<QuestionProperties, 'modes' | 'written'>
}

const studentEdition: EditionSettings = {
  isTeacher: false,
  resetsForSameOption: true,
  addSubtract: { written: ['看心算'], layouts: ['看心算', '看珠算'] },
  multiplicationOrDivision: { modes: ['看心算', '听心算', '看珠算'], written: ['看心算'] },
}

const teacherEdition: EditionSettings = {
  isTeacher: true,
  resetsForSameOption: false,
  addSubtract: { written: [], layouts: [] },
  multiplicationOrDivision: { modes: deviceQuestionModes, written: allTrainingModes },
}

function createCorrection({ isTeacher, resetsForSameOption }: EditionSettings): Form<SettopicRecord>['correctChoices'] {
  return (record, changed, previousValue) => {
    if (changed === 'calc' || changed === 'multi.mode' || changed === 'divis.mode') {
      const isSameOption = previousValue === valueAt(record, changed)
      if (!isSameOption || resetsForSameOption)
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

/** Adapts the training mode settings after the user has changed the value at the path `changed`. */
function adaptModeSettings(modeSettings: TrainingModeSettings, record: SettopicRecord, changed: FieldPath<SettopicRecord>): void {
  const { watchHeartCal, listenHeartCal, lightningCal, watchBeadCal } = modeSettings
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

function getQuestionProperties(record: SettopicRecord, edition: EditionSettings): QuestionProperties {
  if (isAddSubtract(record)) {
    return {
      kind: 'chain',
      modes: deviceQuestionModes,
      ...edition.addSubtract,
      strokes: countOperands(record.plmin),
      scrolling: isTooLongForLine(record) ? 'must' : 'may',
      twins: true,
    }
  }
  const { modes, written } = edition.multiplicationOrDivision
  if (hasManyFactors(record))
    return { kind: 'factors', modes, written: [], layouts: [], strokes: 0, scrolling: 'may' }
  return { kind: 'whole', modes, written, layouts: ['看心算', '看珠算'], strokes: 0, scrolling: 'may' }
}

function validateRecord(record: SettopicRecord) {
  if (isAddSubtract(record))
    return findAddSubtractError(record.plmin)
  if (record.calc === '除算')
    return findDivisionError(record)
}

function createSettopicForm(
  edition: EditionSettings,
  defaultCalculation: SettopicRecord['calc'],
  titleAndFields: Pick<MultiModeForm<SettopicRecord>, 'title' | 'fields'>,
): MultiModeForm<SettopicRecord> {
  return {
    ...titleAndFields,
    mode: 'settopic',
    initial: () => createSettopicRecord(edition.isTeacher, defaultCalculation),
    correctChoices: createCorrection(edition),
    questions: record => getQuestionProperties(record, edition),
    arrange: (modeSettings, record, changed) => {
      if (changed)
        adaptModeSettings(modeSettings, record, changed)
      else
        modeSettings.watchHeartCal.rollupdirect = 'column'
    },
    refusal: validateRecord,
    params: record => record,
  }
}

/** Without decimals, an operand can have 10 digits. With 1 or 2 decimals, it can have 1 or 2 digits more. */
const getMaxDigitCount = ({ frac }: PlminCfg) => 10 + Number(frac.mode)
const operandCountFields = createOperandCountFields(200, getMaxDigitCount)

export function plminCalc(): MultiModeForm<SettopicRecord> {
  return createSettopicForm(studentEdition, '加减算', { title: '加减算', fields: createStudentAddSubtractFields(operandCountFields) })
}

export function multiDivisCalc(): MultiModeForm<SettopicRecord> {
  return createSettopicForm(studentEdition, '乘算', {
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
  return createSettopicForm(teacherEdition, '加减算', {
    title: '综合题型',
    fields: [
      { at: 'calc', row: '算法', kind: 'choice', options: createOptionsFromLabels('加减算', '乘算', '除算') },
      { when: isAddSubtract, fields: createTeacherAddSubtractFields(operandCountFields) },
      { when: isSelected('乘算'), fields: createMultiplicationFields(true) },
      { when: isSelected('除算'), fields: createDivisionFields(true) },
    ],
  })
}
