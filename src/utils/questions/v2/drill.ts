/**
 * The second generation of drills: the set-up screen's record becomes a request, the service makes the
 * questions, and its reply becomes a question set. Each kind of drill is one `V2Drill`.
 */
import type { GeneratedQa } from '../streams'
import type { CalcCfg, V2GenParams } from '@/config/exercise'
import type { GenerationCall } from '@/config/service/generationCalls'

export type Request = [apiName: GenerationCall, body: Record<string, unknown>]

export interface V2Drill {
  /** Said when a stored request names an operation that this drill does not know. */
  title: string
  apis: readonly string[]
  /** The field of the request that holds the number of questions. */
  count: 'number' | 'totalCount' | 'question_count'
  /** A stored request. It fails with a text for the user where the record can't be sent. */
  build?: (calsName: string, quantity: number, params: any) => Omit<V2GenParams, 'calsName'>
  /** What is really sent, where that is not the stored request. */
  request?: (apiParams: any) => Request
  convert: (reply: any, cfg: CalcCfg) => GeneratedQa
  /** Makes the questions of a request that stays on the device. */
  local?: (apiParams: any, asked: number) => GeneratedQa
}
