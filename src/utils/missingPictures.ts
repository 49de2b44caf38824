import { Lifetime } from './lifetime'
/** Reloads pictures that failed to load, because browsers don't retry them. */
import { loadStyleSheet } from './moduleLoader'

const reloadImage = (image: HTMLImageElement) => image.setAttribute('src', image.getAttribute('src') ?? '')

/** From now on, retries each failed picture of the page once, after one second. */
export function retryFailedPictures() {
  const retriedUrls = new WeakMap<HTMLImageElement, string>()
  addEventListener('error', ({ target: image }) => {
    if (!(image instanceof HTMLImageElement) || retriedUrls.get(image) === image.src)
      return
    retriedUrls.set(image, image.src)
    new Lifetime().runAfter(1000, () => reloadImage(image))
  }, true)
}

/**
 * Reloads all missing pictures after the device is online again. There is no way to detect missing pictures of styles,
 * so all styles with pictures are applied again.
 */
export function reloadMissingPictures() {
  [...document.images].filter(image => image.complete && !image.naturalWidth).forEach(reloadImage)
  for (const element of document.querySelectorAll<HTMLElement>('[style*="url("]'))
    element.style.cssText += ''
  for (const link of document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet]')) {
    // Skip a style sheet that is already being reloaded. This happens if the connection is lost and restored quickly.
    if ((link.nextElementSibling as HTMLLinkElement | null)?.href !== link.href)
      loadStyleSheet(link.href, link).catch(() => {})
  }
}
