/** State of the form for one homework task: the values of the fields, the training mode settings and the game type. */
import type { TaskTypeDefinition } from './taskTypes'
import type { CalcCfg, GameType, OralCfg, TaskRow } from '@/config/exercise'
import type { FieldPath } from '@/forms/form'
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

export function useTaskForm({ createForm, getStoredFormValues }: Omit<TaskTypeDefinition, 'type'>) {
  const form = createForm()
  /** Undefined for an oral task, which isn't a drill and has no training mode. */
  const drillForm = 'mode' in form ? form : undefined
  const isFromService = !!drillForm && isV2(drillForm.mode)
  const record = form.initial()
  const draft = reactive({
    record: record as any,
    asking: drillForm ? createDefaultModeSettings(drillForm, record, 'teacher') : localModes(),
    gameType: 'practice' as GameType,
    /** Title that the teacher gave to the task that was loaded last. Empty if that title was generated. */
    restoredTitle: '',
  })
  const questions = computed(() => drillForm?.questions?.(draft.record))
  /** Form for the settings of the training mode. */
  const modeSettingsForm = computed(() => questions.value && askingForm(questions.value, isFromService, true))

  /** Adapts the training mode settings after the teacher has changed a field. */
  function applyChange(changedPath: FieldPath<any>) {
    drillForm?.arrange?.(draft.asking, draft.record, changedPath)
    if (questions.value)
      holdStrokes(draft.asking, questions.value)
    resetUnavailableMode()
  }

  /** Selects the default mode 看心算 if the selected training mode isn't available for these questions. */
  function resetUnavailableMode() {
    if (questions.value && !questions.value.modes.includes(draft.asking.mode))
      draft.asking.mode = '看心算'
  }

  /** Returns an error message for the teacher if a required value is missing, otherwise undefined. */
  const getErrorMessage = (): string | undefined => form.refusal?.(draft.record)

  /** Returns a copy of the settings, so that later changes in the form don't change the task. */
  function createTaskData(): CalcCfg | OralCfg {
    if (!drillForm)
      return cloneDeep({ options: draft.record })
    return cloneDeep(configure(drillForm, draft.record, draft.asking, draft.gameType, 'teacher'))
  }

  /** Fills the form with the settings of a stored task. Corrects numbers that are no longer allowed. */
  function loadTask(task: TaskRow) {
    if (task.mode === 'kszy') {
      draft.restoredTitle = ''
      draft.record = { ...task.data.options }
      return
    }
    // Don't keep a generated title, because it must change with the settings.
    const isTitleGenerated = task.title === getExerciseTitle(task.data)
    draft.restoredTitle = isTitleGenerated ? '' : task.title
    loadDrill(cloneDeep(task.data))
  }

  function loadDrill(drillConfig: CalcCfg) {
    const storedValues = getStoredFormValues?.(drillConfig) ?? restoreFormChoices(drillConfig.params) ?? {}
    draft.record = addMissingDefaultValues(form, storedValues)
    clampVisibleNumbers(form, draft.record)

    const { gameType, numberOfQuestion, duration = 2, lifeNumbers = 3 } = drillConfig
    draft.gameType = gameType
    Object.assign(draft.asking, { numberOfQuestion, duration, lifeNumbers })
    loadTrainingMode(drillConfig)
    resetUnavailableMode()
  }

  /** Selects the training mode of a stored drill, and restores the settings of this mode. */
  function loadTrainingMode({ calcType, isListen = false, options }: CalcCfg) {
    const trainingMode = trainingModes.find(mode => mode.calcType === calcType && 'isListen' in mode === isListen)
    // A form without `questions` has no training modes.
    if (!drillForm?.questions || !trainingMode)
      return
    const { text, block } = trainingMode
    const defaultOptions = createDefaultModeSettings(drillForm, draft.record, 'teacher')[block]
    Object.assign(draft.asking, { mode: text, [block]: { ...defaultOptions, ...options } })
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
