import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { always, onShow } from './clock'
import { Lifetime } from './lifetime'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

it('runs a sequence up to its end and not a step further', async () => {
  const life = new Lifetime()
  const seen: string[] = []
  void (async () => {
    await life.wait(100)
    seen.push('first')
    await life.wait(100)
    seen.push('second')
  })()
  await vi.advanceTimersByTimeAsync(150)
  life.end()
  await vi.advanceTimersByTimeAsync(1000)
  expect(seen).toEqual(['first'])
  expect(vi.getTimerCount()).toBe(0)
})

it('drops replies that come after its end, failures included', async () => {
  const life = new Lifetime()
  const reached = vi.fn()
  life.of(new Promise(resolve => setTimeout(resolve, 50))).then(reached, reached)
  life.of(new Promise((_, reject) => setTimeout(reject, 50))).then(reached, reached)
  life.end()
  await vi.advanceTimersByTimeAsync(100)
  expect(reached).not.toHaveBeenCalled()
})

it('ends what lies within it, latest first, each once', () => {
  const life = new Lifetime()
  const order: string[] = []
  life.own(() => order.push('outer'))
  const inner = new Lifetime(life)
  inner.own(() => order.push('inner'))
  const taken = life.own(() => order.push('never'))
  taken()
  life.end()
  life.end()
  inner.end()
  expect(order).toEqual(['inner', 'outer'])
  life.own(() => order.push('at once'))
  expect(order.at(-1)).toBe('at once')
})

it('keeps nothing of a timer that has run or was cancelled', async () => {
  const life = new Lifetime()
  const ticks = vi.fn()
  const stop = life.every(10, ticks)
  life.after(5, ticks)()
  await vi.advanceTimersByTimeAsync(35)
  stop()
  await vi.advanceTimersByTimeAsync(100)
  expect(ticks).toHaveBeenCalledTimes(3)
  expect(vi.getTimerCount()).toBe(0)
})

it('rests while nobody can see the page, and goes on with what was left', async () => {
  const life = new Lifetime()
  const passed = life.stopwatch()
  const began = Date.now()
  const log: string[] = []
  const note = (what: string) => () => log.push(`${Date.now() - began} ${what}`)
  new Lifetime(life).after(1000, note('waited'))
  life.every(400, note('tick'))
  new Lifetime(life, always).after(1000, note('kept'))
  void life.of(new Promise(resolve => setTimeout(resolve, 900))).then(note('reply'))
  await vi.advanceTimersByTimeAsync(500)
  onShow.stop()
  onShow.stop()
  life.after(100, note('begun out of sight'))
  await vi.advanceTimersByTimeAsync(5000)
  expect(passed()).toBe(500)
  onShow.go()
  await vi.advanceTimersByTimeAsync(800)
  expect(log).toEqual(['400 tick', '900 reply', '1000 kept', '5600 begun out of sight', '5800 tick', '6000 waited', '6200 tick'])
  life.end()
  expect([passed(), vi.getTimerCount()]).toEqual([1300, 0])
})

it('isn\'t led astray by somebody who sets the device\'s clock', async () => {
  const passed = new Lifetime().stopwatch()
  await vi.advanceTimersByTimeAsync(100)
  vi.setSystemTime(0)
  await vi.advanceTimersByTimeAsync(100)
  expect(passed()).toBe(200)
})
