/**
 * Forms for addition and subtraction chains, multiplication and division. The user chooses the length of the operands.
 * The student edition has one screen for chains, and one for multiplication and division.
 */
import type { Form, MultiModeForm, QuestionProperties } from '../form'
import type { SettopicRecord } from './record'
import { prepareModesForMultiplicationOrDivision } from '../adaptModeSettings'
import { correctFirstOperandLength, countOperands, createChainFields, findChainError } from '../chainFields'
import { valueAt } from '../form'
import { allTrainingModes, deviceQuestionModes } from '../modesAndMessages'
import { createOptionsFromLabels } from '../options'
import { createDivisionFields, equalizeDecimals, findDivisionError } from './divisionFields'
import { createMultiplicationFields } from './multiplicationFields'
import { createSettopicRecord } from './record'

/** Returns whether the question is a chain that is too long for one line. */
const isLongChain = ({ calc, plmin }: SettopicRecord) => calc === '加减算' && countOperands(plmin) > 10

const hasManyFactors = ({ calc, multi }: SettopicRecord) => calc === '乘算' && multi.mode === 'repeat'

function createCorrection(isTeacher: boolean): Form<SettopicRecord>['correctChoices'] {
  return (record, changed, previousValue) => {
    const { calc, multi, divis } = record
    if (changed === 'calc' || changed === 'multi.mode' || changed === 'divis.mode') {
      // When the same option is selected again, only the student edition resets the form.
      if (isTeacher && previousValue === valueAt(record, changed))
        return
      Object.assign(record, createSettopicRecord(isTeacher, calc))
      if (changed === 'multi.mode')
        record.multi.mode = multi.mode
      if (changed === 'divis.mode')
        record.divis.mode = divis.mode
      return
    }
    correctFirstOperandLength(record.plmin, changed)
    equalizeDecimals(record, changed)
  }
}

const adaptModeSettings: MultiModeForm<SettopicRecord>['arrange'] = (modeSettings, record, changed) => {
  if (changed === 'calc' && record.calc !== '加减算')
    prepareModesForMultiplicationOrDivision(modeSettings)
  if (changed === 'multi.mode' && hasManyFactors(record)) {
    modeSettings.watchHeartCal.rollupdirect = 'row'
    for (const settings of [modeSettings.listenHeartCal, modeSettings.lightningCal, modeSettings.watchBeadCal])
      settings.columnRow = 'row'
  }
  if (!changed || (changed.startsWith('plmin') && isLongChain(record)))
    modeSettings.watchHeartCal.rollupdirect = 'column'
}

function createQuestionsGetter(isTeacher: boolean): (record: SettopicRecord) => QuestionProperties {
  return (record) => {
    const isChain = record.calc === '加减算'
    const kind = isChain ? 'chain' : hasManyFactors(record) ? 'factors' : 'whole'
    return {
      kind,
      modes: isChain || isTeacher ? deviceQuestionModes : ['看心算', '听心算', '看珠算'],
      written: kind === 'factors' ? [] : !isTeacher ? ['看心算'] : isChain ? [] : allTrainingModes,
      layouts: kind === 'factors' || (isChain && isTeacher) ? [] : ['看心算', '看珠算'],
      strokes: isChain ? countOperands(record.plmin) : 0,
      rolling: isLongChain(record) ? 'must' : 'may',
      twins: isChain,
    }
  }
}

function validateRecord(record: SettopicRecord) {
  if (record.calc === '加减算')
    return findChainError(record.plmin)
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

/** Without decimals an operand can have 10 digits. With 1 or 2 decimals it can have 1 or 2 digits more. */
const createAllChainFields = (isTeacher: boolean) => createChainFields({ isTeacher, maxCountPerLength: 200, getMaxOperandLength: ({ frac }) => 10 + Number(frac.mode) })

export const plminCalc = (): MultiModeForm<SettopicRecord> => createSettopicForm(false, { title: '加减算', fields: createAllChainFields(false) }, '加减算')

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

/** The teacher's homework form. It has all three calculations. */
export function settopic(): MultiModeForm<SettopicRecord> {
  return createSettopicForm(true, {
    title: '综合题型',
    fields: [
      { at: 'calc', row: '算法', kind: 'choice', options: createOptionsFromLabels('加减算', '乘算', '除算') },
      { when: isSelected('加减算'), fields: createAllChainFields(true) },
      { when: isSelected('乘算'), fields: createMultiplicationFields(true) },
      { when: isSelected('除算'), fields: createDivisionFields(true) },
    ],
  }, '加减算')
}
