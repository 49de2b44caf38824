/** The clock counts seconds up towards a time and past it, or from a time down to nothing. */
export type Way = 'timekeep' | 'timeLimit'

interface Beat {
  seconds: number
  /** The time that was chosen is reached. */
  reached?: boolean
  /** Nothing is left to count. */
  ended?: boolean
}

export const firstSecond = (way: Way, chosen: number) => way === 'timekeep' ? 0 : chosen

/** What a beat of the clock makes of the seconds on show. */
export function beat(way: Way, seconds: number, chosen: number): Beat {
  if (way === 'timekeep')
    return { seconds: seconds + 1, reached: seconds + 1 === chosen }
  return seconds > 0 ? { seconds: seconds - 1 } : { seconds, ended: true }
}
