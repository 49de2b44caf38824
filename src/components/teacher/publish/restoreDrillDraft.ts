/** Restores the form of a homework task from a stored drill, so that the teacher can change its settings. */
import type { TaskTypeDefinition } from './taskTypes'
import type { TaskDraft } from './useTaskForm'
import type { CalcCfg } from '@/config/exercise'
import type { TrainingMode, TrainingModeSettings } from '@/config/trainingModes'
import type { Form, QuestionProperties } from '@/forms/form'
import { cloneDeep } from 'es-toolkit'
import { trainingModes } from '@/config/trainingModes'
import { addMissingDefaultValues } from '@/forms/addMissingDefaultValues'
import { createDefaultModeSettings } from '@/forms/asking'
import { clampVisibleNumbers } from '@/forms/form'
import { getExerciseTitle } from '@/utils/questions/titles'
import { restoreFormChoices } from '@/utils/questions/v2/restoreFormChoices'

/** Returns `mode` if it is available for these questions, otherwise the default mode 看心算. */
export function getAvailableMode(mode: TrainingMode, { modes }: QuestionProperties): TrainingMode {
  return modes.includes(mode) ? mode : '看心算'
}

/** Returns the training mode of a stored drill and the settings of this mode. Empty if the mode no longer exists. */
function restoreTrainingMode(
  form: Form<any>,
  record: object,
  { calcType, isListen = false, options }: CalcCfg,
): Partial<TrainingModeSettings> {
  const trainingMode = trainingModes.find(mode => mode.calcType === calcType && 'isListen' in mode === isListen)
  if (!trainingMode)
    return {}
  const { text, block } = trainingMode
  const defaultOptions = createDefaultModeSettings(form, record, 'teacher')[block]
  return { mode: text, [block]: { ...defaultOptions, ...options } }
}

/** Returns the settings of a stored drill. The settings of all other training modes are copied from `currentSettings`. */
function restoreModeSettings(
  form: Form<any>,
  record: object,
  drillConfig: CalcCfg,
  currentSettings: TrainingModeSettings,
): TrainingModeSettings {
  const { numberOfQuestion, duration = 2, lifeNumbers = 3 } = drillConfig
  const settings = { ...currentSettings, numberOfQuestion, duration, lifeNumbers }
  const questions = form.questions?.(record)
  // A form for a single drill has no training modes.
  if (!questions)
    return settings
  const settingsWithMode = { ...settings, ...restoreTrainingMode(form, record, drillConfig) }
  return { ...settingsWithMode, mode: getAvailableMode(settingsWithMode.mode, questions) }
}

/**
 * Returns the form values of a stored drill. Adds missing values, and corrects numbers that are no longer allowed. The
 * settings of training modes that the drill doesn't use are copied from `currentSettings`.
 */
export function restoreDrillDraft(
  form: Form<any>,
  { title, data }: { title: string, data: CalcCfg },
  getStoredFormValues: TaskTypeDefinition['getStoredFormValues'],
  currentSettings: TrainingModeSettings,
): TaskDraft {
  // A copy, so that later changes in the form don't change the stored drill.
  const drillConfig = cloneDeep(data)
  const storedValues = getStoredFormValues?.(drillConfig) ?? restoreFormChoices(drillConfig.params) ?? {}
  const record = addMissingDefaultValues(form, storedValues)
  clampVisibleNumbers(form, record)

  // Don't keep a generated title, because it must change with the settings.
  const isTitleGenerated = title === getExerciseTitle(data)
  return {
    record,
    asking: restoreModeSettings(form, record, drillConfig, currentSettings),
    gameType: drillConfig.gameType,
    restoredTitle: isTitleGenerated ? '' : title,
  }
}
