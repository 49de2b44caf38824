/** State of the form for one homework task: the values of the fields, the training mode settings and the game type. */
import type { ComputedRef } from 'vue'
import type { TaskTypeDefinition } from './taskTypes'
import type { CalcCfg, GameType, OralCfg, TaskRow } from '@/config/exercise'
import type { TrainingModeSettings } from '@/config/trainingModes'
import type { Form, FormBase, QuestionProperties } from '@/forms/form'
import { cloneDeep } from 'es-toolkit'
import { computed, reactive } from 'vue'
import { isV2 } from '@/config/exercise'
import { localModes } from '@/config/trainingModes'
import { askingForm, createDefaultModeSettings, holdStrokes } from '@/forms/asking'
import { configure } from '@/forms/configure'
import { getAvailableMode, restoreDrillDraft } from './restoreDrillDraft'
import { getTaskTypeDefinition } from './taskTypes'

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

/** The type of the field values is `any`, because each drill has other fields. */
type DrillForm = Form<any>

export interface TaskFormState {
  /** The form of a drill, or of an oral task. Only the form of a drill has the field `mode`. */
  form: ReturnType<TaskTypeDefinition['createForm']>
  draft: TaskDraft
  /** Undefined for a task without training modes: an oral task, or a drill that has only one mode. */
  questions: ComputedRef<QuestionProperties | undefined>
  /** Form for the settings of the training mode. */
  modeSettingsForm: ComputedRef<ReturnType<typeof askingForm> | undefined>
  /** Adapts the training mode settings after the teacher has changed a field. */
  applyChange: (changedPath: string) => void
  /** Returns an error message for the teacher if a required value is missing, otherwise undefined. */
  getErrorMessage: () => string | undefined
  /** Returns a copy of the settings, so that later changes in the form don't change the task. */
  createTaskData: () => CalcCfg | OralCfg
  /** Fills the form with the settings of a stored task. The task must have the type for which the form was created. */
  loadTask: (task: TaskRow) => void
}

export function useTaskForm({ createForm, getStoredFormValues }: Omit<TaskTypeDefinition, 'type'>): TaskFormState {
  const form = createForm()
  return 'mode' in form ? createDrillTaskForm(form, getStoredFormValues) : createOralTaskForm(form)
}

function createDraft<Values extends object>(record: Values, asking: TrainingModeSettings): TaskDraft<Values> {
  return { record, asking, gameType: 'practice', restoredTitle: '' }
}

/** Returns the training mode settings, adapted to the record after the teacher has changed the field at `changedPath`. */
function adaptModeSettings(form: DrillForm, { record, asking }: TaskDraft, changedPath: string): TrainingModeSettings {
  const modeSettings = cloneDeep(asking)
  form.arrange?.(modeSettings, record, changedPath)
  const questions = form.questions?.(record)
  if (!questions)
    return modeSettings
  holdStrokes(modeSettings, questions)
  return { ...modeSettings, mode: getAvailableMode(modeSettings.mode, questions) }
}

function createDrillTaskForm(form: DrillForm, getStoredFormValues: TaskTypeDefinition['getStoredFormValues']): TaskFormState {
  const record = form.initial()
  const draft = reactive(createDraft(record, createDefaultModeSettings(form, record, 'teacher')))
  const questions = computed(() => form.questions?.(draft.record))
  return {
    form,
    draft,
    questions,
    modeSettingsForm: computed(() => questions.value && askingForm(questions.value, isV2(form.mode), true)),
    applyChange(changedPath) {
      draft.asking = adaptModeSettings(form, draft, changedPath)
    },
    getErrorMessage: () => form.refusal?.(draft.record),
    createTaskData: () => cloneDeep(configure(form, draft.record, draft.asking, draft.gameType, 'teacher')),
    loadTask(task) {
      if (task.mode === 'kszy')
        throw new TypeError('This form can only show drills')
      Object.assign(draft, restoreDrillDraft(form, task, getStoredFormValues, draft.asking))
    },
  }
}

/** Creates the form of an oral task. It isn't a drill, so it has only a text, and no questions or training modes. */
function createOralTaskForm(form: Omit<FormBase<OralCfg['options']>, 'mode'>): TaskFormState {
  const draft = reactive(createDraft(form.initial(), localModes()))
  return {
    form,
    draft,
    questions: computed(() => undefined),
    modeSettingsForm: computed(() => undefined),
    applyChange() {},
    getErrorMessage: () => form.refusal?.(draft.record),
    createTaskData: () => cloneDeep({ options: draft.record }),
    loadTask(task) {
      if (task.mode !== 'kszy')
        throw new TypeError('This form can only show oral tasks')
      draft.record = { ...task.data.options }
    },
  }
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
