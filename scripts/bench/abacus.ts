/** What a demonstration on the abacus costs: script in every frame, and what many of them leave behind. */
import type { Browser } from '@playwright/test'
import { liveObjects, scriptTime } from './cost'

interface Shown {
  abacus: { parse: (expression: string) => Promise<void>, reset: () => void }
  inputs: { value: { speed: number } }
  heard: unknown[]
}

export async function benchAbacus(browser: Browser, site: string) {
  const page = await browser.newPage({ viewport: { width: 1170, height: 540 } })
  await page.goto(`${site}/tests/abacus/index.html?show=PAbacus&speed=0.8`)
  await page.waitForFunction(() => 'abacus' in window)
  await page.waitForLoadState('networkidle')
  const client = await page.context().newCDPSession(page)
  // Only the time that the page itself had the processor.
  await client.send('Performance.enable', { timeDomain: 'threadTicks' })

  /** The result is the number of frames. */
  const demonstrate = (expression: string) => page.evaluate(async (expression) => {
    const { abacus, heard } = window as unknown as Shown
    heard.length = 0
    const state = { frames: 0, ended: false }
    abacus.reset()
    void abacus.parse(expression).then(() => state.ended = true)
    for (; !state.ended; state.frames++)
      await new Promise(resolve => requestAnimationFrame(resolve))
    return state.frames
  }, expression)

  await demonstrate('1234+5678')
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const before = await scriptTime(client)
  const frames = await demonstrate('1234+5678')
  const perFrame = (await scriptTime(client) - before) / frames
  await client.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  console.log(`demonstration on the abacus: ${perFrame.toFixed(1)} ms of script a frame at a quarter of the speed (a frame has 16.7 ms)`)

  await page.evaluate(() => (window as unknown as Shown).inputs.value.speed = 0.01)
  await demonstrate('6+7')
  const first = await liveObjects(client)
  for (let round = 1; round < 100; round++)
    await demonstrate('6+7')
  console.log(`what it leaves in memory: ${first} objects after the first, ${await liveObjects(client)} after the hundredth`)
  await page.close()
}
