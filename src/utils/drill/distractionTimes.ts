/** Additional times for each distraction (干扰), which makes a flashed number hard to read. */
import type { DisturbMode } from '@/config/drills'

/** In seconds. */
interface AddedTimes {
  /** Delay before the number appears. */
  delayBefore: number
  /** How long a moving number stays visible after its movement. */
  pauseAfterMovement: number
}

export const addedDistractionTimes: Record<DisturbMode, AddedTimes> = {
  none: { delayBefore: 0, pauseAfterMovement: 0 },
  number: { delayBefore: 0.4, pauseAfterMovement: 0 },
  barrier: { delayBefore: 0.4, pauseAfterMovement: 0 },
  insideRadiation: { delayBefore: 0.35, pauseAfterMovement: 0.15 },
  exteriorRadiation: { delayBefore: 0.35, pauseAfterMovement: 0.15 },
  // Only makes the announcement of the question longer. Scrolling rows have their own times.
  roll: { delayBefore: 0.5, pauseAfterMovement: 0 },
}
