/** The poster of a finished homework, on a page of its own. */
import type { Page } from '@playwright/test'
import { expect, test as site } from '../site'

const test = site.extend<{ open: (query: string) => Promise<void> }>({
  open: ({ page }, use) => use(async (query) => {
    await page.goto(`/tests/share/index.html?${query}`)
  }),
})

const poster = (page: Page) => page.getByAltText('分享海报')

/** Colours of the shown poster at some points. */
function coloursAt(page: Page, points: [x: number, y: number][]) {
  return poster(page).evaluate((image: HTMLImageElement, points) => {
    const context = Object.assign(document.createElement('canvas'), { width: image.naturalWidth, height: image.naturalHeight }).getContext('2d')!
    context.drawImage(image, 0, 0)
    return points.map(([x, y]) => [...context.getImageData(x, y, 1, 1).data.slice(0, 3)].map(value => Math.round(value / 64)).join())
  }, points)
}
const [white, black, yellow] = ['4,4,4', '0,0,0', '4,3,0']

/** Keeps what a canvas writes, each text after its font. */
async function keepWritten(page: Page) {
  await page.addInitScript(() => {
    const { fillText } = CanvasRenderingContext2D.prototype
    CanvasRenderingContext2D.prototype.fillText = function (text, ...place) {
      document.body.dataset.written = `${document.body.dataset.written ?? ''}${this.font}: ${text}\n`
      fillText.call(this, text, ...place)
    }
  })
  return async () => await page.locator('body').getAttribute('data-written') ?? ''
}

test('the poster is a JPEG of its size, with chart and code', async ({ page, open }) => {
  // A black picture stands for the code.
  await page.route(/code\.svg\?v=/, route => route.fulfill({ contentType: 'image/svg+xml', body: '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><path d="M0 0h9v9H0z"/></svg>' }))
  await open('tasks=1&code=/code.svg')
  await expect(poster(page)).toHaveAttribute('src', /^data:image\/jpeg;base64,/)
  expect(await poster(page).evaluate((image: HTMLImageElement) => [image.naturalWidth, image.naturalHeight])).toEqual([750, 1334])
  expect(await coloursAt(page, [[192, 1140], [60, 1140], [400, 900]])).toEqual([black, white, yellow])
})

test('each of many tasks is named, and none over the code', async ({ page, open }) => {
  await page.route(/code\.svg\?v=/, route => route.fulfill({ contentType: 'image/svg+xml', body: '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><path d="M0 0h9v9H0z"/></svg>' }))
  const written = await keepWritten(page)
  for (const tasks of [7, 9, 11]) {
    await open(`tasks=${tasks}&code=/code.svg`)
    await expect(poster(page)).toBeVisible()
    expect(new Set(await coloursAt(page, [[104, 1052], [150, 1052], [190, 1056], [230, 1052], [280, 1060]]))).toEqual(new Set([black]))
    expect((await written()).match(/正确率：/g)).toHaveLength(tasks)
  }
  // On a phone the chart is less than half as high.
  await page.setViewportSize({ width: 780, height: 360 })
  await open('tasks=12&chart')
  await expect.poll(written).toContain('口诀出题')
  expect(new Set((await written()).match(/\d+%/g)).size).toBe(11)
})

test('who points at an axis of the chart reads its task', async ({ page, open }) => {
  await open('tasks=3&chart')
  const chart = page.getByRole('img')
  const { width, height } = (await chart.boundingBox())!
  const told = page.getByText('口诀训练')
  await expect(async () => {
    await chart.hover({ position: { x: width / 2 - 26, y: height / 2 + 15 } })
    await expect(told).toHaveText('口诀训练 看心算 正确率：100%', { timeout: 200 })
  }).toPass()
  await chart.hover({ position: { x: 5, y: 5 } })
  await expect(told).toBeHidden()
})

test('a code that is missing is told, and the poster comes without it', async ({ page, open }) => {
  await page.route(/code\.svg\?v=/, route => route.abort())
  await open('code=/code.svg')
  await expect(page.getByText('获取二维码失败！')).toBeVisible()
  await expect(poster(page)).toBeVisible()
  expect(await coloursAt(page, [[192, 1140]])).toEqual([white])
})

test('without its ground there is no poster, and nothing to hand over', async ({ page, open }) => {
  await page.addInitScript(() => Object.assign(window, { phoneShell: { platform: 'ios', share: () => document.title = 'shared' } }))
  await page.route('**/share_bg.png', route => route.abort())
  await open('')
  await expect(page.getByText('海报生成失败，请返回后再试！')).toBeVisible()
  await page.getByRole('button', { name: '微信' }).click()
  await expect(page).toHaveTitle('分享')
})

test('a certificate reports its picture, and is not drawn again from one', async ({ page, open }) => {
  await open('certificate')
  const given = page.getByRole('button').nth(1).locator('img')
  await expect(given).toHaveAttribute('src', /^data:image\/jpeg;base64,/)
  expect(await given.evaluate((image: HTMLImageElement) => [image.naturalWidth, image.naturalHeight])).toEqual([1760, 1001])
  await given.click()
  await expect(page.locator('output')).toHaveText('true')
})

test('figures are written in digits whose zero is no empty box', async ({ page, open }) => {
  await open('')
  await expect(poster(page)).toBeVisible()
  const [display, text] = await page.evaluate(async () => {
    const context = document.createElement('canvas').getContext('2d')!
    return Promise.all(['100px BeadwiseDisplay', 'bold 100px SourceHanSansCN-Regular'].map(async (font) => {
      await document.fonts.load(font, '0')
      context.font = font
      return context.measureText('0').width
    }))
  })
  expect(display).toBe(text)
})

test('no letter is smeared by a bold that the display font lacks', async ({ page, open }) => {
  const written = await keepWritten(page)
  for (const paper of ['', 'certificate']) {
    await open(paper)
    await expect.poll(written).toContain('林小满')
    expect(await written()).not.toMatch(/\w [\d.]+px BeadwiseDisplay/)
  }
})
