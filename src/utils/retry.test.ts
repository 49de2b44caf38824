import { expect, it, vi } from 'vitest'
import { retryFile } from './retry'

it('an attempt that has timed out doesn\'t load the file any more', async () => {
  vi.useFakeTimers()
  // The connection is so slow that no reply arrives before the timeout.
  vi.stubGlobal('fetch', (_: string, { signal }: { signal: AbortSignal }) => new Promise((_, reject) => signal.addEventListener('abort', reject)))
  const startAttempt = vi.fn(() => Promise.reject(new Error('offline')))
  const outcome = expect(retryFile('picture.png', startAttempt)).rejects.toThrow('too long')
  await vi.advanceTimersByTimeAsync(300_000)
  await outcome
  expect(startAttempt).toHaveBeenCalledTimes(1)
})
