/**
 * Drills whose questions the service makes: it is sent a stored request, and its reply becomes a question set. Each kind of drill is one `V2Drill`; its form makes the request, for one of the drill's operations in
 * `generationCalls`.
 */
import type { GeneratedQa } from '../streams'
import type { CalcCfg } from '@/config/exercise'
import type { Request } from '@/config/service/generationCalls'

export interface V2Drill<Reply = any> {
  /** Said when a stored request names an operation that this drill does not know. */
  title: string
  /** What is really sent, where that is not the stored request. */
  request?: (apiParams: any) => Request
  convert: (reply: Reply, cfg: CalcCfg) => GeneratedQa
  /** Makes the questions of a request that stays on the device. */
  local?: (apiParams: any, asked: number) => GeneratedQa
}
