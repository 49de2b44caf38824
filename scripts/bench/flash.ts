/** Measures how many animation frames are dropped while a drill flashes numbers on a slow device. */
import type { Browser, Page } from '@playwright/test'
import type { DisturbMode } from '../../src/config/drills'
import type { CalcOptionsRow } from '../../src/config/exercise'
import { createLocalModeSettings } from '../../src/config/trainingModes'

const seconds = 5

function createFlashDrill(disturb: DisturbMode): CalcOptionsRow {
  return {
    title: '',
    data: { exerciseMode: 'settopic', calcType: 'lightningcal', gameType: 'practice', numberOfQuestion: 1, options: { ...createLocalModeSettings().lightningCal, disturb, stayduration: 0.3, duration: 0.1 } },
    qa: { questions: [Array.from({ length: 30 }, (_, index) => `${1234 + index}`)], answers: [''], userAnswers: [], questions1: [], answers1: [], userAnswers1: [] },
  }
}

/** Counts the dropped frames of the next seconds. A frame counts as dropped if the next frame is half a frame late. */
function countDroppedFrames(page: Page) {
  return page.evaluate(async (duration) => {
    const start = performance.now()
    let [last, dropped] = [start, 0]
    while (last - start < duration) {
      const now = await new Promise<number>(resolve => requestAnimationFrame(resolve))
      dropped += Math.max(0, Math.round((now - last) * 60 / 1000) - 1)
      last = now
    }
    return dropped
  }, seconds * 1000)
}

export async function printFlashedNumberBenchmark(browser: Browser, siteUrl: string): Promise<void> {
  const page = await browser.newPage({ viewport: { width: 1170, height: 540 } })
  await page.goto(`${siteUrl}/tests/drills/index.html`)
  await page.waitForFunction(() => window.host)
  const client = await page.context().newCDPSession(page)
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })

  const droppedWhileIdle = await countDroppedFrames(page)
  for (const [disturb, name] of [['none', 'plain'], ['number', 'among digits']] as const) {
    await page.evaluate(row => window.host.start(row), createFlashDrill(disturb))
    const announcement = page.getByText('第1题')
    await announcement.waitFor()
    await announcement.waitFor({ state: 'hidden' })
    const dropped = await countDroppedFrames(page)
    await page.evaluate(() => window.host.leave())
    console.log(`flashed numbers, ${name}: ${dropped} of ${seconds * 60} frames dropped with a 4 times slower processor (idle page: ${droppedWhileIdle})`)
  }
  await page.close()
}
