import { Lifetime } from './lifetime'

/**
 * Returns a function that calls `action` on `target` with `argument`, but not too often.
 *
 * The action runs at once if `threshold` ms have passed since it last ran at once (at first, since `throttle` was
 * called). Otherwise it runs `threshold` ms after the latest call. A threshold of 0 means 160 ms.
 */
export function throttle<Target, Argument>(target: Target, action: (this: Target, argument?: Argument) => void, threshold = 0, argument?: Argument): () => void {
  const delay = threshold || 160
  const life = new Lifetime()
  let lastTime = performance.now()
  let cancelTimer = () => {}
  return () => {
    cancelTimer()
    if (performance.now() - lastTime >= delay) {
      lastTime = performance.now()
      action.call(target, argument)
    }
    else {
      cancelTimer = life.runAfter(delay, () => action.call(target, argument))
    }
  }
}
