import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Lifetime } from './lifetime'
import { throttle } from './throttle'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

it('postpones calls that come too soon and runs the last one', () => {
  const times: number[] = []
  const start = Date.now()
  const life = new Lifetime()
  const tap = throttle(life, () => times.push(Date.now() - start))
  tap()
  vi.advanceTimersByTime(50)
  tap()
  vi.advanceTimersByTime(50)
  tap()
  vi.advanceTimersByTime(1000)
  tap()
  tap()
  life.end()
  vi.advanceTimersByTime(1000)
  expect(times).toEqual([260, 1100])
})
