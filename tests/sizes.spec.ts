/** What small hands and weak eyes need, on the smallest phone that is still sold; and a device that is turned. */
import { tooSmall } from './fingers'
import { signIn } from './signIn'
import { expect, test } from './site'

test.use({ viewport: { width: 780, height: 360 }, hasTouch: true })

for (const [address, ...dialogs] of [
  ['myWork', '开始做题'],
  ['pastWork', '查看'],
  ['oneLessonOnePractice'],
  ['set', '修改密码', '举报', '算盘样式', '《隐私权政策》'],
  ['personal', '更换姓名'],
  ['ltjj', '自选例题'],
  ['abacus'],
  ['abacusApplication'],
  ['sz', '开始计时'],
  ['yxllk', '4位数'],
] as const) {
  test(`everything can be read and hit on a small phone: ${address}`, async ({ page }) => {
    await signIn(page, 'student1', `student/${address}`)
    for (const name of [undefined, ...dialogs]) {
      if (name)
        await page.getByRole('button', { name, exact: true }).first().click()
      await page.waitForLoadState('networkidle')
      expect(await tooSmall(page), name).toEqual([])
      if (name && dialogs.length > 1)
        await page.getByRole('dialog').getByRole('button', { name: /关闭|确认/ }).click()
    }
  })
}

for (const edition of ['student', 'teacher']) {
  test(`the sign-in of the ${edition} edition can be read and hit on a small phone, and a message leaves the typing free`, async ({ page }) => {
    await page.goto(`/${edition}/`)
    const agree = page.getByRole('dialog').getByRole('button', { name: '同意', exact: true })
    await agree.waitFor()
    expect(await tooSmall(page)).toEqual([])
    await agree.click()
    await page.getByRole('button', { name: '登陆' }).click()
    const message = page.getByText('请输入账号').and(page.locator('.el-message *'))
    await expect(message).toBeVisible()
    expect(await tooSmall(page)).toEqual([])

    await page.getByRole('button', { name: '请输入账号' }).click()
    const field = (await page.getByPlaceholder('请输入账号').boundingBox())!
    await expect.poll(async () => (await message.boundingBox())!.y).toBeGreaterThan(field.y + field.height)
    expect(await tooSmall(page)).toEqual([])
  })
}

test('a turned tablet gets its right scale, and a keyboard that slides in changes nothing', async ({ page }) => {
  await page.clock.install()
  const scale = async (width: number, height: number) => {
    await page.setViewportSize({ width, height })
    await page.waitForFunction(([width, height]) => innerWidth === width && innerHeight === height, [width, height])
    await page.clock.runFor(100)
    return page.evaluate(() => Number(document.body.style.getPropertyValue('--base-val')).toFixed(3))
  }
  await page.setViewportSize({ width: 768, height: 1024 })
  await page.goto('/student/')
  await page.getByRole('dialog').waitFor()
  expect(await scale(768, 1024)).toBe('0.400')
  expect(await scale(1024, 768)).toBe('0.533')
  expect(await scale(1024, 380)).toBe('0.533')
  expect(await scale(768, 500)).toBe('0.400')
  expect(await scale(768, 1024)).toBe('0.400')
})
