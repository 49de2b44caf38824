interface Follower {
  start: () => void
  pause: () => void
}

/**
 * Clock that can be paused. Its timers pause too, and continue later with the remaining time. The clock still runs
 * correctly if the user changes the time of the device.
 */
export class PausableClock {
  /** Time of `performance.now()` when the clock was paused. Undefined while the clock runs. */
  #pausedAt?: number
  /** Total duration of all finished pauses, in ms. */
  #totalPause = 0
  readonly #followers = new Set<Follower>()

  /** In ms. Only the difference between two values has a meaning. */
  get now() {
    return (this.#pausedAt ?? performance.now()) - this.#totalPause
  }

  pause() {
    if (this.#pausedAt !== undefined)
      return
    this.#pausedAt = performance.now()
    this.#followers.forEach(({ pause }) => pause())
  }

  resume() {
    if (this.#pausedAt === undefined)
      return
    // Call `start` while the clock still counts as paused. Otherwise a follower that is added during this loop would be
    // started twice.
    this.#followers.forEach(({ start }) => start())
    this.#totalPause += performance.now() - this.#pausedAt
    this.#pausedAt = undefined
  }

  /**
   * Makes a sound or an animation run and pause together with this clock. Calls `start` now (unless the clock is
   * paused) and after each pause. Calls `pause` at the beginning of each pause. Returns a function that ends this and
   * calls `pause` a last time.
   */
  keepInSync(start: () => void, pause: () => void): () => void {
    const follower: Follower = { start, pause }
    this.#followers.add(follower)
    if (this.#pausedAt === undefined)
      start()
    return () => {
      if (this.#followers.delete(follower))
        pause()
    }
  }

  /** Calls `action` after `ms` milliseconds, not counting pauses. Returns a function that cancels the timer. */
  runAfter(ms: number, action: () => void): () => void {
    const endTime = this.now + ms
    let timer: ReturnType<typeof setTimeout>
    const cancel = this.keepInSync(() => {
      timer = setTimeout(() => {
        cancel()
        action()
      }, Math.round(endTime - this.now))
    }, () => clearTimeout(timer))
    return cancel
  }
}

/** Never pauses, not even while the page is hidden. */
export const alwaysRunningClock = new PausableClock()

/** Pauses while the page is hidden. */
export const visibleTimeClock = new PausableClock()

/** Pauses `visibleTimeClock` and all animations of the page while the page is hidden. */
export function pauseTimersWhilePageIsHidden(): void {
  let pausedAnimations: Animation[] = []
  visibleTimeClock.keepInSync(() => pausedAnimations.forEach(animation => animation.playbackRate = 1), () => {
    pausedAnimations = document.getAnimations().filter(({ playbackRate }) => playbackRate)
    pausedAnimations.forEach(animation => animation.playbackRate = 0)
  })
  // The native phone app around the page sends "pause" and "resume". "pause" may come before `document.hidden` is true.
  for (const eventName of ['visibilitychange', 'pause', 'resume'])
    document.addEventListener(eventName, () => eventName === 'pause' || document.hidden ? visibleTimeClock.pause() : visibleTimeClock.resume())
}
