/** All canvas screens borrow one renderer. Whichever is opened first makes it, and it must draw what all later ones show. */
import type { Page } from '@playwright/test'
import sharp from 'sharp'
import { games } from '../src/components/classroom/game'
import { signIn } from './signIn'
import { expect, test } from './site'

// A small phone has the least to draw.
test.use({ viewport: { width: 780, height: 360 } })

/** What a child taps in a game until it has begun. */
const ways: Record<string, string[]> = {
  graphicscode: ['开始游戏', '开始'],
  fish: ['开始游戏'],
  magicmirror: ['初级，3处不同', '第1张图'],
  lollipop: ['开始游戏', '第1关'],
  findlaw: ['数字'],
  flop: ['初级'],
  shop: ['初级'],
  schulte: ['9个数'],
  videogame: ['小象打怪兽', '开始'],
}
const screens: [address: string, taps: string[]][] = [
  ['student/abacus', []],
  ['student/ltjj', ['自选例题', '6', '+', '7', '确定']],
  ...games.map(({ id }): [string, string[]] => [`gamemain/${id}`, ways[id]!]),
]

/** How much there is to see on the canvas alone; 0 where it has one colour. */
async function detail(page: Page) {
  const picture = await page.locator('canvas').screenshot({ style: 'body * { visibility: hidden } canvas { visibility: visible !important }' })
  return (await sharp(picture).stats()).entropy
}

for (const [order, opened] of Object.entries({ 'their order': screens, 'the opposite order': screens.toReversed() })) {
  test(`every canvas screen has its picture when they are opened one after the other, in ${order}`, async ({ page }) => {
    test.slow()
    const errors: Error[] = []
    page.on('pageerror', error => errors.push(error))
    await signIn(page)
    for (const [address, taps] of opened) {
      await test.step(address, async () => {
        await page.evaluate(address => location.hash = `#/${address}`, address)
        for (const name of taps)
          await page.getByRole('button', { name, exact: true }).click()
        await expect.poll(() => detail(page)).toBeGreaterThan(1)
        expect(errors).toEqual([])
      })
    }
  })
}

test('the page rests again after a game', async ({ page }) => {
  await page.addInitScript(() => {
    const ask = window.requestAnimationFrame
    Object.assign(window, { frames: 0 })
    window.requestAnimationFrame = action => ask((now) => {
      Object.assign(window, { frames: (window as unknown as { frames: number }).frames + 1 })
      action(now)
    })
  })
  await signIn(page, 'student1', 'student/intellectGame')
  const frames = () => page.evaluate(async () => {
    const before = (window as unknown as { frames: number }).frames
    await new Promise(resolve => setTimeout(resolve, 1000))
    return (window as unknown as { frames: number }).frames - before
  })
  await page.getByRole('button', { name: '找珍珠', exact: true }).click()
  await page.getByRole('button', { name: '关闭', exact: true }).waitFor()
  expect(await frames()).toBeGreaterThan(0)
  await page.getByRole('button', { name: '关闭', exact: true }).click()
  await expect(page.getByRole('button', { name: '找珍珠', exact: true })).toBeVisible()
  await expect.poll(frames).toBe(0)
})
