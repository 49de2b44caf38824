/** Whether flashed numbers change without a dropped frame at a quarter of the processor's speed. */
import type { Browser, Page } from '@playwright/test'
import type { DisturbMode } from '../../src/config/drills'
import type { CalcOptionsRow } from '../../src/config/exercise'
import { localModes } from '../../src/config/trainingModes'

const seconds = 5

function flash(disturb: DisturbMode): CalcOptionsRow {
  return {
    title: '',
    data: { exerciseMode: 'settopic', calcType: 'lightningcal', gameType: 'practice', numberOfQuestion: 1, options: { ...localModes().lightningCal, disturb, stayduration: 0.3, duration: 0.1 } },
    qa: { questions: [Array.from({ length: 30 }, (_, at) => `${1234 + at}`)], answers: [''], userAnswers: [], questions1: [], answers1: [], userAnswers1: [] },
  }
}

/** A frame is dropped when the next one comes half a frame late. */
function droppedFrames(page: Page) {
  return page.evaluate(async (ms) => {
    const began = performance.now()
    let [last, dropped] = [began, 0]
    while (last - began < ms) {
      const now = await new Promise<number>(resolve => requestAnimationFrame(resolve))
      dropped += Math.max(0, Math.round((now - last) * 60 / 1000) - 1)
      last = now
    }
    return dropped
  }, seconds * 1000)
}

export async function benchFlash(browser: Browser, site: string) {
  const page = await browser.newPage({ viewport: { width: 1170, height: 540 } })
  await page.goto(`${site}/tests/drills/index.html`)
  await page.waitForFunction(() => window.host)
  const client = await page.context().newCDPSession(page)
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })

  const idle = await droppedFrames(page)
  for (const [disturb, name] of [['none', 'plain'], ['number', 'among digits']] as const) {
    await page.evaluate(row => window.host.start(row), flash(disturb))
    const announcement = page.getByText('第1题')
    await announcement.waitFor()
    await announcement.waitFor({ state: 'hidden' })
    const dropped = await droppedFrames(page)
    await page.evaluate(() => window.host.leave())
    console.log(`flashed numbers, ${name}: ${dropped} of ${seconds * 60} frames dropped at a quarter of the speed (resting page ${idle})`)
  }
  await page.close()
}
