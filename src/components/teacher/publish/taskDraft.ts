/** What the teacher has chosen in the form of a homework task. Restores these choices from a stored drill. */
import type { TaskTypeDefinition } from './taskTypes'
import type { CalcCfg, GameType } from '@/config/exercise'
import type { TrainingModeSettings } from '@/config/trainingModes'
import type { Form, QuestionProperties } from '@/forms/formTypes'
import { cloneDeep } from 'es-toolkit'
import { trainingModes } from '@/config/trainingModes'
import { addMissingDefaultValues } from '@/forms/addMissingDefaultValues'
import { clampVisibleNumbers } from '@/forms/form'
import { createDefaultModeSettings } from '@/forms/trainingModeForm'
import { getExerciseTitle } from '@/utils/questions/titles'
import { restoreFormChoices } from '@/utils/questions/v2/restoreFormChoices'

/** Everything that the teacher can change in the form of a task. */
export interface TaskDraft<Values extends object = object> {
  /** Values of the fields. Each task type has other fields. */
  record: Values
  /** Training mode settings, including the number of questions and the time limit. */
  asking: TrainingModeSettings
  gameType: GameType
  /** Title that the teacher gave to the task that was loaded last. Empty if that title was generated. */
  restoredTitle: string
}

/** Selects the default mode 看心算 if the selected training mode isn't available for these questions. */
export function replaceUnavailableMode(settings: TrainingModeSettings, { modes }: QuestionProperties): TrainingModeSettings {
  return modes.includes(settings.mode) ? settings : { ...settings, mode: '看心算' }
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
  return replaceUnavailableMode({ ...settings, ...restoreTrainingMode(form, record, drillConfig) }, questions)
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
  clampVisibleNumbers(form.fields, record)

  // Don't keep a generated title, because it must change with the settings.
  const isTitleGenerated = title === getExerciseTitle(data)
  return {
    record,
    asking: restoreModeSettings(form, record, drillConfig, currentSettings),
    gameType: drillConfig.gameType,
    restoredTitle: isTitleGenerated ? '' : title,
  }
}
