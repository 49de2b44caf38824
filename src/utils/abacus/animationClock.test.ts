/*
 * Steps an AnimationClock by hand instead of waiting for real time, and records frames and promise
 * continuations in one list, so that their order is checked too.
 */
import { expect, it } from 'vitest'
import { AnimationClock } from './animationClock'

it('doesn\'t advance an animation while paused, and resolves after its last frame', async () => {
  const clock = new AnimationClock()
  const calls: number[] = []
  const animation = clock.animate(2, progress => calls.push(progress)).then(() => calls.push(-1))
  clock.advance(0.5)
  clock.isRunning = false
  clock.advance(1)
  clock.isRunning = true
  clock.advance(0.5)
  // Elapsed jumps to 6 of 2 seconds, so progress is capped at 1 and the animation is removed. The
  // next call adds no frame.
  clock.advance(5)
  clock.advance(1)
  await animation
  expect(calls).toEqual([0.25, 0.5, 1, -1])
})

it('never resolves a cancelled animation, and then runs new animations even if the clock was paused', async () => {
  const clock = new AnimationClock()
  const calls: string[] = []
  void clock.animate(1, () => calls.push('dropped')).then(() => calls.push('went on'))
  clock.isRunning = false
  clock.cancelAll()
  const next = clock.animate(1, () => calls.push('next'))
  clock.advance(1)
  await next
  expect(calls).toEqual(['next'])
})
