/**
 * A clock that only goes forward, whatever somebody sets the device to, and that can stand still. What it counts, calls
 * and lets run rests meanwhile and then goes on where it was.
 */
export class Clock {
  #stopped?: number
  #stood = 0
  readonly #followers = new Set<{ go: () => void, rest: () => void }>()

  /** Milliseconds, of use only beside another reading. */
  get now() {
    return (this.#stopped ?? performance.now()) - this.#stood
  }

  stop() {
    if (this.#stopped !== undefined)
      return
    this.#stopped = performance.now()
    this.#followers.forEach(({ rest }) => rest())
  }

  go() {
    if (this.#stopped === undefined)
      return
    // Before the clock itself, so that whoever joins them meanwhile goes with them, once.
    this.#followers.forEach(({ go }) => go())
    this.#stood += performance.now() - this.#stopped
    this.#stopped = undefined
  }

  /** Lets something run as long as the clock does: from now on, or from when it goes again. The result ends that. */
  follow(go: () => void, rest: () => void): () => void {
    const follower = { go, rest }
    this.#followers.add(follower)
    if (this.#stopped === undefined)
      go()
    return () => {
      if (this.#followers.delete(follower))
        rest()
    }
  }

  /** Runs `action` after some milliseconds. The result cancels it. */
  after(ms: number, action: () => void): () => void {
    const due = this.now + ms
    let timer: ReturnType<typeof setTimeout>
    const cancel = this.follow(() => {
      timer = setTimeout(() => {
        cancel()
        action()
      }, Math.round(due - this.now))
    }, () => clearTimeout(timer))
    return cancel
  }
}

/** Goes on whether anybody looks or not. */
export const always = new Clock()

/** Time on show: stands still while nobody can see the page. */
export const onShow = new Clock()

/** Stops time on show, and with it what moves on the page, whenever the page is out of sight. */
export function restOutOfSight() {
  let moving: Animation[] = []
  onShow.follow(() => moving.forEach(animation => animation.playbackRate = 1), () => {
    moving = document.getAnimations().filter(({ playbackRate }) => playbackRate)
    moving.forEach(animation => animation.playbackRate = 0)
  })
  // A phone shell says "pause" and "resume", some of them while the page still counts as seen.
  for (const event of ['visibilitychange', 'pause', 'resume'])
    document.addEventListener(event, () => event === 'pause' || document.hidden ? onShow.stop() : onShow.go())
}
