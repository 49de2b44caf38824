/** Tests the pictures that are drawn on a canvas: the share poster of a homework with its chart, and certificates. */
import type { Page } from '@playwright/test'
import { recordDrawnText } from '../drawnText'
import { black, getPoster, getPosterColours, white, yellow } from '../posterColours'
import { test as baseTest, expect } from '../testSite'

const test = baseTest.extend<{ open: (query: string) => Promise<void> }>({
  open: ({ page }, use) => use(async (query) => {
    await page.goto(`/tests/share/index.html?${query}`)
  }),
})

test('the poster is a JPEG of 750 × 1334 px with the child\'s result, the chart and the QR code, and can be shared', async ({ page, open }) => {
  const getDrawnText = await recordDrawnText(page)
  await page.addInitScript(() => Object.assign(window, { phoneShell: { platform: 'ios', share: ({ file }: { file: string }) => document.title = file.slice(0, 15) } }))
  // Replace the QR code with a black picture.
  await page.route(/code\.svg\?v=/, route => route.fulfill({ contentType: 'image/svg+xml', body: '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><path d="M0 0h9v9H0z"/></svg>' }))
  await open('tasks=1&code=/code.svg')
  await expect(getPoster(page)).toHaveAttribute('src', /^data:image\/jpeg;base64,/)
  expect(await getPoster(page).evaluate((image: HTMLImageElement) => [image.naturalWidth, image.naturalHeight])).toEqual([750, 1334])
  expect(await getPosterColours(page, [[192, 1140], [60, 1140], [400, 900]])).toEqual([black, white, yellow])
  const drawnText = await getDrawnText()
  for (const text of ['林小满', '“心算熟手”', '累计做题12天', '三年级二班周末口算练习', '总题数60题 答对51题 用时01时02分05秒', '小算珠珠心算学校'])
    expect(drawnText).toContain(`: ${text}\n`)
  await page.getByRole('button', { name: '微信' }).click()
  await expect(page).toHaveTitle('data:image/jpeg')
})

test('the chart names every task, and no name covers the QR code', async ({ page, open }) => {
  await page.route(/code\.svg\?v=/, route => route.fulfill({ contentType: 'image/svg+xml', body: '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><path d="M0 0h9v9H0z"/></svg>' }))
  const getDrawnText = await recordDrawnText(page)
  for (const tasks of [7, 9, 11]) {
    await open(`tasks=${tasks}&code=/code.svg`)
    await expect(getPoster(page)).toBeVisible()
    expect(new Set(await getPosterColours(page, [[104, 1052], [150, 1052], [190, 1056], [230, 1052], [280, 1060]]))).toEqual(new Set([black]))
    expect((await getDrawnText()).match(/正确率：/g)).toHaveLength(tasks)
  }
  // On a phone, the chart is less than half as high, but must still name every task.
  await page.setViewportSize({ width: 780, height: 360 })
  await open('tasks=12&chart')
  await expect.poll(getDrawnText).toContain('口诀出题')
  expect(new Set((await getDrawnText()).match(/\d+%/g)).size).toBe(11)
})

test('the chart shows the name of a task when the user points at its axis', async ({ page, open }) => {
  await open('tasks=3&chart')
  const chart = page.getByRole('img')
  // The corner of the task on the left (100 %) is farther from the centre than the corner on the right (60 %).
  const countYellowPixels = (half: 0 | 1) => chart.evaluate((canvas: HTMLCanvasElement, half) => {
    const { data } = canvas.getContext('2d')!.getImageData(half * canvas.width / 2, 0, canvas.width / 2, canvas.height)
    return data.filter((red, index) => index % 4 === 0 && red > 200 && data[index + 2]! < 100).length
  }, half)
  await expect.poll(async () => await countYellowPixels(0) > 1.2 * await countYellowPixels(1)).toBe(true)
  const { width, height } = (await chart.boundingBox())!
  const axisLabel = page.getByText('口诀训练')
  await expect(async () => {
    await chart.hover({ position: { x: width / 2 - 26, y: height / 2 + 15 } })
    await expect(axisLabel).toHaveText('口诀训练 看心算 正确率：100%', { timeout: 200 })
  }).toPass()
  await chart.hover({ position: { x: 5, y: 5 } })
  await expect(axisLabel).toBeHidden()
})

test('if the QR code can\'t be loaded, an error is shown and the poster has no QR code', async ({ page, open }) => {
  await page.route(/code\.svg\?v=/, route => route.abort())
  await open('code=/code.svg')
  await expect(page.getByText('获取二维码失败！')).toBeVisible()
  await expect(getPoster(page)).toBeVisible()
  expect(await getPosterColours(page, [[192, 1140]])).toEqual([white])
})

test('if the background picture can\'t be loaded, there is no poster and nothing is shared', async ({ page, open }) => {
  await page.route('**/share_bg.png', route => route.abort())
  await open('')
  await expect(page.getByText('海报生成失败，请返回后再试！')).toBeVisible()
  await expect(page.getByRole('button', { name: '微信' })).toBeDisabled()
})

test('a certificate is as wide as its parent, emits its picture, and isn\'t drawn again if it gets this picture from its parent', async ({ page, open }) => {
  await open('certificate')
  expect(await page.locator('.diploma').first().evaluate(({ clientWidth, parentElement }) => clientWidth / parentElement!.clientWidth)).toBe(1)
  const secondPicture = page.getByRole('button').nth(1).locator('img')
  await expect(secondPicture).toHaveAttribute('src', /^data:image\/jpeg;base64,/)
  expect(await secondPicture.evaluate((image: HTMLImageElement) => [image.naturalWidth, image.naturalHeight])).toEqual([1760, 1001])
  await secondPicture.click()
  await expect(page.locator('output')).toHaveText('true')
})

test('text in the display font uses the digits of the text font, because its own zero looks like an empty box', async ({ page, open }) => {
  await open('')
  await expect(getPoster(page)).toBeVisible()
  const [displayFontWidth, textFontWidth] = await page.evaluate(async () => {
    const context = document.createElement('canvas').getContext('2d')!
    return Promise.all(['100px BeadwiseDisplay', 'bold 100px SourceHanSansCN-Regular'].map(async (font) => {
      await document.fonts.load(font, '0')
      context.font = font
      return context.measureText('0').width
    }))
  })
  expect(displayFontWidth).toBe(textFontWidth)
})

/** Draws a character in a font, and in the same font without "bold". Returns how much ink each of them needs. */
function measureInk(page: Page, font: string, character: string) {
  return page.evaluate(async ({ fonts, character }) => {
    await Promise.all(fonts.map(font => document.fonts.load(font, character)))
    return fonts.map((font) => {
      const context = document.createElement('canvas').getContext('2d')!
      context.font = font
      context.fillText(character, 0, 100)
      return context.getImageData(0, 0, 300, 150).data.reduce((sum, value) => sum + value)
    })
  }, { fonts: [font, font.replace('bold', '')], character })
}

test('a character that the display font lacks is bold, but the browser doesn\'t thicken the display font, which would look blurred', async ({ page, open }) => {
  const getDrawnText = await recordDrawnText(page)
  for (const query of ['', 'certificate']) {
    await open(query)
    await expect.poll(getDrawnText).toContain(': 林小满')
    // Replace the system font, because some machines have no Chinese font.
    const font = /(.*): 林小满/.exec(await getDrawnText())![1]!.replace('sans-serif', 'SourceHanSansCN-Regular')
    const [missingCharacter, thinMissingCharacter] = await measureInk(page, font, '玥')
    expect(missingCharacter).toBeGreaterThan(thinMissingCharacter!)
    const [displayCharacter, thinDisplayCharacter] = await measureInk(page, font, '李')
    expect(displayCharacter).toBe(thinDisplayCharacter)
  }
})
