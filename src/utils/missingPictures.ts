/**
 * A browser asks for a picture once. What couldn't come without a line is asked for again here: the pictures of the page,
 * and those of its styles, which nobody can see fail. Styles are read anew for them, from the browser's own store.
 */
export function fetchMissingPictures() {
  for (const image of document.images) {
    if (image.complete && !image.naturalWidth)
      image.setAttribute('src', image.getAttribute('src') ?? '')
  }
  for (const element of document.querySelectorAll<HTMLElement>('[style*="url("]'))
    element.style.cssText += ''
  for (const sheet of document.querySelectorAll('link[rel=stylesheet]')) {
    const again = sheet.cloneNode() as Element
    // The line may come and go: one that is being read already is enough.
    if (sheet.nextElementSibling?.isEqualNode(again))
      continue
    again.addEventListener('load', () => sheet.remove(), { once: true })
    again.addEventListener('error', () => again.remove(), { once: true })
    sheet.after(again)
  }
}
