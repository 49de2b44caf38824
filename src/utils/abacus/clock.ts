interface Move {
  seconds: number
  passed: number
  step: (progress: number, seconds: number) => void
  done: () => void
}

/** The one clock of everything that moves together: while it stands still, so does all of it. */
export class Clock {
  running = true
  readonly #moves = new Set<Move>()

  /** Calls `step` at every tick with a progress from 0 to 1 and the seconds since the last tick, for the given time. */
  run(seconds: number, step: Move['step']): Promise<void> {
    return new Promise(done => this.#moves.add({ seconds, passed: 0, step, done }))
  }

  tick(seconds: number) {
    if (!this.running)
      return
    for (const move of this.#moves) {
      move.passed += seconds
      const progress = Math.min(1, move.passed / move.seconds)
      move.step(progress, seconds)
      if (progress === 1) {
        this.#moves.delete(move)
        move.done()
      }
    }
  }

  /** Drops every move where it stands; nobody who waits for one goes on. */
  clear() {
    this.#moves.clear()
    this.running = true
  }
}
