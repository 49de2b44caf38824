/** Reloads pictures that failed to load. Only loaded after the first screen, so that this screen appears sooner. */
import { loadPicture } from './preload'

/**
 * Maximum number of attempts to load a failed picture. They take about five minutes, so that the user can sign in to a
 * public Wi-Fi in the meantime.
 */
const maxAttempts = 10

function reloadImage(image: HTMLImageElement) {
  const address = image.getAttribute('src') ?? ''
  // Otherwise, Safari wouldn't request the same address again.
  image.removeAttribute('src')
  image.setAttribute('src', address)
}

/** Loads a failed picture with retries, and then reloads all missing pictures. */
export async function retryPicture(url: string): Promise<void> {
  await loadPicture(url, 1, maxAttempts)
  reloadMissingPictures()
}

/** Retries a background picture if the browser has saved a web page in its place. */
async function retryWrongBackground(url: string) {
  const savedFile = await fetch(url, { cache: 'only-if-cached', mode: 'same-origin' })
  if (savedFile.headers.get('Content-Type')?.includes('html'))
    await retryPicture(url)
}

/** Checks each background picture that the page has loaded or will load, because these pictures have no error event. */
export function retryWrongBackgrounds(): void {
  new PerformanceObserver((list) => {
    for (const { initiatorType, name: url } of list.getEntries() as PerformanceResourceTiming[]) {
      const isBackground = initiatorType === 'css' && !url.endsWith('.woff2')
      if (isBackground)
        retryWrongBackground(url).catch(() => {})
    }
  }).observe({ type: 'resource', buffered: true })
}

/** Returns all styles that contain a picture: those of elements, and those of the rules in the style sheets. */
function findStylesWithPictures(): CSSStyleDeclaration[] {
  // In a phone app, the page can't read its style sheets. But their pictures are local files, so none is missing.
  const styleSheets = [...document.styleSheets].filter(({ href }) => href?.startsWith('http'))
  const rules = styleSheets.flatMap(({ cssRules }) => [...cssRules])
  const allRules = rules.flatMap(rule => rule instanceof CSSMediaRule ? [...rule.cssRules] : rule)
  const styleRules = allRules.filter(rule => rule instanceof CSSStyleRule)
  const elements = document.querySelectorAll<HTMLElement>('[style]')
  return [...styleRules, ...elements].map(({ style }) => style).filter(({ cssText }) => cssText.includes('url('))
}

/**
 * Reloads all missing pictures. The page can't detect which background pictures are missing, so it applies all styles
 * that contain pictures again.
 */
export function reloadMissingPictures(): void {
  [...document.images].filter(image => image.complete && !image.naturalWidth).forEach(reloadImage)

  // Safari only looks for a background picture again if the element had none in the meantime.
  const withoutBackgrounds = document.createElement('style')
  withoutBackgrounds.textContent = '*, ::before, ::after { background-image: none !important; border-image: none !important }'
  document.head.append(withoutBackgrounds)
  for (const style of findStylesWithPictures())
    style.cssText += ''
  document.body.getBoundingClientRect()
  withoutBackgrounds.remove()
}
