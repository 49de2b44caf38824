/** Measures the games on a slow device: loading time, script time per frame, and objects that remain in memory. */
import type { Browser } from '@playwright/test'
import { games } from '../../src/components/classroom/game'
import { signIn } from '../../tests/signIn'
import { countObjectsInMemory, getScriptMilliseconds } from './pageMetrics'

export async function printGameBenchmark(browser: Browser, siteUrl: string): Promise<void> {
  const page = await browser.newPage({ baseURL: siteUrl, viewport: { width: 1170, height: 540 } })
  await signIn(page, 'student1', 'student/intellectGame')
  // The list of games loads shared files in the background. Wait for them, as a child does who looks at the list first.
  await page.waitForLoadState('networkidle')
  const client = await page.context().newCDPSession(page)
  await client.send('Performance.enable', { timeDomain: 'threadTicks' })
  const getGameButton = (title: string) => page.getByRole('button', { name: title, exact: true })
  const closeButton = page.getByRole('button', { name: '关闭', exact: true })

  /** Opens a game, and returns after how many milliseconds it is shown. */
  async function openGame(title: string) {
    await getGameButton(title).click()
    const start = Date.now()
    await closeButton.waitFor()
    return Date.now() - start
  }
  async function closeGame(title: string) {
    await closeButton.click()
    await getGameButton(title).waitFor()
  }

  for (const { title } of games.filter(({ tile }) => tile)) {
    await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    const loadingTime = await openGame(title)
    const before = await getScriptMilliseconds(client)
    const frames = 120
    await page.evaluate(async (frames) => {
      for (let frame = 0; frame < frames; frame++)
        await new Promise(resolve => requestAnimationFrame(resolve))
    }, frames)
    const perFrame = (await getScriptMilliseconds(client) - before) / frames
    await client.send('Emulation.setCPUThrottlingRate', { rate: 1 })
    await closeGame(title)
    console.log(`${title}: shown after ${loadingTime} ms with a 4 times slower processor (limit 1000 ms), ${perFrame.toFixed(1)} ms of script per frame (limit 16.7 ms)`)
  }

  const { title } = games[0]!
  const objectCounts: number[] = []
  for (let round = 0; round < 20; round++) {
    await openGame(title)
    await closeGame(title)
    objectCounts.push(await countObjectsInMemory(client))
  }
  console.log(`objects in memory: ${objectCounts[0]} after the first game, ${objectCounts.at(-1)} after the twentieth`)
  await page.close()
}
