interface RunningAnimation {
  /** Total duration. */
  seconds: number
  /** Seconds since the start. */
  elapsed: number
  onFrame: (progress: number, seconds: number) => void
  finish: () => void
}

/** Runs several animations with a common clock, so that they can be paused together. */
export class AnimationClock {
  isRunning = true
  readonly #animations = new Set<RunningAnimation>()

  /**
   * Runs an animation for a number of seconds and resolves at its end. Calls `onFrame` on every frame with the progress
   * (0 to 1) and the seconds since the last frame.
   */
  animate(seconds: number, onFrame: RunningAnimation['onFrame']): Promise<void> {
    return new Promise(finish => this.#animations.add({ seconds, elapsed: 0, onFrame, finish }))
  }

  /** Must be called on every frame, with the seconds since the last frame. */
  advance(seconds: number) {
    if (!this.isRunning)
      return
    for (const animation of this.#animations) {
      animation.elapsed += seconds
      const progress = Math.min(1, animation.elapsed / animation.seconds)
      animation.onFrame(progress, seconds)
      if (progress === 1) {
        this.#animations.delete(animation)
        animation.finish()
      }
    }
  }

  /** Cancels all animations. Their promises never resolve, so the code that waits for them doesn't continue. */
  cancelAll() {
    this.#animations.clear()
    this.isRunning = true
  }
}
