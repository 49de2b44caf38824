/** Reloads pictures that failed to load, because browsers don't retry them. */
import { loadStyleSheet } from './moduleLoader'
import { loadPicture } from './preload'

/** Enough for five minutes, so that the user can sign in to a Wi-Fi in the meantime. */
const maxAttempts = 10

function reloadImage(image: HTMLImageElement) {
  const address = image.getAttribute('src') ?? ''
  // Otherwise, Safari wouldn't request the same address again.
  image.removeAttribute('src')
  image.setAttribute('src', address)
}

/** Loads a failed picture with retries. */
async function retryPicture(image: HTMLImageElement) {
  const { src } = image
  await loadPicture(src, 1, maxAttempts)
  // The page may show another picture by now.
  if (image.src === src)
    reloadImage(image)
}

/** From now on, retries each failed picture of the page. */
export function retryPicturesOnError(): void {
  const retriedUrls = new WeakMap<HTMLImageElement, string>()
  addEventListener('error', ({ target: image }) => {
    if (!(image instanceof HTMLImageElement) || retriedUrls.get(image) === image.src)
      return
    retriedUrls.set(image, image.src)
    retryPicture(image).catch(() => {})
  }, true)
}

/**
 * Reloads all missing pictures. Called when the device is online again. Missing background pictures can't be detected,
 * so all styles that may contain pictures are applied again. The style sheets come from the browser's cache.
 */
export function reloadMissingPictures(): void {
  [...document.images].filter(image => image.complete && !image.naturalWidth).forEach(reloadImage)
  for (const element of document.querySelectorAll<HTMLElement>('[style*="url("]'))
    element.style.cssText += ''
  for (const link of document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet]')) {
    // Skip a style sheet that is already being reloaded. This happens if the connection is lost and restored quickly.
    if ((link.nextElementSibling as HTMLLinkElement | null)?.href !== link.href)
      loadStyleSheet(link.href, link).catch(() => {})
  }
}
