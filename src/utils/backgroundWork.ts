/**
 * Background work: requests that the user hasn't started, for example to update a list. If they fail, no message is
 * shown, unless the user must sign in again.
 */
let isInBackground = false
/** Returns whether the caller was started by `runInBackground`. Call it before the first `await`. */
export const isPartOfBackgroundWork = (): boolean => isInBackground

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
