/** Simulates slow and failing requests, for example on the unreliable network connection of a school. */
import type { Page } from '@playwright/test'
import { createHash } from 'node:crypto'
import { setTimeout as wait } from 'node:timers/promises'
import { createSeededRandom } from '../src/utils/random'

/**
 * Pauses all requests whose URL matches the pattern. Returns a function that continues them:
 *
 *     const release = await pauseRequests(page, /\.js$/)
 */
export async function pauseRequests(page: Page, urlPattern: string | RegExp): Promise<() => void> {
  let release = () => {}
  const released = new Promise<void>(resolve => release = resolve)
  await page.route(urlPattern, async (route) => {
    await released
    // Ignore the error that occurs if the page has been closed in the meantime.
    await route.fallback().catch(() => {})
  })
  return release
}

/** Simulates a phone app on Android: there, `fetch` can't read the files of the application, such as its pictures. */
export function simulateAndroidApp(page: Page): Promise<unknown> {
  return page.addInitScript(() => {
    const originalFetch = window.fetch
    window.fetch = async (resource, options) => {
      if (String(resource).includes('pixi/'))
        throw new TypeError('Failed to fetch')
      return originalFetch(resource, options)
    }
  })
}

/** Simulates Safari: it doesn't request a picture again if the new address is the same as the old one. */
export function simulateSafariPictures(page: Page): Promise<unknown> {
  return page.addInitScript(() => {
    const originalSetAttribute = HTMLImageElement.prototype.setAttribute
    HTMLImageElement.prototype.setAttribute = function (name, value) {
      if (name !== 'src' || value !== this.getAttribute('src'))
        originalSetAttribute.call(this, name, value)
    }
  })
}

/**
 * Simulates an older browser that doesn't support a CSS feature, such as the unit `dvh`. Replaces the keyword of this
 * feature in all style sheets. By default, the browser then ignores the declarations that contain it.
 */
export async function disableCssFeature(page: Page, keyword: string, replacement = 'unknown'): Promise<void> {
  await page.addInitScript((keyword) => {
    const originalSupports = CSS.supports as (...condition: string[]) => boolean
    CSS.supports = (...condition: string[]) => !condition.join().includes(keyword) && originalSupports(...condition)
  }, keyword)
  await page.route('**/*.css', async (route) => {
    // Ignore the errors that occur if the test ends while a style sheet is still loading.
    const css = await route.fetch().then(response => response.text()).catch(() => '')
    await route.fulfill({ contentType: 'text/css', body: css.replaceAll(keyword, replacement) }).catch(() => {})
  })
}

/** The reply of a school's web filter that blocks a file: an HTML page instead of the file, with status 200. */
export const webFilterReply = { status: 200, contentType: 'text/html', body: '<h1>访问已被拦截</h1>' }

/**
 * Simulates that a new version of the application is deployed. The open page can't load any more files of its old
 * version. When the page is opened again, all files are available.
 */
export async function simulateNewVersion(page: Page): Promise<void> {
  let isReopened = false
  await page.route('**/assets/**', route => isReopened ? route.fallback() : route.fulfill({ status: 404 }))
  await page.route(/\/(?:student|teacher)\/$/, async (route) => {
    isReopened ||= route.request().isNavigationRequest()
    if (isReopened)
      return route.fallback()
    // The application fetches its own HTML page. A different script name there means that a new version exists.
    const response = await route.fetch()
    return route.fulfill({ response, body: (await response.text()).replace(/start-.{8}\.js/, 'start-newer.js') })
  })
}

/** Returns a source of random numbers. The same seed values always produce the same numbers. */
export const createRandomFromSeedValues = (...seedValues: (string | number)[]): () => number => createSeededRandom(createHash('md5').update(seedValues.join(' ')).digest().readInt32LE())

/**
 * Simulates an unreliable network connection: delays each request by up to 8 s. 2 % of the requests get no reply, and
 * 2 % are refused, but their retry may succeed. With the same seed, the same requests fail in each test run, even if
 * their order changes or the application is built again.
 */
export async function simulateUnreliableConnection(page: Page, seed: number): Promise<void> {
  const requestCounts = new Map<string, number>()
  const cachedPaths = new Set<string>()

  await page.route('**', async (route) => {
    const request = route.request()
    const { pathname } = new URL(request.url())
    // Don't delay the HTML page or let it fail, because the application can't handle this error. The same applies to
    // files in `assets` that are already loaded, because a real browser would take them from its cache.
    if (request.isNavigationRequest() || cachedPaths.has(pathname))
      return route.fallback()
    const nameWithoutHash = pathname.replace(/-[\w-]{8}(?=\.\w+$)/, '')
    const previousRequests = requestCounts.get(nameWithoutHash) ?? 0
    requestCounts.set(nameWithoutHash, previousRequests + 1)
    const getRandom = createRandomFromSeedValues(seed, nameWithoutHash, previousRequests)

    await wait(getRandom() * 8000)
    const outcome = getRandom()
    if (outcome >= 0.04 && pathname.includes('/assets/'))
      cachedPaths.add(pathname)
    await (outcome < 0.02 ? route.abort() : outcome < 0.04 ? route.fulfill({ status: 503 }) : route.fallback()).catch(() => {})
  })
}
