/** Every test gets both editions, the tests' own pages, and a training service with new demonstration data. */
import type { Page } from '@playwright/test'
import type { AddressInfo } from 'node:net'
import type { Mishap } from '../service/testDoor'
import { mkdtempSync } from 'node:fs'
import { join } from 'node:path'
import { serveStatic } from '@hono/node-server/serve-static'
import { test as base, expect } from '@playwright/test'
import { Hono } from 'hono'
import { editions, listen } from '../scripts/serve'
import { createService } from '../service'
import { pagesFolder } from './pages'

export { expect } from '@playwright/test'

/** The whole site, keeping its data in the given file. */
export function siteFor(dataFile: string) {
  const site = new Hono()
  site.get('/pixi/*', serveStatic({ root: 'public' }))
  for (const path of ['/tests/*', '/assets/*'])
    site.get(path, serveStatic({ root: pagesFolder }))
  return site.route('/', editions(createService({ dataFile, testing: true })))
}

export const test = base.extend<{ site: string }>({
  // eslint-disable-next-line no-empty-pattern -- the runner reads the names between the braces
  site: async ({}, use) => {
    // Goes with the pages at the end of the run: the service may still write what the test did last.
    const folder = mkdtempSync(join(pagesFolder, 'site-'))
    const server = await listen(0, siteFor(join(folder, 'service.json')))
    await use(`http://localhost:${(server.address() as AddressInfo).port}`)
    server.closeAllConnections()
    server.close()
  },
  baseURL: ({ site }, use) => use(site),
})

/** What the service will do to the next call of a path. */
export function mishap(page: Page, path: string, what: Omit<Mishap, 'path'>) {
  return page.request.post('/api/_next', { data: { path, ...what } satisfies Mishap })
}

/** What the program says now. The same words may still be fading away from before, and do so for as long as the page's clock stands. */
export const saying = (page: Page, text: string) => page.locator('[role=alert]:not(.el-message-fade-leave-active)').getByText(text, { exact: true }).first()

export const told = (page: Page, text: string) => expect(saying(page, text)).toBeVisible()
