/** Finds pictures that failed to load, because browsers don't retry them. */

/**
 * URLs of the background pictures that are displayed. Needed because Safari doesn't always report which pictures are in
 * its memory.
 */
export const displayedBackgrounds = new Set<string>()

/** From now on, retries each failed picture of the page. */
export function retryPicturesOnError(): void {
  const retriedUrls = new WeakMap<HTMLImageElement, string>()
  addEventListener('error', ({ target: image }) => {
    if (!(image instanceof HTMLImageElement) || retriedUrls.get(image) === image.src)
      return
    const { src } = image
    retriedUrls.set(image, src)
    import('./reloadPictures').then(({ retryPicture }) => retryPicture(src)).catch(() => {})
  }, true)
}
