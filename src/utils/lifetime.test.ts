import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { alwaysRunningClock, visibleTimeClock } from './clock'
import { Lifetime } from './lifetime'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

it('stops an async function when the lifetime ends', async () => {
  const life = new Lifetime()
  const steps: string[] = []
  void (async () => {
    await life.wait(100)
    steps.push('first')
    await life.wait(100)
    steps.push('second')
  })()
  await vi.advanceTimersByTimeAsync(150)
  life.end()
  await vi.advanceTimersByTimeAsync(1000)
  expect(steps).toEqual(['first'])
  expect(vi.getTimerCount()).toBe(0)
})

it('ignores replies and errors that arrive after its end', async () => {
  const life = new Lifetime()
  const handleResult = vi.fn()
  life.unlessEnded(new Promise(resolve => setTimeout(resolve, 50))).then(handleResult, handleResult)
  life.unlessEnded(new Promise((_, reject) => setTimeout(reject, 50))).then(handleResult, handleResult)
  life.end()
  await vi.advanceTimersByTimeAsync(100)
  expect(handleResult).not.toHaveBeenCalled()
})

it('calls each end callback once, the latest first, and ends inner lifetimes', () => {
  const life = new Lifetime()
  const calls: string[] = []
  life.onEnd(() => calls.push('outer'))
  const inner = new Lifetime(life)
  inner.onEnd(() => calls.push('inner'))
  const removeCallback = life.onEnd(() => calls.push('removed'))
  removeCallback()
  life.end()
  life.end()
  inner.end()
  expect(calls).toEqual(['inner', 'outer'])
  life.onEnd(() => calls.push('at once'))
  expect(calls.at(-1)).toBe('at once')
})

it('leaves no timer behind after it has run or was cancelled', async () => {
  const life = new Lifetime()
  const action = vi.fn()
  const stop = life.runEvery(10, action)
  life.runAfter(5, action)()
  await vi.advanceTimersByTimeAsync(35)
  stop()
  await vi.advanceTimersByTimeAsync(100)
  expect(action).toHaveBeenCalledTimes(3)
  expect(vi.getTimerCount()).toBe(0)
})

it('pauses while the page is hidden, and continues with the remaining time', async () => {
  const life = new Lifetime()
  const getElapsedTime = life.startStopwatch()
  const startTime = Date.now()
  const log: string[] = []
  const createLogger = (text: string) => () => log.push(`${Date.now() - startTime} ${text}`)
  new Lifetime(life).runAfter(1000, createLogger('paused timer'))
  life.runEvery(400, createLogger('tick'))
  new Lifetime(life, alwaysRunningClock).runAfter(1000, createLogger('unpaused timer'))
  void life.unlessEnded(new Promise(resolve => setTimeout(resolve, 900))).then(createLogger('reply'))
  await vi.advanceTimersByTimeAsync(500)
  visibleTimeClock.pause()
  visibleTimeClock.pause()
  life.runAfter(100, createLogger('started while hidden'))
  await vi.advanceTimersByTimeAsync(5000)
  expect(getElapsedTime()).toBe(500)
  visibleTimeClock.resume()
  await vi.advanceTimersByTimeAsync(800)
  expect(log).toEqual(['400 tick', '900 reply', '1000 unpaused timer', '5600 started while hidden', '5800 tick', '6000 paused timer', '6200 tick'])
  life.end()
  expect([getElapsedTime(), vi.getTimerCount()]).toEqual([1300, 0])
})

it('measures correctly even if the time of the device is changed', async () => {
  const getElapsedTime = new Lifetime().startStopwatch()
  await vi.advanceTimersByTimeAsync(100)
  vi.setSystemTime(0)
  await vi.advanceTimersByTimeAsync(100)
  expect(getElapsedTime()).toBe(200)
})
