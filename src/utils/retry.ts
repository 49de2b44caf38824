/** Retries requests for files, with longer and longer delays. */
import { Lifetime } from './lifetime'

/**
 * Timeout of the first attempt in ms. Each retry gets twice as long, because many files may share a slow connection.
 */
const firstTimeout = 30_000

/**
 * Waits before the next retry: 1 s after the first failure, then twice as long each time, at most 1 min. Ends early
 * when the device is online again.
 */
export function waitBeforeRetry(failureCount: number, life?: Lifetime): Promise<void> {
  const delay = new Lifetime(life)
  return new Promise((resolve) => {
    const endDelay = () => {
      delay.end()
      resolve()
    }
    delay.runAfter(Math.min(1000 * 2 ** (failureCount - 1), 60_000), endDelay)
    globalThis.addEventListener?.('online', endDelay, { signal: delay.signal })
  })
}

/**
 * Calls `startAttempt` until it succeeds, and returns its result. Rejects if the last attempt fails. An attempt that
 * takes too long counts as a failure, and its signal is aborted. With `earlierFailures`, the delays between attempts
 * are longer.
 */
export async function retry<T>(startAttempt: (signal: AbortSignal) => Promise<T>, earlierFailures = 0, maxAttempts = 3): Promise<T> {
  for (let attemptCount = 1; ; attemptCount++) {
    const attemptLife = new Lifetime()
    const timeout = attemptLife.wait(firstTimeout * 2 ** (attemptCount - 1)).then(() => {
      throw new Error('The file took too long to load')
    })
    try {
      return await Promise.race([startAttempt(attemptLife.signal), timeout])
    }
    catch (error) {
      if (attemptCount === maxAttempts)
        throw error
    }
    finally {
      attemptLife.end()
    }
    await waitBeforeRetry(earlierFailures + attemptCount)
  }
}
