import type { GeneratedQa } from '../questionSets'
import type { ServiceDrillCfg } from '@/config/exercise'

/** Converts the questions that the training service returns for one drill. */
export interface ServiceReplyConverter<Reply = any> {
  /** Name of the drill. Shown in the error message if a stored drill contains an invalid service call. */
  title: string
  convert: (reply: Reply, cfg: ServiceDrillCfg) => GeneratedQa
}
