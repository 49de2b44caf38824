interface RunningAnimation {
  /** Total duration. */
  seconds: number
  /** Seconds since the start. */
  passed: number
  step: (progress: number, seconds: number) => void
  done: () => void
}

/** Runs several animations with a common clock, so that they can be paused together. */
export class Clock {
  running = true
  readonly #animations = new Set<RunningAnimation>()

  /**
   * Runs an animation for a number of seconds and resolves at its end. Calls `onFrame` on every frame with the progress
   * (0 to 1) and the seconds since the last frame.
   */
  run(seconds: number, onFrame: RunningAnimation['step']): Promise<void> {
    return new Promise(finish => this.#animations.add({ seconds, passed: 0, step: onFrame, done: finish }))
  }

  /** Must be called on every frame, with the seconds since the last frame. */
  tick(seconds: number) {
    if (!this.running)
      return
    for (const animation of this.#animations) {
      animation.passed += seconds
      const progress = Math.min(1, animation.passed / animation.seconds)
      animation.step(progress, seconds)
      if (progress === 1) {
        this.#animations.delete(animation)
        animation.done()
      }
    }
  }

  /** Cancels all animations. Their promises never resolve, so the code that waits for them doesn't continue. */
  clear() {
    this.#animations.clear()
    this.running = true
  }
}
