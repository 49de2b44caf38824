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
 * are longer. When `life` ends, the current attempt is cancelled, and no other one follows.
 */
export async function retry<T>(startAttempt: (signal: AbortSignal) => Promise<T>, earlierFailures = 0, maxAttempts = 3, life?: Lifetime): Promise<T> {
  for (let attemptCount = 1; ; attemptCount++) {
    const attemptLife = new Lifetime(life)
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
    await waitBeforeRetry(earlierFailures + attemptCount, life)
  }
}

/**
 * Replaces a file in the browser's cache. Needed after a picture or sound has failed to load: the browser may have saved
 * the sign-in page of a Wi-Fi as this file, and would return it for days.
 */
export async function replaceCachedFile(url: string, signal?: AbortSignal): Promise<void> {
  // `no-cors`, because some files are on the server of the training service.
  await fetch(url, { cache: 'reload', mode: 'no-cors', signal }).then(reply => reply.arrayBuffer()).catch(() => {})
}

/** Like `retry`, for code that loads the file at `url`. Each retry first replaces the file in the browser's cache. */
export function retryFile<T>(url: string, startAttempt: (signal: AbortSignal) => Promise<T>, earlierFailures = 0, maxAttempts?: number, life?: Lifetime): Promise<T> {
  let hasFailed = earlierFailures > 0
  return retry(async (signal) => {
    if (hasFailed)
      await replaceCachedFile(url, signal)
    hasFailed = true
    // This attempt has timed out or was cancelled in the meantime. The next attempt loads the file.
    if (signal.aborted)
      throw new Error(`${url} took too long to load`)
    return startAttempt(signal)
  }, earlierFailures, maxAttempts, life)
}
