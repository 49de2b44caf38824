/** Tests that all canvas screens can share one renderer, whichever screen is opened first and creates the renderer. */
import type { Page } from '@playwright/test'
import sharp from 'sharp'
import { games } from '../src/components/classroom/game'
import { openGame, passTimeUntilVisible } from './gameActions'
import { pauseRequests } from './networkSimulation'
import { signIn } from './signIn'
import { button, expect, test } from './testSite'

// A small screen makes the tests faster, because fewer pixels are drawn.
test.use({ viewport: { width: 780, height: 360 } })

/** Address of each canvas screen, and the actions after which the screen draws its full picture. */
const screens: Record<string, (page: Page) => Promise<void>> = {
  // Wait for an abacus with 9 rods. Until this screen has loaded, the canvas of the previous screen is visible.
  'student/abacus': page => expect(page.getByRole('img', { name: '000000000', exact: true })).toBeVisible(),
  'student/ltjj': async (page) => {
    for (const name of ['自选例题', '6', '+', '7', '确定'])
      await button(page, name).click()
  },
  ...Object.fromEntries(games.map(({ id }) => [`gamemain/${id}`, async (page: Page) => {
    // The last button opens the next room of the game. The buttons in the corners don't, so they are excluded.
    const nextButton = page.locator('.canvasGame > button:visible:not([aria-label="关闭"], [aria-label="返回"], [aria-label="音乐"])').last()
    const firstButton = await nextButton.elementHandle()
    await firstButton.click()
    await firstButton.waitForElementState('hidden')
    await nextButton.click()
  }])),
}

/** Returns how much detail the canvas shows (the entropy of its picture). 0 if the canvas has only one colour. */
async function measureEntropy(page: Page) {
  const picture = await page.locator('canvas').screenshot({ style: 'body * { visibility: hidden } canvas { visibility: visible !important }' })
  return (await sharp(picture).stats()).entropy
}

for (const [order, orderedScreens] of Object.entries({ 'normal order': Object.entries(screens), 'reverse order': Object.entries(screens).reverse() })) {
  test(`every canvas screen shows its picture when all screens are opened one after the other, in ${order}`, async ({ page }) => {
    test.slow()
    await signIn(page)
    for (const [address, showPicture] of orderedScreens) {
      await test.step(address, async () => {
        await page.evaluate(address => location.hash = `#/${address}`, address)
        await showPicture(page)
        await expect.poll(() => measureEntropy(page)).toBeGreaterThan(1)
      })
    }
  })
}

test('after the browser has deleted the graphics memory, a game is drawn again completely, or at least the next screen', async ({ page }) => {
  const loseContext = () => page.locator('canvas').evaluateHandle((canvas: HTMLCanvasElement) => {
    const extension = canvas.getContext('webgl2')!.getExtension('WEBGL_lose_context')!
    extension.loseContext()
    return extension
  })
  const takePicture = () => page.locator('canvas').screenshot()
  // This room has more pictures than the others.
  await openGame(page, '记忆超市')
  for (const name of ['高级', '确定'])
    await button(page, name).click()
  await passTimeUntilVisible(page, button(page, '重选'))
  const picture = await takePicture()
  const context = await loseContext()
  expect((await takePicture()).equals(picture)).toBe(false)
  await context.evaluate(extension => extension.restoreContext())
  await expect.poll(async () => (await takePicture()).equals(picture)).toBe(true)

  await loseContext()
  await page.clock.resume()
  await page.evaluate(() => location.hash = '#/student/abacus')
  await screens['student/abacus']!(page)
  await expect.poll(() => measureEntropy(page)).toBeGreaterThan(1)
})

test('the abacus stays sharp when the window moves to a monitor with a higher pixel density', async ({ page }) => {
  await page.addInitScript(() => {
    const originalMatchMedia = window.matchMedia
    window.matchMedia = (query) => {
      const list = originalMatchMedia(query)
      // A headless browser doesn't send this event itself.
      if (query.includes('resolution'))
        addEventListener('monitorchange', () => list.dispatchEvent(new Event('change')))
      return list
    }
  })
  await signIn(page, 'student1', 'student/abacus')
  await screens['student/abacus']!(page)
  const getCanvasWidth = () => page.locator('canvas').evaluate((canvas: HTMLCanvasElement) => canvas.width)
  const initialWidth = await getCanvasWidth()
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setDeviceMetricsOverride', { ...page.viewportSize()!, deviceScaleFactor: 2, mobile: false })
  await page.evaluate(() => dispatchEvent(new Event('monitorchange')))
  await expect.poll(getCanvasWidth).toBe(2 * initialWidth)
})

test('the abacus of a worked example stays visible in a browser without WebGL', async ({ page }) => {
  await page.addInitScript(() => {
    const originalGetContext = HTMLCanvasElement.prototype.getContext as (type: string, ...options: unknown[]) => RenderingContext | null
    HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement, type: string, ...options: unknown[]) {
      return type === '2d' ? originalGetContext.call(this, type, ...options) : null
    } as typeof HTMLCanvasElement.prototype.getContext
    Object.defineProperty(navigator, 'gpu', { value: undefined })
  })
  await signIn(page, 'student1', 'student/ltjj')
  await screens['student/ltjj']!(page)
  await expect(page.getByRole('img', { name: '00000001300' })).toBeVisible()
  expect(await measureEntropy(page)).toBeGreaterThan(1)
})

test('the texts of a game are drawn again once the fonts are loaded', async ({ page }) => {
  const releaseFonts = await pauseRequests(page, '**/*.woff2')
  await signIn(page, 'student1', 'gamemain/shop')
  await button(page, '初级').waitFor()
  // Copies a part of the canvas that contains text. A screenshot isn't possible, because it would wait for the fonts.
  const copyTextArea = () => page.evaluate(() => new Promise<string>(resolve => requestAnimationFrame(() => {
    const canvas = document.querySelector('canvas')!
    const copy = Object.assign(document.createElement('canvas'), { width: 200, height: 50 })
    copy.getContext('2d')!.drawImage(canvas, canvas.width * 0.24, canvas.height * 0.73, canvas.width * 0.1, canvas.height * 0.05, 0, 0, 200, 50)
    resolve(copy.toDataURL())
  })))
  const textWithoutFonts = await copyTextArea()
  expect(await copyTextArea()).toBe(textWithoutFonts)
  releaseFonts()
  await expect.poll(copyTextArea).not.toBe(textWithoutFonts)
})

test('the page requests no animation frames while nothing moves in a game, and after the game is closed', async ({ page }) => {
  await page.addInitScript(() => {
    const originalRequest = window.requestAnimationFrame
    Object.assign(window, { frames: 0 })
    window.requestAnimationFrame = callback => originalRequest((time) => {
      Object.assign(window, { frames: (window as unknown as { frames: number }).frames + 1 })
      callback(time)
    })
  })
  await signIn(page, 'student1', 'student/intellectGame')
  const countFramesPerSecond = () => page.evaluate(async () => {
    const framesBefore = (window as unknown as { frames: number }).frames
    await new Promise(resolve => setTimeout(resolve, 1000))
    return (window as unknown as { frames: number }).frames - framesBefore
  })
  await button(page, '找珍珠').click()
  await button(page, '关闭').waitFor()
  expect(await countFramesPerSecond()).toBeGreaterThan(0)
  // Nothing moves while the child is thinking. The animations of the start room below must be paused too.
  await button(page, '开始游戏').click()
  await expect.poll(countFramesPerSecond).toBe(0)
  await button(page, '返回').click()
  expect(await countFramesPerSecond()).toBeGreaterThan(0)
  await button(page, '关闭').click()
  await expect(button(page, '找珍珠')).toBeVisible()
  await expect.poll(countFramesPerSecond).toBe(0)
})
