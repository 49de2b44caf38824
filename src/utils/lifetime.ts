import type { Clock } from './clock'
import { onShow } from './clock'

/**
 * A span of time that owns everything that waits in it: timers, sounds, tweens, requests.
 * When it ends they end with it, and whoever was waiting never goes on. So a sequence reads as it
 * happens, without asking after every step whether it still may:
 *
 *     await life.wait(1500)
 *     show(number)
 *
 * What must be put right whatever happens belongs into `own`, not behind an `await`.
 *
 * Its time is time on show: while nobody can see the page its timers rest, and then they go on with what was left.
 * Replies come all the same. What mustn't rest, such as the end of a drill whose result is still to be kept, lives by
 * the clock `always`.
 */
export class Lifetime {
  readonly #releases = new Set<() => void>()
  readonly #controller = new AbortController()

  readonly #clock: Clock

  /** A lifetime within another one ends with it at the latest, and has its clock. */
  constructor(parent?: Lifetime, clock = parent ? parent.#clock : onShow) {
    this.#clock = clock
    if (parent) {
      const disown = parent.own(() => this.end())
      this.own(disown)
    }
  }

  /** For everything that takes an abort signal, such as `fetch` and event listeners. */
  get signal() {
    return this.#controller.signal
  }

  get ended() {
    return this.signal.aborted
  }

  /** Calls `release` when this lifetime ends, at once when it already has. The result takes it back uncalled. */
  own(release: () => void): () => void {
    if (this.ended) {
      release()
      return () => {}
    }
    // An entry of its own, since the same function may be owned twice.
    const entry = () => release()
    this.#releases.add(entry)
    return () => this.#releases.delete(entry)
  }

  /** Ends everything, the latest first. */
  end() {
    if (this.ended)
      return
    this.#controller.abort()
    const releases = [...this.#releases].reverse()
    this.#releases.clear()
    releases.forEach(release => release())
  }

  /** Runs `action` after some milliseconds. The result cancels it. */
  after(ms: number, action: () => void): () => void {
    if (this.ended)
      return () => {}
    let disown = () => {}
    const cancel = this.#clock.after(ms, () => {
      disown()
      action()
    })
    disown = this.own(cancel)
    return () => {
      disown()
      cancel()
    }
  }

  /** Runs `action` every so many milliseconds. The result stops it. */
  every(ms: number, action: () => void): () => void {
    let due = this.#clock.now
    let cancel = () => {}
    const next = () => {
      // On time again after a late one, without making up for those that were missed.
      due = Math.max(due + ms, this.#clock.now)
      cancel = this.after(due - this.#clock.now, () => {
        next()
        action()
      })
    }
    next()
    return () => cancel()
  }

  /** Measures from now on, in whole milliseconds. */
  stopwatch(): () => number {
    const start = this.#clock.now
    return () => Math.round(this.#clock.now - start)
  }

  wait(ms: number): Promise<void> {
    return new Promise(resolve => this.after(ms, resolve))
  }

  /** Passes on the outcome of a promise unless this lifetime has ended by then: no late reply, no late failure. */
  of<T>(promise: PromiseLike<T>): Promise<T> {
    return new Promise((resolve, reject) => promise.then(
      value => this.ended || resolve(value),
      error => this.ended || reject(error),
    ))
  }
}
