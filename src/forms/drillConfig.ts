/** Builds the configuration of a drill from the choices in its form. */
import type { Form, MultiModeForm, QuestionProperties, Role } from './formTypes'
import type { DrillAndOptions } from '@/config/drills'
import type { CalcCfg, GameType } from '@/config/exercise'
import type { TrainingModeSettings } from '@/config/trainingModes'
import { isServiceMode } from '@/config/exercise'
import { getValueAt, getVisibleFields, setValueAt } from './form'
import { createDefaultModeSettings, createTrainingModeForm, findTrainingMode } from './trainingModeForm'

/**
 * Returns the training mode settings that a drill uses: the values of the visible fields, and default values for
 * everything that the form hides. The number of questions and the limits are copied too.
 */
function copyVisibleModeSettings<R extends object>(
  form: MultiModeForm<R>,
  record: R,
  modeSettings: TrainingModeSettings,
  role: Role,
): TrainingModeSettings {
  const { mode, numberOfQuestion, duration, lifeNumbers } = modeSettings
  const copiedSettings = { ...createDefaultModeSettings(form, record, role), mode, numberOfQuestion, duration, lifeNumbers }
  const questions = form.questions(record)
  const { fields } = createTrainingModeForm(questions, isServiceMode(form.mode), role === 'teacher')
  const visiblePaths = getVisibleFields(fields, modeSettings).map(({ path }) => path)
  for (const path of visiblePaths)
    setValueAt(copiedSettings, path, getValueAt(modeSettings, path))
  // A multiplication or division can't scroll. The direction that the user has chosen becomes its layout.
  const { rollupdirect } = modeSettings.watchHeartCal
  if (questions.kind === 'whole' && visiblePaths.includes('watchHeartCal.rollupdirect') && rollupdirect !== 'default')
    copiedSettings.watchHeartCal.columnRow = rollupdirect
  return copiedSettings
}

/** Returns the part of a drill's configuration that depends on the selected training mode. */
export function createTrainingModeConfig(
  modeSettings: TrainingModeSettings,
  { kind, written }: QuestionProperties,
): DrillAndOptions & Pick<CalcCfg, 'isColumnRow' | 'isRepeatMulti' | 'isListen'> {
  const trainingMode = findTrainingMode(modeSettings.mode)
  const drill = { calcType: trainingMode.calcType, options: modeSettings[trainingMode.block] } as DrillAndOptions
  return {
    ...drill,
    isColumnRow: written.includes(modeSettings.mode),
    ...kind === 'factors' && { isRepeatMulti: true },
    ...'isListen' in trainingMode && { isListen: true },
  }
}

export function createDrillConfig<R extends object>(form: Form<R>, record: R, modeSettings: TrainingModeSettings, gameType: GameType, role: Role = 'student'): CalcCfg {
  const { numberOfQuestion, duration, lifeNumbers } = modeSettings
  const limits = { gameType, duration, lifeNumbers }
  if (form.drill)
    return { exerciseMode: form.mode, ...limits, numberOfQuestion: form.hasQuestionCount ? numberOfQuestion : 1, ...form.drill(record) }
  const visibleSettings = copyVisibleModeSettings(form, record, modeSettings, role)
  return {
    exerciseMode: form.mode,
    ...limits,
    numberOfQuestion,
    ...createTrainingModeConfig(visibleSettings, form.questions(record)),
    params: form.params(record, visibleSettings),
  }
}
