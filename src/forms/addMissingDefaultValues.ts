import type { FormBase } from './formTypes'
import { mergeWith } from 'es-toolkit'

/**
 * Adds default values for fields that the stored record of a form lacks, for example because the form got them later.
 * The record doesn't contain the training mode settings. `taskDraft.ts` completes them when a teacher opens a task, and
 * `addMissingOptions` when a drill starts.
 */
export function addMissingDefaultValues<R extends object>({ createRecord }: Pick<FormBase<R>, 'createRecord'>, storedRecord: object): R {
  return mergeWith(createRecord(), storedRecord, (_, value) => Array.isArray(value) ? value : undefined)
}
