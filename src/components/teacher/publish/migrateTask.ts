import type { TaskRow } from '@/config/exercise'
import type { Form } from '@/forms/formTypes'
import { createDrillConfig } from '@/forms/drillConfig'
import { createDefaultModeSettings } from '@/forms/trainingModeForm'
import { restoreDrillDraft } from './taskDraft'
import { getTaskTypeDefinition } from './taskTypes'

/**
 * Adds missing settings to a stored task of an old type, because there is no tab in which the teacher could open it. A
 * task of a current type is returned unchanged: its missing settings are added when the teacher opens it. A damaged task
 * is also returned unchanged, so that the teacher still sees the other saved tasks.
 */
export function migrateTask<Task extends TaskRow>(task: Task): Task {
  try {
    return addMissingSettings(task)
  }
  catch {
    return task
  }
}

function addMissingSettings<Task extends TaskRow>(task: Task): Task {
  const { title, createForm, getStoredFormValues } = getTaskTypeDefinition(task)
  if (title || task.mode === 'kszy')
    return task
  const form = createForm() as Form<any>
  const defaultModeSettings = createDefaultModeSettings(form, form.createRecord(), 'teacher')
  const { record, asking, gameType } = restoreDrillDraft(form, task, getStoredFormValues, defaultModeSettings)
  return { ...task, data: { ...task.data, ...createDrillConfig(form, record, asking, gameType, 'teacher') } }
}
