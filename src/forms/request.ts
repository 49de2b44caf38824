/** The requests that the forms of the question service make. */
import type { V2GenParams } from '@/config/exercise'
import type { GenerationCall } from '@/config/service/generationCalls'

export type Request = [apiName: GenerationCall, body: Record<string, unknown>]

/** Under which name the number of questions is sent. */
type CountField = 'number' | 'totalCount' | 'question_count'

/** The request of a family, with the whole record beside it: a homework row restores itself from that. */
export function requestOf(calsName: string, [apiName, body]: Request, count: CountField, quantity: number, params: object): V2GenParams {
  return { calsName, apiName, apiParams: { [count]: quantity, params, ...body } }
}

/** The chosen digits are kept as texts and sent as numbers. */
export const numbers = (texts: readonly string[]) => texts.map(Number)
