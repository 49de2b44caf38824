/** State of the form for one homework task: the values of the fields, the training mode settings and the game type. */
import type { ComputedRef } from 'vue'
import type { TaskDraft } from './taskDraft'
import type { TaskTypeDefinition } from './taskTypes'
import type { CalcCfg, OralCfg, TaskRow } from '@/config/exercise'
import type { TrainingModeSettings } from '@/config/trainingModes'
import type { Form, FormBase, QuestionProperties } from '@/forms/formTypes'
import { cloneDeep } from 'es-toolkit'
import { computed, reactive } from 'vue'
import { isServiceMode } from '@/config/exercise'
import { createLocalModeSettings } from '@/config/trainingModes'
import { createDrillConfig } from '@/forms/drillConfig'
import { createDefaultModeSettings, createTrainingModeForm, limitOperandsShownAsBeads } from '@/forms/trainingModeForm'
import { replaceUnavailableMode, restoreDrillDraft } from './taskDraft'

export interface TaskFormState {
  /** The form of a drill, or of an oral task. Only the form of a drill has the field `mode`. */
  form: ReturnType<TaskTypeDefinition['createForm']>
  draft: TaskDraft
  /** Undefined for a task without training modes: an oral task, or a drill that has only one mode. */
  questions: ComputedRef<QuestionProperties | undefined>
  /** Form for the settings of the training mode. */
  modeSettingsForm: ComputedRef<ReturnType<typeof createTrainingModeForm> | undefined>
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

function createDrillTaskForm(form: Form<any>, getStoredFormValues: TaskTypeDefinition['getStoredFormValues']): TaskFormState {
  const record = form.createRecord()
  const draft = reactive(createDraft(record, createDefaultModeSettings(form, record, 'teacher')))
  const questions = computed(() => form.questions?.(draft.record))
  return {
    form,
    draft,
    questions,
    modeSettingsForm: computed(() => questions.value && createTrainingModeForm(questions.value, isServiceMode(form.mode), true)),
    applyChange(changedPath) {
      form.adaptModeSettings?.(draft.asking, draft.record, changedPath)
      if (!questions.value)
        return
      limitOperandsShownAsBeads(draft.asking, questions.value)
      draft.asking = replaceUnavailableMode(draft.asking, questions.value)
    },
    getErrorMessage: () => form.findError?.(draft.record),
    createTaskData: () => cloneDeep(createDrillConfig(form, draft.record, draft.asking, draft.gameType, 'teacher')),
    loadTask(task) {
      if (task.mode === 'kszy')
        throw new TypeError('This form can only show drills')
      Object.assign(draft, restoreDrillDraft(form, task, getStoredFormValues, draft.asking))
    },
  }
}

/** Creates the form of an oral task. It isn't a drill, so it has only a text, and no questions or training modes. */
function createOralTaskForm(form: Omit<FormBase<OralCfg['options']>, 'mode'>): TaskFormState {
  const draft = reactive(createDraft(form.createRecord(), createLocalModeSettings()))
  return {
    form,
    draft,
    questions: computed(() => undefined),
    modeSettingsForm: computed(() => undefined),
    applyChange() {},
    getErrorMessage: () => form.findError?.(draft.record),
    createTaskData: () => cloneDeep({ options: draft.record }),
    loadTask(task) {
      if (task.mode !== 'kszy')
        throw new TypeError('This form can only show oral tasks')
      draft.record = { ...task.data.options }
    },
  }
}
