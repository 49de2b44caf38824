/** Thrown when no suitable digit exists. Another attempt with other random digits can succeed. */
export class DeadEndError extends Error {}

/**
 * Returns the result of `generate`. Calls it again if it throws `DeadEndError`, and throws such an error itself if all
 * attempts fail. Other errors aren't caught, because another attempt would fail too.
 */
export function retryAfterDeadEnd<T>(maxAttempts: number, generate: () => T): T {
  for (let attempt = 0; attempt < maxAttempts; attempt++) {
    try {
      return generate()
    }
    catch (error) {
      if (!(error instanceof DeadEndError))
        throw error
    }
  }
  throw new DeadEndError('尝试出题 出题失败超过次数限制')
}
