import type { Locator, Page } from '@playwright/test'
import { games } from '../src/components/classroom/game'
import { setRandomSource } from '../src/utils/random'
import { clickButtons } from './drillActions'
import { signIn } from './signIn'
import { expect } from './testSite'

/**
 * Makes the animations of the page faster or slower, including the moment during which a new room or result ignores
 * taps. Doesn't affect the animations on the canvas, because these follow the page's clock.
 */
export async function setAnimationSpeed(page: Page, playbackRate: number): Promise<void> {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Animation.enable')
  await devtools.send('Animation.setPlaybackRate', { playbackRate })
}

/**
 * Opens a game from the list of games. Then the page's clock stands still: time only passes when the test calls
 * `passTime`. The test and the page use the same random number, so the functions in the `rules.ts` of the game return
 * the same questions in both. Call `setRandomSource()` after the test.
 */
export async function openGame(page: Page, title: string): Promise<void> {
  setRandomSource(() => 0.4)
  await page.addInitScript(() => Math.random = () => 0.4)
  await page.clock.install()
  await signIn(page, 'student1', 'student/myWork')
  await setAnimationSpeed(page, 20)
  await clickButtons(page, '启智游戏')
  await page.getByRole('heading', { name: '启智游戏' }).waitFor()
  const { id, tile } = games.find(game => game.title === title)!
  if (tile)
    await clickButtons(page, title)
  else
    await page.evaluate(id => location.hash = `#/gamemain/${id}`, id)
  await page.getByRole('button', { name: '关闭' }).waitFor()
  // The clock can only be stopped at a later time. After 30 s, pictures that are still loading would count as missing.
  const pageTime = await page.evaluate(() => Date.now())
  await page.clock.pauseAt(pageTime + 20_000)
}

/**
 * Lets time pass in a game without waiting for it. Waits until the pictures of the room are loaded. Several animations
 * or timers in a row need more time than usual, because each of them ends up to 0.4 s late.
 */
export async function passTime(page: Page, seconds: number): Promise<void> {
  await expect(page.locator('.canvasGame .spinner')).toHaveCount(0)
  // If the clock jumps by more than 0.5 s, the animations on the canvas don't move.
  const stepSeconds = 0.4
  for (let passed = 0; passed < seconds; passed += stepSeconds)
    await page.clock.fastForward(1000 * stepSeconds)
}

/** Lets time pass in a game until an element is visible. */
export async function passTimeUntilVisible(page: Page, element: Locator): Promise<void> {
  await expect.poll(async () => {
    await passTime(page, 1)
    return element.isVisible()
  }, { intervals: [0] }).toBe(true)
}
