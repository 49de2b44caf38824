/** How much script the sign-in screen takes, and how soon a cheap tablet can use it. */
import type { Browser } from '@playwright/test'
import { rmSync } from 'node:fs'
import process from 'node:process'
import { gzipSync } from 'node:zlib'
import { chromium } from '@playwright/test'
import { build } from 'vite'
import { phoneEditions } from '../build'

const port = 4398
const kB = (bytes: number) => `${(bytes / 1000).toFixed(1)} kB`

/** The script of a page that holds only what every page of this kind must hold. */
async function floor() {
  const outDir = '.cache/floor'
  const { output } = await build({ root: 'scripts/bench/floor', configFile: false, logLevel: 'error', build: { outDir: `../../../${outDir}`, emptyOutDir: true } }) as { output: { type: string, code?: string, isEntry?: boolean }[] }
  rmSync(outDir, { recursive: true, force: true })
  return output.filter(file => file.type === 'chunk').reduce((sum, file) => sum + gzipSync(file.code!).length, 0)
}

/** Opens an edition's sign-in at a quarter of the processor's speed, with nothing in the cache. */
async function signIn(browser: Browser, edition: string) {
  const context = await browser.newContext({ viewport: { width: 1170, height: 540 } })
  const page = await context.newPage()
  const scripts: Promise<number>[] = []
  page.on('response', (response) => {
    if (response.url().endsWith('.js'))
      scripts.push(response.body().then(body => gzipSync(body).length))
  })
  const client = await context.newCDPSession(page)
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const since = Date.now()
  await page.goto(`http://localhost:${port}/${edition}/`)
  await page.getByRole('button', { name: /登/ }).first().waitFor()
  const usable = Date.now() - since
  await page.waitForLoadState('networkidle')
  const size = (await Promise.all(scripts)).reduce((sum, one) => sum + one, 0)
  await context.close()
  return { size, usable }
}

export async function benchPages() {
  const least = await floor()
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM || undefined })
  for (const edition of phoneEditions) {
    const { size, usable } = await signIn(browser, edition)
    console.log(`${edition} sign-in: ${kB(size)} of script, compressed (floor ${kB(least)}, limit 90 kB); usable after ${usable} ms at a quarter of the speed`)
  }
  await browser.close()
}
