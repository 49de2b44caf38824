import type { Lifetime } from './lifetime'

/**
 * Runs `action` at once when it last did so at least `threshold` ms ago, counted at first from now; otherwise once,
 * `threshold` ms after the latest call. Without a threshold, or with 0, that is 160 ms.
 */
export function throttle(life: Lifetime, action: () => void, threshold = 0): () => void {
  const pause = threshold || 160
  let start = Date.now()
  let cancel = () => {}
  return () => {
    cancel()
    if (Date.now() - start >= pause) {
      start = Date.now()
      action()
    }
    else {
      cancel = life.after(pause, action)
    }
  }
}
