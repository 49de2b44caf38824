/** Reloads pictures that failed to load. Only loaded after the first screen, so that this screen appears sooner. */
import { Lifetime } from './lifetime'
import { loadPicture } from './preload'

/**
 * Maximum number of attempts to load a failed picture. They take about five minutes, so that the user can sign in to a
 * public Wi-Fi in the meantime.
 */
const maxAttempts = 10

/** The lifetimes of all running retries, by the URL of the picture. */
const runningRetries = new Map<string, Lifetime>()

const findMissingImages = () => [...document.images].filter(({ src, complete, naturalWidth }) => src && complete && !naturalWidth)

/**
 * Loads a failed picture with retries, and then displays it everywhere. Does nothing if the picture is already being
 * retried, because many elements can show the same picture.
 */
export async function retryPicture(url: string): Promise<void> {
  if (runningRetries.has(url))
    return
  const life = new Lifetime()
  runningRetries.set(url, life)
  life.onEnd(() => runningRetries.delete(url))
  try {
    await loadPicture(url, 1, maxAttempts, life)
    findMissingImages().filter(({ src }) => src === url).forEach(reloadImage)
    reapplyStyles(findStylesWithPictures().filter(style => getPictureUrls(style).includes(url)))
  }
  finally {
    life.end()
  }
}

/** Retries each background picture that fails to load from now on, or that has already failed. */
export function retryFailedBackgrounds(): void {
  new PerformanceObserver((list) => {
    for (const { initiatorType, name: url } of list.getEntries() as PerformanceResourceTiming[]) {
      const isBackground = initiatorType === 'css' && !url.endsWith('.woff2')
      if (!isBackground)
        continue
      // Backgrounds have no error event, but images have one. If the background has been loaded, the browser takes the
      // image from its memory.
      const image = new Image()
      image.onerror = () => retryPicture(url).catch(() => {})
      image.src = url
    }
  }).observe({ type: 'resource', buffered: true })
}

/** Starts new attempts for all missing pictures. Called when the device is online again. */
export function reloadMissingPictures(): void {
  const missingUrls = new Set([...runningRetries.keys(), ...findMissingImages().map(({ src }) => src)])
  runningRetries.forEach(life => life.end())
  missingUrls.forEach(url => retryPicture(url).catch(() => {}))
  reapplyStyles(findStylesWithPictures().filter(style => !getPictureUrls(style).every(isInMemory)))
}

function reloadImage(image: HTMLImageElement) {
  const address = image.getAttribute('src') ?? ''
  // Otherwise, Safari wouldn't request the same address again.
  image.removeAttribute('src')
  image.setAttribute('src', address)
}

/** Returns all styles that contain a picture: those of elements, and those of the rules in the style sheets. */
function findStylesWithPictures(): CSSStyleDeclaration[] {
  // In a phone app, the page can't read its style sheets. But their pictures are local files, so none is missing.
  const styleSheets = [...document.styleSheets].filter(({ href }) => href?.startsWith('http'))
  const rules = styleSheets.flatMap(({ cssRules }) => [...cssRules])
  const allRules = rules.flatMap(rule => rule instanceof CSSMediaRule ? [...rule.cssRules] : rule)
  const styleRules = allRules.filter(rule => rule instanceof CSSStyleRule)
  const elements = document.querySelectorAll<HTMLElement>('[style]')
  return [...styleRules, ...elements].map(({ style }) => style).filter(style => getPictureUrls(style).length)
}

/** Matches the address of a picture file. Addresses that contain the picture itself begin with "data:". */
const pictureAddress = /url\("(?!data:)(.*?)"\)/g

function getPictureUrls({ cssText, parentRule }: CSSStyleDeclaration): string[] {
  const baseUrl = parentRule?.parentStyleSheet?.href ?? document.baseURI
  return [...cssText.matchAll(pictureAddress)].map(([, address]) => new URL(address!, baseUrl).href)
}

/** Returns whether the browser has this picture in its memory. This is true for all pictures on the screen. */
function isInMemory(url: string): boolean {
  const image = new Image()
  // Otherwise, the browser would load the picture now.
  image.loading = 'lazy'
  image.src = url
  return image.complete
}

/** Makes the browser load the missing pictures of these styles again. */
function reapplyStyles(styles: CSSStyleDeclaration[]) {
  const originalTexts = styles.map(({ cssText }) => cssText)
  // Safari only looks for a picture again if the element had none in the meantime.
  for (const style of styles)
    style.cssText = style.cssText.replace(pictureAddress, 'none')
  document.body.getBoundingClientRect()
  styles.forEach((style, index) => style.cssText = originalTexts[index]!)
}
