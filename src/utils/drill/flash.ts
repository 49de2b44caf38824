/** Additional times for each distraction (干扰), which makes a flashed number hard to read. */
import type { DisturbMode } from '@/config/drills'

/** In seconds. */
interface AddedTimes {
  /** Delay before the number appears. */
  lead: number
  /** How long a moving number stays visible after its movement. */
  rest: number
}

export const flashTimes: Record<DisturbMode, AddedTimes> = {
  none: { lead: 0, rest: 0 },
  number: { lead: 0.4, rest: 0 },
  barrier: { lead: 0.4, rest: 0 },
  insideRadiation: { lead: 0.35, rest: 0.15 },
  exteriorRadiation: { lead: 0.35, rest: 0.15 },
  // Only makes the announcement of the question longer. Rolling rows have their own times.
  roll: { lead: 0.5, rest: 0 },
}
