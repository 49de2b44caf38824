/** Records of stored tasks and requests, perhaps made before a form had all the choices that it has now. */
import type { Common, OpenForm, Side } from './form'
import type { V2GenParams, V2Mode } from '@/config/exercise'
import { mergeWith } from 'es-toolkit'
import { dividedrillV2 } from './dividedrillV2'
import { formulasV2, restored } from './formulasV2'
import { leveldrillV2 } from './leveldrillV2'
import { multidrillV2 } from './multidrillV2'
import { plminusV2 } from './plminusV2'

/** What a stored record lacks is as in a fresh one. */
export function filled<R extends object>({ initial }: Pick<Common<R>, 'initial'>, stored: object): R {
  return mergeWith(initial(), stored, (_, value) => Array.isArray(value) ? value : undefined)
}

interface Sender {
  form: (side: Side) => OpenForm<any>
  /** What the form's record was, so far as the request tells. */
  record: (apiParams: any) => object | undefined
}

/** The form behind every request to the question service. */
export const senders: Record<V2Mode, Sender> = {
  plminusV2: { form: plminusV2, record: ({ params }) => params },
  multidrillV2: { form: multidrillV2, record: ({ params }) => params },
  dividedrillV2: { form: dividedrillV2, record: ({ params }) => params },
  formulasV2: { form: side => formulasV2(side), record: restored },
  leveldrillV2: { form: leveldrillV2, record: ({ data }) => data },
}

/** The record that a request of a drill was made from. */
export const recordOf = (drill: V2Mode, { apiParams }: V2GenParams) => senders[drill].record(apiParams) ?? {}
