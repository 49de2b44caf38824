import type { Page } from '@playwright/test'
import { expect } from './testSite'

export async function clickButtons(page: Page, ...buttonNames: string[]): Promise<void> {
  for (const name of buttonNames)
    await page.getByRole('button', { name, exact: true }).click()
}

/**
 * Waits until a drill is loaded. After this, the test can advance the page's clock. Doesn't wait for the countdown,
 * because on a busy machine the countdown may already be over.
 */
export const waitForDrill = (page: Page): Promise<void> => expect(page.locator('.drill main')).toHaveText(/\S/)

/**
 * Types one answer for each question of a drill. Returns the seconds that the drill should record as its duration.
 * The test must call `page.clock.install()` first.
 */
export async function answerQuestions(page: Page, ...answers: string[]): Promise<number> {
  const getPageSeconds = () => page.evaluate(() => Date.now() / 1000)
  await waitForDrill(page)
  const startSeconds = await getPageSeconds()
  for (const [index, answerText] of answers.entries()) {
    await page.clock.runFor(index ? 3000 : 6000)
    // Some drills show the keypad only after the question. If the question is read aloud, this takes real time, so
    // advancing the page's clock isn't enough.
    while (!await page.getByRole('button', { name: '确定', exact: true }).isVisible()) {
      await page.clock.runFor(1000)
      await page.waitForTimeout(200)
    }
    await clickButtons(page, ...answerText, '确定')
  }
  const endSeconds = await getPageSeconds()
  await page.clock.runFor(1000)
  // The recorded time doesn't include the countdown (3 s) and the first second of the first question.
  return endSeconds - startSeconds - 4
}
