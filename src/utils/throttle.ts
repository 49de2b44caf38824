import { Lifetime } from './lifetime'

/**
 * A function that runs `action` on `target` with `argument`: at once when it last did so at least `threshold` ms ago, counted
 * at first from now; otherwise once, `threshold` ms after the latest call. Without a threshold, or with 0, that is 160 ms.
 */
export function throttle<Target, Argument>(target: Target, action: (this: Target, argument?: Argument) => void, threshold = 0, argument?: Argument): () => void {
  const pause = threshold || 160
  const life = new Lifetime()
  let start = performance.now()
  let cancel = () => {}
  return () => {
    cancel()
    if (performance.now() - start >= pause) {
      start = performance.now()
      action.call(target, argument)
    }
    else {
      cancel = life.after(pause, () => action.call(target, argument))
    }
  }
}
