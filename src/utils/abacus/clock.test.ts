/*
 * Drives the clock by hand with made-up frame times, so the results don't depend on real time.
 */
import { expect, it } from 'vitest'
import { Clock } from './clock'

it('doesn\'t advance an animation while paused, and resolves after its last frame', async () => {
  const clock = new Clock()
  const calls: number[] = []
  const animation = clock.run(2, progress => calls.push(progress)).then(() => calls.push(-1))
  clock.tick(0.5)
  clock.running = false
  clock.tick(1)
  clock.running = true
  clock.tick(0.5)
  // 6 of 2 seconds have passed, capped to progress 1. That removes the animation, so the tick
  // after it adds no call.
  clock.tick(5)
  clock.tick(1)
  await animation
  expect(calls).toEqual([0.25, 0.5, 1, -1])
})

it('never resolves a cancelled animation, and runs new animations after a pause was cancelled', async () => {
  const clock = new Clock()
  const calls: string[] = []
  void clock.run(1, () => calls.push('dropped')).then(() => calls.push('went on'))
  clock.running = false
  // Also ends the pause; otherwise the tick below would do nothing and `await next` would hang.
  clock.clear()
  const next = clock.run(1, () => calls.push('next'))
  clock.tick(1)
  await next
  expect(calls).toEqual(['next'])
})
