import type { PausableClock } from './clock'
import { visibleTimeClock } from './clock'

/**
 * Owns timers, sounds, animations and requests, and cancels them together when it ends. After that, none of their
 * callbacks runs, and `await life.wait()` never continues. So an async function can simply list its steps:
 *
 *     await life.wait(1500)
 *     show(number)
 *
 * Put clean-up code into `onEnd`, because code after an `await` may never run.
 *
 * Timers pause while the page is hidden, and continue later with the remaining time. Requests don't pause. If timers
 * must not pause, for example before a result is stored, pass `alwaysRunningClock` to the constructor.
 */
export class Lifetime {
  readonly #endCallbacks = new Set<() => void>()
  readonly #controller = new AbortController()

  readonly #clock: PausableClock

  /**
   * If `parent` is given, this lifetime ends together with it, or earlier. It also uses the parent's clock by default.
   */
  constructor(parent?: Lifetime, clock = parent ? parent.#clock : visibleTimeClock) {
    this.#clock = clock
    if (parent) {
      const removeFromParent = parent.onEnd(() => this.end())
      this.onEnd(removeFromParent)
    }
  }

  /** Aborted when this lifetime ends. Pass it to `fetch` or `addEventListener`. */
  get signal(): AbortSignal {
    return this.#controller.signal
  }

  get hasEnded(): boolean {
    return this.signal.aborted
  }

  /**
   * Calls `callback` when this lifetime ends, or now if it has already ended. Returns a function that removes the
   * callback without calling it.
   */
  onEnd(callback: () => void): () => void {
    if (this.hasEnded) {
      callback()
      return () => {}
    }
    // A new function for each call, because the set would store the same callback only once.
    const entry = () => callback()
    this.#endCallbacks.add(entry)
    return () => this.#endCallbacks.delete(entry)
  }

  /** Cancels everything that this lifetime owns, the latest first. */
  end() {
    if (this.hasEnded)
      return
    this.#controller.abort()
    const callbacks = [...this.#endCallbacks].reverse()
    this.#endCallbacks.clear()
    callbacks.forEach(callback => callback())
  }

  /** Calls `action` after `ms` milliseconds. Returns a function that cancels the timer. */
  runAfter(ms: number, action: () => void): () => void {
    if (this.hasEnded)
      return () => {}
    let removeCallback = () => {}
    const cancelTimer = this.#clock.runAfter(ms, () => {
      removeCallback()
      action()
    })
    removeCallback = this.onEnd(cancelTimer)
    return () => {
      removeCallback()
      cancelTimer()
    }
  }

  /** Calls `action` every `ms` milliseconds. Returns a function that stops this. */
  runEvery(ms: number, action: () => void): () => void {
    let nextTime = this.#clock.now
    let cancelTimer = () => {}
    const scheduleNextCall = () => {
      // If a call was late, the next call is on time again. Missed calls are not repeated.
      nextTime = Math.max(nextTime + ms, this.#clock.now)
      cancelTimer = this.runAfter(nextTime - this.#clock.now, () => {
        scheduleNextCall()
        action()
      })
    }
    scheduleNextCall()
    return () => cancelTimer()
  }

  /** Returns a function that returns the time since this call in whole milliseconds, without pauses. */
  startStopwatch(): () => number {
    const startTime = this.#clock.now
    return () => Math.round(this.#clock.now - startTime)
  }

  wait(ms: number): Promise<void> {
    return new Promise(resolve => this.runAfter(ms, resolve))
  }

  /**
   * Returns a promise with the same result. If this lifetime ends first, the returned promise never settles, so a late
   * reply or a late error has no effect.
   */
  unlessEnded<T>(promise: PromiseLike<T>): Promise<T> {
    return new Promise((resolve, reject) => promise.then(
      value => this.hasEnded || resolve(value),
      error => this.hasEnded || reject(error),
    ))
  }
}
