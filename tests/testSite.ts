/**
 * Starts a new web server for each browser test. The server contains both editions, the test pages, and a training
 * service with new demonstration data.
 */
import type { APIResponse, BrowserContext, Locator, Page } from '@playwright/test'
import type { AddressInfo } from 'node:net'
import type { SimulatedFailure } from '../service/testRoutes'
import { mkdtempSync } from 'node:fs'
import { join } from 'node:path'
import { serveStatic } from '@hono/node-server/serve-static'
import { test as base, expect } from '@playwright/test'
import { Hono } from 'hono'
import { createProductionSite, startHttpServer } from '../scripts/serve'
import { createService } from '../service'
import { testPagesFolder } from './buildTestPages'

export { expect } from '@playwright/test'

/** Creates a site with both editions, the test pages and a training service that stores its data in a file. */
export function createTestSite(serviceDataFile: string): Hono {
  const site = new Hono()
  site.get('/pixi/*', serveStatic({ root: 'public' }))
  for (const path of ['/tests/*', '/assets/*'])
    site.get(path, serveStatic({ root: testPagesFolder }))
  return site.route('/', createProductionSite(createService({ dataFile: serviceDataFile, testing: true })))
}

/**
 * A public Wi-Fi between the browser and the site. Until the user has signed in, it answers each request with its own web
 * page, which the browser may save. `page.route` can't simulate this, because it turns off the browser's cache.
 */
interface Wifi { isSignedIn: boolean }

export const test = base.extend<{ site: string, wifi: Wifi, unhandledErrors: void }>({
  // eslint-disable-next-line no-empty-pattern -- Playwright reads the names of the fixtures from this pattern
  wifi: ({}, use) => use({ isSignedIn: true }),
  site: async ({ wifi }, use) => {
    // Don't delete this folder after the test, because the service may still write to it. It is deleted with
    // `testPagesFolder` after all tests.
    const folder = mkdtempSync(join(testPagesFolder, 'site-'))
    const site = new Hono()
    site.use(async (context, next) => {
      if (!wifi.isSignedIn)
        return context.html('请登录', 200, { 'Last-Modified': 'Mon, 01 Jan 2024 00:00:00 GMT' })
      await next()
    })
    site.route('/', createTestSite(join(folder, 'service.sqlite')))
    const server = await startHttpServer(0, site, 'localhost')
    await use(`http://localhost:${(server.address() as AddressInfo).port}`)
    server.closeAllConnections()
    server.close()
  },
  baseURL: ({ site }, use) => use(site),
  /** Fails each test in which a page has an error that the application doesn't handle. */
  unhandledErrors: [async ({ browser }, use) => {
    const errors: string[] = []
    function recordErrors(context: BrowserContext) {
      context.on('weberror', (webError) => {
        const { stack, message } = webError.error()
        errors.push(stack || message)
      })
    }
    browser.on('context', recordErrors)
    await use()
    browser.off('context', recordErrors)
    expect(errors).toEqual([])
  }, { auto: true }],
})

/** Makes the next call of a service path fail or wait. `servicePath` is the end of the path: "/homework/save". */
export function simulateFailure(page: Page, servicePath: string, failure: Omit<SimulatedFailure, 'path'>): Promise<APIResponse> {
  return page.request.post('/api/_next', { data: { path: servicePath, ...failure } satisfies SimulatedFailure })
}

export const button = (page: Page, name: string): Locator => page.getByRole('button', { name, exact: true })

/** Waits until an element can be tapped, because the page ignores taps just after a change. */
export const waitUntilTappable = (element: Locator): Promise<void> => element.click({ trial: true })

/**
 * Finds a visible message (toast) by its text. Ignores messages that are fading out, because they never disappear while
 * a test has stopped the page's clock.
 */
export const findMessage = (page: Page, text: string): Locator => page.locator('[role=alert]:not(.el-message-fade-leave-active)').getByText(text, { exact: true }).first()

export const expectMessage = (page: Page, text: string): Promise<void> => expect(findMessage(page, text)).toBeVisible()
