import type { Lifetime } from '@/utils/lifetime'
import { ref } from 'vue'

interface RoundOptions {
  /** Returns the time limit in seconds. Without this function, the time is unlimited. */
  getTimeLimit?: () => number
  lives?: number
  /** Called when the time is up or no life is left. */
  onEnd?: (reason: 'time' | 'life') => void
}

/** Counts the seconds and the remaining lives in one round of a drill or game. */
export function trackTimeAndLives(roundLifetime: Lifetime, { getTimeLimit = () => Infinity, lives = 0, onEnd = () => {} }: RoundOptions) {
  const elapsedSeconds = ref(0)
  const livesLeft = ref(lives)
  let stopClock = () => {}

  return {
    /** Whole seconds since the start. */
    elapsedSeconds,
    livesLeft,
    stopClock: () => stopClock(),
    /** Starts to count the seconds from 0. */
    startClock() {
      stopClock()
      elapsedSeconds.value = 0
      stopClock = roundLifetime.runEvery(1000, () => {
        elapsedSeconds.value = Math.min(elapsedSeconds.value + 1, getTimeLimit())
        if (elapsedSeconds.value < getTimeLimit())
          return
        stopClock()
        onEnd('time')
      })
    },
    /** Removes one life. Returns true if no life is left. */
    loseLife(): boolean {
      const isOver = --livesLeft.value <= 0
      if (isOver) {
        stopClock()
        onEnd('life')
      }
      return isOver
    },
  }
}
