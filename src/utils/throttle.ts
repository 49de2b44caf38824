import type { Lifetime } from './lifetime'

/**
 * Runs `action` at once when it last did so at least `threshold` ms ago, counted at first from now; otherwise once,
 * `threshold` ms after the latest call.
 */
export function throttle(life: Lifetime, action: () => void, threshold = 160): () => void {
  let start = Date.now()
  let cancel = () => {}
  return () => {
    cancel()
    if (Date.now() - start >= threshold) {
      start = Date.now()
      action()
    }
    else {
      cancel = life.after(threshold, action)
    }
  }
}
