/** How soon a game shows on a cheap tablet, what its frames cost, and what many visits leave behind. */
import type { Browser } from '@playwright/test'
import { games } from '../../src/components/classroom/game'
import { signIn } from '../../tests/signIn'
import { liveObjects, scriptTime } from './cost'

export async function benchGames(browser: Browser, site: string) {
  const page = await browser.newPage({ baseURL: site, viewport: { width: 1170, height: 540 } })
  await signIn(page, 'student1', 'student/intellectGame')
  // As after a look at the list.
  await page.waitForLoadState('networkidle')
  const client = await page.context().newCDPSession(page)
  await client.send('Performance.enable', { timeDomain: 'threadTicks' })
  const tile = (title: string) => page.getByRole('button', { name: title, exact: true })
  const close = page.getByRole('button', { name: '关闭', exact: true })

  async function visit(title: string) {
    await tile(title).click()
    const since = Date.now()
    await close.waitFor()
    return Date.now() - since
  }
  async function leave(title: string) {
    await close.click()
    await tile(title).waitFor()
  }

  for (const { title } of games.filter(({ tile }) => tile)) {
    await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    const shown = await visit(title)
    const before = await scriptTime(client)
    const frames = 120
    await page.evaluate(async (frames) => {
      for (let frame = 0; frame < frames; frame++)
        await new Promise(resolve => requestAnimationFrame(resolve))
    }, frames)
    const perFrame = (await scriptTime(client) - before) / frames
    await client.send('Emulation.setCPUThrottlingRate', { rate: 1 })
    await leave(title)
    console.log(`${title}: shows after ${shown} ms at a quarter of the speed (limit 1000 ms), ${perFrame.toFixed(1)} ms of script a frame (a frame has 16.7 ms)`)
  }

  const { title } = games[0]!
  const counts: number[] = []
  for (let round = 0; round < 20; round++) {
    await visit(title)
    await leave(title)
    counts.push(await liveObjects(client))
  }
  console.log(`what visits to a game leave in memory: ${counts[0]} objects after the first, ${counts.at(-1)} after the twentieth`)
  await page.close()
}
