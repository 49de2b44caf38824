import type { GeneratedQa } from '../streams'
import type { ServedCfg } from '@/config/exercise'

/** A drill whose questions the service makes: how its reply becomes a question set. */
export interface V2Drill<Reply = any> {
  /** Said when a stored request names an operation that this drill does not know. */
  title: string
  convert: (reply: Reply, cfg: ServedCfg) => GeneratedQa
}
