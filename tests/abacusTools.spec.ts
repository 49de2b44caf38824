/** What a child does with the abacuses that stand on a screen of their own. */
import type { Page } from '@playwright/test'
import { signIn } from './signIn'
import { expect, test } from './site'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const shows = (page: Page, digits: string) => expect(page.locator('.canvas-abacus')).toHaveAccessibleName(digits)

async function type(page: Page, expression: string) {
  await button(page, '自选例题').click()
  for (const key of [...expression, '确定'])
    await button(page, key).click()
}

test('a child types a calculation, sees a hand work it, and has it done again', async ({ page }) => {
  await signIn(page, 'student1', 'student/ltjj')
  await button(page, '指法演示').click()
  await expect(page.getByText('请先选择题目')).toBeVisible()

  await type(page, '3-')
  await page.goBack()
  await expect(page.getByRole('dialog')).toBeHidden()
  await type(page, '3-')
  await expect(page.getByRole('dialog')).toBeVisible()
  for (const key of ['5', '确定'])
    await button(page, key).click()
  await expect(page.getByText('运算过程中存在结果小于0')).toBeVisible()
  await expect(page.getByText('3-5=')).toBeVisible()

  await type(page, '2x3')
  await expect(page.getByText('2×3=')).toBeVisible()
  await shows(page, '06000000000')
  await button(page, '清盘').click()
  await shows(page, '00000000000')
  await button(page, '指法演示').click()
  await shows(page, '06000000000')

  await button(page, '返回上一页').click()
  await expect(page).toHaveURL(/abacusApplication/)
})

test('a long calculation can be read on a small phone, and isn\'t cleared before the hand has begun', async ({ page }) => {
  await page.setViewportSize({ width: 780, height: 360 })
  await signIn(page, 'student1', 'student/ltjj')
  const long = `7${'+654321-54321'.repeat(6)}`
  await type(page, long)
  await button(page, '清盘').click()
  await button(page, '指法演示').click()
  await expect(page.getByText('请等待算盘动画结束')).toBeVisible()
  const line = page.getByText(`${long}=`)
  await expect(line).toBeInViewport({ ratio: 0.999 })
  const size = await line.evaluate(text => Number.parseFloat(getComputedStyle(text).fontSize) * text.getBoundingClientRect().width / (text as HTMLElement).offsetWidth)
  expect(size).toBeGreaterThanOrEqual(20)
  await shows(page, '00000000700')
})

test('a child clears the abacus and changes its size', async ({ page }) => {
  const size = (name: string) => page.getByRole('radio', { name, exact: true })
  await signIn(page, 'student1', 'student/abacus')
  await shows(page, '000000000')
  const box = (await page.getByRole('img').boundingBox())!
  // The first rod's heaven bead, on an abacus that is stretched to its place.
  const at = (height: number) => [box.x + box.width * 190 / 1633, box.y + box.height * height / 789] as const
  await page.mouse.move(...at(140))
  await page.mouse.down()
  await page.mouse.move(...at(240))
  await page.mouse.up()
  await shows(page, '500000000')
  await size('9档').click()
  await shows(page, '500000000')
  await button(page, '清盘').click()
  await shows(page, '000000000')
  await size('11档').click()
  await shows(page, '00000000000')
})
