/** The form for the settings of the training modes (看心算, 听心算, …). It is shown below the form of a drill. */
import type { EditableForm, Form, QuestionProperties, Role } from './formTypes'
import type { TrainingMode, TrainingModeSettings } from '@/config/trainingModes'
import { isServiceMode } from '@/config/exercise'
import { createLocalModeSettings, createServiceModeSettings, createTaskModeSettings, trainingModes } from '@/config/trainingModes'
import { resetConflictingSettings } from './conflictingModeSettings'
import { modeFieldCreators } from './modeFields'

export function findTrainingMode(mode: TrainingMode): typeof trainingModes[number] {
  return trainingModes.find(({ text }) => text === mode)!
}

/** Returns the form for the settings of the selected training mode. Its fields depend on the questions. */
export function createTrainingModeForm(questions: QuestionProperties, isFromService: boolean, isTeacher = false): EditableForm<TrainingModeSettings> {
  return {
    fields: trainingModes.map(({ text, block }) => ({
      when: ({ mode }) => mode === text,
      fields: modeFieldCreators[block]({ ...questions, isFromService, isTeacher }),
    })),
    adjustChoices: (modeSettings, changed) => resetConflictingSettings(modeSettings, changed, { isFromService, isTeacher }),
  }
}

/** Returns whether the student edition can show three or more settings for this mode. Three settings fill a line. */
export function hasAtLeastThreeSettings(questions: QuestionProperties, isFromService: boolean, mode: TrainingMode): boolean {
  const { block } = findTrainingMode(mode)
  const fields = modeFieldCreators[block]({ ...questions, isFromService, isTeacher: false })
  // `when` is a function if a field is only hidden at times. Such a field counts too.
  const possibleFields = fields.filter(({ when }) => when !== false)
  return possibleFields.length >= 3
}

/** Limits how many operands are shown as beads to the maximum that the questions allow. */
export function limitOperandsShownAsBeads(modeSettings: TrainingModeSettings, { strokes: maxOperandsAsBeads }: QuestionProperties): void {
  const { watchHeartCal, lightningCal, marathon } = modeSettings
  for (const settings of [watchHeartCal, lightningCal, marathon])
    settings.imagestrokes = Math.min(settings.imagestrokes, maxOperandsAsBeads)
}

function createInitialModeSettings({ drill, mode }: Form<any>, role: Role): TrainingModeSettings {
  // The form of a single drill doesn't show the time limit, so it must be exactly 2 minutes, as in `createLocalModeSettings`.
  if (drill)
    return createLocalModeSettings()
  if (role === 'teacher')
    return createTaskModeSettings(isServiceMode(mode))
  return isServiceMode(mode) ? createServiceModeSettings() : createLocalModeSettings()
}

/** Returns the training mode settings with which a form opens. */
export function createDefaultModeSettings<R extends object>(form: Form<R>, record: R, role: Role): TrainingModeSettings {
  const modeSettings = createInitialModeSettings(form, role)
  form.adaptModeSettings?.(modeSettings, record)
  return modeSettings
}
