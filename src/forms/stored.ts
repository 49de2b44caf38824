import type { Common } from './form'
import { mergeWith } from 'es-toolkit'

/** A stored record as its form needs it: what it lacks, perhaps because the choice wasn't there yet, is as in a fresh one. */
export function filled<R extends object>({ initial }: Pick<Common<R>, 'initial'>, stored: object): R {
  return mergeWith(initial(), stored, (_, value) => Array.isArray(value) ? value : undefined)
}
