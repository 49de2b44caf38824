/** All canvas screens borrow one renderer. Whichever is opened first makes it, and it must draw what all later ones show. */
import type { Page } from '@playwright/test'
import sharp from 'sharp'
import { games } from '../src/components/classroom/game'
import { holdBack } from './line'
import { signIn } from './signIn'
import { expect, test } from './site'

// A small phone has the least to draw.
test.use({ viewport: { width: 780, height: 360 } })

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

const screens: Record<string, (page: Page) => Promise<void>> = {
  'student/abacus': async () => {},
  'student/ltjj': async (page) => {
    for (const name of ['自选例题', '6', '+', '7', '确定'])
      await button(page, name).click()
  },
  ...Object.fromEntries(games.map(({ id }) => [`gamemain/${id}`, async (page: Page) => {
    // The last thing of a room leads on, besides the signs in its corners.
    const onwards = page.locator('.canvasGame > button:visible:not([aria-label="关闭"], [aria-label="返回"], [aria-label="音乐"])').last()
    await onwards.click()
    await onwards.click()
  }])),
}

/** How much there is to see on the canvas alone; 0 where it has one colour. */
async function detail(page: Page) {
  const picture = await page.locator('canvas').screenshot({ style: 'body * { visibility: hidden } canvas { visibility: visible !important }' })
  return (await sharp(picture).stats()).entropy
}

for (const [order, opened] of Object.entries({ 'their order': Object.entries(screens), 'the opposite order': Object.entries(screens).reverse() })) {
  test(`every canvas screen has its picture when they are opened one after the other, in ${order}`, async ({ page }) => {
    test.slow()
    const errors: Error[] = []
    page.on('pageerror', error => errors.push(error))
    await signIn(page)
    for (const [address, begin] of opened) {
      await test.step(address, async () => {
        await page.evaluate(address => location.hash = `#/${address}`, address)
        await begin(page)
        await expect.poll(() => detail(page)).toBeGreaterThan(1)
        expect(errors).toEqual([])
      })
    }
  })
}

test('what a game has written before its letters came is written again with them', async ({ page }) => {
  const release = await holdBack(page, '**/*.woff2')
  await signIn(page, 'student1', 'gamemain/shop')
  await button(page, '初级').waitFor()
  // A screenshot would wait for the letters.
  const record = () => page.evaluate(() => new Promise<string>(resolve => requestAnimationFrame(() => {
    const canvas = document.querySelector('canvas')!
    const part = Object.assign(document.createElement('canvas'), { width: 200, height: 50 })
    part.getContext('2d')!.drawImage(canvas, canvas.width * 0.24, canvas.height * 0.73, canvas.width * 0.1, canvas.height * 0.05, 0, 0, 200, 50)
    resolve(part.toDataURL())
  })))
  const before = await record()
  expect(await record()).toBe(before)
  release()
  await expect.poll(record).not.toBe(before)
})

test('the page rests while nothing moves in a game, and after it', async ({ page }) => {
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
  await button(page, '找珍珠').click()
  await button(page, '关闭').waitFor()
  expect(await frames()).toBeGreaterThan(0)
  // While a child thinks nothing moves, also not in the room below.
  await button(page, '开始游戏').click()
  await expect.poll(frames).toBe(0)
  await button(page, '返回').click()
  expect(await frames()).toBeGreaterThan(0)
  await button(page, '关闭').click()
  await expect(button(page, '找珍珠')).toBeVisible()
  await expect.poll(frames).toBe(0)
})
