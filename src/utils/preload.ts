/** Loads pictures before they are displayed. */
import type { Lifetime } from './lifetime'
import { showLoadingError } from './loadingErrors'
import { loadOnce } from './loadOnce'
import { retryFile, waitBeforeRetry } from './retry'

/** Loaded images by URL. They stay in memory, because then the browser can display the same picture without delay. */
const loadedPictures = new Map<string, Promise<HTMLImageElement>>()

/** Loads a picture with retries (see `retry`). */
export function loadPicture(url: string, earlierFailures: number, maxAttempts?: number, life?: Lifetime): Promise<HTMLImageElement> {
  return retryFile(url, signal => new Promise<HTMLImageElement>((resolve, reject) => {
    const image = new Image()
    image.onload = () => resolve(image)
    image.onerror = reject
    signal.addEventListener('abort', () => image.complete || image.removeAttribute('src'))
    image.src = url
  }), earlierFailures, maxAttempts, life)
}

const loadPictureOnce = (url: string, earlierFailures = 0) => loadOnce(loadedPictures, url, () => loadPicture(url, earlierFailures))

/** Loads pictures in advance. Needed for pictures that are visible for only a moment. */
export const preloadPictures = (...urls: string[]): void => urls.forEach(url => loadPictureOnce(url))

/**
 * Waits until all pictures are loaded, and retries without limit. After several failed attempts, a message shows the
 * reason. The caller must let the user leave the screen during this time.
 */
export async function waitForPictures(life: Lifetime, urls: readonly string[]): Promise<void> {
  for (let failureCount = 0; ;) {
    try {
      return void await life.unlessEnded(Promise.all(urls.map(url => loadPictureOnce(url, failureCount))))
    }
    catch {
      void showLoadingError()
      failureCount += 3
      await waitBeforeRetry(failureCount, life)
    }
  }
}
