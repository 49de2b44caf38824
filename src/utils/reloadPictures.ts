/** Reloads pictures that failed to load. Only loaded after the first screen, so that this screen appears sooner. */
import { Lifetime } from './lifetime'
import { displayedBackgrounds } from './missingPictures'
import { loadPicture } from './preload'

/**
 * Maximum number of attempts to load a failed picture. They take about five minutes, so that the user can sign in to a
 * public Wi-Fi in the meantime.
 */
const maxAttempts = 10

/**
 * In ms. Many elements can show the same picture and fail at the same time. So a retry that is younger than this isn't
 * replaced. An older retry has longer pauses between its attempts. So a new retry replaces it when the picture is missing
 * on another screen, or when the device is online again.
 */
const minAgeToReplaceRetry = 2000

/** The running retries by the URL of the picture. */
const runningRetries = new Map<string, { life: Lifetime, getAge: () => number }>()

/**
 * Loads a failed picture with retries, and then displays it everywhere. If `earlierFailures` is 0, the first attempt can
 * take the picture from the browser's cache.
 */
export async function retryPicture(url: string, earlierFailures = 1): Promise<void> {
  const runningRetry = runningRetries.get(url)
  if (runningRetry && runningRetry.getAge() < minAgeToReplaceRetry)
    return
  runningRetry?.life.end()
  const life = new Lifetime()
  runningRetries.set(url, { life, getAge: life.startStopwatch() })
  life.onEnd(() => runningRetries.delete(url))
  try {
    await loadPicture(url, earlierFailures, maxAttempts, life)
    displayPicture(url)
  }
  finally {
    life.end()
  }
}

const findMissingImages = () => [...document.images].filter(({ src, complete, naturalWidth }) => src && complete && !naturalWidth)

/** Displays a picture that can be loaded now. Also loads the other missing pictures again, because the network works. */
function displayPicture(url: string) {
  findMissingImages().forEach(reloadImage)
  reapplyStyles(style => getPictureUrls(style).includes(url) || hasMissingPicture(style))
}

/** Retries each background picture that fails to load from now on, or that has already failed. */
export function retryFailedBackgrounds(): void {
  /**
   * Backgrounds that were displayed again. This is done only once for each, because it causes another request if the
   * browser's cache is turned off. Otherwise, these requests would never end.
   */
  const redisplayedUrls = new Set<string>()
  const isChromium = navigator.userAgent.includes('Chrome/')
  new PerformanceObserver((list) => {
    for (const { initiatorType, name } of list.getEntries() as PerformanceResourceTiming[]) {
      // `reapplyStyles` adds a fragment, such as #2, to the address.
      const url = name.split('#')[0]!
      const isBackground = initiatorType === 'css' && !url.endsWith('.woff2')
      if (!isBackground)
        continue
      // Backgrounds have no error event, but images have one.
      const image = new Image()
      image.onerror = () => retryPicture(url).catch(() => {})
      image.src = url
      const wasInMemory = image.complete
      image.onload = () => {
        displayedBackgrounds.add(url)
        // The background has failed, but now the picture can be loaded. In Safari, this isn't certain (see `isInMemory`).
        const isBackgroundMissing = isChromium && !wasInMemory
        if (!isBackgroundMissing || redisplayedUrls.has(url))
          return
        redisplayedUrls.add(url)
        displayPicture(url)
      }
    }
  }).observe({ type: 'resource', buffered: true })
}

/** Loads all missing pictures again. Called when the device is online again. */
export function reloadMissingPictures(): void {
  const missingImages = findMissingImages()
  const missingUrls = new Set([...runningRetries.keys(), ...missingImages.map(({ src }) => src)])
  missingUrls.forEach(url => retryPicture(url, 0).catch(() => {}))
  // Most pictures can be loaded now, so don't wait for the next attempt of a running retry.
  missingImages.forEach(reloadImage)
  reapplyStyles(hasMissingPicture)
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

/**
 * Matches the address of a picture file. Addresses that contain the picture itself begin with "data:". If a style uses
 * variables, its addresses have no quotes, and Safari adds backslashes.
 */
const pictureAddress = /url\((?!"?data:)"?(.*?)(?:\\?#\d+)?"?\)/g

function getPictureUrls({ cssText, parentRule }: CSSStyleDeclaration): string[] {
  const baseUrl = parentRule?.parentStyleSheet?.href ?? document.baseURI
  return [...cssText.matchAll(pictureAddress)].map(([, address]) => new URL(address!.replaceAll('\\', ''), baseUrl).href)
}

/**
 * Returns whether the browser has this picture in its memory. This is true for all pictures on the screen, except in
 * Safari if the server was asked whether the saved picture is still up to date.
 */
function isInMemory(url: string): boolean {
  const image = new Image()
  // Otherwise, the browser would load the picture now.
  image.loading = 'lazy'
  image.src = url
  const isLoaded = image.complete
  // Otherwise, Chromium would report the next request for this background as the request of an image, and
  // `retryFailedBackgrounds` would ignore it.
  image.removeAttribute('src')
  return isLoaded
}

function hasMissingPicture(style: CSSStyleDeclaration): boolean {
  return !getPictureUrls(style).every(url => displayedBackgrounds.has(url) || isInMemory(url))
}

/** Number of calls of `reapplyStyles`. */
let reapplyCount = 0

/** Makes the browser load the missing pictures of the selected styles again. */
function reapplyStyles(isSelected: (style: CSSStyleDeclaration) => boolean) {
  reapplyCount++
  // Safari and some versions of Chromium don't request a missing picture again while its address stays the same.
  for (const style of findStylesWithPictures().filter(isSelected))
    style.cssText = style.cssText.replace(pictureAddress, `url("$1#${reapplyCount}")`)
}
