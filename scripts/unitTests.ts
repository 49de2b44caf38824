/**
 * Runs before each file of unit tests. The files of a worker share it, which takes a third of the time of a worker for
 * each; what an earlier file has loaded, mocked or changed is undone here.
 */
import { vi } from 'vitest'
import './schoolTime'

vi.resetModules()
vi.useRealTimers()
vi.unstubAllGlobals()
vi.unstubAllEnvs()

// Every browser has it, and not every Node.
Object.defineProperty(globalThis, 'navigator', { value: { onLine: true, userAgent: '' }, configurable: true, writable: true })
