import type { FormBase } from './formTypes'
import { mergeWith } from 'es-toolkit'

/** Adds default values for settings that a stored record lacks, for example because the form got them later. */
export function addMissingDefaultValues<R extends object>({ initial }: Pick<FormBase<R>, 'initial'>, storedRecord: object): R {
  return mergeWith(initial(), storedRecord, (_, value) => Array.isArray(value) ? value : undefined)
}
