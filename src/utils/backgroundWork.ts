/**
 * Background work: requests that the user hasn't started, for example to update a list. If they fail, no message is
 * shown.
 */
let isInBackground = false
export const isBackgroundWork = (): boolean => isInBackground

/** Runs `work` as background work. Only requests that `work` starts before its first `await` count as such. */
export function runInBackground<T>(work: () => T): T {
  isInBackground = true
  try {
    return work()
  }
  finally {
    isInBackground = false
  }
}
