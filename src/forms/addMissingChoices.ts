import type { FormBase } from './form'
import { mergeWith } from 'es-toolkit'

/** Adds default values for settings that a stored record lacks, because they were added to the form later. */
export function addMissingChoices<R extends object>({ initial }: Pick<FormBase<R>, 'initial'>, stored: object): R {
  return mergeWith(initial(), stored, (_, value) => Array.isArray(value) ? value : undefined)
}
