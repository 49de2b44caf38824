import type { Lifetime } from '@/utils/lifetime'

/**
 * Returns a throttled version of `action`, which runs at most once every `intervalMs`. The first call runs at once. Of
 * the calls during the interval, only the last call runs, when the interval is over. Nothing runs after `life` ends.
 */
export function createThrottledAction<T>(life: Lifetime, intervalMs: number, action: (value: T) => void): (value: T) => void {
  let isWaiting = false
  let callAfterWait: (() => void) | undefined

  return function call(value: T) {
    if (life.hasEnded)
      return
    if (isWaiting) {
      callAfterWait = () => call(value)
      return
    }
    isWaiting = true
    life.runAfter(intervalMs, () => {
      isWaiting = false
      const next = callAfterWait
      callAfterWait = undefined
      next?.()
    })
    action(value)
  }
}
