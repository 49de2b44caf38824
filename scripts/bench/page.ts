/** How much script the sign-in screen takes, and how soon a cheap tablet can use it. */
import type { Browser } from '@playwright/test'
import { rmSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import { build } from 'vite'
import { phoneEditions } from '../build'

const kB = (bytes: number) => `${(bytes / 1000).toFixed(1)} kB`

/** The script of a page that holds only what every page of this kind must hold. */
async function floor() {
  const outDir = '.cache/floor'
  const { output } = await build({ root: 'scripts/bench/floor', configFile: false, logLevel: 'error', build: { outDir: `../../../${outDir}`, emptyOutDir: true } }) as { output: { type: string, code?: string, isEntry?: boolean }[] }
  rmSync(outDir, { recursive: true, force: true })
  return output.filter(file => file.type === 'chunk').reduce((sum, file) => sum + gzipSync(file.code!).length, 0)
}

/** Opens an edition's sign-in at a quarter of the processor's speed, with nothing in the cache. */
async function signIn(browser: Browser, address: string) {
  const page = await browser.newPage({ viewport: { width: 1170, height: 540 } })
  const client = await page.context().newCDPSession(page)
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const since = Date.now()
  await page.goto(address)
  await page.getByRole('button', { name: '登陆' }).waitFor()
  const usable = Date.now() - since
  // Fonts and sounds come after the first paint.
  const size = await page.evaluate(() => {
    const [painted] = performance.getEntriesByName('first-contentful-paint')
    const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    return files.filter(file => file.name.endsWith('.js') && file.startTime < painted!.startTime).reduce((sum, file) => sum + file.encodedBodySize, 0)
  })
  await page.close()
  return { size, usable }
}

/** What a school's slow network and a cheap tablet make of a first visit: how soon the policy can be read. */
async function firstVisit(browser: Browser, address: string) {
  const page = await browser.newPage({ viewport: { width: 1170, height: 540 } })
  const client = await page.context().newCDPSession(page)
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await client.send('Network.enable')
  await client.send('Network.emulateNetworkConditions', { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 100_000 })
  const since = Date.now()
  await page.goto(address, { waitUntil: 'commit' })
  await page.getByRole('dialog').waitFor()
  const readable = Date.now() - since
  await page.close()
  return readable
}

export async function benchPages(browser: Browser, site: string) {
  const least = await floor()
  for (const edition of phoneEditions) {
    const { size, usable } = await signIn(browser, `${site}/${edition}/`)
    console.log(`${edition} sign-in: ${kB(size)} of script, compressed (an empty page ${kB(least)}, limit 90 kB); usable after ${usable} ms at a quarter of the speed`)
    console.log(`${edition} first visit at 1.6 Mbit/s: the policy can be read after ${await firstVisit(browser, `${site}/${edition}/`)} ms`)
  }
}
