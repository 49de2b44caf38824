/** Measures demonstrations on the abacus: script time per frame, and objects that remain in memory afterwards. */
import type { Browser } from '@playwright/test'
import { countObjectsInMemory, getScriptMilliseconds } from './pageMetrics'

/** Global variables of the test page `tests/abacus/index.html`. */
interface TestPageWindow {
  abacus: { parse: (expression: string) => Promise<void>, reset: () => void }
  inputs: { value: { speed: number } }
  heard: unknown[]
}

export async function printAbacusBenchmark(browser: Browser, siteUrl: string): Promise<void> {
  const page = await browser.newPage({ viewport: { width: 1170, height: 540 } })
  await page.goto(`${siteUrl}/tests/abacus/index.html?show=PAbacus&speed=0.8`)
  await page.waitForFunction(() => 'abacus' in window)
  await page.waitForLoadState('networkidle')
  const client = await page.context().newCDPSession(page)
  // Count only the processor time of the page, not the time during which other programs run.
  await client.send('Performance.enable', { timeDomain: 'threadTicks' })

  /** Runs a demonstration and returns the number of animation frames. */
  const runDemonstration = (expression: string) => page.evaluate(async (expression) => {
    const { abacus, heard } = window as unknown as TestPageWindow
    heard.length = 0
    const state = { frames: 0, ended: false }
    abacus.reset()
    void abacus.parse(expression).then(() => state.ended = true)
    for (; !state.ended; state.frames++)
      await new Promise(resolve => requestAnimationFrame(resolve))
    return state.frames
  }, expression)

  await runDemonstration('1234+5678')
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const before = await getScriptMilliseconds(client)
  const frames = await runDemonstration('1234+5678')
  const perFrame = (await getScriptMilliseconds(client) - before) / frames
  await client.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  console.log(`demonstration on the abacus: ${perFrame.toFixed(1)} ms of script per frame with a 4 times slower processor (limit 16.7 ms)`)

  await page.evaluate(() => (window as unknown as TestPageWindow).inputs.value.speed = 0.01)
  await runDemonstration('6+7')
  const objectsAfterFirst = await countObjectsInMemory(client)
  for (let round = 1; round < 100; round++)
    await runDemonstration('6+7')
  console.log(`objects in memory: ${objectsAfterFirst} after the first demonstration, ${await countObjectsInMemory(client)} after the hundredth`)
  await page.close()
}
