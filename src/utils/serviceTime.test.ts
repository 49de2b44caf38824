import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { noteServiceTime, now } from './serviceTime'

const kept = new Map<string, string>()
beforeEach(() => {
  kept.clear()
  vi.stubGlobal('localStorage', { getItem: (key: string) => kept.get(key) ?? null, setItem: (key: string, text: string) => kept.set(key, text) })
  vi.useFakeTimers({ now: new Date('2024-05-02T08:00:00Z') })
})
afterEach(() => vi.useRealTimers())

it('goes by the service when the device is days off, and until the next reply', () => {
  const reads = () => new Date(now()).toISOString()
  noteServiceTime('Wed, 01 May 2024 08:00:20 GMT')
  expect(reads()).toBe('2024-05-01T08:00:20.000Z')
  noteServiceTime(null)
  vi.advanceTimersByTime(40_000)
  expect(reads()).toBe('2024-05-01T08:01:00.000Z')
  // Somebody has put the device right.
  vi.setSystemTime('2024-05-01T09:00:00Z')
  noteServiceTime('Wed, 01 May 2024 08:59:58 GMT')
  expect(reads()).toBe('2024-05-01T08:59:58.000Z')
})

it('leaves a clock alone that is right but for the way of the reply', () => {
  noteServiceTime('Thu, 02 May 2024 07:59:50 GMT')
  expect(now()).toBe(Date.now())
})
