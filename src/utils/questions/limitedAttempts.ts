/** Error message for the user if no suitable question was found. Suggests which settings to change. */
export const noQuestionFoundMessage = '出题失败超过次数限制，请调整笔数或位数'

/** Calls `action` and returns the message of the error that it throws. Returns nothing if there is no error. */
export function catchErrorMessage(action: () => unknown): string | undefined {
  try {
    action()
  }
  catch (error) {
    return (error as Error).message
  }
}

/**
 * Generates values until one is accepted. Throws an error after `maxAttempts` values, because an endless search would
 * freeze the screen.
 */
export function generateUntilAccepted<T, Accepted extends T>(generate: () => T, isAccepted: (value: T) => value is Accepted, maxAttempts?: number): Accepted
export function generateUntilAccepted<T>(generate: () => T, isAccepted: (value: T) => boolean, maxAttempts?: number): T
export function generateUntilAccepted<T>(generate: () => T, isAccepted: (value: T) => boolean, maxAttempts = 1000): T {
  for (let attemptCount = 0; attemptCount < maxAttempts; attemptCount++) {
    const value = generate()
    if (isAccepted(value))
      return value
  }
  throw new Error(noQuestionFoundMessage)
}

/**
 * Generates a value that isn't in `usedValues` yet, and adds it there. If hardly any unused values are left, clears
 * `usedValues`, so that values can be repeated.
 */
export function generateUnusedValue<T>(usedValues: Set<string>, generate: () => T): T {
  const maxAttempts = Math.min(20, 2 + usedValues.size)
  for (let attemptCount = 0; attemptCount < maxAttempts; attemptCount++) {
    const value = generate()
    const text = JSON.stringify(value)
    if (!usedValues.has(text)) {
      usedValues.add(text)
      return value
    }
  }
  usedValues.clear()
  return generateUnusedValue(usedValues, generate)
}
