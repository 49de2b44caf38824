/** What a school's slow and shaky line makes of all that a page loads: scripts, styles, letters, pictures, sounds and calls. */
import type { Page } from '@playwright/test'
import { createHash } from 'node:crypto'
import { setTimeout as wait } from 'node:timers/promises'
import { seeded } from '../src/utils/random'

/**
 * Holds back what fits until the function that it gives is called:
 *
 *     const release = await holdBack(page, /\.js$/)
 */
export async function holdBack(page: Page, files: string | RegExp) {
  let release = () => {}
  const released = new Promise<void>(resolve => release = resolve)
  await page.route(files, async (route) => {
    await released
    // By then the page may have gone.
    await route.fallback().catch(() => {})
  })
  return release
}

/** Makes an older engine of the browser, which doesn't know a word in any style. */
export async function forgetStyle(page: Page, word: string) {
  await page.route('**/*.css', async (route) => {
    // By then the test may be over.
    const style = await route.fetch().then(response => response.text()).catch(() => '')
    await route.fulfill({ contentType: 'text/css', body: style.replaceAll(word, 'unknown') }).catch(() => {})
  })
}

/** What a school's filter sends in the place of a file, as if all were well. */
export const filtered = { status: 200, contentType: 'text/html', body: '<h1>访问已被拦截</h1>' }

/**
 * From now on a newer program is served. The files of the one that the page runs are gone, but for those that it has; once
 * it is opened anew, all is there again.
 */
export async function replaceProgram(page: Page) {
  let opened = false
  await page.route('**/assets/**', route => opened ? route.fallback() : route.fulfill({ status: 404 }))
  await page.route(/\/(?:student|teacher)\/$/, async (route) => {
    opened ||= route.request().isNavigationRequest()
    if (opened)
      return route.fallback()
    const response = await route.fetch()
    return route.fulfill({ response, body: (await response.text()).replace(/start-.{8}\.js/, 'start-newer.js') })
  })
}

interface Line {
  /** Each file takes its own time, up to so many milliseconds. */
  slowest?: number
  /** The share of what never arrives. */
  lost?: number
  /** The share that the service refuses with a status of 503. */
  refused?: number
  /** All of it, unless it says more. */
  files?: string | RegExp
}

/** The same words draw the same chances, whatever else is drawn before and beside them. */
export const chanceOf = (...words: (string | number)[]) => seeded(createHash('md5').update(words.join(' ')).digest().readInt32LE())

/**
 * Gives everything that is loaded from now on a fate of its own, and another one each time that it is asked for again.
 * The same seed gives the same fates, whatever order things are asked for in and however the program has been built.
 */
export async function shake(page: Page, seed: number, { slowest = 8000, lost = 0.02, refused = 0.02, files = '**' }: Line = {}) {
  const asked = new Map<string, number>()
  const kept = new Set<string>()

  await page.route(files, async (route) => {
    const request = route.request()
    const { pathname } = new URL(request.url())
    // The page itself would be the browser's matter, and what has a name of its own the browser keeps.
    if (request.isNavigationRequest() || kept.has(pathname))
      return route.fallback()
    const name = pathname.replace(/-[\w-]{8}(?=\.\w+$)/, '')
    const time = asked.get(name) ?? 0
    asked.set(name, time + 1)
    const draw = chanceOf(seed, name, time)

    await wait(draw() * slowest)
    const fate = draw()
    if (fate >= lost + refused && pathname.includes('/assets/'))
      kept.add(pathname)
    await (fate < lost ? route.abort() : fate < lost + refused ? route.fulfill({ status: 503 }) : route.fallback()).catch(() => {})
  })
}
