/**
 * Forms for addition and subtraction, multiplication, and division. The user chooses how many digits the operands have,
 * and the device generates the questions. The student edition has one screen for addition and subtraction, and another
 * for multiplication and division.
 */
import type { Form, MultiModeForm, QuestionProperties } from '../form'
import type { SettopicRecord } from './record'
import { resetSettingsForMultiplicationOrDivision } from '../adaptModeSettings'
import { correctFirstOperandDigitCount, countOperands, createAddSubtractFields, findAddSubtractError } from '../addSubtractFields'
import { valueAt } from '../form'
import { allTrainingModes, deviceQuestionModes } from '../modesAndMessages'
import { createOptionsFromLabels } from '../options'
import { createDivisionFields, equalizeDecimals, findDivisionError } from './divisionFields'
import { createMultiplicationFields } from './multiplicationFields'
import { createSettopicRecord } from './record'

/** Returns whether an add-subtract question has too many operands for one line. */
const isTooLongForLine = ({ calc, plmin }: SettopicRecord) => calc === '加减算' && countOperands(plmin) > 10

const hasManyFactors = ({ calc, multi }: SettopicRecord) => calc === '乘算' && multi.mode === 'repeat'

function createCorrection(isTeacher: boolean): Form<SettopicRecord>['correctChoices'] {
  return (record, changed, previousValue) => {
    const { calc, multi, divis } = record
    if (changed === 'calc' || changed === 'multi.mode' || changed === 'divis.mode') {
      // If the user selects the same option again, the student edition resets the form. The teacher edition doesn't.
      if (isTeacher && previousValue === valueAt(record, changed))
        return
      Object.assign(record, createSettopicRecord(isTeacher, calc))
      if (changed === 'multi.mode')
        record.multi.mode = multi.mode
      if (changed === 'divis.mode')
        record.divis.mode = divis.mode
      return
    }
    correctFirstOperandDigitCount(record.plmin, changed)
    equalizeDecimals(record, changed)
  }
}

const adaptModeSettings: MultiModeForm<SettopicRecord>['arrange'] = (modeSettings, record, changed) => {
  if (changed === 'calc' && record.calc !== '加减算')
    resetSettingsForMultiplicationOrDivision(modeSettings)
  if (changed === 'multi.mode' && hasManyFactors(record)) {
    modeSettings.watchHeartCal.rollupdirect = 'row'
    for (const settings of [modeSettings.listenHeartCal, modeSettings.lightningCal, modeSettings.watchBeadCal])
      settings.columnRow = 'row'
  }
  if (!changed || (changed.startsWith('plmin') && isTooLongForLine(record)))
    modeSettings.watchHeartCal.rollupdirect = 'column'
}

function createQuestionsGetter(isTeacher: boolean): (record: SettopicRecord) => QuestionProperties {
  return (record) => {
    const isAddSubtract = record.calc === '加减算'
    const kind = isAddSubtract ? 'chain' : hasManyFactors(record) ? 'factors' : 'whole'
    return {
      kind,
      modes: isAddSubtract || isTeacher ? deviceQuestionModes : ['看心算', '听心算', '看珠算'],
      written: kind === 'factors' ? [] : !isTeacher ? ['看心算'] : isAddSubtract ? [] : allTrainingModes,
      layouts: kind === 'factors' || (isAddSubtract && isTeacher) ? [] : ['看心算', '看珠算'],
      strokes: isAddSubtract ? countOperands(record.plmin) : 0,
      scrolling: isTooLongForLine(record) ? 'must' : 'may',
      twins: isAddSubtract,
    }
  }
}

function validateRecord(record: SettopicRecord) {
  if (record.calc === '加减算')
    return findAddSubtractError(record.plmin)
  if (record.calc === '除算')
    return findDivisionError(record)
}

function createSettopicForm(isTeacher: boolean, form: Pick<MultiModeForm<SettopicRecord>, 'title' | 'fields'>, calc: SettopicRecord['calc']): MultiModeForm<SettopicRecord> {
  return {
    ...form,
    mode: 'settopic',
    initial: () => createSettopicRecord(isTeacher, calc),
    correctChoices: createCorrection(isTeacher),
    questions: createQuestionsGetter(isTeacher),
    arrange: adaptModeSettings,
    refusal: validateRecord,
    params: record => record,
  }
}

const isSelected = (name: SettopicRecord['calc']) => ({ calc }: SettopicRecord) => calc === name

/** Without decimals, an operand can have 10 digits. With 1 or 2 decimals, it can have 1 or 2 digits more. */
const createAllAddSubtractFields = (isTeacher: boolean) => createAddSubtractFields({ isTeacher, maxOperandsPerDigitCount: 200, getMaxDigitCount: ({ frac }) => 10 + Number(frac.mode) })

export const plminCalc = (): MultiModeForm<SettopicRecord> => createSettopicForm(false, { title: '加减算', fields: createAllAddSubtractFields(false) }, '加减算')

export function multiDivisCalc(): MultiModeForm<SettopicRecord> {
  return createSettopicForm(false, {
    title: '乘除算',
    fields: [
      { at: 'calc', kind: 'choice', look: 'cards', options: createOptionsFromLabels('乘算', '除算') },
      { when: isSelected('乘算'), fields: createMultiplicationFields(false) },
      { when: isSelected('除算'), fields: createDivisionFields(false) },
    ],
  }, '乘算')
}

/** Creates the teacher's homework form. It has all three calculations. */
export function settopic(): MultiModeForm<SettopicRecord> {
  return createSettopicForm(true, {
    title: '综合题型',
    fields: [
      { at: 'calc', row: '算法', kind: 'choice', options: createOptionsFromLabels('加减算', '乘算', '除算') },
      { when: isSelected('加减算'), fields: createAllAddSubtractFields(true) },
      { when: isSelected('乘算'), fields: createMultiplicationFields(true) },
      { when: isSelected('除算'), fields: createDivisionFields(true) },
    ],
  }, '加减算')
}
