/** Training modes for the questions of a record, and the settings of these modes that depend on the record. */
import type { FieldPath } from '../fieldTypes'
import type { QuestionProperties } from '../formTypes'
import type { SettopicRecord } from './record'
import type { TrainingMode, TrainingModeSettings } from '@/config/trainingModes'
import { resetSettingsForMultiplicationOrDivision } from '../adaptModeSettings'
import { countOperands } from '../addSubtractFields'
import { allTrainingModes, deviceQuestionModes } from '../modesAndMessages'

const studentMultiplicationModes: TrainingMode[] = ['看心算', '听心算', '看珠算']

/** Returns whether an add-subtract question has too many operands for one line. */
const isTooLongForLine = ({ calc, plmin }: SettopicRecord) => calc === '加减算' && countOperands(plmin) > 10

const hasManyFactors = ({ calc, multi }: SettopicRecord) => calc === '乘算' && multi.mode === 'repeat'

export function getQuestionProperties(record: SettopicRecord, isTeacher: boolean): QuestionProperties {
  if (record.calc === '加减算') {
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
  const modes = isTeacher ? deviceQuestionModes : studentMultiplicationModes
  if (hasManyFactors(record))
    return { kind: 'factors', modes, written: [], layouts: [], strokes: 0, scrolling: 'may' }
  const written = isTeacher ? allTrainingModes : ['看心算'] as const
  return { kind: 'whole', modes, written, layouts: ['看心算', '看珠算'], strokes: 0, scrolling: 'may' }
}

/** Adapts the settings after the user has changed the value at the path `changed`. */
export function adaptModeSettings(
  modeSettings: TrainingModeSettings,
  record: SettopicRecord,
  changed: FieldPath<SettopicRecord>,
): void {
  const { watchHeartCal, listenHeartCal, lightningCal, watchBeadCal } = modeSettings
  if (record.calc === '加减算') {
    // If a teacher selects 加减算 again, the settings stay.
    if (changed !== 'calc' && isTooLongForLine(record))
      watchHeartCal.rollupdirect = 'column'
    return
  }
  if (changed === 'calc')
    resetSettingsForMultiplicationOrDivision(modeSettings)
  if (changed === 'multi.mode' && hasManyFactors(record)) {
    watchHeartCal.rollupdirect = 'row'
    for (const settings of [listenHeartCal, lightningCal, watchBeadCal])
      settings.columnRow = 'row'
  }
}
