import type { Page } from '@playwright/test'
import { expect } from './site'

export async function press(page: Page, ...names: string[]) {
  for (const name of names)
    await page.getByRole('button', { name, exact: true }).click()
}

/** Once a drill has come, time can be moved on. Its countdown may be over before a busy machine sees it. */
export const drillBegins = (page: Page) => expect(page.locator('.drill main')).toHaveText(/\S/)

/** Types an answer to each question as it comes, and gives the seconds that it took. The page's clock must be in hand. */
export async function answer(page: Page, ...answers: string[]) {
  const now = () => page.evaluate(() => Date.now() / 1000)
  await drillBegins(page)
  const begin = await now()
  for (const [at, text] of answers.entries()) {
    await page.clock.runFor(at ? 3000 : 6000)
    // Some questions are looked at first. What is said before them takes its real time.
    while (!await page.getByRole('button', { name: '确定', exact: true }).isVisible()) {
      await page.clock.runFor(1000)
      await page.waitForTimeout(200)
    }
    await press(page, ...text, '确定')
  }
  const end = await now()
  await page.clock.runFor(1000)
  // Neither the countdown nor the first second of the first question counts.
  return end - begin - 4
}
