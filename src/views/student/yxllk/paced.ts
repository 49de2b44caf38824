import type { Lifetime } from '@/utils/lifetime'

/** Calls `action` at once, and then at most once in every `rest` ms: with the latest of what came meanwhile. */
export function paced<T>(life: Lifetime, rest: number, action: (value: T) => void) {
  let resting = false
  let held: (() => void) | undefined

  return function call(value: T) {
    if (life.ended)
      return
    if (resting) {
      held = () => call(value)
      return
    }
    resting = true
    life.after(rest, () => {
      resting = false
      const next = held
      held = undefined
      next?.()
    })
    action(value)
  }
}
