import type { ThroughStar } from '@/config/service'
import { getPercentage } from './summary'

/**
 * Returns the stars for an attempt at a sub-stage. The last threshold that the student has reached decides, even if an
 * earlier threshold gives more stars. Without questions, there are no stars.
 */
export function calculateStars(rightCount: number, wrongCount: number, thresholds: readonly ThroughStar[]): number {
  const reachedPercentage = getPercentage(rightCount, rightCount + wrongCount)
  return thresholds.filter(({ rate }) => rate <= reachedPercentage).at(-1)?.star ?? 0
}
