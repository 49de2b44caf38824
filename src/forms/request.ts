/** The requests that the forms of the question service make. */
import type { V2GenParams } from '@/config/exercise'
import type { Request } from '@/config/service/generationCalls'
import { generationCalls } from '@/config/service/generationCalls'

/** The request of a family, with the whole record beside it: a homework row restores itself from that. */
export function requestOf(calsName: string, { apiName, body }: Request, quantity: number, params: object): V2GenParams {
  return { calsName, apiName, apiParams: { [generationCalls[apiName].count]: quantity, params, ...body } }
}

/** The chosen digits are kept as texts and sent as numbers. */
export const numbers = (texts: readonly string[]) => texts.map(Number)
