/** Checks that the controls of Element Plus and Vant scale with the page, and are always large enough for a finger. */
import { findTooSmallElements } from '../layoutProblems'
import { expect, test } from '../testSite'

test.use({ viewport: { width: 780, height: 360 } })

for (const scene of ['page', 'day', 'naming', 'dialog', 'confirm', 'leaving', 'toast']) {
  test(`on a small phone, texts and controls of the UI libraries are large enough: ${scene}`, async ({ page }) => {
    await page.goto(`/tests/uiLibraries/?show=${scene}`)
    await page.locator('.el-message, .el-message-box, .el-dialog, .van-popup, section > *').first().waitFor()
    expect(await findTooSmallElements(page)).toEqual([])
  })
}

test('a Vant dialog becomes larger when the window becomes larger', async ({ page }) => {
  await page.goto('/tests/uiLibraries/?show=leaving')
  const dialog = page.getByRole('dialog')
  for (const [width, height] of [[780, 360], [1170, 540], [1366, 768], [1024, 768], [2048, 1536]] as const) {
    await page.setViewportSize({ width, height })
    await expect.poll(async () => (await dialog.boundingBox())!.width / width, `${width} × ${height}`).toBeGreaterThan(0.25)
  }
})

test('on a large monitor, the icon of a message is as large as its text', async ({ page }) => {
  await page.setViewportSize({ width: 3840, height: 2160 })
  await page.goto('/tests/uiLibraries/?show=toast')
  const message = page.locator('.el-message')
  const textSize = await message.getByRole('paragraph').evaluate(text => Number.parseFloat(getComputedStyle(text).fontSize))
  expect((await message.locator('svg').boundingBox())!.height).toBeCloseTo(textSize, 0)
})

test('if two message boxes are opened at the same time, the second one is shown after the first one is closed', async ({ page }) => {
  await page.goto('/tests/uiLibraries/?show=messages')
  await expect(page.getByText('第一条')).toBeVisible()
  await expect(page.getByText('第二条')).toHaveCount(0)
  await expect(page.getByRole('button', { name: '关闭此对话框' })).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByText('第二条')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page.locator('#app')).not.toHaveAttribute('inert')
})
