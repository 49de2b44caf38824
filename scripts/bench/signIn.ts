/** Measures the script size and the loading time of the sign-in screen, and compares them with an almost empty page. */
import type { Browser, Page } from '@playwright/test'
import type { AddressInfo } from 'node:net'
import { rmSync } from 'node:fs'
import { serveStatic } from '@hono/node-server/serve-static'
import vue from '@vitejs/plugin-vue'
import { Hono } from 'hono'
import { compress } from 'hono/compress'
import { build } from 'vite'
import { phoneEditions } from '../build'
import { startHttpServer } from '../serve'

const formatSize = (bytes: number) => `${(bytes / 1000).toFixed(1)} kB`

/** The slow network of a school. Latency in ms, throughput in bytes per second. */
const slowNetwork = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 100_000 }

/**
 * Opens a page with a slow processor and an empty cache. Returns after how many milliseconds an element is visible, and
 * how many bytes of script were requested before the first paint.
 */
async function measurePage(browser: Browser, address: string, element: Parameters<Page['getByRole']>, network?: typeof slowNetwork) {
  const page = await browser.newPage({ viewport: { width: 1170, height: 540 } })
  const client = await page.context().newCDPSession(page)
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  if (network) {
    await client.send('Network.enable')
    await client.send('Network.emulateNetworkConditions', network)
  }
  const start = Date.now()
  await page.goto(address, { waitUntil: 'commit' })
  await page.getByRole(...element).waitFor()
  const shown = Date.now() - start
  // Scripts that are requested after the first paint don't count.
  await page.waitForFunction(() => performance.getEntriesByName('first-contentful-paint').length)
  const script = await page.evaluate(() => {
    const [firstPaint] = performance.getEntriesByName('first-contentful-paint')
    const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    return files.filter(file => file.name.endsWith('.js') && file.startTime < firstPaint!.startTime).reduce((sum, file) => sum + file.encodedBodySize, 0)
  })
  await page.close()
  return { shown, script }
}

/** Builds and measures an almost empty page. It contains only the libraries that our application can't do without. */
async function measureEmptyPage(browser: Browser) {
  const folder = '.cache/floor'
  // The plugin removes Vue's developer tools from the build. Otherwise their size would count too.
  await build({ root: 'scripts/bench/emptyPage', configFile: false, logLevel: 'error', plugins: [vue()], build: { outDir: `../../../${folder}`, emptyOutDir: true } })
  const server = await startHttpServer(0, new Hono().use(compress(), serveStatic({ root: folder })), 'localhost')
  const address = `http://localhost:${(server.address() as AddressInfo).port}`
  const { shown, script } = await measurePage(browser, address, ['button'])
  const { shown: shownSlowly } = await measurePage(browser, address, ['button'], slowNetwork)
  server.close()
  rmSync(folder, { recursive: true, force: true })
  return { shown, script, shownSlowly }
}

export async function printSignInBenchmark(browser: Browser, siteUrl: string): Promise<void> {
  const emptyPage = await measureEmptyPage(browser)
  for (const edition of phoneEditions) {
    const address = `${siteUrl}/${edition}/`
    const { shown, script } = await measurePage(browser, address, ['button', { name: '登陆' }])
    console.log(`${edition} sign-in: ${formatSize(script)} of compressed script (limit 90 kB, empty page ${formatSize(emptyPage.script)}); shown after ${shown} ms with a 4 times slower processor (empty page ${emptyPage.shown} ms)`)
    const firstVisit = await measurePage(browser, address, ['dialog'], slowNetwork)
    console.log(`${edition} first visit at 1.6 Mbit/s: privacy policy shown after ${firstVisit.shown} ms (empty page ${emptyPage.shownSlowly} ms)`)
  }
}
