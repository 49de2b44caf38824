import { afterEach, beforeEach, expect, it, vi } from 'vitest'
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
