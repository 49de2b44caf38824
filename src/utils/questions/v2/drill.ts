/**
 * The second generation of drills: the service makes the questions of a stored request, and its reply becomes a
 * question set. Each kind of drill is one `V2Drill`; its form makes the request.
 */
import type { GeneratedQa } from '../streams'
import type { CalcCfg } from '@/config/exercise'
import type { GenerationCall } from '@/config/service/generationCalls'

export type Request = [apiName: GenerationCall, body: Record<string, unknown>]

export interface V2Drill {
  /** Said when a stored request names an operation that this drill does not know. */
  title: string
  apis: readonly string[]
  /** The field of the request that holds the number of questions. */
  count: 'number' | 'totalCount' | 'question_count'
  /** What is really sent, where that is not the stored request. */
  request?: (apiParams: any) => Request
  convert: (reply: any, cfg: CalcCfg) => GeneratedQa
  /** Makes the questions of a request that stays on the device. */
  local?: (apiParams: any, asked: number) => GeneratedQa
}
