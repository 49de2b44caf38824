/** How much script the sign-in screen takes, and how soon a cheap tablet can use it, beside the least that such a page can be. */
import type { Browser, Page } from '@playwright/test'
import type { AddressInfo } from 'node:net'
import { rmSync } from 'node:fs'
import { serveStatic } from '@hono/node-server/serve-static'
import vue from '@vitejs/plugin-vue'
import { Hono } from 'hono'
import { compress } from 'hono/compress'
import { build } from 'vite'
import { phoneEditions } from '../build'
import { listen } from '../serve'

const kB = (bytes: number) => `${(bytes / 1000).toFixed(1)} kB`

/** A school's slow network. */
const slowLine = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 100_000 }

/** Opens a page at a quarter of the processor's speed, with nothing in the cache, until a part of it shows. */
async function visit(browser: Browser, address: string, part: Parameters<Page['getByRole']>, line?: typeof slowLine) {
  const page = await browser.newPage({ viewport: { width: 1170, height: 540 } })
  const client = await page.context().newCDPSession(page)
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  if (line) {
    await client.send('Network.enable')
    await client.send('Network.emulateNetworkConditions', line)
  }
  const since = Date.now()
  await page.goto(address, { waitUntil: 'commit' })
  await page.getByRole(...part).waitFor()
  const shown = Date.now() - since
  // Fonts and sounds come after the first paint.
  await page.waitForFunction(() => performance.getEntriesByName('first-contentful-paint').length)
  const script = await page.evaluate(() => {
    const [painted] = performance.getEntriesByName('first-contentful-paint')
    const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    return files.filter(file => file.name.endsWith('.js') && file.startTime < painted!.startTime).reduce((sum, file) => sum + file.encodedBodySize, 0)
  })
  await page.close()
  return { shown, script }
}

/** A page that holds only what every page of this kind must hold. */
async function emptyPage(browser: Browser) {
  const folder = '.cache/floor'
  // Without the plugin the framework's developer tools would count too.
  await build({ root: 'scripts/bench/floor', configFile: false, logLevel: 'error', plugins: [vue()], build: { outDir: `../../../${folder}`, emptyOutDir: true } })
  const server = await listen(0, new Hono().use(compress(), serveStatic({ root: folder })))
  const address = `http://localhost:${(server.address() as AddressInfo).port}`
  const { shown, script } = await visit(browser, address, ['button'])
  const { shown: shownSlowly } = await visit(browser, address, ['button'], slowLine)
  server.close()
  rmSync(folder, { recursive: true, force: true })
  return { shown, script, shownSlowly }
}

export async function benchPages(browser: Browser, site: string) {
  const least = await emptyPage(browser)
  for (const edition of phoneEditions) {
    const address = `${site}/${edition}/`
    const { shown, script } = await visit(browser, address, ['button', { name: '登陆' }])
    console.log(`${edition} sign-in: ${kB(script)} of script, compressed (limit 90 kB, an empty page ${kB(least.script)}); usable after ${shown} ms at a quarter of the speed (an empty page ${least.shown} ms)`)
    const first = await visit(browser, address, ['dialog'], slowLine)
    console.log(`${edition} first visit at 1.6 Mbit/s: the policy can be read after ${first.shown} ms (an empty page shows after ${least.shownSlowly} ms)`)
  }
}
