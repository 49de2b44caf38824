import type { ThroughStar } from '@/config/service'
import { percent } from './summary'

/** The stars of a stage. The last entry that the percentage reaches decides, whatever its stars; without questions there are none. */
export function starsFor(right: number, wrong: number, ranges: readonly ThroughStar[]): number {
  const reached = percent(right, right + wrong)
  return ranges.filter(({ rate }) => rate <= reached).at(-1)?.star ?? 0
}
