/** How long flashed numbers take: the one table that drills and distractions keep to. */
import type { DisturbMode } from '@/config/drills'

/**
 * Seconds that a distraction adds to the time in which a number stays: before it comes up, and while one that drifted
 * rests at its end. Rolling rows have times of their own.
 */
export const flashTimes: Record<DisturbMode, { lead: number, rest: number }> = {
  none: { lead: 0, rest: 0 },
  number: { lead: 0.4, rest: 0 },
  barrier: { lead: 0.4, rest: 0 },
  insideRadiation: { lead: 0.35, rest: 0.15 },
  exteriorRadiation: { lead: 0.35, rest: 0.15 },
  roll: { lead: 0.5, rest: 0 },
}
