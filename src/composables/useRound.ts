import type { Lifetime } from '@/utils/lifetime'
import { ref } from 'vue'

interface RoundEnds {
  /** When the time is over; without an end the clock only counts. */
  seconds?: () => number
  lives?: number
  over?: (reason: 'time' | 'life') => void
}

/** The clock and the lives of one round, of a drill as of a game. */
export function useRound(life: Lifetime, { seconds = () => Infinity, lives = 0, over = () => {} }: RoundEnds) {
  const passed = ref(0)
  const livesLeft = ref(lives)
  let stop = () => {}

  return {
    /** Whole seconds since the start. */
    passed,
    livesLeft,
    stop: () => stop(),
    /** Starts the clock from 0. */
    start() {
      stop()
      passed.value = 0
      stop = life.every(1000, () => {
        passed.value = Math.min(passed.value + 1, seconds())
        if (passed.value < seconds())
          return
        stop()
        over('time')
      })
    },
    /** Takes a life; true when none is left. */
    loseLife() {
      const isOver = --livesLeft.value <= 0
      if (isOver) {
        stop()
        over('life')
      }
      return isOver
    },
  }
}
