/**
 * A span of time that owns everything that waits in it: timers, sounds, tweens, requests.
 * When it ends they end with it, and whoever was waiting never goes on. So a sequence reads as it
 * happens, without asking after every step whether it still may:
 *
 *     await life.wait(1500)
 *     show(number)
 *
 * What must be put right whatever happens belongs into `own`, not behind an `await`.
 */
export class Lifetime {
  readonly #releases = new Set<() => void>()
  readonly #controller = new AbortController()

  /** A lifetime within another one ends with it at the latest. */
  constructor(parent?: Lifetime) {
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
    const timer = setTimeout(() => {
      disown()
      action()
    }, ms)
    const stop = () => clearTimeout(timer)
    disown = this.own(stop)
    return () => {
      disown()
      stop()
    }
  }

  /** Runs `action` every so many milliseconds. The result stops it. */
  every(ms: number, action: () => void): () => void {
    if (this.ended)
      return () => {}
    const timer = setInterval(action, ms)
    const disown = this.own(() => clearInterval(timer))
    return () => {
      disown()
      clearInterval(timer)
    }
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
