import type { Lifetime } from '@/utils/lifetime'
import { watch } from 'vue'

/** Waits for this many seconds. The time in which `isStopped` returns true doesn't count. */
export function runPausableTimer(life: Lifetime, seconds: number, isStopped: () => boolean): Promise<void> {
  return new Promise<void>((resolve) => {
    let remainingMs = seconds * 1000
    const unwatch = watch(isStopped, (isStoppedNow, _, onCleanup) => {
      if (isStoppedNow)
        return
      const getElapsedMs = life.startStopwatch()
      const cancelTimer = life.runAfter(remainingMs, resolve)
      onCleanup(() => {
        cancelTimer()
        remainingMs -= getElapsedMs()
      })
    }, { immediate: true })
    life.onEnd(unwatch)
  })
}
