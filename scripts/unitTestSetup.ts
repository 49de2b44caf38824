/**
 * Runs before each unit test file. Several test files share a worker, because a new worker for each file takes three
 * times as long. So this file undoes what the previous test file has loaded, mocked or changed.
 */
import { vi } from 'vitest'
import './schoolTimeZone'

vi.resetModules()
vi.useRealTimers()
vi.unstubAllGlobals()
vi.unstubAllEnvs()

if ('document' in globalThis) {
  await import('./componentTestSetup')
}
else {
  // Every browser has `navigator`, but not every supported version of Node.
  Object.defineProperty(globalThis, 'navigator', { value: { onLine: true, userAgent: '' }, configurable: true, writable: true })
}
