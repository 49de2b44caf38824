/** State of the form for one homework task: the values of the fields, the training mode settings and the game type. */
import type { TaskTypeDefinition } from './taskTypes'
import type { CalcCfg, GameType, OralCfg, TaskRow } from '@/config/exercise'
import type { TrainingMode, TrainingModeSettings } from '@/config/trainingModes'
import type { FieldPath, FormBase, MultiModeForm, QuestionProperties } from '@/forms/form'
import { cloneDeep } from 'es-toolkit'
import { computed, reactive } from 'vue'
import { isV2 } from '@/config/exercise'
import { localModes, trainingModes } from '@/config/trainingModes'
import { addMissingDefaultValues } from '@/forms/addMissingDefaultValues'
import { askingForm, createDefaultModeSettings, holdStrokes } from '@/forms/asking'
import { configure } from '@/forms/configure'
import { clampVisibleNumbers } from '@/forms/form'
import { getExerciseTitle } from '@/utils/questions/titles'
import { restoreFormChoices } from '@/utils/questions/v2/restoreFormChoices'
import { getTaskTypeDefinition } from './taskTypes'

export type TaskFormState = ReturnType<typeof useTaskForm>

/** Everything that the teacher can change in the form. */
interface TaskDraft {
  /** Values of the fields. Each task type has other fields. */
  record: object
  /** Training mode settings, including the number of questions and the time limit. */
  asking: TrainingModeSettings
  gameType: GameType
  /** Title that the teacher gave to the task that was loaded last. Empty if that title was generated. */
  restoredTitle: string
}

/** Returns the field values of a stored task. Adds missing values, and corrects numbers that are no longer allowed. */
function restoreRecord(form: Pick<FormBase<any>, 'initial' | 'fields'>, storedValues: object): object {
  const record = addMissingDefaultValues(form, storedValues)
  clampVisibleNumbers(form, record)
  return record
}

/** Returns the training mode of a stored drill and the settings of this mode. Empty if the mode no longer exists. */
function restoreTrainingMode(
  form: MultiModeForm<any>,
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

/** Returns `mode` if it is available for these questions, otherwise the default mode 看心算. */
function getAvailableMode(mode: TrainingMode, { modes }: QuestionProperties): TrainingMode {
  return modes.includes(mode) ? mode : '看心算'
}

export function useTaskForm({ createForm, getStoredFormValues }: Omit<TaskTypeDefinition, 'type'>) {
  const form = createForm()
  /** Undefined for an oral task, which isn't a drill. */
  const drillForm = 'mode' in form ? form : undefined
  /** Undefined for a task without training modes: an oral task, or a drill that has only one mode. */
  const multiModeForm = drillForm?.questions && drillForm
  const isFromService = !!drillForm && isV2(drillForm.mode)

  const record = form.initial()
  const draft = reactive<TaskDraft>({
    record,
    asking: drillForm ? createDefaultModeSettings(drillForm, record, 'teacher') : localModes(),
    gameType: 'practice',
    restoredTitle: '',
  })
  const questions = computed(() => multiModeForm?.questions(draft.record))
  /** Form for the settings of the training mode. */
  const modeSettingsForm = computed(() => questions.value && askingForm(questions.value, isFromService, true))

  /** Adapts the training mode settings after the teacher has changed a field. */
  function applyChange(changedPath: FieldPath<any>) {
    if (!multiModeForm)
      return
    multiModeForm.arrange?.(draft.asking, draft.record, changedPath)
    const changedQuestions = multiModeForm.questions(draft.record)
    holdStrokes(draft.asking, changedQuestions)
    draft.asking.mode = getAvailableMode(draft.asking.mode, changedQuestions)
  }

  /** Returns an error message for the teacher if a required value is missing, otherwise undefined. */
  const getErrorMessage = (): string | undefined => form.refusal?.(draft.record)

  /** Returns a copy of the settings, so that later changes in the form don't change the task. */
  function createTaskData(): CalcCfg | OralCfg {
    if (!drillForm)
      return cloneDeep({ options: draft.record as OralCfg['options'] })
    return cloneDeep(configure(drillForm, draft.record, draft.asking, draft.gameType, 'teacher'))
  }

  /** Fills the form with the settings of a stored task. */
  function loadTask(task: TaskRow) {
    if (task.mode === 'kszy') {
      draft.restoredTitle = ''
      draft.record = { ...task.data.options }
      return
    }
    // Don't keep a generated title, because it must change with the settings.
    const isTitleGenerated = task.title === getExerciseTitle(task.data)
    draft.restoredTitle = isTitleGenerated ? '' : task.title

    const drillConfig = cloneDeep(task.data)
    const { gameType, numberOfQuestion, duration = 2, lifeNumbers = 3 } = drillConfig
    const storedValues = getStoredFormValues?.(drillConfig) ?? restoreFormChoices(drillConfig.params) ?? {}
    const restoredRecord = restoreRecord(form, storedValues)
    draft.record = restoredRecord
    draft.gameType = gameType
    Object.assign(draft.asking, { numberOfQuestion, duration, lifeNumbers })
    if (multiModeForm) {
      Object.assign(draft.asking, restoreTrainingMode(multiModeForm, restoredRecord, drillConfig))
      draft.asking.mode = getAvailableMode(draft.asking.mode, multiModeForm.questions(restoredRecord))
    }
  }

  return { form, drillForm, draft, questions, modeSettingsForm, applyChange, getErrorMessage, createTaskData, loadTask }
}

/**
 * Adds missing settings to a stored task of an old type, because there is no tab in which the teacher could open it. A
 * task of a current type is returned unchanged: `loadTask` adds its missing settings when the teacher opens it.
 */
export function migrateTask<Task extends TaskRow>(task: Task): Task {
  const taskType = getTaskTypeDefinition(task)
  if (taskType.title)
    return task
  const { loadTask, createTaskData } = useTaskForm(taskType)
  loadTask(task)
  return { ...task, data: { ...task.data, ...createTaskData() } }
}
