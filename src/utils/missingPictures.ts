/** A browser asks for a picture once. What got lost on a shaky line, or couldn't come without one, is asked for again here. */
import { readStyle } from './lateFiles'
import { Lifetime } from './lifetime'

const askAgain = (image: HTMLImageElement) => image.setAttribute('src', image.getAttribute('src') ?? '')

/** Gives each picture of the page a second try. */
export function followPictures() {
  const lost = new WeakMap<HTMLImageElement, string>()
  addEventListener('error', ({ target: image }) => {
    if (!(image instanceof HTMLImageElement) || lost.get(image) === image.src)
      return
    lost.set(image, image.src)
    new Lifetime().after(1000, () => askAgain(image))
  }, true)
}

/**
 * When the line is back: the pictures of the page, and those of its styles, which nobody can see fail. Styles are read anew
 * for them, from the browser's own store.
 */
export function fetchMissingPictures() {
  [...document.images].filter(image => image.complete && !image.naturalWidth).forEach(askAgain)
  for (const element of document.querySelectorAll<HTMLElement>('[style*="url("]'))
    element.style.cssText += ''
  for (const sheet of document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet]')) {
    // The line may come and go: one that is being read already is enough.
    if ((sheet.nextElementSibling as HTMLLinkElement | null)?.href !== sheet.href)
      readStyle(sheet.href, sheet).catch(() => {})
  }
}
