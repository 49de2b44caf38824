import { retry } from 'es-toolkit'
import { Lifetime } from './lifetime'

/** What is on its way for so long (ms) is asked for again, and then has twice the time: many files may share a slow line. */
const firstPatience = 30_000

/**
 * Asks for a file, and again where it was lost or is stuck on the way. It fails when three tries weren't enough. The
 * signal calls a try off.
 */
export function patiently<T>(ask: (signal: AbortSignal) => Promise<T>): Promise<T> {
  let patience = firstPatience
  return retry(async () => {
    const attempt = new Lifetime()
    const tooLate = attempt.wait(patience).then(() => {
      throw new Error('The file is stuck on its way')
    })
    try {
      return await Promise.race([ask(attempt.signal), tooLate])
    }
    finally {
      attempt.end()
      patience *= 2
    }
  }, { retries: 2, delay: 1000 })
}
