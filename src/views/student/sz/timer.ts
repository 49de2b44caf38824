/** `timekeep` counts up to the chosen time and beyond. `timeLimit` counts down from the chosen time to 0. */
export type TimerMode = 'timekeep' | 'timeLimit'

interface TimerTick {
  seconds: number
  /** Whether the timer has reached the chosen time in this second. */
  isTimeReached?: boolean
  /** Whether the countdown has ended. This is one second after the timer has reached 0. */
  isCountdownOver?: boolean
}

export const getStartSeconds = (mode: TimerMode, targetSeconds: number): number => mode === 'timekeep' ? 0 : targetSeconds

/** Returns what the timer displays one second later. */
export function getNextTimerTick(mode: TimerMode, seconds: number, targetSeconds: number): TimerTick {
  if (mode === 'timekeep')
    return { seconds: seconds + 1, isTimeReached: seconds + 1 === targetSeconds }
  return seconds > 0 ? { seconds: seconds - 1 } : { seconds, isCountdownOver: true }
}
