import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { getServiceTime, updateServiceTime } from './serviceTime'

const storedValues = new Map<string, string>()
beforeEach(() => {
  storedValues.clear()
  vi.stubGlobal('localStorage', { getItem: (key: string) => storedValues.get(key) ?? null, setItem: (key: string, text: string) => storedValues.set(key, text) })
  vi.useFakeTimers({ now: new Date('2024-05-02T08:00:00Z') })
})
afterEach(() => vi.useRealTimers())

it('uses the time of the service if the clock of the device is wrong, until the next reply', () => {
  const getTime = () => new Date(getServiceTime()).toISOString()
  updateServiceTime('Wed, 01 May 2024 08:00:20 GMT')
  expect(getTime()).toBe('2024-05-01T08:00:20.000Z')
  updateServiceTime(null)
  vi.advanceTimersByTime(40_000)
  expect(getTime()).toBe('2024-05-01T08:01:00.000Z')
  // The user has corrected the clock of the device.
  vi.setSystemTime('2024-05-01T09:00:00Z')
  updateServiceTime('Wed, 01 May 2024 08:59:58 GMT')
  expect(getTime()).toBe('2024-05-01T08:59:58.000Z')
})

it('uses the clock of the device if it differs by only some seconds', () => {
  updateServiceTime('Thu, 02 May 2024 07:59:50 GMT')
  expect(getServiceTime()).toBe(Date.now())
})
