/** Loads pictures before they are displayed, and keeps displayed pictures in memory. */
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
 * Keeps displayed pictures in memory. Otherwise, browsers forget a picture when no element displays it any more. When
 * the user returns to its screen, the picture would be missing until it is loaded again.
 */
export function keepDisplayedPictures(): void {
  function keepPicture(image: HTMLImageElement) {
    const url = image.getAttribute('src')
    // Avatars aren't in this folder. Keep only the one in the menu, because a teacher may look at hundreds of them.
    if (url && (url.startsWith('./pixi/') || image.closest('aside')))
      preloadPictures(url)
  }
  // Not on `window`, because it doesn't get the `load` events of elements.
  document.addEventListener('load', ({ target }) => target instanceof HTMLImageElement && keepPicture(target), true)
  // Also keep the pictures that have already loaded.
  Array.from(document.images).filter(({ naturalWidth }) => naturalWidth).forEach(keepPicture)
}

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
