/**
 * Results that the service hasn't taken yet. They outlive the page and the session in which a child earned them, and
 * go out only when the same child is signed in.
 */
import type { CalcStatisticalRow } from '@/utils/practice/judge'

/** Where the results of a run belong, one a drill. */
export type Target
  = | { homework: number, /** In the order of the drills. */ tasks: number[] }
    | { stage: number, subStage: number }

export interface UnsentResult {
  account: string
  /** For what is said about it later. */
  title: string
  target: Target
  results: CalcStatisticalRow[]
  /** So many of them, from the first, have arrived. */
  taken: number
  /** The next one may have arrived as well, since only its reply may have got lost. */
  tried: boolean
  /** The runs of a stage with as many stars that were there before. */
  earlierRuns?: number
}
