/** Reloads pictures that failed to load, because browsers don't retry them. */
import { Lifetime } from './lifetime'
import { loadStyleSheet } from './moduleLoader'

function reloadImage(image: HTMLImageElement) {
  const address = image.getAttribute('src') ?? ''
  // Otherwise, Safari wouldn't request the same address again.
  image.removeAttribute('src')
  image.setAttribute('src', address)
}

/** From now on, retries each failed picture of the page once, after one second. */
export function retryPicturesOnError(): void {
  const retriedUrls = new WeakMap<HTMLImageElement, string>()
  addEventListener('error', ({ target: image }) => {
    if (!(image instanceof HTMLImageElement) || retriedUrls.get(image) === image.src)
      return
    retriedUrls.set(image, image.src)
    new Lifetime().runAfter(1000, () => reloadImage(image))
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
