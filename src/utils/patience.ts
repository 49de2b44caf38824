import { Lifetime } from './lifetime'

/** What is on its way for so long (ms) is asked for again, and then has twice the time: many files may share a slow line. */
const firstPatience = 30_000

/** Between two tries: a second after the first failure, then longer every time, up to a minute. It is over when the line comes back. */
export function breather(failures: number, life?: Lifetime): Promise<void> {
  const pause = new Lifetime(life)
  return new Promise((resolve) => {
    const goOn = () => {
      pause.end()
      resolve()
    }
    pause.after(Math.min(1000 * 2 ** (failures - 1), 60_000), goOn)
    globalThis.addEventListener?.('online', goOn, { signal: pause.signal })
  })
}

/**
 * Asks for a file, and again where it was lost or is stuck on the way. It fails when three tries weren't enough, unless it
 * has more. `failures` are those from before. The signal calls a try off.
 */
export async function patiently<T>(ask: (signal: AbortSignal) => Promise<T>, failures = 0, tries = 3): Promise<T> {
  for (let tried = 1; ; tried++) {
    const attempt = new Lifetime()
    const tooLate = attempt.wait(firstPatience * 2 ** (tried - 1)).then(() => {
      throw new Error('The file is stuck on its way')
    })
    try {
      return await Promise.race([ask(attempt.signal), tooLate])
    }
    catch (error) {
      if (tried === tries)
        throw error
    }
    finally {
      attempt.end()
    }
    await breather(failures + tried)
  }
}
